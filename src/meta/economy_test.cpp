#include "meta/test_surroundings.h"

namespace meta {
namespace {

using backend::BaseFeatureFlags;
using shared::VipRankInfo;

class EconomyTest : public PlayerTest {
 protected:
  void Be(VipRankInfo rank, std::map<std::string, int> tiers = {}) {
    Deliver(shared::PublicProfile{.VipRankInfo = rank});
    Deliver(shared::PrivateProfile{.EcoScalingTiers = std::move(tiers)});
  }
  const shared::SharedConfig& Values() { return container.Get<backend::ConfigService>().Values(); }
  interfaces::IVipRankService& Vip() { return container.Get<interfaces::IVipRankService>(); }
  interfaces::IEcoScalingService& Scaling() { return container.Get<interfaces::IEcoScalingService>(); }
};

TEST_F(EconomyTest, WhoSeesTheVipRanks) {
  Start();
  const std::tuple<bool, bool, VipRankInfo, bool> cases[] = {
      {false, false, {5, 5}, false}, {true, false, {1, 0}, true}, {true, true, {1, 0}, false},
      {true, true, {1, 1}, true},    {true, true, {2, 0}, true},  {false, true, {2, 0}, false}};
  for (const auto& [isOn, isHiddenFromNonPayers, rank, isSeen] : cases) {
    flags.Values = {{BaseFeatureFlags::VipSystemEnabled, isOn},
                    {BaseFeatureFlags::HideVipSystemNonPayers, isHiddenFromNonPayers}};
    Be(rank);
    EXPECT_EQ(Vip().IsVipSystemEnabled(), isSeen) << isOn << isHiddenFromNonPayers << rank.VipRank << rank.VipPoints;
  }
}

TEST_F(EconomyTest, WalksBackToTheRankBeforeAPurchase) {
  Start();
  Design({{Values().VipRanks.Id, R"([{"VipPointsToNextLevel":300},{"VipPointsToNextLevel":500},{}])"}});
  const std::tuple<VipRankInfo, int, VipRankInfo> cases[] = {{{3, 100}, 0, {3, 100}},
                                                             {{3, 100}, 100, {3, 0}},
                                                             {{3, 100}, 250, {2, 350}},
                                                             {{3, 100}, 650, {1, 250}},
                                                             {{1, 10}, 400, {1, 210}}};
  for (const auto& [now, gained, before] : cases) EXPECT_EQ(Vip().GetVipRankInfoBefore(now, gained), before) << gained;
  EXPECT_FALSE(Vip().IsMaxRank(2));
  EXPECT_TRUE(Vip().IsMaxRank(3));
  Design({{Values().VipRanks.Id, "[{}]"}});
  EXPECT_EQ(Vip().GetVipRankInfoBefore({1, 10}, 50), (VipRankInfo{1, 0})) << "a rank without points has no before";
}

TEST_F(EconomyTest, ScalesPacksByTheStandingThatThePlayerSees) {
  flags.Values = {{BaseFeatureFlags::VipSystemEnabled, true}};
  Start();
  Design({{Values().Packs.Id, R"([
             {"Id":"chips","EcoScaleFeatures":[{"Id":"ChipsPackages"}],"CreditDropTable":"luck",
              "CreditItems":[{"Id":"item_sc","Amount":5},{"Id":"item_hc","Amount":5},{"Id":"item_vip","Amount":5}]},
             {"Id":"named"},{"Id":"bigger","CreditItems":[{"Id":"item_sc","Amount":99}]}])"},
          {Values().DropTables.Id, R"({"luck":[{"Item":{"Id":"item_sc","Amount":3},"Chance":1}]})"},
          {Values().EcoScalingGroups.Id, R"([
             {"EcoScalingGroupId":"VipScaling","AffectedItems":[{"Id":"item_sc"}],"Tiers":[{"Features":[
               {"FeatureId":"ChipsPackages","FeatureScaleFactor":2}]}]},
             {"EcoScalingGroupId":"LeagueScaling","AffectedItems":[{"Id":"item_sc"}],"Tiers":[{},{"Features":[
               {"FeatureId":"ChipsPackages","FeatureScaleFactor":1.5},
               {"FeatureId":"Other","Packs":[{"PackId":"named","ReplacementPackId":"bigger"}]}]}]}])"}});
  const auto creditsOf = [&](const char* pack) {
    std::string credits;
    const auto scaled = Scaling().GetScaledPackDefinition(pack);
    for (const auto& item : scaled->CreditItems) {
      credits += item.Id + " " + std::to_string(item.Amount) + " ";
    }
    return credits;
  };
  Be({2, 0});
  EXPECT_EQ(creditsOf("chips"), "item_sc 10 item_hc 5 item_vip 5 ");
  Be({2, 0}, {{"LeagueScaling", 1}});
  EXPECT_EQ(creditsOf("chips"), "item_sc 8 item_hc 5 item_vip 5 ")
      << "the league goes first; halves go to the even side";
  EXPECT_EQ(Scaling().GetScaledDropTableRewards("chips").at(0).Amount, 4);
  EXPECT_EQ(Scaling().GetDropTableRewards("chips")->at(0).Amount, 3);
  EXPECT_EQ(creditsOf("named"), "item_sc 99 ");
  EXPECT_EQ(Scaling().GetScaledPackDefinition("named")->Id, "named");

  flags.Values = {{BaseFeatureFlags::VipSystemEnabled, false}};
  Be({2, 0});
  EXPECT_EQ(creditsOf("chips"), "item_sc 5 item_hc 5 ");
  EXPECT_EQ(Scaling().GetCurrentScaleFactor("VipScaling", "ChipsPackages"), 2) << "whatever the player sees";
  EXPECT_EQ(Scaling().GetScaledPackDefinition("unknown"), std::nullopt);
  EXPECT_EQ(Scaling().GetDropTableRewards("named"), std::nullopt);
}

}  // namespace
}  // namespace meta
