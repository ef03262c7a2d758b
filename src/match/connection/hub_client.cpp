#include "match/connection/hub_client.h"

#include "base/log.h"
#include "rules/core_game.h"

namespace match {

using Times = rules::CoreGameConstants::Client;

base::Task<> HubClient::Connect() {
  co_await Open(Times::ConnectTimeout);
}

base::Task<> HubClient::Open(base::Duration timeout) {
  platform::WebSocketRequest request{.Url = url, .ConnectTimeout = timeout};
  request.Headers = co_await getHeaders();
  if (isClosing) throw base::Cancelled();
  greeting = std::make_shared<base::TaskSource<>>();
  session =
      std::make_unique<HubSession>(client, std::move(request),
                                   HubSessionEvents{.OnGreeted = [this] { greeting->SetResult(); },
                                                    .OnCall = [this](const shared::HubMessage& call) { OnCall(call); },
                                                    .OnEnded = [this](const HubError& reason) { OnEnded(reason); }});
  co_await greeting->GetTask();
}

base::Task<> HubClient::Send(std::string method, std::vector<base::FreeValue> arguments) {
  if (!session) throw HubError("There is no connection", false);
  co_await session->Send(std::move(method), std::move(arguments));
}

void HubClient::OnCall(const shared::HubMessage& call) {
  const std::string name = call.target.value_or("");
  const auto method = methods.find(name);
  if (method == methods.end()) return base::LogWarning("The hub calls \"{}\", which nobody knows", name);
  method->second(call.arguments.value_or(std::vector<base::FreeValue>{}));
}

void HubClient::OnEnded(const HubError& reason) {
  if (!isClosing) events.OnError(reason.what());
  if (!greeting->IsDone()) {
    const auto attempt = greeting;
    attempt->SetError(isClosing ? std::make_exception_ptr(base::Cancelled()) : std::make_exception_ptr(reason));
  } else if (!isClosing) {
    if (reason.IsFinal) return events.OnClosed(false);
    wayBack = FindWayBack();
  }
}

base::Routine HubClient::FindWayBack() {
  events.OnReconnecting();
  // Grows with each attempt: on a very slow line, a fixed timeout would be too short every time.
  base::Duration patience{};
  for (const auto& pause : Times::ReconnectPolicy) {
    if (!pause) break;
    co_await base::RealSeconds(base::ToSeconds(*pause));
    patience += Times::PingTimeoutInterval;
    try {
      co_await Open(patience);
      events.OnReconnected();
      co_return;
    } catch (const HubError& error) {
      if (error.IsFinal) break;
    } catch (const base::Error& error) {
      base::LogWarning("No way back to the match yet: {}", error.what());
    }
  }
  events.OnClosed(false);
}

base::Task<> HubClient::Close() {
  isClosing = true;
  if (!goodbye) goodbye = SayGoodbye();
  return *goodbye;
}

base::Task<> HubClient::SayGoodbye() {
  wayBack.Stop();
  if (session) co_await session->Close();
  events.OnClosed(true);
}

}  // namespace match
