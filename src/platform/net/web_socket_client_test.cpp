#include "platform/net/web_socket_client.h"

#include <arpa/inet.h>
#include <boost/asio/post.hpp>
#include <gtest/gtest.h>
#include <latch>
#include <openssl/sha.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "base/clock.h"
#include "base/codec.h"
#include "platform/net/network_state.h"

namespace platform {
namespace {

std::string Hear(int peer) {
  char words[4096];
  const auto size = recv(peer, words, sizeof(words), 0);
  return {words, static_cast<std::size_t>(std::max<ssize_t>(size, 0))};
}

// Talks to the first client that connects, then hangs up.
class OneGuestServer {
 public:
  explicit OneGuestServer(std::function<void(int peer)> talk) : listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address));
    listen(listener, 5);
    socklen_t size = sizeof(address);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    place = "localhost:" + std::to_string(ntohs(address.sin_port));
    thread = std::thread([this, talk = std::move(talk)] {
      const int peer = accept(listener, nullptr, nullptr);
      talk(peer);
      close(peer);
    });
  }
  ~OneGuestServer() {
    Wait();
    close(listener);
  }
  void Wait() {
    if (thread.joinable()) thread.join();
  }
  std::string place;

 private:
  int listener;
  std::thread thread;
};

// What the server answers to the request for a WebSocket.
std::string Welcome(const std::string& request) {
  const std::string name = "Sec-WebSocket-Key: ";
  const std::string key = request.substr(request.find(name) + name.size(), 24) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
  std::array<std::uint8_t, SHA_DIGEST_LENGTH> digest{};
  SHA1(base::AsBytes(key).data(), key.size(), digest.data());
  return "HTTP/1.1 101 Welcome\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: " +
         base::ToBase64(digest) + "\r\n\r\n";
}

TEST(WebSocketClientTest, NobodyConnectsForWhoGaveUpDuringTheLookUp) {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  NetworkThread thread;
  WebSocketClient sockets{thread};
  HttpClient http{thread};
  for (const bool isClosed : {false, true}) {
    std::string request;
    OneGuestServer server{[&request](int peer) { request = Hear(peer); }};
    int ends = 0;
    // Holds up the network thread, so that it hears of the end before the look-up is done.
    std::latch givenUp{1};
    boost::asio::post(thread.GetState().context, [&givenUp] { givenUp.wait(); });
    auto socket =
        sockets.Connect({.Url = "ws://" + server.place}, {.OnClosed = [&](const std::string&, int) { ++ends; }});
    if (isClosed) {
      socket->Close();
    } else {
      socket.reset();
    }
    givenUp.count_down();
    // Names are looked up in order, so this request arrives after the abandoned one would.
    const auto call = http.Send({.Method = "LATER", .Url = "http://" + server.place});
    while (!call.IsDone() || ends < (isClosed ? 1 : 0)) loop.RunFrame();
    server.Wait();
    EXPECT_TRUE(request.starts_with("LATER")) << request;
    EXPECT_EQ(ends, isClosed ? 1 : 0);
  }
}

// The message has many pieces, so that the goodbye falls between two of them.
TEST(WebSocketClientTest, SaysGoodbyeAmidAMessage) {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  NetworkThread thread;
  WebSocketClient sockets{thread};
  std::string words{"\x81\x05whole\x01\x01x"};
  for (int piece = 0; piece < 400; ++piece) words += std::string{"\0\x01x", 3};
  words += "\x80\x01x";
  for (int time = 0; time < 30; ++time) {
    OneGuestServer server{[&words](int peer) {
      const std::string start = Welcome(Hear(peer)) + words;
      send(peer, start.data(), start.size(), MSG_NOSIGNAL);
      // The goodbye.
      Hear(peer);
      send(peer, "\x88\0", 2, MSG_NOSIGNAL);
    }};
    bool isOver = false;
    std::unique_ptr<IWebSocket> socket;
    socket = sockets.Connect({.Url = "ws://" + server.place},
                             {.OnMessage = [&socket](const std::string&) { socket->Close(); },
                              .OnClosed = [&isOver](const std::string&, int) { isOver = true; }});
    while (!isOver) loop.RunFrame();
  }
}

}  // namespace
}  // namespace platform
