#include "meta_ui/shop/package_views.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

using shared::RunningOfferPack;

namespace {

// Only the first badge of a pack is shown.
void ShowBadge(const shared::PackDefinition& pack, engine::Node& container, engine::Text& text,
               const shell::L10N& l10n) {
  // Only newer apps know the text of a new badge.
  const std::string key = pack.Badges.empty() ? "" : "ShopScreen.ShopItem.Badge." + pack.Badges.front().Id;
  const bool hasText = l10n.HasKeyWithContent(key);
  container.SetActive(hasText);
  if (hasText) l10n.SetText(&text, key);
}

void ShowEnd(const RunningOfferPack& pack, engine::Node& container, shell::SimpleTimerTextWidget& text) {
  container.SetActive(pack.EndTime.has_value());
  if (pack.EndTime) text.SetEndTime(*pack.EndTime, "Generic.EndsIn");
}

}  // namespace

void AShopPackageView::OnFirstFrame() {
  Button->Clicked.Subscribe(*this, [this] { OnBuyButton(); });
}

void AShopPackageView::Init(const RunningOfferPack& offerPack, const std::string& newBuyTrigger) {
  const auto scaled = ecoScalingService->GetScaledPackDefinition(offerPack.PackageId);
  GetNode().SetActive(scaled.has_value());
  if (!scaled) return base::LogWarning("There is no pack {}", offerPack.PackageId);
  ScaledPackDefinition = *scaled;
  buyTrigger = newBuyTrigger;
  InitInternal(offerPack);
}

bool AShopPackageView::Sells(std::string_view item) const {
  return std::ranges::any_of(ScaledPackDefinition.CreditItems,
                             [&](const shared::Item& credited) { return credited.Id.starts_with(item); });
}

void AShopPackageView::ShowContent() {
  if (auto* content = GetNode().GetInChildren<IShopPackageContentView>()) content->Init(ScaledPackDefinition);
}

void AShopPackageView::FillPrice() {
  priceRequest.Stop();
  hasMetaData = false;
  LoadingIndicator->SetActive(true);
  priceRequest = AskForPrice();
}

base::Routine AShopPackageView::AskForPrice() {
  std::optional<interfaces::ProductMetadata> metadata;
  if (!ScaledPackDefinition.DebitRealMoneyPack.empty()) {
    try {
      metadata = co_await shopService->GetMetadata(ScaledPackDefinition.Id);
    } catch (const std::exception&) {
      // Left to `priceRequest`, it would be logged only when the tile is gone.
      base::LogException(std::current_exception(), "The price of a pack");
    }
    if (!metadata) co_return;
  }
  hasMetaData = true;
  LoadingIndicator->SetActive(false);
  PriceLabelWidget->Init(ScaledPackDefinition, metadata);
}

void AShopPackageView::OnBuyButton() {
  if (!hasMetaData) return base::LogInfo("Still loading meta data");
  offersService->BuyPackageWithResultFlow(ScaledPackDefinition, buyTrigger).Forget();
}

void ShopPackageView::InitInternal(const RunningOfferPack& offerPack) {
  ShowContent();
  if (OfferTextContainer) ShowBadge(ScaledPackDefinition, *OfferTextContainer, *OfferText, *l10n);
  if (DiscountTextContainer) {
    DiscountTextContainer->SetActive(ScaledPackDefinition.Discount > 0);
    // Halves are rounded to even.
    const long percent = std::lrint(ScaledPackDefinition.Discount * 100);
    l10n->SetText(DiscountText.Get(), "ShopScreen.ShopItem.Bonus", {std::to_string(percent)});
  }
  if (InStockContainer) {
    InStockContainer->SetActive(offerPack.BuysLeft > 0);
    l10n->SetText(InStockText.Get(), "ShopScreen.ShopItem.ItemsLeft", {std::to_string(offerPack.BuysLeft)});
  }
  if (TimerContainer) ShowEnd(offerPack, *TimerContainer, *TimerText);
  FillPrice();
}

void GenericShopPackageView::InitInternal(const RunningOfferPack& offerPack) {
  PackageNameText->SetText(ScaledPackDefinition.Id);
  GetNode().SetName("ShopPackageListItem_" + offerPack.PackageId);
  ListContainer->DestroyChildren();
  for (const shared::Item& item : ScaledPackDefinition.CreditItems) {
    engine::Node& row = viewLoader->Build("shop/GenericRow", *ListContainer);
    row.SetName("ShopPackageElement_" + item.Id);
    row.GetInChildren<ItemWidget>()->SetItem(item);
  }
  FillPrice();
}

void NotEnoughCurrencyWithOfferPopupShopPackageView::OnFirstFrame() {
  AShopPackageView::OnFirstFrame();
  ButtonFull->Clicked.Subscribe(*this, [this] { OnBuyButton(); });
}

void NotEnoughCurrencyWithOfferPopupShopPackageView::InitInternal(const RunningOfferPack& offerPack) {
  ShowContent();
  ShowBadge(ScaledPackDefinition, *OfferTextContainer, *OfferText, *l10n);
  if (TimerContainer) ShowEnd(offerPack, *TimerContainer, *TimerText);
  FillPrice();
}

}  // namespace meta_ui
