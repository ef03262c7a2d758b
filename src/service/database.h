#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/error.h"
#include "base/time.h"

struct sqlite3;
struct sqlite3_stmt;

namespace service {

class Database;

class DatabaseError : public base::Error {
 public:
  using Error::Error;
};

// The file itself is broken. A full disk, a lock or missing rights are other errors: they pass, and the file is good.
class DatabaseDamaged : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// There is no room for what should be written.
class DatabaseFull : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// One prepared statement in use: bind its parameters in order, then step through the rows.
class Statement {
 public:
  Statement(const Database& statementDatabase, std::string_view sql);
  Statement(Statement&&) = default;

  Statement& Bind(std::string_view text);
  Statement& Bind(std::int64_t number);

  // True while there is a row.
  bool Step();
  // For statements without rows.
  void Run();

  std::string Text(int column) const;
  std::int64_t Number(int column) const;

 private:
  struct Finalize {
    void operator()(sqlite3_stmt* statement) const;
  };
  const Database* database;
  std::unique_ptr<sqlite3_stmt, Finalize> statement;
  int bound = 0;
};

// One file that survives a kill of the process at any moment: what was committed stays, what was not is gone.
class Database {
 public:
  explicit Database(const std::string& file);

  Statement Prepare(std::string_view sql) const { return Statement(*this, sql); }
  void Run(const char* sql) const;
  // No longer after an error that has undone the whole transaction at once, such as a full disk or a failed read.
  bool IsInTransaction() const;

  // Whether any call has thrown DatabaseDamaged, even if it was caught.
  bool IsDamaged() const { return isDamaged; }

 private:
  friend class Statement;
  // Throws the error of the last call.
  [[noreturn]] void Fail() const;
  // Lets SQLite check the whole file, which takes seconds if it is large.
  bool IsWhole() const;

  struct Close {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Close> database;
  mutable bool isDamaged = false;
};

// Renames a damaged database and its companion files to make room for a new one. Returns the new name, with the time.
std::filesystem::path PutAside(const std::filesystem::path& file, base::TimePoint now);
// Whether PutAside() has ever renamed this database.
bool HasDamagedForerunner(const std::filesystem::path& file);

}  // namespace service
