#include "service/hub/hub_session.h"

#include <gtest/gtest.h>

namespace service {
namespace {

class Peer final : public TextPeer {
 public:
  void Send(std::string text) override { sent.push_back(std::move(text)); }
  void Close(std::string) override { isClosed = true; }
  std::vector<std::string> sent;
  bool isClosed = false;
};

class SilentClient final : public HubSession::Client {
 public:
  void OnConnected(HubSession&) override {}
  void OnCall(std::string_view, const std::vector<base::FreeValue>&) override {}
};

class HubSessionTest : public testing::Test {
 protected:
  void Wait(int seconds) {
    for (int second = 0; second < seconds; ++second) {
      clock.Step(std::chrono::seconds{1});
      alarms.Ring();
    }
  }
  base::SteppedClock clock;
  Alarms alarms{clock};
  Peer peer;
  HubSession session{peer, alarms, std::make_unique<SilentClient>()};
};

TEST_F(HubSessionTest, PingsUntilTheClientHasBeenSilentForLong) {
  session.OnText("{\"protocol\":\"json\",\"ver");
  session.OnText("sion\":1}\x1e{\"type\":6}\x1e");
  EXPECT_EQ(peer.sent, (std::vector<std::string>{"{}\x1e"}));
  Wait(11);
  EXPECT_EQ(peer.sent.size(), 3u);
  EXPECT_EQ(peer.sent.back(), "{\"type\":6}\x1e");
  Wait(100);
  session.OnText("{\"type\":6}\x1e");
  Wait(119);
  EXPECT_FALSE(peer.isClosed);
  Wait(1);
  EXPECT_TRUE(peer.isClosed);
}

TEST_F(HubSessionTest, WhoNeverGreetsIsSentAway) {
  Wait(29);
  EXPECT_FALSE(peer.isClosed);
  Wait(1);
  EXPECT_TRUE(peer.isClosed);
}

TEST_F(HubSessionTest, AnotherProtocolIsRefused) {
  session.OnText("{\"protocol\":\"messagepack\",\"version\":1}\x1e");
  EXPECT_EQ(peer.sent.at(0), "{\"error\":\"The protocol \\\"messagepack\\\" is not known here\"}\x1e");
  EXPECT_TRUE(peer.isClosed);
}

}  // namespace
}  // namespace service
