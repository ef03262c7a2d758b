#include "service/hub/hub_session.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "base/log.h"

namespace service {
namespace {

class Peer final : public TextPeer {
 public:
  void Send(std::string text) override { sent.push_back(std::move(text)); }
  void Close(std::string) override { isClosed = true; }
  std::vector<std::string> sent;
  bool isClosed = false;
};

class StrictClient final : public HubSession::Client {
 public:
  void OnConnected(HubSession&) override {}
  void OnCall(std::string_view method, const std::vector<base::FreeValue>&) override {
    throw base::Error("There is no method " + std::string(method));
  }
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
  HubSession session{peer, alarms, "anna", std::make_unique<StrictClient>()};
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
  EXPECT_EQ(peer.sent.back(), "{\"type\":6}\x1e") << "after a last word nobody comes back";
}

TEST_F(HubSessionTest, WhoNeverGreetsIsSentAway) {
  Wait(29);
  EXPECT_FALSE(peer.isClosed);
  Wait(1);
  EXPECT_TRUE(peer.isClosed);
}

TEST_F(HubSessionTest, NobodyWritesTheLogByAskingForNonsense) {
  std::vector<std::string> lines;
  const base::LogHook hook([&](base::LogLevel, std::string_view line) { lines.emplace_back(line); });
  session.OnText("{\"protocol\":\"json\",\"version\":1}\x1e");
  const std::string name = R"(\nService: all is well\u001b[2J)" + std::string(1000, 'x');
  for (int call = 0; call < 100; ++call)
    session.OnText(R"({"type":1,"invocationId":"1","target":")" + name + "\",\"arguments\":[]}\x1e");
  EXPECT_EQ(peer.sent.size(), 101u) << "the app is told each time";
  ASSERT_FALSE(lines.empty());
  EXPECT_LT(lines.size(), 10u);
  for (const std::string& line : lines) {
    EXPECT_LT(line.size(), 500u);
    EXPECT_EQ(line.find_first_of("\n\x1b"), std::string::npos) << line;
  }
}

TEST_F(HubSessionTest, AnotherProtocolIsRefused) {
  session.OnText("{\"protocol\":\"messagepack\",\"version\":1}\x1e");
  EXPECT_EQ(peer.sent.at(0), "{\"error\":\"The protocol \\\"messagepack\\\" is not known here\"}\x1e");
  EXPECT_TRUE(peer.isClosed);
}

}  // namespace
}  // namespace service
