#pragma once

#include "base/container.h"
#include "platform/net/http_client.h"
#include "platform/net/web_socket_client.h"

namespace platform {

// The network clients of an app with their thread. Must outlive everything that uses them.
class Network {
 public:
  void Install(base::Container& container) {
    container.Instance<HttpClient, IHttpClient>(http);
    container.Instance<WebSocketClient, IWebSocketClient>(sockets);
  }

 private:
  NetworkThread thread;
  HttpClient http{thread};
  WebSocketClient sockets{thread};
};

}  // namespace platform
