#pragma once

#include <vector>

#include "backend/firebase/listeners.h"
#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/inventory.h"
#include "interfaces/offers.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Mirrors the player's inventory, which only the service writes.
class InventoryService final : public interfaces::IInventoryService, public base::Owner {
 public:
  base::Task<> InventoryStartListen() override;
  const std::vector<shared::Item>& Inventory() const override { return inventory; }
  void ShowOutOfCurrencyPopup(const shared::Item& missingItem) override;
  void Dispose() { listener.StopListen(); }

 private:
  // Of the packs that give the missing item, the one that gives enough with the least left over.
  std::optional<shared::RunningOfferPack> FindOfferFor(const shared::Item& missingItem) const;
  void OnSnapshot(const platform::DocumentSnapshot& document);

  std::vector<shared::Item> inventory;
  backend::DocumentListener listener;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
};

}  // namespace meta
