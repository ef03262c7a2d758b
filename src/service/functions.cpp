#include "service/functions.h"

#include "base/codec.h"

namespace service {
namespace {

// Longer than any app goes on trying.
constexpr base::Duration AnswerLife = std::chrono::hours{24};

}  // namespace

Functions::Functions(Database& callDatabase, DocumentStore& documentStore, const base::Clock& serviceClock)
    : database(callDatabase), store(documentStore), clock(serviceClock) {
  database.Run(
      "CREATE TABLE IF NOT EXISTS answers (user TEXT, request TEXT, call TEXT, answer TEXT, time INTEGER,"
      " PRIMARY KEY (user, request)) WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS answers_by_time ON answers (time)");
}

std::string Functions::Run(const FunctionCall& call) {
  const auto function = functions.find(call.route);
  if (function == functions.end())
    throw Refusal(shared::RequestErrorCode::Failed, "Unknown function \"" + call.route.substr(0, 60) + "\"");
  if (call.requestId.size() > 100) throw Refusal(shared::RequestErrorCode::InvalidData, "The request id is too long");
  try {
    return RunOnce(function->second, call);
  } catch (const base::JsonError& error) {
    throw Refusal(shared::RequestErrorCode::InvalidData, error.what());
  }
}

std::string Functions::RunOnce(const Function& function, const FunctionCall& call) {
  const std::string content = base::ToHex(base::Sha256(base::AsBytes(call.route + '\n' + call.body)));
  // Strangers could fill the table, and what they may call can be repeated without harm.
  const bool isKept = !call.userId.empty() && !call.requestId.empty();
  Transaction transaction(store);
  if (isKept) {
    auto rows = database.Prepare("SELECT call, answer FROM answers WHERE user = ? AND request = ?");
    if (rows.Bind(call.userId).Bind(call.requestId).Step()) {
      if (rows.Text(0) == content) return rows.Text(1);
      throw Refusal(shared::RequestErrorCode::InvalidData, "This request id was used for another call");
    }
  }
  std::string answer = function(call.userId, call.body);
  if (isKept) {
    database.Prepare("INSERT INTO answers VALUES (?, ?, ?, ?, ?)")
        .Bind(call.userId)
        .Bind(call.requestId)
        .Bind(content)
        .Bind(answer)
        .Bind(base::ToUnixMilliseconds(clock.UtcNow()))
        .Run();
    ForgetOldAnswers();
  }
  transaction.Commit();
  return answer;
}

void Functions::ForgetOldAnswers() {
  const base::TimePoint now = clock.UtcNow();
  if (now < nextCleaning) return;
  nextCleaning = now + std::chrono::hours{1};
  database.Prepare("DELETE FROM answers WHERE time < ?").Bind(base::ToUnixMilliseconds(now - AnswerLife)).Run();
}

}  // namespace service
