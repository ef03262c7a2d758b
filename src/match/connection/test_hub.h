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
                                                platform::WebSocketEvents socketEvents) override;

  template <class... Arguments>
  void Call(std::string method, const Arguments&... arguments) {
    Say({.type = shared::HubMessageType::Invocation,
         .target = std::move(method),
         .arguments = std::vector<base::FreeValue>{base::FreeValue(base::ParseJson(base::ToJson(arguments)))...}});
  }
  void Say(const shared::HubMessage& message) { SayText(base::ToJson(message, {.writeNulls = false})); }
  void SayText(std::string record);
  // The line is cut, or the service hangs up.
  void Hang(const std::string& reason, int status = 0);

  bool isReachable = true;
  // How long it takes to connect. With a shorter timeout, connecting fails.
  base::Duration slowness{};
  // The HTTP status of a refusal.
  int refusal = 0;
  // Connected, but nothing arrives any more.
  bool isSilent = false;
  bool isOpen = false;
  std::vector<platform::WebSocketRequest> requests;
  std::vector<std::string> told;

 private:
  class Socket final : public platform::IWebSocket {
   public:
    explicit Socket(ScriptedHub& scriptedHub) : hub(scriptedHub), number(scriptedHub.requests.size()) {}
    // Like a real socket, this one reports nothing once it is gone, not even the end that Close() has posted.
    ~Socket() override {
      if (number == hub.requests.size()) hub.events = {};
    }
    void Send(std::string message) override;
    void Close() override {
      hub.Later([&closing = hub] { closing.Hang("Closed"); });
    }

   private:
    ScriptedHub& hub;
    const std::size_t number;
  };
  friend class Socket;

  // Posts the work, so that it never runs inside the call that led to it.
  void Later(std::function<void()> work) { base::MainLoop::Current().Post(std::move(work)); }

  void Accept();
  void Hear(std::string_view text);

  platform::WebSocketEvents events;
};

// An open connection that only notes what it is told.
class NotedHub final : public IHubConnection {
 public:
  base::Task<> Send(std::string method, std::vector<base::FreeValue> arguments) override;
  base::Task<> Close() override;
  std::vector<std::string> told;
};

}  // namespace match
