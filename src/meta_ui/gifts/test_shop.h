#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "backend/config/feature_flags_service.h"
#include "interfaces/ads.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/offers.h"
#include "interfaces/shop.h"
#include "interfaces/tables.h"
#include "interfaces/timers.h"

namespace meta_ui {

using interfaces::ShopReceipt;

// Sells whatever it is asked for, when the test says so.
class TestShop final : public interfaces::IShopService {
 public:
  void Start() override {}
  base::Task<ShopReceipt> BuyPack(std::string packId, std::string buyTrigger) override {
    bought.push_back(packId + " " + buyTrigger);
    return sales.emplace_back().GetTask();
  }
  base::Task<ShopReceipt> BookPayment(shared::PendingPurchaseInfo) override {
    return base::Task<ShopReceipt>::FromResult({});
  }
  base::Task<std::optional<interfaces::ProductMetadata>> GetMetadata(std::string) override {
    base::TaskSource<std::optional<interfaces::ProductMetadata>> metadata;
    if (isStoreGone) {
      metadata.SetError(std::make_exception_ptr(base::Error("no store")));
    } else {
      metadata.SetResult(std::nullopt);
    }
    return metadata.GetTask();
  }
  shared::Store GetCurrentStore() const override { return {}; }

  bool isStoreGone = false;
  std::vector<std::string> bought;
  std::deque<base::TaskSource<ShopReceipt>> sales;
};

// Packs that aren't scaled for the player unless the test says so.
class TestPacks final : public interfaces::IEcoScalingService {
 public:
  int GetCurrentTierForEcoScalingGroup(const std::string&) const override { return 0; }
  const shared::EcoScalingGroup* GetEcoScalingGroup(const std::string&) const override { return nullptr; }
  std::optional<shared::EcoScalingHelperShared::Rule> GetEcoScalingPack(const std::string&) const override {
    return rule;
  }
  std::optional<shared::PackDefinition> GetScaledPackDefinition(const std::string& packId) const override {
    if (packId.empty()) return {};
    if (const auto known = definitions.find(packId); known != definitions.end()) return known->second;
    shared::PackDefinition pack;
    pack.Id = packId;
    pack.CreditItems = {{"item_sc", 5000}, {"item_hc", 20}, {"item_sticker_pack_1", 1}};
    return pack;
  }
  std::vector<std::string> GetEcoScalingGroupIdsForPackageId(const std::string&) const override { return {}; }
  float GetCurrentScaleFactor(const std::string&, const std::string&) const override { return factor; }
  std::optional<std::vector<shared::Item>> GetDropTableRewards(const std::string& packageId) const override {
    const auto found = prizes.find(packageId);
    return found == prizes.end() ? std::nullopt : std::optional{found->second};
  }
  std::vector<shared::Item> GetScaledDropTableRewards(const std::string& packageId) const override {
    return GetDropTableRewards(packageId).value_or(std::vector<shared::Item>{});
  }

  // By package.
  std::map<std::string, std::vector<shared::Item>> prizes;
  std::map<std::string, shared::PackDefinition> definitions;
  std::optional<shared::EcoScalingHelperShared::Rule> rule;
  float factor = 1;
};

class NoTickets final : public interfaces::ITablesService {
 public:
  void PlayTable(const shared::ITableGroupDefinition&, const shared::TableDefinition&, const std::string&) override {}
  void PlayTableWithTicketData(shared::TicketData) override {}
  std::string GetTableTicketValue(const shared::Item&) const override { return ""; }
};

// The player's timers, offers and videos, as the test sets them.
class TestWorld final : public interfaces::ITimerService,
                        public interfaces::IOffersService,
                        public interfaces::IAdMobIntegrationService,
                        public interfaces::IFlyingRewardsService {
 public:
  base::Task<> TimerStartListen() override { return base::Task<>::Done(); }
  void TimerStopListen() override {}
  const interfaces::TimerMap& TimerDict() const override { return timers; }
  std::optional<shared::TimerVO> TryGetTimer(const std::string&) const override { return {}; }
  bool IsTimerRunning(const std::string& timerId) const override { return running.contains(timerId); }

  base::Task<> RefreshOffers() override { return base::Task<>::Done(); }
  base::Task<> BuyPackageWithResultFlow(shared::PackDefinition pack, std::string buyTrigger) override {
    sold.push_back(pack.Id + ' ' + buyTrigger);
    return base::Task<>::Done();
  }
  std::vector<shared::RunningOffer> GetAllRunningOffers() const override { return {}; }
  std::vector<shared::RunningOfferPack> GetAllRunningOfferPacks() const override { return {}; }
  std::vector<shared::RunningOffer> GetRunningOffersBySpot(const std::string& spot) const override {
    shared::RunningOffer offer;
    offer.Packs = GetRunningOfferPacksBySpot(spot);
    return offer.Packs.empty() ? std::vector<shared::RunningOffer>{} : std::vector{offer};
  }
  std::vector<shared::RunningOfferPack> GetRunningOfferPacksBySpot(const std::string& spot) const override {
    const auto found = offers.find(spot);
    return found == offers.end() ? std::vector<shared::RunningOfferPack>{} : found->second;
  }
  void CheckPendingPurchases(std::function<void()>) override {}

  void Init() override {}
  base::Task<interfaces::RewardedAdViewResult> ShowRewardedAd(std::string) override {
    return base::Task<interfaces::RewardedAdViewResult>::FromResult({});
  }
  bool IsAdAvailable(const std::string&) const override { return hasVideo; }
  int GetDailyAdViewCount(const std::string&) const override { return videosSeen; }
  void TryShowConsentFlow(std::function<void()>) override {}
  void ShowPrivacyOptionsForm() override {}

  using Style = interfaces::FlyingRewardsStyle;
  const std::vector<shared::Item>& DefaultItems() const override { return items; }
  void QueueFeedback(const std::vector<shared::Item>&, std::optional<engine::Vec2>, Style) override {}
  void QueueFeedback(const shared::Item&, std::optional<engine::Vec2>, Style) override {}
  void QueueFeedbackAtTransform(const std::vector<shared::Item>&, const engine::Node&, Style) override {}
  void QueueFeedbackAtTransform(const shared::Item&, const engine::Node&, Style) override { isFlightQueued = true; }
  void ClearQueue() override { isFlightQueued = false; }
  bool ResolveFeedback(const std::string&, engine::Vec2, int) override { return false; }
  bool ResolveFeedbackTransform(const std::string&, const engine::Node&, int) override { return false; }

  interfaces::TimerMap timers;
  std::set<std::string> running;
  std::map<std::string, std::vector<shared::RunningOfferPack>> offers;
  std::vector<std::string> sold;
  std::vector<shared::Item> items;
  bool hasVideo = true;
  int videosSeen = 0;
  bool isFlightQueued = false;
};

class SwitchedFlags final : public backend::IFeatureFlagsService {
 public:
  backend::FeatureFlagValue GetFlag(const std::string& flag) override { return {.Value = on.contains(flag)}; }
  void Update(const std::map<std::string, base::FreeValue>&) override {}
  std::set<std::string> on;
};

}  // namespace meta_ui
