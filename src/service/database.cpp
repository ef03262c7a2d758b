#include "service/database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

namespace service {
namespace {

[[noreturn]] void Fail(sqlite3* database) {
  throw DatabaseError(std::string("Database: ") + sqlite3_errmsg(database));
}

}  // namespace

Statement::Statement(sqlite3* database, std::string_view sql) {
  sqlite3_stmt* made = nullptr;
  if (sqlite3_prepare_v2(database, sql.data(), static_cast<int>(sql.size()), &made, nullptr) != SQLITE_OK)
    Fail(database);
  statement.reset(made);
}

void Statement::Finalize::operator()(sqlite3_stmt* statement) const {
  sqlite3_finalize(statement);
}

Statement& Statement::Bind(std::string_view text) {
  const char* data = text.empty() ? "" : text.data();
  if (sqlite3_bind_text(statement.get(), ++bound, data, static_cast<int>(text.size()), SQLITE_TRANSIENT) != SQLITE_OK)
    Fail(sqlite3_db_handle(statement.get()));
  return *this;
}

Statement& Statement::Bind(std::int64_t number) {
  if (sqlite3_bind_int64(statement.get(), ++bound, number) != SQLITE_OK) Fail(sqlite3_db_handle(statement.get()));
  return *this;
}

bool Statement::Step() {
  const int result = sqlite3_step(statement.get());
  if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(sqlite3_db_handle(statement.get()));
  return result == SQLITE_ROW;
}

void Statement::Run() {
  while (Step()) {
  }
}

std::string Statement::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
  return text ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(statement.get(), column))) : "";
}

std::int64_t Statement::Number(int column) const {
  return sqlite3_column_int64(statement.get(), column);
}

Database::Database(const std::string& file) {
  // It holds secrets: made for its owner alone before anything is written.
  const int made = open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (made >= 0) close(made);

  sqlite3* opened = nullptr;
  const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  database.reset(opened);
  if (result != SQLITE_OK) throw DatabaseError("Cannot open " + file);
  Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA busy_timeout = 2000;");
}

void Database::Close::operator()(sqlite3* database) const {
  sqlite3_close_v2(database);
}

void Database::Run(const char* sql) const {
  if (sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail(database.get());
}

}  // namespace service
