#include <gtest/gtest.h>

#include "engine/widgets/scroll_view.h"
#include "interfaces/leagues.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/home/carousel_tiles.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;
using shared::LeagueIds;
using shared::PromotionStatus;

class LeagueViewsTest : public LobbyTest {
 protected:
  // A group of `size` players, with the test's player at `rank`.
  static shared::FixedLeaderboard Group(int size, int rank) {
    static const std::array names = {"Yuki", "Finn", "Leyla", "Kofi", "Stefan", "Ingrid", "Emil", "Lotte", "Otto"};
    shared::FixedLeaderboard board;
    for (int place = 0; place < size; ++place) {
      const bool isOwn = place == rank;
      board.Entries.push_back({.UID = isOwn ? User : "other" + std::to_string(place),
                               .Name = isOwn ? "Annika" : names[static_cast<std::size_t>(place) % names.size()],
                               .Avatar = "Avatar_Female_" + std::to_string(place % 9 + 1),
                               .Count = 2900 - 90 * place});
    }
    board.EntryCount = size;
    return board;
  }
  void StartLeague(int level, int division = 2) {
    const auto ready = [&] {
      shared::PublicProfile profile;
      profile.Level = level;
      Start(profile, {});
      return Get<interfaces::ILeaguesService>().StartService();
    }();
    const base::TimePoint now = scene.stage.GetClock().UtcNow();
    Write(shared::LeaguesConstants::GetLeagueInfoPath(Root, LeagueIds::Permanent),
          shared::ToDocument(shared::LeagueInfo{.LeagueId = LeagueIds::Permanent,
                                                .StartTime = now - std::chrono::hours{90},
                                                .EndTime = now + std::chrono::hours{78},
                                                .CurrentSeason = 3}));
    participant.CurrentDivision = division;
    SetParticipant();
    ASSERT_TRUE(ready.IsDone());
  }
  void SetParticipant() {
    Write(shared::LeaguesConstants::GetParticipantInfoPath(Root, LeagueIds::Permanent, User),
          shared::ToDocument(participant));
  }
  void JoinGroup(int size, int rank) {
    participant.LeaderboardRef.Path = "group";
    SetParticipant();
    Write("group", shared::ToDocument(Group(size, rank)));
    scene.Wait(0.1);
  }
  void OpenLeague() {
    Get<interfaces::ILeaguesService>().OpenLeagueScreen(LeagueIds::Permanent, "Test");
    scene.Wait(0.6);
  }

  shared::ParticipantInfo participant;
};

TEST_F(LeagueViewsTest, ShowsThePageThatFitsThePlayer) {
  StartLeague(3);
  OpenLeague();
  EXPECT_TRUE(Sees("LeagueLockedPresenter"));
  Picture("league_locked");
  shared::PublicProfile grown;
  grown.Level = 9;
  SetProfile(grown);
  SetParticipant();
  scene.Wait(0.1);
  EXPECT_TRUE(Sees("LeagueNotQualifiedPresenter"));
  Picture("league_not_qualified");
  JoinGroup(30, 7);
  EXPECT_TRUE(Sees("LeagueRankingPresenter"));
  EXPECT_FALSE(Sees("LeagueNotQualifiedPresenter"));
  Picture("league_ranking");
  scene.Click("InfoButton");
  scene.Wait(0.5);
  Picture("league_info_how");
  scene.Click("PageOneButton");
  scene.Wait(0.2);
  Picture("league_info_rewards");
}

TEST_F(LeagueViewsTest, TheOwnRowSticksToTheEdgeBehindWhichItIsScrolled) {
  StartLeague(9);
  JoinGroup(30, 15);
  OpenLeague();
  EXPECT_FALSE(Sees("StickyRowTop") || Sees("StickyRowBottom")) << "the list opens with the own row in the middle";
  auto& list = *scene.Find("ListScrollRect").Get<engine::ScrollView>();
  list.SetNormalizedPosition({0, 1});
  scene.Wait(0.1);
  EXPECT_TRUE(Sees("StickyRowBottom"));
  EXPECT_EQ(TextOf("StickyRowBottom/PlayerNameText"), "Annika");
  Picture("league_ranking_top");
  list.SetNormalizedPosition({0, 0});
  scene.Wait(0.1);
  EXPECT_TRUE(Sees("StickyRowTop") && !Sees("StickyRowBottom"));
  JoinGroup(30, 14);
  EXPECT_EQ(list.GetNormalizedPosition().y, 0) << "others' points don't take the list out of the player's hand";
}

TEST_F(LeagueViewsTest, TheTileInTheLobbyTellsThePlayersPlace) {
  StartLeague(9);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, UiCanvasList::Screens);
  scene.Wait(0.5);
  scene.stage.GetRoot().GetInChildren<HomeCarouselWidget>()->SetPage(1);
  scene.Wait(0.6);
  auto& tile = *scene.stage.GetRoot().GetInChildren<HomeScreenTileLeague>(true);
  const auto text = [&tile](const char* name) {
    return tile.GetNode().FindBelow(name)->Get<engine::Text>()->GetText();
  };
  EXPECT_EQ(text("RankedText"), "Spiel dich in die Rangliste");
  JoinGroup(30, 11);
  EXPECT_EQ(text("RankedText"), "Dein Platz");
  EXPECT_EQ(text("RankText"), "12");
  scene.stage.SavePicture("home_league");
}

