#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "match/connection/hub_connection.h"
#include "platform/net/web_socket_client.h"
#include "shared/wire/hub.h"

namespace match {

// Plays the service's end of hub connections: it lets the app in or refuses it, calls, hangs up, and notes what it was
// told, such as "AcknowledgeStep 3".
class ScriptedHub final : public platform::IWebSocketClient {
 public:
  std::unique_ptr<platform::IWebSocket> Connect(platform::WebSocketRequest request,
                                                platform::WebSocketEvents socketEvents) override {
    requests.push_back(std::move(request));
    events = std::move(socketEvents);
    isOpen = false;
    Later([this] {
      if (isReachable) return Accept();
      Hang("Refused", refusal);
    });
    return std::make_unique<Socket>(*this);
  }

  template <class... Arguments>
  void Call(std::string method, const Arguments&... arguments) {
    Say({.type = shared::HubMessageType::Invocation,
         .target = std::move(method),
         .arguments = std::vector<base::FreeValue>{base::FreeValue(base::ParseJson(base::ToJson(arguments)))...}});
  }
  void Say(const shared::HubMessage& message) { SayText(base::ToJson(message, {.writeNulls = false})); }
  void SayText(std::string record) {
    Later([this, record = std::move(record)] {
      if (isOpen && !isSilent && events.OnMessage) events.OnMessage(record + shared::HubRecordEnd);
    });
  }
  // The line is cut, or the service hangs up.
  void Hang(const std::string& reason, int status = 0) {
    isOpen = false;
    const auto onClosed = std::exchange(events, {}).OnClosed;
    if (onClosed) onClosed(reason, status);
  }

  bool isReachable = true;
  // The status with which it refuses.
  int refusal = 0;
  // Connected, but nothing arrives any more.
  bool isSilent = false;
  bool isOpen = false;
  std::vector<platform::WebSocketRequest> requests;
  std::vector<std::string> told;

 private:
  class Socket final : public platform::IWebSocket {
   public:
    explicit Socket(ScriptedHub& scriptedHub) : hub(scriptedHub) {}
    void Send(std::string message) override { hub.Hear(message); }
    void Close() override {
      hub.Later([&closing = hub] { closing.Hang("Closed"); });
    }

   private:
    ScriptedHub& hub;
  };
  friend class Socket;

  // Never inside the call that led to it.
  void Later(std::function<void()> work) { base::MainLoop::Current().Post(std::move(work)); }

  void Accept() {
    isOpen = true;
    if (events.OnOpened) events.OnOpened();
  }

  void Hear(std::string_view text) {
    text.remove_suffix(1);
    if (text.find("\"protocol\"") != std::string_view::npos) return SayText("{}");
    const auto message = base::FromJson<shared::HubMessage>(text);
    if (message.type == shared::HubMessageType::Close) told.push_back("Close");
    if (message.type != shared::HubMessageType::Invocation) return;
    std::string line = *message.target;
    for (const auto& argument : *message.arguments) line += ' ' + base::ToJson(argument);
    told.push_back(std::move(line));
    Say({.type = shared::HubMessageType::Completion, .invocationId = message.invocationId});
  }

  platform::WebSocketEvents events;
};

// An open connection that only notes what it is told.
class NotedHub final : public IHubConnection {
 public:
  base::Task<> Send(std::string method, std::vector<base::FreeValue> arguments) override {
    for (const auto& argument : arguments) method += ' ' + base::ToJson(argument);
    told.push_back(std::move(method));
    return base::Task<>::Done();
  }
  base::Task<> Close() override {
    told.push_back("Close");
    return base::Task<>::Done();
  }
  std::vector<std::string> told;
};

}  // namespace match
