#include "platform/net/web_socket_client.h"

#include <arpa/inet.h>
#include <boost/asio/post.hpp>
#include <gtest/gtest.h>
#include <latch>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "base/clock.h"
#include "platform/net/network_state.h"

namespace platform {
namespace {

// Notes how the first connection to it begins, and hangs up.
class FirstWord {
 public:
  FirstWord() : listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address));
    listen(listener, 5);
    socklen_t size = sizeof(address);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    thread = std::thread([this] {
      const int peer = accept(listener, nullptr, nullptr);
      char text[64] = {};
      if (recv(peer, text, sizeof(text) - 1, 0) > 0) word = std::string(text).substr(0, std::string(text).find(' '));
      close(peer);
    });
  }
  ~FirstWord() {
    if (thread.joinable()) thread.join();
    close(listener);
  }
  const std::string& Wait() {
    thread.join();
    return word;
  }
  std::uint16_t port = 0;

 private:
  int listener;
  std::string word;
  std::thread thread;
};

TEST(WebSocketClientTest, NobodyConnectsForWhoGaveUpDuringTheLookUp) {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  NetworkThread thread;
  WebSocketClient sockets{thread};
  HttpClient http{thread};
  for (const bool isClosed : {false, true}) {
    FirstWord server;
    const std::string place = "localhost:" + std::to_string(server.port);
    int ends = 0;
    // Until then the network thread waits, so that it learns of it before the name can be found.
    std::latch givenUp{1};
    boost::asio::post(thread.GetState().context, [&givenUp] { givenUp.wait(); });
    auto socket = sockets.Connect({.Url = "ws://" + place}, {.OnClosed = [&](const std::string&, int) { ++ends; }});
    if (isClosed) {
      socket->Close();
    } else {
      socket.reset();
    }
    givenUp.count_down();
    // Names are looked up one after the other, so this comes later than the other would.
    const auto call = http.Send({.Method = "LATER", .Url = "http://" + place});
    while (!call.IsDone() || ends < (isClosed ? 1 : 0)) loop.RunFrame();
    EXPECT_EQ(server.Wait(), "LATER");
    EXPECT_EQ(ends, isClosed ? 1 : 0);
  }
}

}  // namespace
}  // namespace platform
