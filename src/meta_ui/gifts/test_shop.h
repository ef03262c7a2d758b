#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "backend/appengine/tracker.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/shop.h"
#include "interfaces/tables.h"

namespace meta_ui {

using interfaces::ShopReceipt;

// Sells whatever it is asked for, when the test says so.
class TestShop final : public interfaces::IShopService {
 public:
  void Initialize() override {}
  base::Task<ShopReceipt> BuyPack(std::string packId, std::string buyTrigger) override {
    bought.push_back(packId + " " + buyTrigger);
    return sales.emplace_back().GetTask();
  }
  base::Task<std::optional<interfaces::ProductMetadata>> GetMetadata(std::string) override {
    return base::Task<std::optional<interfaces::ProductMetadata>>::FromResult({});
  }
  shared::Store GetCurrentStore() const override { return {}; }

  std::vector<std::string> bought;
  std::deque<base::TaskSource<ShopReceipt>> sales;
};

// Packs as they are, for a player whom nothing scales.
class TestPacks final : public interfaces::IEcoScalingService {
 public:
  int GetCurrentTierForEcoScalingGroup(const std::string&) const override { return 0; }
  const shared::EcoScalingGroup* GetEcoScalingGroup(const std::string&) const override { return nullptr; }
  std::optional<shared::EcoScalingHelperShared::Rule> GetEcoScalingPack(const std::string&) const override {
    return {};
  }
  std::optional<shared::PackDefinition> GetScaledPackDefinition(const std::string& packId) const override {
    if (packId.empty()) return {};
    shared::PackDefinition pack;
    pack.Id = packId;
    pack.CreditItems = {{"item_sc", 5000}, {"item_hc", 20}, {"item_sticker_pack_1", 1}};
    return pack;
  }
  std::vector<std::string> GetEcoScalingGroupIdsForPackageId(const std::string&) const override { return {}; }
  float GetCurrentScaleFactor(const std::string&, const std::string&) const override { return 1; }
  std::optional<std::vector<shared::Item>> GetDropTableRewards(const std::string&) const override { return {}; }
  std::vector<shared::Item> GetScaledDropTableRewards(const std::string&) const override { return {}; }
};

class SilentTracker final : public backend::ITracker {
 public:
  void ActivateApp(bool) override {}
  void EnterScreen(const std::string&, const std::string&) override {}
  void ScreenAction(const std::string&, const std::string&) override {}
  void SetUserInteractionDuringLoadingStep() override {}
  void LoadingStep(const std::string&) override {}
  void Ftue(const std::string& stepId, const shared::FtueValues&) override { steps.push_back(stepId); }
  void FlushPreLoginEvents() override {}
  std::vector<std::string> steps;
};

class NoTickets final : public interfaces::ITablesService {
 public:
  void PlayTable(const shared::ITableGroupDefinition&, const shared::TableDefinition&, const std::string&) override {}
  void PlayTableWithTicketData(shared::TicketData) override {}
  std::string GetTableTicketValue(const shared::Item&) const override { return ""; }
};

}  // namespace meta_ui
