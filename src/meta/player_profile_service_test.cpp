#include "meta/player_profile_service.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta/test_surroundings.h"

namespace meta {
namespace {

using interfaces::LevelUpScreenUiData;
using interfaces::PlayerProfileMessages;
using interfaces::UiCanvasList;
using interfaces::VipRankUpScreenUiData;

class PlayerProfileTest : public PlayerTest {
 protected:
  shared::PublicProfile At(int level, int vipRank) {
    shared::PublicProfile profile;
    profile.Level = level;
    profile.VipRankInfo.VipRank = vipRank;
    return profile;
  }
  void CheckLevelUps() {
    Profile().CheckPendingLevelUps([this] { ++completions; }, true, UiCanvasList::Popups);
  }
  void CheckRankUps() {
    Profile().CheckPendingVipRankUps([this] { ++completions; }, true, UiCanvasList::Popups);
  }
  void Close(const foundation::UiViewDefinition& view) { views.UiClosed.Raise(view, UiCanvasList::Popups); }
  interfaces::UiCatalog& Catalog() { return container.Get<interfaces::UiCatalog>(); }
  int completions = 0;
};

TEST_F(PlayerProfileTest, IsReadyWithBothProfiles) {
  container.Start();
  const auto ready = Profile().MyProfilesStartListen();
  documents.Deliver("Default/v1/PublicProfile/anna");
  EXPECT_EQ(Profile().MyPublicProfile(), nullptr) << "a missing document says nothing";
  Deliver(At(3, 1));
  EXPECT_FALSE(ready.IsDone());
  Deliver(shared::PrivateProfile{.Market = "germany"});
  EXPECT_TRUE(ready.IsDone());
  EXPECT_TRUE(Profile().MyPublicProfile()->IsLocalPlayer);
  EXPECT_EQ(container.Get<interfaces::IMarketService>().Market(), "germany");
}

TEST_F(PlayerProfileTest, TellsWhatChangedButNotWhatWas) {
  std::vector<int> levels;
  int ranks = 0;
  Start();
  Bus().Subscribe<PlayerProfileMessages::PlayerLevelChanged>(
      *this, [&](const auto& message) { levels.push_back(message.NewLevel); });
  Bus().Subscribe<interfaces::VipRankMessages::VipRankUpdated>(*this, [&](const auto&) { ++ranks; });
  for (const auto& [level, rank] : {std::pair{10, 3}, {9, 3}, {9, 5}, {9, 4}}) Deliver(At(level, rank));
  EXPECT_EQ(levels, std::vector{9});
  EXPECT_EQ(ranks, 1);
}

TEST_F(PlayerProfileTest, CelebratesLevelsOneAfterTheOther) {
  Start();
  Deliver(shared::PrivateProfile{.PendingLevelUpRewards = {5, 6}});
  CheckLevelUps();
  CheckLevelUps();
  Close(Catalog().VipRankUpScreen);
  ASSERT_EQ(views.opened, std::vector<std::string>{"LevelUpScreen"});
  Close(Catalog().LevelUpScreen);
  // Reached while the screens were open.
  Deliver(shared::PrivateProfile{.PendingLevelUpRewards = {7}});
  Close(Catalog().LevelUpScreen);
  Deliver(shared::PrivateProfile{});
  EXPECT_EQ(completions, 0);
  Close(Catalog().LevelUpScreen);
  EXPECT_EQ(completions, 1);
  std::vector<int> levels;
  for (const auto& data : views.data) levels.push_back(data.As<LevelUpScreenUiData>()->NewLevel);
  EXPECT_EQ(levels, (std::vector{5, 6, 7}));
}

TEST_F(PlayerProfileTest, ARewardThatCantBeClaimedHoldsNobodyUp) {
  Start();
  Deliver(shared::PrivateProfile{.PendingLevelUpRewards = {5}});
  for (int visit = 1; visit <= 2; ++visit) {
    CheckLevelUps();
    Close(Catalog().LevelUpScreen);
    EXPECT_EQ(completions, visit);
    EXPECT_EQ(views.opened.size(), static_cast<std::size_t>(visit));
  }
  // During a visit only what is new is celebrated.
  Deliver(shared::PrivateProfile{.PendingLevelUpRewards = {5, 6}});
  for (int check = 0; check < 2; ++check) {
    Profile().CheckPendingLevelUps(nullptr, true, UiCanvasList::Popups);
    Close(Catalog().LevelUpScreen);
  }
  EXPECT_EQ(views.opened.size(), 3u);
  EXPECT_EQ(views.data.back().As<LevelUpScreenUiData>()->NewLevel, 6);
}

TEST_F(PlayerProfileTest, KeepsRankUpsForPlayersWhoMaySeeThem) {
  flags.Values = {{backend::BaseFeatureFlags::VipSystemEnabled, false}};
  Start();
  for (const int rank : {3, 5}) Deliver(At(1, rank));
  CheckRankUps();
  EXPECT_EQ(completions, 1);
  EXPECT_TRUE(views.opened.empty());
  flags.Values = {{backend::BaseFeatureFlags::VipSystemEnabled, true}};
  CheckRankUps();
  ASSERT_EQ(views.data.size(), 1u);
  const auto shown = views.data[0].As<VipRankUpScreenUiData>();
  EXPECT_EQ(std::pair(shown->OldRank, shown->NewRank), std::pair(3, 5));
  EXPECT_TRUE(shown->TransparentBackground);
  CheckRankUps();
  EXPECT_EQ(completions, 1);
  Close(Catalog().VipRankUpScreen);
  EXPECT_EQ(completions, 3) << "who asks meanwhile is called back too";
  CheckRankUps();
  EXPECT_EQ(views.opened.size(), 1u);
}

TEST_F(PlayerProfileTest, MadeUpPlayersLookTheSameToAllAndDifferAtOneTable) {
  Start();
  const auto ben = Profile().CreateFakePlayerBotPublicProfile("ben", {"Ada", "Cem"});
  EXPECT_EQ(ben.PlayerName, "Ben");
  for (int seat = 0; seat < 50; ++seat) {
    const std::string id = "bot" + std::to_string(seat);
    EXPECT_EQ(Profile().CreateFakePlayerBotPublicProfile(id, {"Ada", "Cem"}), ben) << "who is met again is the same";
    const auto beginner = Profile().CreateFtuePlayerBotPublicProfile(id, shared::AvatarGenderEnum::Male);
    for (const auto& bot : {ben, beginner}) {
      EXPECT_NE(bot.Avatar, "first");
      EXPECT_TRUE(bot.Level >= 1 && bot.Level <= 41) << bot.Level;
    }
  }
  EXPECT_NE(Profile().CreateFakePlayerBotPublicProfile("x", {"Ada", "Ben", "Cem"}).PlayerName, "");
  world.guestRate = 100;
  EXPECT_TRUE(Profile().CreateFakePlayerBotPublicProfile("x", {}).PlayerName.starts_with("Gast_"));
}

TEST_F(PlayerProfileTest, OnlyAClaimedLevelIsReported) {
  Start();
  http.Reply(200, R"({"ErrorCode":1})");
  Profile().ClaimLevelUpReward(4).Forget();
  http.Reply(200, R"({"Payload":"{}"})");
  Profile().ClaimLevelUpReward(5).Forget();
  EXPECT_EQ(adverts.levels, std::vector{5});
}

}  // namespace
}  // namespace meta
