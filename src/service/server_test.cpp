#include "service/server.h"

#include <gtest/gtest.h>
#include <set>
#include <thread>
#include <vector>

#include "service/test_client.h"

namespace service {
namespace {

using namespace std::chrono_literals;

constexpr const char* Here = "127.0.0.1";
constexpr const char* There = "127.0.0.2";

constexpr const char* Handshake =
    "GET / HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
    "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";

constexpr const char* Question = "POST / HTTP/1.1\r\nHost: localhost\r\nContent-Length: 0\r\n\r\n";

// More than the network buffers for a peer that does not read.
constexpr std::size_t LongText = 16 << 20;

// A WebSocket frame, masked with zeros.
std::string Frame(char kind, std::string_view words) {
  return std::string{kind, static_cast<char>(0x80 | words.size()), 0, 0, 0, 0} + std::string(words);
}

// A server with long answers, which closes each WebSocket at its first text.
class ServerTest : public testing::Test, public WebHandler {
 protected:
  ~ServerTest() override { Stop(); }

  void Start(std::chrono::milliseconds goodbyeTime) {
    const ServerLimits limits{.door = {.all = 4, .perHome = 2, .newcomers = 0},
                              .backlog = {.perPeer = LongText, .all = 3 * LongText},
                              .goodbyeTime = goodbyeTime};
    server = std::make_unique<Server>(*this, Here, 0, limits);
    thread = std::thread([this] { server->Run([] {}); });
  }
  void Stop() {
    if (!server) return;
    server->Stop();
    thread.join();
    server.reset();
  }

  // Connects as many clients as there are places, half of them from each address.
  std::vector<std::unique_ptr<BareClient>> FillAllPlaces(const char* words = Handshake,
                                                         std::string_view reply = "HTTP/1.1 101") {
    const std::string address = server->Address();
    const auto port = static_cast<std::uint16_t>(std::stoi(address.substr(address.rfind(':') + 1)));
    std::vector<std::unique_ptr<BareClient>> clients;
    for (const char* from : {Here, Here, There, There}) {
      clients.push_back(std::make_unique<BareClient>(port, words, from));
      EXPECT_TRUE(clients.back()->Hear().starts_with(reply)) << from;
    }
    return clients;
  }

  // Each client sends `words`, the server closes all conversations, and each client then sends `rest`.
  void PartAmid(std::vector<std::unique_ptr<BareClient>>& clients, const std::string& words, const std::string& rest) {
    for (auto& client : clients) client->Say(words);
    // Gives the server time to read them.
    for (int i = 0; i < 5; ++i) server->RunThere([] {});
    server->RunThere([this] {
      for (TextPeer* peer : peers) peer->Close("Time is up");
    });
    for (auto& client : clients) {
      client->Hear();
      client->Say(rest);
    }
  }

  std::size_t CountPeers() {
    std::size_t count = 0;
    server->RunThere([&] { count = peers.size(); });
    return count;
  }

  bool AllLeave() {
    return WaitUntil([this] { return CountPeers() == 0 && !server->HasGuests(); });
  }

  template <class Condition>
  static bool WaitUntil(Condition condition) {
    const auto end = std::chrono::steady_clock::now() + 20s;
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      std::this_thread::sleep_for(1ms);
    }
    return true;
  }

  std::unique_ptr<Server> server;
  std::set<TextPeer*> peers;

 private:
  class Refusal final : public TextSession {
   public:
    Refusal(std::set<TextPeer*>& allPeers, TextPeer& ownPeer) : peers(allPeers), peer(ownPeer) { peers.insert(&peer); }
    ~Refusal() override { peers.erase(&peer); }
    void OnText(const std::string&) override { peer.Close("No"); }

   private:
    std::set<TextPeer*>& peers;
    TextPeer& peer;
  };

  WebReply Answer(const WebRequest&) override { return {.body = std::string(LongText, 'x')}; }
  WebReply Refuse(int status, std::string reason) override { return {status, std::move(reason), {}}; }
  std::unique_ptr<TextSession> Open(const WebRequest&, TextPeer& peer, WebReply&) override {
    return std::make_unique<Refusal>(peers, peer);
  }

  std::thread thread;
};

TEST_F(ServerTest, EveryPlaceComesBack) {
  Start(50ms);
  const std::string refused = Frame('\x81', "x");
  struct Case {
    const char* name;
    std::string words;
    std::string rest;
  };
  for (const Case& broken : {
           Case{"an unmasked frame behind a refused text", refused + "\x81\x01x", ""},
           Case{"bad UTF-8 behind a refused text", refused + Frame('\x81', "\xFF"), ""},
           Case{"a reserved bit behind a refused text", refused + Frame('\xC1', "x"), ""},
           Case{"a text in two pieces behind a refused one", refused + Frame('\x01', "x") + Frame('\x80', "x"), ""},
           Case{"a text whose second half is bad UTF-8", Frame('\x81', "xxxx").substr(0, 8), "\xFF\xFF"},
       }) {
    SCOPED_TRACE(broken.name);
    auto clients = FillAllPlaces();
    PartAmid(clients, broken.words, broken.rest);
    ASSERT_TRUE(AllLeave());
    FillAllPlaces();
    ASSERT_TRUE(AllLeave());
  }
}

TEST_F(ServerTest, WhoDoesNotReadHisAnswerMakesRoom) {
  Start(1h);
  const auto deaf = FillAllPlaces(Question, "HTTP/1.1 200");
  FillAllPlaces();
}

TEST_F(ServerTest, WhoHasReadNothingForLongestMakesRoomForWhatWaits) {
  Start(1h);
  const auto deaf = FillAllPlaces();
  std::vector<TextPeer*> inOrder;
  server->RunThere([&] {
    inOrder.assign(peers.begin(), peers.end());
    for (TextPeer* peer : inOrder) peer->Send(std::string(LongText, 'x'));
  });
  ASSERT_TRUE(WaitUntil([&] { return CountPeers() < deaf.size(); }));
  server->RunThere([&] { EXPECT_EQ(peers, std::set(inOrder.begin() + 1, inOrder.end())); });
}

TEST_F(ServerTest, WhoIsToldGoodbyeMakesRoom) {
  Start(1h);
  const std::string broken = Frame('\x81', "x") + "\x81\x01x";
  auto earlier = FillAllPlaces();
  PartAmid(earlier, broken, "");
  auto later = FillAllPlaces();
  EXPECT_EQ(CountPeers(), later.size());

  // The server can also stop during the goodbyes.
  PartAmid(later, broken, "");
  EXPECT_EQ(CountPeers(), later.size());
  Stop();
  EXPECT_TRUE(peers.empty());
}

}  // namespace
}  // namespace service
