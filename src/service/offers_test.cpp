#include "service/offers.h"

#include "service/hub/test_matchmaking.h"
#include "service/shop_functions.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MetaGameRequests;

TEST_F(MatchmakingTest, AGiftIsThereWhileItsOfferRunsAndAgainAfterAPause) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "thanks", .IsPrimaryPack = true, .CreditItems = {{"item_sc", 5}}}};
  design.Offers = {
      {.Id = "thanks", .IsActive = true, .RunTime = 60, .CooldownTime = 600, .Packages = {{.Id = "thanks"}}}};
  const auto countOffers = [this] { return Call<RefreshOffers>("anna", {}).RunningOffers.size(); };
  const auto take = [this] { Call<BuyPack>("anna", {.PackId = "thanks"}); };

  EXPECT_EQ(countOffers(), 1u);
  take();
  clock.Step(60s);
  EXPECT_EQ(countOffers(), 0u);
  EXPECT_THROW(take(), Refusal);
  clock.Step(599s);
  EXPECT_EQ(countOffers(), 0u);
  clock.Step(1s);
  EXPECT_EQ(countOffers(), 1u);
  take();
}

TEST_F(MatchmakingTest, AWrongPriceIsGoneOnceItsOfferIsSwitchedOff) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {
      {.Id = "gold", .IsPrimaryPack = true, .CreditItems = {{"item_hc", 9}}, .DebitItems = {{"item_sc", 1}}}};
  design.Offers = {{.Id = "gold", .IsActive = true, .Packages = {{.Id = "gold"}}}};
  const auto countOffers = [this] { return Call<RefreshOffers>("anna", {}).RunningOffers.size(); };
  const auto buy = [this] { Call<BuyPack>("anna", {.PackId = "gold"}); };

  EXPECT_EQ(countOffers(), 1u);
  buy();
  design.Offers.front().IsActive = false;
  EXPECT_THROW(buy(), Refusal) << "his app still shows it";
  EXPECT_EQ(countOffers(), 0u);
}

TEST_F(MatchmakingTest, WhoHasRisenInRankGetsMoreForHisMoney) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  Attempt(store, "Test", [this] { ledger.Open("anna").Credit({{shared::ItemConstants::VipPoint, 100}}); });
  const shared::PackDefinition& pack = *design.FindPack("pack_shop_chips_1");
  Call<shared::CheatsRequests::AddPurchase>("anna", {pack.Id, "t1", shared::Store::Google, "shop"});
  Call<BuyPack>("anna", {.PackId = pack.Id, .TransactionId = "t1"});
  EXPECT_GT(-Spent("anna"), pack.CreditItems.front().Amount) << "the bonus that the shop shows";
}

class ItemSalesTest : public MatchmakingTest, public testing::WithParamInterface<shared::GameId> {
 protected:
  ItemSalesTest() : MatchmakingTest(GetParam()) {}

  // What the shop sells besides chips.
  std::string GoodsAt(int level) {
    Attempt(store, "Test", [&] {
      ledger.Open("anna").Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                               shared::PublicProfile{.Level = level});
    });
    std::string goods;
    for (const auto& offer : Call<RefreshOffers>("anna", {}).RunningOffers) {
      if (offer.OfferSpots.front().Id != shared::OfferSpotNames::ShopItemPacks) continue;
      for (const auto& pack : offer.Packs) goods += design.FindPack(pack.PackageId)->Category + ' ';
    }
    return goods;
  }
};

TEST_P(ItemSalesTest, PacksOfStickersAreSoldWhileThereIsAnAlbum) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  const shared::DesignFolder files(ASSET_FOLDER "/design", GetParam());
  const int albumLevel =
      shared::GetUnlockLevel(files.Read<std::vector<shared::FeatureUnlockDefinition>>("FeatureUnlock"),
                             shared::StickerCollectionConstants::FeatureUnlockName);
  EXPECT_EQ(GoodsAt(albumLevel - 1), "gold gold gold ");
  EXPECT_EQ(GoodsAt(albumLevel), "sticker sticker sticker gold gold gold ");
  clock.SetUtcNow(design.StickerSeasons.back().EndDate + 1s);
  EXPECT_EQ(GoodsAt(albumLevel), "gold gold gold ");
  Attempt(store, "Test", [this] { ledger.Open("anna").Credit({{shared::ItemConstants::HC, 100}}); });
  EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "pack_sticker_2"}), Refusal) << "an app may still show the old shop";
}

INSTANTIATE_TEST_SUITE_P(Games, ItemSalesTest,
                         testing::Values(shared::GameId::Skat, shared::GameId::Romme, shared::GameId::Tarot),
                         [](const auto& game) { return std::string(base::NameOf(game.param)); });

}  // namespace
}  // namespace service
