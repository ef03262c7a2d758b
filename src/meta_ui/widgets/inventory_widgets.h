#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/inventory.h"
#include "meta_ui/widgets/items.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// What the player holds of one item, live: a reward that flies in lands here, then the number counts up.
class InventoryItemWidget : public foundation::UiChildPresenter {
 public:
  void Init(const std::string& newItemId);
  const std::string& ItemId() const { return itemId; }
  // Until the amount on the screen is that of the inventory.
  bool IsCounting() const { return visibleAmount != actualAmount; }

 protected:
  void OnBeforeOpen() override;

  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> AmountText;

 private:
  void OnInventoryUpdated();
  int GetAmount() const;
  void Show(int amount);
  void WaitForReward(const std::string& rewardId);
  void CountToActualAmount(float delay);

  std::string itemId;
  int actualAmount = 0;
  int visibleAmount = 0;
  // The visible amount before the current count began.
  int restingAmount = 0;
  // True while the count waits for a reward to land. It then counts to the amount of that moment.
  bool isWaiting = false;
  engine::Tween count;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<interfaces::IFlyingRewardsService> flyingRewardsService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(InventoryItemWidget, (foundation::UiChildPresenter), (), (ItemIconImage, AmountText), ())
};

// Chips or gold, with a way to get more.
class CurrencyBoxWidget final : public InventoryItemWidget {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnLoaded() override;

  bool linkToShop = true;
  engine::Child<engine::Button> Button;
  engine::Child<engine::Node> PlusContainer;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CurrencyBoxWidget, (InventoryItemWidget), (), (), (Button, PlusContainer))
};

// A header for screens, with nothing but the player's chips.
class HeaderBarPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override { SoftCurrencyInventoryItemWidget->Init(shared::ItemConstants::SC); }
  engine::Child<CurrencyBoxWidget> SoftCurrencyInventoryItemWidget;
  BOOST_DESCRIBE_CLASS(HeaderBarPresenter, (foundation::UiChildPresenter), (), (), (SoftCurrencyInventoryItemWidget))
};

}  // namespace meta_ui
