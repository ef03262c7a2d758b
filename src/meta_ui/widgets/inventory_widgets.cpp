#include "meta_ui/widgets/inventory_widgets.h"

#include "engine/views/attributes.h"
#include "interfaces/offers.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::FlyingRewardsConstants;

void InventoryItemWidget::Init(const std::string& newItemId) {
  itemId = newItemId;
  actualAmount = GetAmount();
  Show(actualAmount);
  ItemIconImage->SetItem(itemId);
}

void InventoryItemWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::InventoryMessages::Updated>(WhileOpen(),
                                                                [this](const auto&) { OnInventoryUpdated(); });
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(
      WhileOpen(), [this](const auto&) { Show(visibleAmount); });
  messageBus->Subscribe<interfaces::FlyingRewardsMessages::ShowDefaultOnTargets>(
      WhileOpen(), [this](const auto& flight) { WaitForReward(flight.Item.Id); });
  if (itemId.empty()) return;
  actualAmount = GetAmount();
  Show(actualAmount);
}

int InventoryItemWidget::GetAmount() const {
  return shared::ItemListExtensions::GetAmount(inventoryService->Inventory(), itemId);
}

void InventoryItemWidget::Show(int amount) {
  visibleAmount = amount;
  AmountText->SetText(shell::GetFormattedNumber(amount));
}

void InventoryItemWidget::OnInventoryUpdated() {
  if (itemId.empty()) return;
  if (!IsCounting()) restingAmount = visibleAmount;
  const int delta = GetAmount() - actualAmount;
  actualAmount += delta;
  const bool flies = flyingRewardsService->ResolveFeedbackTransform(itemId, ItemIconImage->GetNode(), delta);
  CountToActualAmount(flies ? FlyingRewardsConstants::Duration : 0);
}

// The reward was credited just before, so the old amount is shown until it has landed.
void InventoryItemWidget::WaitForReward(const std::string& rewardId) {
  if (rewardId != itemId || isWaiting || !IsCounting()) return;
  Show(restingAmount);
  CountToActualAmount(FlyingRewardsConstants::Duration);
}

void InventoryItemWidget::CountToActualAmount(float delay) {
  if (isWaiting) return;
  count.Kill();
  isWaiting = delay > 0;
  count = engine::Tween(*this, ItemWidget::CountTime, [this]() -> engine::Tween::Show {
    isWaiting = false;
    return [this, from = visibleAmount](float share) { Show(engine::Between(from, actualAmount, share)); };
  });
  count.SetDelay(delay);
}

void CurrencyBoxWidget::Configure(engine::Attributes& attributes) {
  linkToShop = attributes.Flag("link-to-shop", linkToShop);
}

void CurrencyBoxWidget::OnLoaded() {
  Button->SetInteractable(linkToShop);
  PlusContainer->SetActive(linkToShop);
  Button->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->ShopScreen, interfaces::UiCanvasList::Screens,
                   interfaces::ShopScreenUiData{{}, "CurrencyBox_" + ItemId(), ItemId()});
  });
}

}  // namespace meta_ui
