#include "meta_ui/shop/content_views.h"

#include <algorithm>

#include "shared/design/item_list.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::ItemConstants;
using shared::PackDefinition;
using shell::LocaKeyHelper;

namespace {

// How many chips are in the pack, or how much gold if there are no chips.
std::string CurrencyOf(const PackDefinition& pack) {
  for (const char* currency : {ItemConstants::SC, ItemConstants::HC}) {
    if (const auto* item = shared::ItemListExtensions::GetItem(pack.CreditItems, currency))
      return LocaKeyHelper::GetItemIconAmountText(*item);
  }
  return "";
}

// Shows nothing for a pack without VIP points. While the VIP system is off, no pack has any.
void ShowVipPoints(engine::Text* text, const PackDefinition& pack) {
  if (!text) return;
  const auto* points = shared::ItemListExtensions::GetItem(pack.CreditItems, ItemConstants::VipPoint);
  text->GetNode().SetActive(points != nullptr);
  text->SetText(points ? LocaKeyHelper::GetIconFontText(points->Id) + "+" + shell::GetFormattedNumber(points->Amount)
                       : "");
}

}  // namespace

void ShopItemContainer::InitItem(const shared::Item& item, const PackDefinition& packDefinition) {
  const auto& items = packDefinition.CreditItems;
  const bool showsPack = !packDefinition.AssetId.empty() && !items.empty() && items.front().Id == item.Id;
  Icon->SetItem(showsPack ? packDefinition.AssetId : item.Id, !showsPack);
  const bool hasIconInText = item.Id == ItemConstants::SC || item.Id == ItemConstants::VipPoint;
  AmountText->SetText(hasIconInText ? LocaKeyHelper::GetItemIconAmountText(item)
                                    : shell::GetFormattedNumber(item.Amount));
}

void SingleChipsShopContentView::Init(const PackDefinition& packDefinition) {
  PackageIcon->SetItem(packDefinition.AssetId);
  ChipsValueText->SetText(CurrencyOf(packDefinition));
  ShowVipPoints(VipPointsValueText.Get(), packDefinition);
  if (ShopItemBoxWidget && !packDefinition.CreditItems.empty())
    ShopItemBoxWidget->SetItem(packDefinition.CreditItems.front());
}

void SingleItemShopContentView::Init(const PackDefinition& packDefinition) {
  const auto& items = packDefinition.CreditItems;
  const auto item =
      std::find_if(items.begin(), items.end(), [](const auto& one) { return one.Id != ItemConstants::VipPoint; });
  if (item != items.end()) {
    l10n->SetText(PackName.Get(), LocaKeyHelper::GetItemNameKey(*item));
    ShopItemContainer->InitItem(*item, packDefinition);
  }
  ShowVipPoints(VipPointsValueText.Get(), packDefinition);
}

void SpecialOfferTileView::ShowTexts(const PackDefinition& packDefinition) {
  const auto show = [this](engine::Text* text, const std::string& key, const char* usualKey) {
    if (text) l10n->SetText(text, l10n->HasKeyWithContent(key) ? key : usualKey);
  };
  show(OfferTitle.Get(), LocaKeyHelper::GetOfferTitle(packDefinition.Id), "Offers.Title.Default");
  show(OfferDescription.Get(), LocaKeyHelper::GetOfferDescription(packDefinition.Id), "Offers.Description.Default");
  ShowVipPoints(VipPointsValueText.Get(), packDefinition);
}

void SpecialOfferTileLayout1View::Init(const PackDefinition& packDefinition) {
  ShowTexts(packDefinition);
  if (PackageIcon) PackageIcon->SetItem(packDefinition.AssetId);
  ChipsValueText->SetText(CurrencyOf(packDefinition));
}

// VIP points have a line of their own, and leave their place among the items free.
void SpecialOfferTileLayout2View::Init(const PackDefinition& packDefinition) {
  ShowTexts(packDefinition);
  const auto& items = packDefinition.CreditItems;
  const auto fill = [&](auto& places, auto show) {
    for (std::size_t index = 0; index < places.size(); ++index) {
      const bool isShown = index < items.size() && items[index].Id != ItemConstants::VipPoint;
      places[index].GetNode().SetActive(isShown);
      if (isShown) show(places[index], items[index]);
    }
  };
  if (!ShopItemContainers.empty()) {
    fill(ShopItemContainers, [&](ShopItemContainer& place, const auto& item) { place.InitItem(item, packDefinition); });
  } else {
    fill(ShopItemBoxWidgets,
         [&](ItemBoxWidget& place, const auto& item) { place.SetItem(item, {}, false, packDefinition.AssetId); });
  }
}

}  // namespace meta_ui
