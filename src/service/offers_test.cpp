#include "service/offers.h"

#include "service/hub/test_matchmaking.h"
#include "service/shop_functions.h"
#include "shared/domains/sticker_collection.h"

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

TEST_F(MatchmakingTest, AnOfferIsThereForWhoeverIsWithinItsBounds) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  // She paid 200 two days ago, and has a quarter of an album that ends in ten hours.
  const std::string pack = "pack_shop_chips_1";
  Call<shared::CheatsRequests::AddPurchase>("anna", {pack, "t1", shared::Store::Google, "shop"});
  Call<BuyPack>("anna", {.PackId = pack, .TransactionId = "t1"});
  clock.Step(48h);
  Attempt(store, "Test", [&] {
    const shared::StickerSeasonProgress season{
        .AlbumId = 1,
        .EndDate = clock.UtcNow() + 10h,
        .CurrentAlbumProgress = {.SubAlbumId = 1, .ChapterProgress = {{.TotalStickers = 4, .StickerIds = {7}}}}};
    ledger.Open("anna").Save(shared::StickerCollectionConstants::GetStickerCollectionProgressPath,
                             shared::StickerCollectionProgress{season});
  });
  struct Case {
    const char* audience;
    shared::OfferDefinition bounds;
    bool isHers;
  };
  const Case cases[] = {
      {"paid lately", {.MinPeriodLtr = 200, .LtrPeriodDays = 3}, true},
      {"paid nothing lately", {.MaxPeriodLtr = 199, .LtrPeriodDays = 3}, false},
      {"paid nothing since yesterday", {.MaxPeriodLtr = 0, .LtrPeriodDays = 2}, true},
      {"paid since yesterday", {.MinPeriodLtr = 1, .LtrPeriodDays = 2}, false},
      {"has ten hours", {.MinCollectionHoursLeft = 10, .MaxCollectionHoursLeft = 10}, true},
      {"has more time", {.MinCollectionHoursLeft = 11}, false},
      {"has less time", {.MaxCollectionHoursLeft = 9}, false},
      {"has a quarter", {.MinCollectionCompletion = 0.25F, .MaxCollectionCompletion = 0.25F}, true},
      {"has more stickers", {.MinCollectionCompletion = 0.26F}, false},
      {"has fewer stickers", {.MaxCollectionCompletion = 0.24F}, false},
      {"fills the whole album", {.CollectionDefaultAlbumActive = true}, true},
      {"fills a short album", {.CollectionDefaultAlbumActive = false}, false},
  };
  for (const auto& [audience, bounds, isHers] : cases) {
    // Always the same offer: one that runs has to end when it is no longer for her.
    design.Offers = {bounds};
    design.Offers.front().Id = "offer";
    design.Offers.front().IsActive = true;
    design.Offers.front().Packages = {{.Id = pack}};
    EXPECT_EQ(!Call<RefreshOffers>("anna", {}).RunningOffers.empty(), isHers) << audience;
  }
}

TEST_F(MatchmakingTest, ThePacksOfAnOfferShareItsLimitForGood) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "chips", .IsPrimaryPack = true},
                  {.Id = "gold", .IsPrimaryPack = true, .DebitItems = {{"item_sc", 1}}}};
  design.Offers = {
      {.Id = "gifts", .IsActive = true, .RunTime = 60, .MaxBuys = 2, .Packages = {{.Id = "chips"}, {.Id = "gold"}}}};
  const auto left = [this] {
    std::vector<int> buys;
    for (const auto& offer : Call<RefreshOffers>("anna", {}).RunningOffers)
      for (const auto& pack : offer.Packs) buys.push_back(pack.BuysLeft);
    return buys;
  };
  EXPECT_EQ(left(), (std::vector{2, 2}));
  Call<BuyPack>("anna", {.PackId = "chips"});
  EXPECT_EQ(left(), (std::vector{1, 1}));
  clock.Step(60s);
  EXPECT_EQ(left(), (std::vector{1, 1})) << "the next run";
  Call<BuyPack>("anna", {.PackId = "gold"});
  EXPECT_EQ(left(), std::vector<int>{});
  EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "gold"}), Refusal) << "an app may still show it";
  clock.Step(24h);
  EXPECT_EQ(left(), std::vector<int>{});
}

TEST_F(MatchmakingTest, WhatIsSoldOutComesBackWithTheNextRun) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "chips", .IsPrimaryPack = true}};
  const auto count = [this] { return Call<RefreshOffers>("anna", {}).RunningOffers.size(); };
  struct Case {
    const char* offer;
    std::optional<int> runTime;
    std::optional<int> cooldownTime;
    base::Duration wait;
  };
  for (const auto& [offer, runTime, cooldownTime, wait] :
       {Case{"once", {}, {}, 0s}, Case{"hourly", 3600, {}, 3600s}, Case{"daily", {}, 86400, 86400s}}) {
    design.Offers = {{.Id = offer,
                      .IsActive = true,
                      .RunTime = runTime,
                      .CooldownTime = cooldownTime,
                      .Packages = {{.Id = "chips", .MaxBuys = 1}}}};
    EXPECT_EQ(count(), 1u) << offer;
    Call<BuyPack>("anna", {.PackId = "chips"});
    EXPECT_EQ(count(), 0u) << offer;
    EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "chips"}), Refusal) << offer;
    clock.Step(wait);
    EXPECT_EQ(count(), wait > 0s ? 1u : 0u) << offer;
  }
}

