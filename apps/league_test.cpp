// Wins a week of the league, from the first points to the next division.
#include <gtest/gtest.h>

#include "interfaces/leagues.h"
#include "skat_player.h"

namespace {

using shared::ItemConstants;
using shared::LeagueIds;

struct Cheats {
  backend::Quiet<shared::CheatsRequests::AddRewards> AddRewards;
  backend::Quiet<shared::CheatsRequests::JumpToNextSeason> JumpToNextSeason;
};

TEST(LeagueAppTest, AWonWeekPaysOnceAndLeadsUp) {
  DrivenApp app{skat::SkatGame()};
  SkatPlayer robot{app};
  ASSERT_TRUE(robot.EnterLobby());
  const auto cheats = app.app->GetScene().Create<Cheats>();
  const auto league = [&] { return app.Get<interfaces::ILeaguesService>().GetLeague(LeagueIds::Permanent); };

  ASSERT_TRUE(app.GrowTo(4));
  const auto points = cheats->AddRewards({.ItemsToAdd = {{ItemConstants::LeaguePoint, 5000}}});
  ASSERT_TRUE(app.RunUntil([&] { return league() && league()->GetCurrentRank() == 0; })) << "ahead of all others";
  const int division = league()->ParticipantInfo->CurrentDivision;
  const int before = app.Chips();

  const auto end = cheats->JumpToNextSeason({.LeagueId = LeagueIds::Permanent});
  ASSERT_TRUE(app.WaitFor("ResultPresenter"));
  app.Wait(3);
  robot.SavePicture("league_result");
  app.Click("CloseButton");
  ASSERT_TRUE(app.WaitFor("PromotionPresenter"));
  app.Wait(3);
  robot.SavePicture("league_promotion");
  // An impatient player taps several times.
  for (int tap = 0; tap < 3; ++tap) app.GetFinger().Tap(app.Find("CloseButton"));
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("LeagueSeasonEndPopup") && app.Chips() > before; }));
  const int after = app.Chips();
  EXPECT_EQ(league()->ParticipantInfo->CurrentDivision, division + 1);

  app.Start();
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  app.Wait(3);
  EXPECT_FALSE(app.Sees("LeagueSeasonEndPopup"));
  EXPECT_EQ(app.Chips(), after) << "once";
}

}  // namespace
