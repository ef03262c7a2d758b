#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

#include "base/time.h"
#include "platform/net/http_client.h"
#include "platform/net/network_thread.h"

namespace platform {

struct WebSocketRequest {
  // "ws://..." or "wss://..."; "http" and "https" mean the same.
  std::string Url;
  HttpHeaders Headers;
  base::Duration ConnectTimeout = std::chrono::seconds{30};
  // The connection counts as lost after this time without any data; a ping goes out after half of it.
  base::Duration IdleTimeout = std::chrono::seconds{30};
  std::size_t MaxMessageSize = 8 << 20;
};

// Called on the main thread, never inside a call to the socket. Nothing comes after OnClosed.
struct WebSocketEvents {
  std::function<void()> OnOpened;
  std::function<void(std::string message)> OnMessage;
  // Refused, lost or closed. `reason` is for the log; `status` is the HTTP status of a refusal, else 0.
  std::function<void(std::string reason, int status)> OnClosed;
};

// One connection. It ends with this object, which then reports nothing more.
class IWebSocket {
 public:
  virtual ~IWebSocket() = default;
  // Messages go out in order, as soon as the connection is open. A closed connection drops them.
  virtual void Send(std::string message) = 0;
  // Says goodbye to the other side; OnClosed follows.
  virtual void Close() = 0;
};

class IWebSocketClient {
 public:
  virtual ~IWebSocketClient() = default;
  virtual std::unique_ptr<IWebSocket> Connect(WebSocketRequest request, WebSocketEvents events) = 0;
};

class WebSocketClient final : public IWebSocketClient {
 public:
  explicit WebSocketClient(NetworkThread& networkThread) : thread(networkThread) {}
  std::unique_ptr<IWebSocket> Connect(WebSocketRequest request, WebSocketEvents events) override;
  // Connections that are neither open nor refused so far. Tests let time pass only while there are none.
  std::size_t ConnectsUnderWay() const { return static_cast<std::size_t>(underWay.use_count()) - 1; }

 private:
  NetworkThread& thread;
  // Every connection that isn't open yet holds a reference.
  std::shared_ptr<const void> underWay = std::make_shared<char>();
};

}  // namespace platform