TEST_F(MatchmakingTest, WhoIsPoorAgainGetsNoSecondGiftThatDay) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "help", .IsPrimaryPack = true, .CreditItems = {{"item_sc", 5}}}};
  for (const int pause : {0, 60}) {
    design.Offers = {{.Id = "help after " + std::to_string(pause),
                      .IsActive = true,
                      .RunTime = 86400,
                      .CooldownTime = pause,
                      .MaxBalance = {{"item_sc", Wealth}},
                      .Packages = {{.Id = "help", .MaxBuys = 1}}}};
    Call<BuyPack>("anna", {.PackId = "help"});
    Call<RefreshOffers>("anna", {});
    Attempt(store, "Test", [this] { ledger.Open("anna").Pay({{"item_sc", 5}}); });
    clock.Step(1h);
    EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "help"}), Refusal) << pause;
    clock.Step(23h);
    Call<RefreshOffers>("anna", {});
    clock.Step(1min);
    EXPECT_EQ(Call<RefreshOffers>("anna", {}).RunningOffers.size(), 1u) << pause;
  }
}

TEST_F(MatchmakingTest, NoOfferRunsOnAfterItsLastDay) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "chips", .IsPrimaryPack = true}};
  design.Offers = {{.Id = "christmas",
                    .IsActive = true,
                    .EndTime = clock.UtcNow() + 30s,
                    .RunTime = 60,
                    .Packages = {{.Id = "chips"}}}};
  EXPECT_EQ(Call<RefreshOffers>("anna", {}).RunningOffers.size(), 1u);
  clock.Step(31s);
  Call<BuyPack>("anna", {.PackId = "chips"});  // His app has yet to notice.
  EXPECT_EQ(Call<RefreshOffers>("anna", {}).RunningOffers.size(), 0u);
  EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "chips"}), Refusal);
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

TEST_F(MatchmakingTest, AnOperatorCanChangeAnOfferThatRuns) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  design.Packs = {{.Id = "too much", .IsPrimaryPack = true}, {.Id = "right", .IsPrimaryPack = true}};
  design.Offers = {
      {.Id = "gift", .IsActive = true, .EndTime = clock.UtcNow() + 1h, .Packages = {{.Id = "too much", .MaxBuys = 1}}}};
  EXPECT_EQ(Call<RefreshOffers>("anna", {}).RunningOffers.size(), 1u);
  design.Offers.front().EndTime = clock.UtcNow() + 24h;
  design.Offers.front().Packages.front().Id = "right";
  EXPECT_THROW(Call<BuyPack>("anna", {.PackId = "too much"}), Refusal);
  Call<BuyPack>("anna", {.PackId = "right"});
  clock.Step(2h);
  EXPECT_TRUE(Call<RefreshOffers>("anna", {}).RunningOffers.empty()) << "a longer run is no new one";
}

TEST_F(MatchmakingTest, AnOperatorCanRearrangeWhatIsOnSale) {
  const ShopFunctions shop(*functions, ledger, true, {});
  AddPlayer("anna");
  const auto packs = [this] {
    const auto offer = Call<RefreshOffers>("anna", {}).RunningOffers.at(0);
    std::string shown;
    for (const auto& pack : offer.Packs)
      shown += pack.PackageId + std::to_string(pack.Priority) + (pack.EndTime ? " for a while, " : ", ");
    return shown;
  };
  design.Offers = {{.Id = "shop", .IsActive = true, .Packages = {{.Id = "a", .Priority = 2}, {.Id = "b"}}}};
  EXPECT_EQ(packs(), "a2, b0, ");
  design.Offers.front().Packages = {{.Id = "a"}, {.Id = "b", .Priority = 1, .MinTimer = 60}};
  EXPECT_EQ(packs(), "b1 for a while, a0, ");
  design.Offers.front().PickMaxPacks = 1;
  EXPECT_EQ(packs(), "b1 for a while, ");
  design.Offers.front().Packages = {{.Id = "a"}};
  EXPECT_EQ(packs(), "a0, ");

  design.Offers = {{.Id = "turns",
                    .IsActive = true,
                    .Packages = {{.Id = "a", .MinTimer = 60}, {.Id = "b", .MinTimer = 90}, {.Id = "c"}},
                    .PickMaxPacks = 2}};
  EXPECT_EQ(packs(), "a0 for a while, b0 for a while, ");
  design.Offers.front().PickMaxPacks = 1;
  clock.Step(70s);
  EXPECT_EQ(packs(), "b0 for a while, ") << "its turn isn't over yet";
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
