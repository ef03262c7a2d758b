#include <gtest/gtest.h>

#include "match/gameplay/match_chat_cool_down.h"

namespace match {
namespace {

// Sends each line as soon as possible, and returns the seconds to wait after each.
std::vector<int> WaitsOf(CoolDownType type, int seconds, int pauseBeforeLast) {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  const base::ServerClock serverClock{clock};
  MatchChatCoolDown coolDown(type, seconds);
  coolDown.Initialize(serverClock, [] {});
  const auto pass = [&] {
    clock.Step(std::chrono::seconds{1});
    loop.RunFrame();
  };
  std::vector<int> waits;
  for (int line = 0; line < 5; ++line) {
    for (int second = 0; line == 4 && second < pauseBeforeLast; ++second) pass();
    EXPECT_TRUE(coolDown.TryStartCoolDown());
    int waited = 0;
    // A wait of zero seconds ends in the next frame.
    loop.RunFrame();
    for (; coolDown.IsCoolingDown(); ++waited) {
      EXPECT_FALSE(coolDown.TryStartCoolDown());
      pass();
    }
    waits.push_back(waited);
  }
  return waits;
}

TEST(MatchChatCoolDown, MakesPlayersWaitBetweenTheirLines) {
  EXPECT_EQ(WaitsOf(CoolDownType::Basic, 5, 0), (std::vector<int>{5, 5, 5, 5, 5}));
  EXPECT_EQ(WaitsOf(CoolDownType::Growing, 2, 2), (std::vector<int>{0, 2, 4, 6, 0}));
  EXPECT_EQ(WaitsOf(CoolDownType::Growing, 0, 0), (std::vector<int>{0, 0, 0, 0, 0}));
  EXPECT_EQ(WaitsOf(CoolDownType::None, 5, 0), (std::vector<int>{0, 0, 0, 0, 0}));
}

}  // namespace
}  // namespace match
