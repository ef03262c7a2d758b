#include "meta_ui/shop/price_label.h"

#include "engine/stage.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

void PriceLabelWidget::Init(const shared::PackDefinition& newPack,
                            const std::optional<interfaces::ProductMetadata>& metadata) {
  pack = newPack;
  TimerServiceTextWidget->OnChanged.Unsubscribe(*this);
  if (pack.DebitTimer) {
    TimerServiceTextWidget->OnChanged.Subscribe(*this, [this](bool isTicking) {
      ShowWaiting(isTicking);
      if (!isTicking) SetPriceLabel({});
    });
  }
  TimerServiceTextWidget->SetTimerId(pack.DebitTimer ? pack.Id : "");
  SetPriceLabel(metadata);
  ShowWaiting(pack.DebitTimer && TimerServiceTextWidget->IsTicking());
}

void PriceLabelWidget::SetPriceLabel(const std::optional<interfaces::ProductMetadata>& metadata) {
  const bool costsMoney = !pack.DebitRealMoneyPack.empty();
  engine::TextStyle style = GetStage().GetTextStyles().at(costsMoney ? "button-price" : "button");
  style.size = LabelText->GetStyle().size;
  LabelText->SetStyle(style);
  LabelText->SetText(PriceOf(metadata));
  if (MoneyFace) MoneyFace->SetActive(costsMoney);
  if (ItemsFace) ItemsFace->SetActive(!costsMoney);
}

std::string PriceLabelWidget::PriceOf(const std::optional<interfaces::ProductMetadata>& metadata) const {
  if (!pack.DebitRealMoneyPack.empty()) {
    return metadata ? metadata->LocalizedPriceString : l10n->GetText("Generic.Error");
  }
  if (!pack.DebitItems.empty()) return GetPriceText(pack.DebitItems, *l10n);
  return pack.DebitTimer ? l10n->GetText("Generic.Free") : "";
}

void PriceLabelWidget::ShowWaiting(bool isWaiting) {
  if (WaitingFace) WaitingFace->SetActive(isWaiting);
  LabelText->GetNode().SetActive(!isWaiting);
}

}  // namespace meta_ui
