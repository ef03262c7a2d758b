#include "match/connection/hub_session.h"

#include "base/log.h"
#include "rules/core_game.h"

namespace match {
namespace {

using shared::HubMessageType;
using Times = rules::CoreGameConstants::Client;

constexpr base::JsonProfile Profile{.writeNulls = false};
constexpr double GoodbyeSeconds = 2;

base::Duration Now() {
  return base::MainLoop::Current().GetClock().SinceStart();
}

// Signed out, not at this table, or the match is gone.
bool IsFinalRefusal(int httpStatus) {
  return httpStatus == 401 || httpStatus == 403 || httpStatus == 404;
}

}  // namespace

HubSession::HubSession(platform::IWebSocketClient& client, platform::WebSocketRequest request,
                       HubSessionEvents sessionEvents)
    : events(std::move(sessionEvents)) {
  platform::WebSocketEvents socketEvents;
  socketEvents.OnOpened = [this, patience = request.ConnectTimeout] {
    socket->Send(base::ToJson(shared::HubHandshake{}) + shared::HubRecordEnd);
    silenceWatch = WatchForSilence(patience);
  };
  socketEvents.OnMessage = [this](const std::string& text) { OnText(text); };
  socketEvents.OnClosed = [this](const std::string& reason, int status) { End(reason, IsFinalRefusal(status)); };
  socket = client.Connect(std::move(request), std::move(socketEvents));
}

base::Task<> HubSession::Send(std::string method, std::vector<base::FreeValue> arguments) {
  if (!isGreeted || ended.IsDone()) throw HubError("There is no connection", false);
  const std::string id = std::to_string(++callCount);
  const base::Task<> answered = calls[id].GetTask();
  Write({.type = HubMessageType::Invocation,
         .invocationId = id,
         .target = std::move(method),
         .arguments = std::move(arguments)});
  co_await answered;
}

base::Task<> HubSession::Close() {
  if (ended.IsDone()) co_return;
  isClosing = true;
  if (isGreeted) Write({.type = HubMessageType::Close});
  socket->Close();
  const base::Routine patience = base::CallAfter(*this, GoodbyeSeconds, [this] { End("No goodbye", true); });
  co_await ended.GetTask();
  patience.Stop();
}

void HubSession::OnText(const std::string& text) {
  lastSign = Now();
  unfinished += text;
  std::size_t start = 0;
  for (std::size_t end; (end = unfinished.find(shared::HubRecordEnd, start)) != std::string::npos; start = end + 1) {
    if (ended.IsDone()) return;
    OnRecord(std::string_view(unfinished).substr(start, end - start));
  }
  unfinished.erase(0, start);
}

void HubSession::OnRecord(std::string_view record) {
  try {
    if (!isGreeted) return OnGreeting(record);
    const auto message = base::FromJson<shared::HubMessage>(record);
    if (message.type == HubMessageType::Invocation) events.OnCall(message);
    if (message.type == HubMessageType::Completion) OnCompletion(message);
    if (message.type == HubMessageType::Close) {
      socket->Close();
      End(message.error.value_or("Closed by the service"), true);
    }
  } catch (const base::JsonError& error) {
    // A match can't go on when one of its messages is missing.
    socket->Close();
    End(error.what(), true);
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "Match");
  }
}

void HubSession::OnGreeting(std::string_view record) {
  const auto reply = base::FromJson<shared::HubHandshakeReply>(record);
  if (reply.error) return End(*reply.error, true);
  isGreeted = true;
  silenceWatch.Stop();
  silenceWatch = WatchForSilence(Times::PingTimeoutInterval);
  Ping().Forget();
  events.OnGreeted();
}

void HubSession::OnCompletion(const shared::HubMessage& completion) {
  auto call = calls.extract(completion.invocationId.value_or(""));
  if (!call) return;
  if (completion.error) {
    call.mapped().SetError(std::make_exception_ptr(base::Error(*completion.error)));
  } else {
    call.mapped().SetResult();
  }
}

void HubSession::End(const std::string& reason, bool isFinal) {
  if (!ended.TrySetResult()) return;
  for (auto& [id, call] : std::exchange(calls, {})) {
    if (isClosing) {
      call.TryCancel();
    } else {
      call.TrySetError(std::make_exception_ptr(HubError(reason, isFinal)));
    }
  }
  events.OnEnded(HubError(reason, isFinal));
}

void HubSession::Write(const shared::HubMessage& message) {
  socket->Send(base::ToJson(message, Profile) + shared::HubRecordEnd);
}

base::Routine HubSession::Ping() {
  while (!ended.IsDone()) {
    Write({.type = HubMessageType::Ping});
    co_await base::RealSeconds(base::ToSeconds(Times::PingInterval));
  }
}

base::Routine HubSession::WatchForSilence(base::Duration patience) {
  lastSign = Now();
  for (;;) {
    const base::Duration left = lastSign + patience - Now();
    if (left <= base::Duration{}) break;
    co_await base::RealSeconds(base::ToSeconds(left));
  }
  End("The service is silent", false);
}

}  // namespace match