TEST_F(LeagueViewsTest, ASeasonEndsWithItsResultAndWhatFollows) {
  StartLeague(9);
  Write("old", shared::ToDocument(Group(10, 3)));
  const std::pair<PromotionStatus, const char*> cases[] = {{PromotionStatus::Up, "PromotionPresenter"},
                                                           {PromotionStatus::Standing, "StandingPresenter"},
                                                           {PromotionStatus::Down, "DemotionPresenter"},
                                                           // One that only newer apps know.
                                                           {static_cast<PromotionStatus>(7), "StandingPresenter"}};
  for (const auto& [status, page] : cases) {
    participant.PendingSeasonResults = {{.Season = 2,
                                         .Division = 2,
                                         .Rank = 1,
                                         .Points = 2610,
                                         .PromotionStatus = status,
                                         .LeaderboardRefPath = "old",
                                         .Rewards = {{"item_sc", 777}}}};
    SetParticipant();
    int completions = 0;
    Get<interfaces::ILeaguesService>().CheckPendingPromotions([&] { ++completions; });
    scene.Wait(3);
    Picture("league_season_result");
    EXPECT_EQ(scene.Find("ItemListWidget").GetInChildren<ItemBoxWidget>()->GetItem().Amount, 777)
        << "what was won, even if the prizes are others by now";
    scene.Click("LeaderboardButton");
    scene.Wait(0.3);
    EXPECT_TRUE(Sees("LeaderboardPresenter"));
    const engine::Node& ownRow = *scene.Find("LeaderboardPresenter").FindBelow("OwnRow");
    EXPECT_EQ(ownRow.GetInChildren<ItemBoxWidget>(true)->GetItem().Amount, 777);
    Picture("league_final_leaderboard");
    scene.Click("CloseButton");
    scene.Wait(0.3);
    EXPECT_TRUE(Sees("ResultPresenter"));
    scene.Click("CloseButton");
    scene.Wait(3);
    EXPECT_TRUE(Sees(page));
    Picture(std::string("league_") + page);
    EXPECT_EQ(completions, 0);
    backend.http.Reply(200, R"({"Payload":"{}"})");
    scene.Click("CloseButton");
    scene.Wait(0.6);
    EXPECT_EQ(completions, 1) << page;
    const shared::LeagueRequests::ClaimSeasonEndReward::RequestPayload claimed{LeagueIds::Permanent,
                                                                               participant.PendingSeasonResults[0]};
    EXPECT_EQ(backend.http.requests.back().Body, base::ToJson(claimed));
  }
}

TEST_F(LeagueViewsTest, WhoHasWonNothingIsNotCelebrated) {
  StartLeague(9);
  participant.PendingSeasonResults = {
      {.Season = 2, .Division = 2, .Rank = 20, .Points = 120, .PromotionStatus = PromotionStatus::Standing}};
  SetParticipant();
  Get<interfaces::ILeaguesService>().CheckPendingPromotions({});
  scene.Wait(3);
  EXPECT_FALSE(Sees("Confetti"));
  Picture("league_season_without_prize");
  scene.Click("CloseButton");
  scene.Wait(3);
  EXPECT_TRUE(Sees("StandingPresenter"));
  EXPECT_FALSE(Sees("Confetti"));
  EXPECT_EQ(TextOf("TapToCloseInfo"), "Tippen zum Schließen");
  Picture("league_standing_without_prize");
}

TEST_F(LeagueViewsTest, WhoStaysInTheFirstDivisionReadsOfNoBenefits) {
  StartLeague(9, 0);
  participant.PendingSeasonResults = {{.Season = 2, .Rank = 6, .PromotionStatus = PromotionStatus::Standing}};
  SetParticipant();
  Get<interfaces::ILeaguesService>().CheckPendingPromotions({});
  scene.Wait(3);
  scene.Click("CloseButton");
  scene.Wait(3);
  EXPECT_TRUE(Sees("StandingPresenter"));
  EXPECT_FALSE(Sees("OldBonusText"));
  Picture("league_standing_without_benefits");
}

TEST_F(LeagueViewsTest, TheProfileTellsTheOwnRank) {
  StartLeague(9);
  const auto look = [this](const std::string& player) {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().PlayerProfilePopup, UiCanvasList::Popups,
                       interfaces::PlayerProfilePopupUiData{{}, player, false});
    scene.Wait(0.6);
  };
  const auto seesRank = [this] { return scene.Find("LeagueFeatureTile").FindBelow("LeagueRankWidget")->IsActive(); };
  look(User);
  EXPECT_FALSE(seesRank()) << "no points yet";
  participant.CurrentScore = 120;
  SetParticipant();
  look(User);
  EXPECT_FALSE(seesRank()) << "his group isn't there yet";
  JoinGroup(30, 7);
  look(User);
  ASSERT_TRUE(seesRank());
  EXPECT_EQ(scene.Find("LeagueFeatureTile").FindBelow("RankText")->Get<engine::Text>()->GetText(), "8");
  scene.stage.SavePicture("profile_rank");
}

}  // namespace
}  // namespace meta_ui
