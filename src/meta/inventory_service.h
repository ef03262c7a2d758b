#pragma once

#include <vector>

#include "backend/firebase/listeners.h"
#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/inventory.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/localization.h"

namespace meta {

// Mirrors the player's inventory, which only the service writes.
class InventoryService final : public interfaces::IInventoryService, public base::Owner {
 public:
  base::Task<> InventoryStartListen() override;
  const std::vector<shared::Item>& Inventory() const override { return inventory; }
  void ShowOutOfCurrencyPopup(const shared::Item& missingItem) override;
  void Dispose() { listener.StopListen(); }

 private:
  void OnSnapshot(const platform::DocumentSnapshot& document);

  std::vector<shared::Item> inventory;
  backend::DocumentListener listener;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
