#include "meta_ui/shop/purchase_popups.h"

#include <algorithm>

#include "base/collections.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using interfaces::FlyingRewardsStyle;
using interfaces::UiCanvasList;
using shared::ItemConstants;

template <class Data>
void ANotEnoughCurrencyPopupPresenter<Data>::OnLoaded() {
  GoToShopButton->Clicked.Subscribe(*this, [this] { GoToShop(); });
  CloseButton->Clicked.Subscribe(*this, [this] { this->Close(); });
}

template <class Data>
void ANotEnoughCurrencyPopupPresenter<Data>::OnSetUiData() {
  const std::string& missing = this->UiData->MissingItem.Id;
  l10n->SetText(HeaderText.Get(), "NotEnoughCurrencyPopup.Header." + missing);
  l10n->SetText(MessageText.Get(), "NotEnoughCurrencyPopup.Copy." + missing);
  tracker->EnterScreen(this->GetUiViewDefinition()->UiViewName + "_" + missing, "");
}

template <class Data>
bool ANotEnoughCurrencyPopupPresenter<Data>::BackButtonPressed() {
  this->Close();
  return true;
}

template <class Data>
void ANotEnoughCurrencyPopupPresenter<Data>::GoToShop() {
  this->Close();
  uiSystem->CloseAllByLayer(UiCanvasList::Popups);
  uiSystem->Open(
      uiCatalog->ShopScreen, UiCanvasList::Screens,
      interfaces::ShopScreenUiData{{}, this->GetUiViewDefinition()->UiViewName, this->UiData->MissingItem.Id});
}

template class ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyPopupUiData>;
template class ANotEnoughCurrencyPopupPresenter<interfaces::NotEnoughCurrencyWithOfferPopupUiData>;

void NotEnoughCurrencyWithOfferPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::ShopMessages::PurchaseSuccessful>(WhileOpen(), [this](const auto& message) {
    if (message.PackageId == UiData->OfferPack.PackageId) Close();
  });
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) {
    const auto running = offersService->GetAllRunningOfferPacks();
    if (!base::FindBy(running, &shared::RunningOfferPack::PackageId, UiData->OfferPack.PackageId)) Close();
  });
}

void NotEnoughCurrencyWithOfferPopupPresenter::OnSetUiData() {
  ANotEnoughCurrencyPopupPresenter::OnSetUiData();
  const shared::RunningOfferPack& pack = UiData->OfferPack;
  ShopPackageView->Init(pack, shared::OfferSpotNames::OutOfCurrency);
  if (!pack.EndTime) return;
  base::CallAfter(WhileOpen(), base::ToSeconds(*pack.EndTime - serverClock->UtcServer()), [this] { Close(); }).Forget();
}

void PurchaseSuccessPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Collect(); });
}

void PurchaseSuccessPopupPresenter::OnSetUiData() {
  isCollecting = false;
  SetInteractable(true);
  TapToCloseInfo->SetActive(true);
  l10n->SetText(HeaderText.Get(), "PurchaseSuccessPopup.Header");
  ItemListWidget->FillList(UiData->ItemList);
  InitVipProgress();
  // The VIP points may arrive only later, and don't always bring a new rank.
  const auto refresh = [this](const auto&) {
    if (!isCollecting) InitVipProgress();
  };
  messageBus->Subscribe<interfaces::VipRankMessages::VipRankUpdated>(WhileOpen(), refresh);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(), refresh);
  audioService->PlaySfx(audioCatalog->PurchaseSuccessful);
  if (Celebration) Celebration->SetTrigger("Start");
}

void PurchaseSuccessPopupPresenter::InitVipProgress() {
  const int points = shared::ItemListExtensions::GetAmount(UiData->ItemList, ItemConstants::VipPoint);
  VipRankProgressWidgetPassive->GetNode().SetActive(points > 0);
  if (points <= 0) return;
  const shared::VipRankInfo& now = vipRankService->GetVipRankInfo();
  vipWidgetTime = VipRankProgressWidgetPassive->Init(vipRankService->GetVipRankInfoBefore(now, points), now);
}

void PurchaseSuccessPopupPresenter::Collect() {
  constexpr float LeastTime = 3.5f;
  if (std::exchange(isCollecting, true)) return;
  SetInteractable(false);
  TapToCloseInfo->SetActive(false);
  if (Celebration) Celebration->SetTrigger("Collect");
  for (const ItemBoxWidget* box : ItemListWidget->ListItems()) LetFly(*box);
  base::CallAfter(WhileOpen(), std::max(LeastTime, vipWidgetTime + 1), [this] { Close(); }).Forget();
}

// VIP points fly to the rank on this popup, all else a second later to its counter.
void PurchaseSuccessPopupPresenter::LetFly(const ItemBoxWidget& box) {
  constexpr float SecondsToCounters = 1;
  constexpr float SecondsToRank = interfaces::FlyingRewardsConstants::Duration;
  const shared::Item item = box.GetItem();
  if (item.Id == ItemConstants::VipPoint) {
    messageBus->Publish(FlyingRewardsMessages::ShowTransforms{
        {}, item, &box.GetNode(), &VipRankProgressWidgetPassive->GetIconNode(), FlyingRewardsStyle::MultipleFew});
    base::CallAfter(WhileOpen(), SecondsToRank, [this] { VipRankProgressWidgetPassive->Play(); }).Forget();
    return;
  }
  base::CallAfter(WhileOpen(), SecondsToCounters, [this, item, node = engine::Handle{&box.GetNode()}] {
    messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
        {}, item, node, interfaces::FlyingRewardsStyleHelper::GetStyleForItem(item)});
  }).Forget();
}

void PurchaseSuccessPopupPresenter::OnClosed() {
  playerProfileService->CheckPendingVipRankUps(nullptr, false, UiCanvasList::ForegroundScreens);
}

}  // namespace meta_ui
