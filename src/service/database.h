#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/error.h"

struct sqlite3;
struct sqlite3_stmt;

namespace service {

class DatabaseError : public base::Error {
 public:
  using Error::Error;
};

// One prepared statement in use: bind its parameters in order, then step through the rows.
class Statement {
 public:
  Statement(sqlite3* database, std::string_view sql);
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
  std::unique_ptr<sqlite3_stmt, Finalize> statement;
  int bound = 0;
};

// One file that survives a kill of the process at any moment: what was committed stays, what was not is gone.
class Database {
 public:
  explicit Database(const std::string& file);

  Statement Prepare(std::string_view sql) const { return Statement(database.get(), sql); }
  void Run(const char* sql) const;

 private:
  struct Close {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Close> database;
};

}  // namespace service
