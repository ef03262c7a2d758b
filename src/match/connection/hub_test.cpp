#include <gtest/gtest.h>

#include "match/connection/hub_client.h"
#include "match/connection/test_hub.h"

namespace match {
namespace {

class HubTest : public testing::Test {
 protected:
  HubTest() {
    client.On<int, std::string>(
        "Deal", [this](int count, const std::string& suit) { notes += "deal " + std::to_string(count) + suit + " "; });
  }
  base::Task<platform::HttpHeaders> MakeHeaders() {
    return base::Task<platform::HttpHeaders>::FromResult({{"Knock", std::to_string(++knocks)}});
  }
  void Wait(double seconds) {
    for (double waited = 0; waited < seconds; waited += 0.1) {
      clock.Step(std::chrono::milliseconds{100});
      loop.RunFrame();
    }
  }
  void Connect() {
    const auto connected = client.Connect();
    Wait(0.5);
    ASSERT_TRUE(connected.IsDone());
    connected.Result();
  }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  ScriptedHub hub;
  int knocks = 0;
  std::string notes;
  HubClient client{hub, "ws://cards/match", [this] { return MakeHeaders(); },
                   HubEvents{.OnError = [](const std::string&) {},
                             .OnReconnecting = [this] { notes += "lost "; },
                             .OnReconnected = [this] { notes += "back "; },
                             .OnClosed = [this](bool isOwnWish) { notes += isOwnWish ? "left " : "closed "; }}};
};

TEST_F(HubTest, CarriesCallsBothWaysInOrder) {
  Connect();
  const auto first = client.Send("Play", {base::FreeValue(1)});
  client.Send("Play", {base::FreeValue(2)}).Forget();
  hub.Call("Deal", 10, std::string("hearts"));
  // Calls that the app doesn't know are ignored.
  hub.Call("Dance");
  hub.SayText("{\"type\":1}");
  hub.Call("Deal", 2, std::string("bells"));
  Wait(0.5);
  EXPECT_TRUE(first.IsDone());
  EXPECT_EQ(hub.told, (std::vector<std::string>{"Play 1", "Play 2"}));
  EXPECT_EQ(notes, "deal 10hearts deal 2bells ");
}

TEST_F(HubTest, ComesBackAfterALossWithFreshHeaders) {
  Connect();
  hub.isReachable = false;
  hub.Hang("Cut");
  // Tries at once, then after 2 and 4 seconds more.
  Wait(5);
  EXPECT_EQ(knocks, 3);
  hub.isReachable = true;
  Wait(2);
  EXPECT_EQ(notes, "lost back ");
  EXPECT_EQ(hub.requests.back().Headers.front().second, "4");
  hub.isSilent = true;
  Wait(11);
  EXPECT_EQ(notes, "lost back lost ") << "ten silent seconds are a loss too";
}

TEST_F(HubTest, HasMorePatienceWithASlowLineEachTime) {
  Connect();
  hub.slowness = std::chrono::seconds{35};
  hub.Hang("Cut");
  Wait(15);
  EXPECT_EQ(notes, "lost back ");
}

TEST_F(HubTest, MindsSilenceOnlyAfterTheGreeting) {
  hub.isSilent = true;
  const auto connected = client.Connect();
  Wait(60);
  ASSERT_FALSE(connected.IsDone());
  hub.isSilent = false;
  hub.SayText("{}");
  Wait(0.5);
  connected.Result();
  hub.isSilent = true;
  Wait(11);
  EXPECT_EQ(notes, "lost ");
}

TEST_F(HubTest, GivesUpAfterElevenAttempts) {
  Connect();
  hub.isReachable = false;
  hub.Hang("Cut");
  Wait(300);
  EXPECT_EQ(knocks, 12);
  EXPECT_EQ(notes, "lost closed ");
}

TEST_F(HubTest, StaysAwayWhenTheServiceWantsItSo) {
  const std::function<void()> ends[] = {
      [this] {
        hub.isReachable = false;
        hub.refusal = 404;
        hub.Hang("The match is gone");
      },
      [this] { hub.Say({.type = shared::HubMessageType::Close, .error = "Connected again"}); },
      [this] { hub.SayText("{\"type\":1,\"target\":\"Deal\",\"arguments\":[\"no number\"]}"); }};
  const char* expected[] = {"lost closed ", "closed ", "closed "};
  for (std::size_t index = 0; index < std::size(ends); ++index) {
    hub.isReachable = true;
    notes.clear();
    HubClient another{hub, "ws://cards/match", [this] { return MakeHeaders(); },
                      HubEvents{.OnError = [](const std::string&) {},
                                .OnReconnecting = [this] { notes += "lost "; },
                                .OnReconnected = [this] { notes += "back "; },
                                .OnClosed = [this](bool) { notes += "closed "; }}};
    another.On<int>("Deal", [](int) {});
    another.Connect().Forget();
    Wait(0.5);
    ends[index]();
    Wait(20);
    EXPECT_EQ(notes, expected[index]);
  }
}

TEST_F(HubTest, LeavesAfterTheLastWord) {
  Connect();
  client.Send("Leave", {}).Forget();
  const auto closed = client.Close();
  Wait(0.5);
  EXPECT_TRUE(closed.IsDone());
  EXPECT_EQ(hub.told, (std::vector<std::string>{"Leave", "Close"}));
  EXPECT_EQ(notes, "left ");
  const auto late = client.Send("Play", {});
  EXPECT_THROW(late.Result(), HubError);
}

TEST_F(HubTest, TellsWhyItWasNotLetIn) {
  hub.isReachable = false;
  hub.refusal = 401;
  const auto connected = client.Connect();
  Wait(0.5);
  EXPECT_THROW(connected.Result(), HubError);
  EXPECT_EQ(notes, "");
}

}  // namespace
}  // namespace match
