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

// Preferences that outlive the services that read them.
class KeptPreferences final : public interfaces::IUserPrefsService, public interfaces::IUserPrefsProvider {
 public:
  using IUserPrefsProvider::GetString;
  base::Task<> InitializeUserPrefs(const std::string&) override { return base::Task<>::Done(); }
  IUserPrefsProvider* Local() const override { return nullptr; }
  IUserPrefsProvider* Remote() const override { return const_cast<KeptPreferences*>(this); }
  base::Task<> Save() override { return base::Task<>::Done(); }
  base::Task<> Load() override { return base::Task<>::Done(); }
  void SetString(const std::string&, const std::string&) override {}
  std::optional<std::string> GetString(const std::string&) const override { return {}; }
  void SetInt(const std::string&, int) override {}
  int GetInt(const std::string&, int defaultValue) const override { return defaultValue; }
  void SetBool(const std::string& key, bool value) override { values[key] = value; }
  bool GetBool(const std::string& key, bool defaultValue) const override {
    const auto found = values.find(key);
    return found == values.end() ? defaultValue : found->second;
  }
  std::map<std::string, bool> values;
};

class TwoLetters final : public interfaces::IInboxService {
 public:
  base::Task<> StartService() override { return base::Task<>::Done(); }
  std::vector<Letter> GetMessages() const override { return {}; }
  int GetMessageCount() const override { return 2; }
  int GetMaxMessageCount() const override { return 20; }
  int GetUnreadMessageCount() const override { return unread; }
  int unread = 2;
};

TEST(NotificationBadgeTest, WhatWasSeenStaysSeen) {
  using interfaces::NotificationBadgeId;
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  KeptPreferences preferences;
  for (const bool isFirstRun : {true, false}) {
    base::Container container;
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    container.Instance<KeptPreferences, interfaces::IUserPrefsService>(preferences);
    container.Single<NotificationBadgeService, interfaces::INotificationBadgeService>();
    container.Single<TwoLetters, interfaces::IInboxService>();
    container.Single<NotificationBadgeHandler>();
    container.Start();
    container.Get<NotificationBadgeHandler>().InitWithUserPrefs();
    auto& badges = container.Get<NotificationBadgeService>();
    EXPECT_EQ(badges.IsBadgeActive(NotificationBadgeId::VisitedPlayerProfile), isFirstRun);
    EXPECT_TRUE(badges.IsBadgeActive(NotificationBadgeId::VisitedPlayerEditProfile));
    EXPECT_FALSE(badges.IsBadgeActive("unknown"));

    int updates = 0;
    const struct : base::Owner {
    } listener;
    container.Get<foundation::IMessageBus>().Subscribe<interfaces::NotificationBadgeMessage::BadgeStateUpdated>(
        listener, [&](const auto&) { ++updates; });
    badges.MarkBadgeSeen(NotificationBadgeId::VisitedPlayerProfile);
    EXPECT_EQ(updates, isFirstRun ? 1 : 0);
    EXPECT_EQ(badges.GetBadgeCounter(NotificationBadgeId::InboxUnreadMessages), 2);
    container.Get<TwoLetters>().unread = 0;
    container.Get<foundation::IMessageBus>().Publish(interfaces::InboxMessages::Updated{});
    EXPECT_FALSE(badges.IsBadgeActive(NotificationBadgeId::InboxUnreadMessages));
  }
  EXPECT_EQ(preferences.values.size(), 1u) << "only badges of the kind that is kept";
}

}  // namespace
}  // namespace meta
