#include <gtest/gtest.h>

#include "engine/test_stage.h"
#include "meta/flying_rewards_service.h"
#include "meta/market_service.h"
#include "meta/notification_badges.h"
#include "meta/player_profile_service.h"
#include "meta/vip_rank_service.h"

namespace meta {
namespace {

TEST(StableHashTest, IsTheSameOnAllDevices) {
  EXPECT_EQ(StableHash(""), static_cast<std::int32_t>(5381u + 5381u * 1566083941u));
  EXPECT_NE(StableHash("ab"), StableHash("ba"));
}

TEST(MarketServiceTest, ReadsTheRegionOfACulture) {
  for (const auto& [culture, region] : {std::pair{"de_DE.UTF-8", "de"}, {"fr-CH", "ch"}, {"C.UTF-8", ""}, {"", ""}}) {
    EXPECT_EQ(RegionOfCulture(culture), region);
  }
}

class BusTest : public testing::Test, public base::Owner {
 protected:
  BusTest() {
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    container.Single<FlyingRewardsService>();
    container.Start();
  }
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  base::Container container;
};

TEST_F(BusTest, ARewardFliesOnceToTheAmountThatGrows) {
  using Messages = interfaces::FlyingRewardsMessages;
  std::vector<Messages::Show> flights;
  container.Get<foundation::IMessageBus>().Subscribe<Messages::Show>(
      *this, [&](const Messages::Show& flight) { flights.push_back(flight); });
  auto& service = container.Get<FlyingRewardsService>();
  const auto style = interfaces::FlyingRewardsStyle::MultipleFew;
  service.QueueFeedback(shared::Item{"item_sc", 0}, engine::Vec2{1, 1}, style);
  service.QueueFeedback(shared::Item{"item_sc", 0}, engine::Vec2{2, 2}, style);
  EXPECT_FALSE(service.ResolveFeedback("item_sc", {5, 5}, -100)) << "a payment flies nowhere";
  EXPECT_TRUE(service.ResolveFeedback("item_sc", {5, 5}, 1500));
  EXPECT_FALSE(service.ResolveFeedback("item_sc", {5, 5}, 1500));
  ASSERT_EQ(flights.size(), 1u);
  EXPECT_EQ(flights[0].Item.Amount, 1500);
  EXPECT_EQ(flights[0].StartPos, (engine::Vec2{2, 2}));
}

}  // namespace
}  // namespace meta
