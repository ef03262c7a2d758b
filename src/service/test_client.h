#pragma once

#include <algorithm>
#include <arpa/inet.h>
#include <cstdint>
#include <string>
#include <string_view>
#include <sys/socket.h>
#include <unistd.h>

namespace service {

// A bare connection that says whatever it is told to: half a request, a broken frame, or nothing at all.
class BareClient {
 public:
  BareClient(std::uint16_t port, std::string_view start, const char* from = "127.0.0.1")
      : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in own{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {inet_addr(from)}};
    bind(socket, reinterpret_cast<sockaddr*>(&own), sizeof(own));
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof(address));
    Say(start);
  }
  BareClient(const BareClient&) = delete;
  BareClient& operator=(const BareClient&) = delete;
  ~BareClient() { close(socket); }

  // False once the service has hung up.
  bool Say(std::string_view words) { return send(socket, words.data(), words.size(), MSG_NOSIGNAL) >= 0; }
  std::string Hear() {
    char words[4096];
    const auto size = recv(socket, words, sizeof(words), 0);
    return {words, static_cast<std::size_t>(std::max<ssize_t>(size, 0))};
  }

 private:
  int socket;
};

}  // namespace service
