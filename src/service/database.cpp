#include "service/database.h"

#include <algorithm>
#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

namespace service {
namespace {

namespace fs = std::filesystem;

constexpr const char* Damaged = "-damaged-";

// "2026-01-31T08-15-00Z": some file systems allow no colons.
std::string TimeForFiles(base::TimePoint time) {
  std::string text = base::FormatIsoTime(std::chrono::floor<std::chrono::seconds>(time));
  std::replace(text.begin(), text.end(), ':', '-');
  return text;
}

}  // namespace

Statement::Statement(const Database& statementDatabase, std::string_view sql) : database(&statementDatabase) {
  sqlite3_stmt* made = nullptr;
  const int size = static_cast<int>(sql.size());
  if (sqlite3_prepare_v2(database->database.get(), sql.data(), size, &made, nullptr) != SQLITE_OK) database->Fail();
  statement.reset(made);
}

void Statement::Finalize::operator()(sqlite3_stmt* statement) const {
  sqlite3_finalize(statement);
}

Statement& Statement::Bind(std::string_view text) {
  const char* data = text.empty() ? "" : text.data();
  if (sqlite3_bind_text(statement.get(), ++bound, data, static_cast<int>(text.size()), SQLITE_TRANSIENT) != SQLITE_OK)
    database->Fail();
  return *this;
}

Statement& Statement::Bind(std::int64_t number) {
  if (sqlite3_bind_int64(statement.get(), ++bound, number) != SQLITE_OK) database->Fail();
  return *this;
}

bool Statement::Step() {
  const int result = sqlite3_step(statement.get());
  if (result != SQLITE_ROW && result != SQLITE_DONE) database->Fail();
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
  // Created first, readable by its owner alone: the file will hold secrets.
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
  if (sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
}

bool Database::IsInTransaction() const {
  return sqlite3_get_autocommit(database.get()) == 0;
}

bool Database::IsWhole() const {
  const auto hear = [](void* answer, int, char** columns, char**) {
    *static_cast<std::string*>(answer) = columns[0] ? columns[0] : "";
    return 0;
  };
  std::string answer;
  sqlite3_exec(database.get(), "PRAGMA integrity_check(1)", hear, &answer, nullptr);
  return answer == "ok";
}

void Database::Fail() const {
  const std::string reason = std::string("Database: ") + sqlite3_errmsg(database.get());
  const int code = sqlite3_errcode(database.get()) & 0xFF;
  if (code == SQLITE_FULL) throw DatabaseFull(reason);
  // Damaged column names look like wrong SQL, and a disk that fails to read for a moment looks like damage.
  const bool mayBeDamage = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
  if (!mayBeDamage) throw DatabaseError(reason);
  // Half a change looks like damage, too: the running transaction is undone first.
  sqlite3_exec(database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
  // A disk that has just failed to read may do so again during the check.
  for (int check = 0; check < 3; ++check)
    if (IsWhole()) throw DatabaseError(reason);
  isDamaged = true;
  // From now on, closing it leaves its files as they are: something may still be saved from them.
  sqlite3_db_config(database.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  throw DatabaseDamaged(reason);
}

fs::path PutAside(const fs::path& file, base::TimePoint now) {
  const std::string start = file.stem().string() + Damaged + TimeForFiles(now);
  fs::path aside = file.parent_path() / (start + file.extension().string());
  for (int number = 2; fs::exists(aside); ++number)
    aside.replace_filename(start + '-' + std::to_string(number) + file.extension().string());
  // The database itself last: a file left behind would be taken for a part of the new one.
  for (const char* part : {"-wal", "-shm", ""})
    if (fs::exists(file.string() + part)) fs::rename(file.string() + part, aside.string() + part);
  return aside;
}

bool HasDamagedForerunner(const fs::path& file) {
  const std::string start = file.stem().string() + Damaged;
  const fs::directory_iterator neighbours(file.parent_path());
  return std::any_of(begin(neighbours), end(neighbours), [&](const fs::directory_entry& neighbour) {
    return neighbour.path().filename().string().starts_with(start);
  });
}

}  // namespace service
