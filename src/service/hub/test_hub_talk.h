#pragma once

#include "rules/core_game.h"
#include "service/test_app.h"
#include "shared/domains/matchmaking.h"
#include "shared/firebase/document_record.h"
#include "shared/wire/hub.h"

namespace service {

// A player's end of the hub.
class HubTalk {
 public:
  HubTalk(const TestApp& app, const std::string& matchId, const std::string& userId) : network(app.network) {
    platform::WebSocketRequest request{.Url = app.address + "/coregame-dot-/match"};
    request.Headers = {
        {"Authorization", "Bearer " + app.session.IdToken}, {"X-User-Id", userId}, {"X-Match-Id", matchId}};
    socket = network.sockets.Connect(std::move(request),
                                     {.OnOpened = {},
                                      .OnMessage = [this](const std::string& text) { received += text; },
                                      .OnClosed = [this](const std::string&, int status) { closedWith = status; }});
    SendRecord(base::ToJson(shared::HubHandshake{}));
  }

  template <class... Arguments>
  void Call(const char* method, const Arguments&... arguments) {
    const std::vector<base::FreeValue> list{base::FreeValue(base::ParseJson(base::ToJson(arguments)))...};
    SendRecord(base::ToJson(
        shared::HubMessage{
            .type = shared::HubMessageType::Invocation, .invocationId = "1", .target = method, .arguments = list},
        {.writeNulls = false}));
  }
  void SendRecord(const std::string& record) { socket->Send(record + shared::HubRecordEnd); }

  std::string NextRecord() {
    std::size_t end = 0;
    network.RunUntil([&] { return (end = received.find(shared::HubRecordEnd)) != std::string::npos || closedWith; });
    if (end == std::string::npos) throw base::Error("The hub is closed");
    const std::string record = received.substr(0, end);
    received.erase(0, end + 1);
    return record;
  }
  shared::HubMessage Next() { return base::FromJson<shared::HubMessage>(NextRecord()); }
  rules::CoreGameStep NextStep() {
    for (;;) {
      const auto message = Next();
      if (message.target == "ReceiveAgentStep")
        return base::FromJsonValue<rules::CoreGameStep>(message.arguments->at(1));
    }
  }
  // The error of the last call; empty when it went well.
  std::string NextError() {
    for (;;) {
      const auto message = Next();
      if (message.type == shared::HubMessageType::Completion) return message.error.value_or("");
    }
  }
  int WaitForEnd() {
    network.RunUntil([&] { return closedWith.has_value(); });
    return *closedWith;
  }

 private:
  AppNetwork& network;
  std::string received;
  std::optional<int> closedWith;
  std::unique_ptr<platform::IWebSocket> socket;
};

// Learns of the match as the app does: from the ticket.
inline std::string WaitForMatch(TestApp& app, const std::string& ticketId) {
  DocumentTalk talk(app.network, app.address, app.session.IdToken);
  talk.Send({.Id = 1,
             .Operation = shared::DocumentOperation::Listen,
             .Path = shared::MatchmakingConstants::GetTicketDocumentPath("Default/v1", ticketId)});
  for (;;) {
    const auto fields = shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields);
    const auto ticket = shared::FromDocument<shared::Ticket>(fields);
    if (!ticket.Assignment.MatchId.empty()) return ticket.Assignment.MatchId;
  }
}

}  // namespace service
