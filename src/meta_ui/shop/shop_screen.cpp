#include "meta_ui/shop/shop_screen.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/nodes/layout.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/shop/package_views.h"
#include "shared/design/eco_scaling.h"
#include "shared/design/item_list.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {

using shared::OfferSpotNames;

void ShopCategoryView::Init(const std::vector<shared::RunningOfferPack>& offerPacks, const std::string& nameKey,
                            const std::string& buyTrigger) {
  CategoryContainer->SetActive(!nameKey.empty());
  if (!nameKey.empty()) l10n->SetText(CategoryNameText.Get(), nameKey);
  for (const shared::RunningOfferPack& pack : offerPacks) SpawnOffer(pack, buyTrigger);
}

void ShopCategoryView::SpawnOffer(const shared::RunningOfferPack& runningOfferPack, const std::string& buyTrigger) {
  const auto pack = ecoScalingService->GetScaledPackDefinition(runningOfferPack.PackageId);
  const std::string& tile = pack && !pack->PrefabName.empty() ? uiOfferCatalog->GetOfferContainer(pack->PrefabName).Tile
                                                              : uiOfferCatalog->FallbackOfferContainer.Tile;
  viewLoader->Build(tile, *ListContainer).Get<AShopPackageView>()->Init(runningOfferPack, buyTrigger);
}

void ShopScreenPresenter::OnLoaded() {
  HeaderBarNavigationPresenter->BackButton->Clicked.Subscribe(*this, [this] { Close(); });
  HeaderBarNavigationPresenter->HomeButton->Clicked.Subscribe(*this, [this] { Close(); });
  HeaderBarNavigationPresenter->InfoButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->ShopInfoPopup, interfaces::UiCanvasList::Popups); });
  SoftCurrencyInventoryItemWidget->Init(shared::ItemConstants::SC);
  HardCurrencyInventoryItemWidget->Init(shared::ItemConstants::HC);
}

void ShopScreenPresenter::OnBeforeOpen() {
  EcoScaleBenefitWidget->InitWithEcoScalingId(shared::EcoScalingIds::VipScalingGroupId, "ChipsPackages", true, true);
  const auto refresh = [this](const auto&) { RefreshInPlace(); };
  messageBus->Subscribe<interfaces::EcoScalingMessages::TiersUpdated>(WhileOpen(), refresh);
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), refresh);
  Refresh();
  offersService->CheckPendingPurchases(nullptr);
}

void ShopScreenPresenter::OnSetUiData() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, UiData ? UiData->Referrer : "");
  if (UiData && !UiData->WantedItem.empty()) ShowItem(UiData->WantedItem).Forget();
}

// The tiles are laid out only at the end of the frame.
base::Routine ShopScreenPresenter::ShowItem(std::string item) {
  co_await base::EndOfFrame();
  const auto tiles = ListContainer->GetAllInChildren<AShopPackageView>();
  const auto wanted = std::ranges::find_if(tiles, [&](auto* tile) { return tile->Sells(item); });
  if (wanted == tiles.end()) co_return;
  shell::ScrollRectExtensions::ScrollToCenter(*ListContainer->GetInParents<engine::ScrollView>(), (*wanted)->GetNode(),
                                              0, shell::ScrollRectAxis::Vertical);
}

bool ShopScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

// Offers come and go, but what the player looks at stays in place: of the tiles that are left, the one that was nearest
// to the middle of the view.
void ShopScreenPresenter::RefreshInPlace() {
  using shell::ScrollRectExtensions;
  auto& list = *ListContainer->GetInParents<engine::ScrollView>();
  const engine::Node& view = list.GetViewport();
  std::map<std::string, float> places;
  for (const auto* tile : ListContainer->GetAllInChildren<AShopPackageView>()) {
    const engine::Vec2 middle = ScrollRectExtensions::TransformBoundsTo(tile->GetNode(), view).Center();
    places[tile->GetPackId()] = middle.y - view.GetRect().Center().y;
  }
  Refresh();

  const AShopPackageView* watched = nullptr;
  for (const auto* tile : ListContainer->GetAllInChildren<AShopPackageView>()) {
    if (!places.contains(tile->GetPackId())) continue;
    if (!watched || std::abs(places[tile->GetPackId()]) < std::abs(places[watched->GetPackId()])) watched = tile;
  }
  if (!watched) return;
  ScrollRectExtensions::ScrollToCenter(list, watched->GetNode(), 0, shell::ScrollRectAxis::Vertical,
                                       2 * places[watched->GetPackId()]);
}

void ShopScreenPresenter::Refresh() {
  ListContainer->DestroyChildren();
  HardCurrencyInventoryItemWidget->GetNode().SetActive(false);
  for (const auto& offer : offersService->GetRunningOffersBySpot(OfferSpotNames::ShopOffers)) FillCategory(offer);
  const auto packs = offersService->GetRunningOffersBySpot(OfferSpotNames::ShopPacks);
  // The bonus is only on packs of chips.
  EcoScaleBenefitWidget->GetNode().SetActive(!packs.empty());
  if (!packs.empty()) FillCategory(packs.front());
  for (const auto& offer : offersService->GetRunningOffersBySpot(OfferSpotNames::ShopItemPacks)) FillCategory(offer);
  // Right away, since callers need the places of the tiles.
  ListContainer->GetInParents<engine::ScrollView>()->GetContent().Get<engine::LayoutGroup>()->Arrange();
}

void ShopScreenPresenter::FillCategory(const shared::RunningOffer& runningOffer) {
  if (runningOffer.Packs.empty()) return;
  auto packs = runningOffer.Packs;
  std::stable_sort(packs.begin(), packs.end(),
                   [](const auto& left, const auto& right) { return left.Priority > right.Priority; });
  if (std::ranges::any_of(packs, [this](const auto& pack) { return TradesGold(pack); }))
    HardCurrencyInventoryItemWidget->GetNode().SetActive(true);
  viewLoader->Build("shop/Category", *ListContainer)
      .Get<ShopCategoryView>()
      ->Init(packs, "", OfferSpotNames::ShopOffers);
}

bool ShopScreenPresenter::TradesGold(const shared::RunningOfferPack& pack) const {
  const auto definition = ecoScalingService->GetScaledPackDefinition(pack.PackageId);
  const auto hasGold = [](const auto& items) {
    return shared::ItemListExtensions::GetItem(items, shared::ItemConstants::HC) != nullptr;
  };
  return definition && (hasGold(definition->DebitItems) || hasGold(definition->CreditItems));
}

}  // namespace meta_ui
