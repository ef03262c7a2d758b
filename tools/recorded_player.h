#pragma once

#include <set>

#include "rules/recorded_match.h"
#include "service/hub/match.h"
#include "shared/wire/hub.h"

namespace tools {

// Decides for a player who knows no more than what his app was told.
class Mind {
 public:
  virtual ~Mind() = default;
  virtual void Hear(const rules::CoreGameStep& step) = 0;
  // Empty while he has to wait.
  virtual rules::ByteLists Decide() = 0;

  // The keys of all messages so far.
  std::multiset<std::string> messages;
};

// A player at the hub of a match, who keeps what he receives.
class RecordedPlayer final : public service::TextPeer {
 public:
  RecordedPlayer(service::Match& match, service::Alarms& alarms, const std::string& id, std::unique_ptr<Mind> ownMind)
      : mind(std::move(ownMind)), session(*this, alarms, id, match.Connect(id)) {
    session.OnText(base::ToJson(shared::HubHandshake{}) + shared::HubRecordEnd);
    Call(rules::ICoreGameServer::ReadyToStart, -1);
  }

  // The service hangs up on silent players.
  void Ping() { session.OnText(base::ToJson(shared::HubMessage{}) + shared::HubRecordEnd); }

  void Act() {
    auto move = mind->Decide();
    if (move.empty()) return;
    const int lastStep = recorded.Steps.back().Index;
    Call(rules::ICoreGameServer::ApplyPlayerMessage,
         rules::CoreGamePlayerMessage{.PreviousStepIndex = lastStep, .Actions = std::move(move)});
  }

  const std::multiset<std::string>& Messages() const { return mind->messages; }

  rules::RecordedMatch recorded;

 private:
  void Send(std::string text) override {
    for (std::size_t start = 0, end = 0; (end = text.find(shared::HubRecordEnd, start)) != text.npos; start = end + 1)
      OnRecord(base::FromJson<shared::HubMessage>(std::string_view{text}.substr(start, end - start)));
  }
  void Close(std::string reason) override { throw base::Error("The service hung up: " + reason); }

  void OnRecord(const shared::HubMessage& message) {
    if (message.error) throw base::Error(*message.error);
    if (message.target == rules::ICoreGameClient::ReceiveMatch)
      recorded.Match = base::FromJsonValue<shared::Match>(message.arguments->at(0));
    if (message.target != rules::ICoreGameClient::ReceiveAgentStep) return;
    recorded.Steps.push_back(base::FromJsonValue<rules::CoreGameStep>(message.arguments->at(1)));
    mind->Hear(recorded.Steps.back());
  }

  template <class Argument>
  void Call(const char* method, const Argument& argument) {
    session.OnText(base::ToJson(shared::HubMessage{
                       .type = shared::HubMessageType::Invocation,
                       .target = method,
                       .arguments = std::vector{base::FreeValue(base::ParseJson(base::ToJson(argument)))}}) +
                   shared::HubRecordEnd);
  }

  std::unique_ptr<Mind> mind;
  service::HubSession session;
};

}  // namespace tools
