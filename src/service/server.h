#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "base/time.h"
#include "service/backlog.h"
#include "service/doorkeeper.h"
#include "service/web.h"

namespace service {

struct ServerLimits {
  Doorkeeper::Limits door;
  Backlog::Limits backlog;
  // How long a peer may take to leave after the goodbye, before it is dropped.
  std::chrono::milliseconds goodbyeTime = std::chrono::seconds{30};
};

// The network side of the service: HTTP and WebSockets on one port, all on the thread that calls Run().
// Slow, oversized and malformed requests end here.
class Server {
 public:
  // Listens at once; port 0 takes a free one. Throws base::Error when the address is taken.
  Server(WebHandler& webHandler, const std::string& host, std::uint16_t port, const ServerLimits& limits = {});
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;
  ~Server();

  // "127.0.0.1:40123"
  std::string Address() const;

  // Whether anybody is connected. From any thread.
  bool HasGuests() const;

  // Serves until Stop(), and calls `tick` in between, about every 20 ms.
  void Run(std::function<void()> tick);

  // Runs `work` on the thread of Run(), and returns when it is done.
  void RunThere(const std::function<void()>& work);

  // From any thread.
  void Stop();

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace service
