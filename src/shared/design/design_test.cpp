#include <gtest/gtest.h>

#include "base/error.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"

namespace shared {
namespace {

using List = ItemListExtensions;

TEST(ItemListTest, GrantsAndDeductsTheFirstEntryOfAnId) {
  std::vector<Item> held{{"item_sc", 5}, {"item_sc", 7}};
  EXPECT_EQ(List::GetAmount(held, "item_sc"), 5);
  EXPECT_EQ(List::ToBalanceDictionary(held), (std::map<std::string, int>{{"item_sc", 12}}));
  List::GrantItems(held, {{"item_hc", 2}, {"item_sc", 1}});
  EXPECT_EQ(held, (std::vector<Item>{{"item_sc", 6}, {"item_sc", 7}, {"item_hc", 2}}));
  List::DeductItems(held, {{"item_hc", 3}, {"item_xp", 1}});
  EXPECT_EQ(List::GetItem(held, "item_hc"), nullptr);
  EXPECT_EQ(held.size(), 2u);
}

TEST(ItemListTest, AListOfCostsAsksWhetherItCanBePaid) {
  const std::vector<Item> held{{"item_sc", 5}};
  EXPECT_TRUE(List::CanAfford(held, std::vector<Item>{}));
  EXPECT_TRUE(List::CanAfford(held, std::vector<Item>{{"item_sc", 5}}));
  EXPECT_FALSE(List::CanAfford(held, std::vector<Item>{{"item_hc", 1}, {"item_sc", 5}}));
}

TEST(ItemListTest, TheFirstOfTheLargestIsTheMostValuable) {
  EXPECT_EQ(ItemHelper::GetMostValuableItem({{"a", 3}, {"b", 5}, {"c", 5}}).Id, "b");
  EXPECT_THROW(ItemHelper::GetMostValuableItem({}), base::Error);
}

TEST(LevelUpHelperTest, ClimbsAndFalls) {
  struct Case {
    int index, points, change;
    LevelUpHelper::LevelUpResult expected;
  };
  const Case cases[] = {{0, 50, 300, {3, 50, {2, 3}}}, {0, 50, 49, {1, 99, {}}},  {0, 50, 50, {2, 0, {2}}},
                        {3, 150, 1000, {4, 1150, {}}}, {1, 50, -80, {1, 70, {}}}, {2, 10, -500, {1, 0, {}}},
                        {2, 10, 0, {3, 10, {}}},       {9, 10, -5, {10, 10, {}}}};
  for (const auto& [index, points, change, expected] : cases)
    EXPECT_EQ(LevelUpHelper::GetLevelUpResult(index, points, change, {100, 200, 300, 400}), expected) << change;
}

class EcoScalingTest : public testing::Test {
 protected:
  std::optional<PackDefinition> Scaled(const std::string& packId, std::vector<std::string> ignored = {}) const {
    return EcoScalingHelperShared::GetScaledPackDefinition(groups, packs, {"Vip", "League"}, {{"Vip", 1}}, packId,
                                                           ignored);
  }

  const std::vector<PackDefinition> packs{
      {.Id = "chips", .EcoScaleFeatures = {{"Chips"}}, .CreditItems = {{"item_sc", 1000}, {"item_hc", 10}}},
      {.Id = "spin", .CreditItems = {{"item_sc", 5}}, .CreditDropTable = "small", .DebitItems = {{"item_hc", 1}}},
      {.Id = "big spin", .CreditItems = {{"item_sc", 50}}, .CreditDropTable = "big"},
      {.Id = "lost", .CreditItems = {{"item_sc", 5}}}};
  const std::vector<EcoScalingGroup> groups{
      {.EcoScalingGroupId = "Vip",
       .Tiers = {{}, {{{"Chips", 1.5f, {}}, {"Spin", 1, {{"spin", {}, "big spin"}, {"lost", {}, "gone"}}}}}},
       .AffectedItems = {{"item_sc"}}},
      {.EcoScalingGroupId = "League", .Tiers = {{{{"Chips", 3, {}}}}}, .AffectedItems = {{"item_sc"}}}};
};

TEST_F(EcoScalingTest, TheFirstActiveGroupWithARuleWins) {
  EXPECT_EQ(Scaled("chips")->CreditItems, (std::vector<Item>{{"item_sc", 1500}, {"item_hc", 10}}));
  EXPECT_EQ(Scaled("chips", {"Vip"})->CreditItems, (std::vector<Item>{{"item_sc", 3000}, {"item_hc", 10}}));
  EXPECT_EQ(Scaled("spin")->CreditDropTable, "big");
  EXPECT_EQ(Scaled("spin")->DebitItems, packs[1].DebitItems);
  EXPECT_EQ(Scaled("lost"), std::nullopt);
  EXPECT_EQ(Scaled("unknown"), std::nullopt);
  EXPECT_EQ(EcoScalingHelperShared::GetEcoScalingGroupIdsForPackageId(groups, {"Vip"}, {{"Vip", 1}}, packs[1]),
            std::vector<std::string>{"Vip"});
  EXPECT_EQ(EcoScalingHelperShared::GetEcoScalingPack(groups, {"Vip"}, {{"Vip", 7}}, packs[0])->Pack.ScaleFactor, 1.5f)
      << "the design had more tiers once";
  EXPECT_EQ(EcoScalingHelperShared::GetFeatureScaleFactor(groups, "Vip", {{"Vip", 7}}, "Chips"), 1.5f);
  EXPECT_EQ(EcoScalingHelperShared::GetFeatureScaleFactor(groups, "Vip", {}, "Chips"), 1);
}

TEST_F(EcoScalingTest, RoundsHalfToEven) {
  const std::tuple<int, float, int> cases[] = {{25, 0.1f, 2}, {7, 0.5f, 4}, {5, 0.5f, 2}, {1000, 1.5f, 1500}};
  for (const auto& [amount, factor, expected] : cases)
    EXPECT_EQ(EcoScalingHelperShared::GetScaledItem({"a", amount}, factor).Amount, expected) << amount;
}

}  // namespace
}  // namespace shared
