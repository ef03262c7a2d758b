#include "service/functions.h"

#include "base/codec.h"

namespace service {
namespace {

// Longer than any app keeps retrying.
constexpr base::Duration AnswerLife = std::chrono::hours{24};
// For each player: more than his app ever waits for at once.
constexpr int MaxAnswers = 50;

// How many rows have changed since the database was opened.
std::int64_t CountChanges(const Database& database) {
  auto rows = database.Prepare("SELECT total_changes()");
  rows.Step();
  return rows.Number(0);
}

}  // namespace

Functions::Functions(Database& callDatabase, DocumentStore& documentStore, const base::Clock& serviceClock)
    : database(callDatabase), store(documentStore), clock(serviceClock) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS kept_answers (number INTEGER PRIMARY KEY, user TEXT, request TEXT, call TEXT,"
      " answer TEXT, time INTEGER, UNIQUE (user, request));"
      "CREATE INDEX IF NOT EXISTS kept_answers_by_time ON kept_answers (time);"
      // Older services kept every answer for ever.
      "DROP TABLE IF EXISTS answers");
}

std::string Functions::Run(const FunctionCall& call) {
  const auto function = functions.find(call.route);
  if (function == functions.end())
    throw Refusal(shared::RequestErrorCode::Failed, "Unknown function \"" + call.route.substr(0, 60) + "\"");
  if (call.requestId.size() > 100) throw Refusal(shared::RequestErrorCode::InvalidData, "The request id is too long");
  try {
    return RunOnce(function->second, call);
  } catch (const base::JsonError& error) {
    // The request itself was readable: a record isn't.
    base::LogException(std::current_exception(), call.route);
    throw Refusal(shared::RequestErrorCode::InvalidData, error.what());
  }
}

std::string Functions::RunOnce(const Function& function, const FunctionCall& call) {
  const std::string content = base::ToHex(base::Sha256(base::AsBytes(call.route + '\n' + call.body)));
  // Not for strangers: they could fill the table, and the calls open to them can be repeated without harm.
  const bool isKept = !call.userId.empty() && !call.requestId.empty();
  Transaction transaction(store);
  if (isKept) {
    auto rows = database.Prepare("SELECT call, answer FROM kept_answers WHERE user = ? AND request = ?");
    if (rows.Bind(call.userId).Bind(call.requestId).Step()) {
      if (rows.Text(0) == content) return rows.Text(1);
      throw Refusal(shared::RequestErrorCode::InvalidData, "This request id was used for another call");
    }
  }
  const auto changesBefore = CountChanges(database);
  std::string answer = function(call);
  if (isKept && CountChanges(database) != changesBefore) Keep(call, content, answer);
  transaction.Commit();
  return answer;
}

void Functions::Keep(const FunctionCall& call, const std::string& content, const std::string& answer) {
  database.Prepare("INSERT INTO kept_answers (user, request, call, answer, time) VALUES (?, ?, ?, ?, ?)")
      .Bind(call.userId)
      .Bind(call.requestId)
      .Bind(content)
      .Bind(answer)
      .Bind(base::ToUnixMilliseconds(clock.UtcNow()))
      .Run();
  database
      .Prepare(
          "DELETE FROM kept_answers WHERE number IN"
          " (SELECT number FROM kept_answers WHERE user = ? ORDER BY number DESC LIMIT -1 OFFSET ?)")
      .Bind(call.userId)
      .Bind(MaxAnswers)
      .Run();
  ForgetOldAnswers();
}

void Functions::ForgetOldAnswers() {
  // Only a few at a time, so that nobody waits for it. They still become fewer, since each call adds but one.
  database.Prepare("DELETE FROM kept_answers WHERE number IN (SELECT number FROM kept_answers WHERE time < ? LIMIT 2)")
      .Bind(base::ToUnixMilliseconds(clock.UtcNow() - AnswerLife))
      .Run();
}

}  // namespace service
