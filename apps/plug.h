#pragma once

#include <utility>

#include "base/container.h"
#include "base/main_loop.h"
#include "platform/net/web_socket_client.h"

// The line to the match, which the test can cut.
class Plug final : public platform::IWebSocketClient {
 public:
  std::unique_ptr<platform::IWebSocket> Connect(platform::WebSocketRequest request,
                                                platform::WebSocketEvents events) override {
    auto line = std::make_unique<Line>();
    onClosed = events.OnClosed;
    if (isOut) {
      base::MainLoop::Current().Post([this] { Cut(); });
    } else {
      line->socket = network->Connect(std::move(request), std::move(events));
    }
    current = line.get();
    return line;
  }
  void Pull() {
    isOut = true;
    current->socket.reset();
    Cut();
  }
  void PutIn() { isOut = false; }

 private:
  struct Line final : platform::IWebSocket {
    void Send(std::string message) override {
      if (socket) socket->Send(std::move(message));
    }
    void Close() override {
      if (socket) socket->Close();
    }
    std::unique_ptr<platform::IWebSocket> socket;
  };
  void Cut() { std::exchange(onClosed, nullptr)("The plug is out", 0); }

  base::Inject<platform::WebSocketClient> network;
  std::function<void(std::string reason, int status)> onClosed;
  Line* current = nullptr;
  bool isOut = false;
};
