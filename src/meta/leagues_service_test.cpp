#include "meta/leagues_service.h"

#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta/test_surroundings.h"

namespace meta {
namespace {

using interfaces::LeaguesMessages;
using shared::LeagueIds;
using shared::PromotionStatus;

constexpr const char* Info = "Default/v1/Leagues/Permanent/Meta/LeagueInfo";
constexpr const char* Participant = "Default/v1/Leagues/Permanent/Participants/anna";

class LeaguesTest : public PlayerTest {
 protected:
  LeaguesTest() {
    std::ofstream(viewFolder / "LeagueSeasonEndPopup.xml") << "<View/>";
    container.Single<LeaguesService, interfaces::ILeaguesService>();
  }
  void StartLeague() {
    Start();
    const auto ready = Service().StartService();
    Deliver(Info, shared::LeagueInfo{.LeagueId = LeagueIds::Permanent,
                                     .StartTime = clock.UtcNow() - std::chrono::hours{1},
                                     .EndTime = clock.UtcNow() + std::chrono::hours{1},
                                     .CurrentSeason = 3});
    documents.Deliver(Participant);
    ASSERT_TRUE(ready.IsDone());
  }
  void PutInGroup(const std::string& path, int division = 0) {
    shared::ParticipantInfo participant;
    participant.CurrentDivision = division;
    participant.LeaderboardRef.Path = path;
    Deliver(Participant, participant);
  }
  // The players with their points.
  static shared::FixedLeaderboard Board(std::initializer_list<std::pair<std::string, int>> points) {
    shared::FixedLeaderboard board;
    for (const auto& [user, count] : points) board.Entries.push_back({.UID = user, .Count = count});
    board.EntryCount = static_cast<int>(board.Entries.size());
    return board;
  }
  interfaces::ILeaguesService& Service() { return container.Get<interfaces::ILeaguesService>(); }
  const interfaces::League& League() { return *Service().GetLeague(LeagueIds::Permanent); }
};

TEST_F(LeaguesTest, FollowsThePlayerToTheBoardOfHisGroup) {
  StartLeague();
  int boards = 0;
  Bus().Subscribe<LeaguesMessages::LeaderboardUpdated>(*this, [&](const auto&) { ++boards; });
  EXPECT_EQ(League().GetCurrentRank(), -1);
  PutInGroup("first");
  Deliver("first", Board({{"ben", 5}, {"cem", 9}, {"anna", 9}}));
  EXPECT_EQ(League().GetCurrentRank(), 1) << "who stood there first is ahead";
  EXPECT_EQ(boards, 1);
  PutInGroup("first");
  EXPECT_TRUE(League().Leaderboard);
  PutInGroup("second", 1);
  EXPECT_FALSE(League().Leaderboard);
  Deliver("first", Board({{"anna", 1}}));
  EXPECT_FALSE(League().Leaderboard);
  Deliver("second", Board({{"anna", 1}}));
  EXPECT_EQ(League().GetCurrentRank(), 0);
  PutInGroup("");
  EXPECT_FALSE(League().Leaderboard);
  EXPECT_EQ(boards, 3);
}

TEST_F(LeaguesTest, TellsWhereARankLeads) {
  StartLeague();
  PutInGroup("group", 99);
  const shared::FixedLeaderboard board = [] {
    shared::FixedLeaderboard thirty;
    thirty.EntryCount = 30;
    return thirty;
  }();
  interfaces::League league = League();
  league.LeagueDefinition.Divisions = {{}, {.PromotionPercentage = 20, .DemotionPercentage = 20}};
  for (const auto& [rank, status] : {std::pair{-1, PromotionStatus::Standing},
                                     {5, PromotionStatus::Up},
                                     {6, PromotionStatus::Standing},
                                     {23, PromotionStatus::Standing},
                                     {24, PromotionStatus::Down}}) {
    EXPECT_EQ(league.GetCurrentPromotionStatus(board, rank), status) << rank;
  }
}

TEST_F(LeaguesTest, WhoeverAsksEarlyGetsTheSameLeague) {
  Start();
  const auto first = Service().GetLeagueAsync(LeagueIds::Permanent);
  const auto second = Service().GetLeagueAsync(LeagueIds::Permanent);
  EXPECT_EQ(Service().GetLeague(LeagueIds::Permanent), nullptr);
  documents.Deliver(Participant);
  documents.Deliver(Info);
  EXPECT_EQ(first.Result(), second.Result());
  EXPECT_EQ(Service().GetLeagueAsync("Unknown").Result(), nullptr);
}

TEST_F(LeaguesTest, ALeagueThatCantBeReadLocksNobodyOut) {
  Start();
  const auto ready = Service().StartService();
  documents.contents[Info] = {{"StartTime", "yesterday"}};
  documents.Deliver(Info);
  documents.Deliver(Participant);
  EXPECT_TRUE(ready.IsDone());
  EXPECT_FALSE(ready.Error());
}

TEST_F(LeaguesTest, ShowsEachSeasonThatEndedOnceAndThenTheLeague) {
  StartLeague();
  shared::ParticipantInfo participant;
  participant.PendingSeasonResults = {{.Season = 1}, {.Season = 2}};
  Deliver(Participant, participant);
  int completions = 0;
  Service().CheckPendingPromotions([&] { ++completions; });
  Service().CheckPendingPromotions([&] { ++completions; });
  auto& popup = container.Get<interfaces::UiCatalog>().LeagueSeasonEndPopup;
  EXPECT_EQ(views.opened.size(), 1u);
  views.UiClosed.Raise(popup, interfaces::UiCanvasList::ForegroundScreens);
  EXPECT_EQ(views.data.back().As<interfaces::LeagueSeasonEndedPopupUiData>()->SeasonResult.Season, 2);
  EXPECT_EQ(completions, 0);
  views.UiClosed.Raise(popup, interfaces::UiCanvasList::ForegroundScreens);
  EXPECT_EQ(views.opened.size(), 2u);
  EXPECT_EQ(completions, 2);
}

TEST_F(LeaguesTest, SaysWhyTheLeagueIsClosed) {
  std::vector<std::string> notices;
  StartLeague();
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*this, [&](const auto& notice) { notices.push_back(notice.Text); });
  Service().OpenLeagueScreen("Unknown", "Test");
  Deliver(Info, shared::LeagueInfo{});
  Service().OpenLeagueScreen(LeagueIds::Permanent, "Test");
  EXPECT_EQ(notices, (std::vector<std::string>{"League: Unknown is not loaded", "League: Permanent is not running"}));
}

}  // namespace
}  // namespace meta
