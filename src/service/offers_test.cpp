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

}  // namespace
}  // namespace service
