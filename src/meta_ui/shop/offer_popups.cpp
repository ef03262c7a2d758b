#include "meta_ui/shop/offer_popups.h"

#include <algorithm>

#include "base/collections.h"
#include "engine/nodes/layout.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::UiCanvasList;
using shared::OfferInterstitial;
using shared::RunningOffer;
using shared::RunningOfferPack;

namespace {

std::string NameOf(const OfferInterstitial& interstitial, const RunningOffer& offer) {
  return offer.Id + '_' + interstitial.Name;
}

std::vector<RunningOfferPack> PacksByPriority(const RunningOffer& offer) {
  auto packs = offer.Packs;
  std::stable_sort(packs.begin(), packs.end(),
                   [](const auto& left, const auto& right) { return left.Priority > right.Priority; });
  return packs;
}

void CloseAtEnd(base::TimePoint end, const base::ServerClock& clock, OfferInterstitialPopupPresenter& popup) {
  popup.SetPackCloseDelay(static_cast<float>(base::ToSeconds(end - clock.UtcServer())));
}

}  // namespace

void OfferTilesStyleContainer::ShowPacks(std::size_t mostPacks, const OfferInterstitial& interstitial,
                                         const RunningOffer& offer, OfferInterstitialPopupPresenter& parentPresenter) {
  OfferContainer->DestroyChildren();
  auto packs = PacksByPriority(offer);
  if (packs.size() > mostPacks) packs.resize(mostPacks);
  std::optional<base::TimePoint> firstEnd;
  for (const RunningOfferPack& pack : packs) {
    const auto scaled = ecoScalingService->GetScaledPackDefinition(pack.PackageId);
    const auto& container = uiOfferCatalog->GetOfferContainer(scaled ? scaled->PrefabName : "");
    viewLoader->Build(container.PopupTile, *OfferContainer)
        .Get<AShopPackageView>()
        ->Init(pack, NameOf(interstitial, offer));
    if (pack.EndTime && (!firstEnd || *pack.EndTime < *firstEnd)) firstEnd = pack.EndTime;
  }
  if (firstEnd) CloseAtEnd(*firstEnd, *serverClock, parentPresenter);
}

void SingleOfferInterstitialStyleContainer::Show(const OfferInterstitial& interstitial, const RunningOffer& offer,
                                                 OfferInterstitialPopupPresenter& parentPresenter) {
  ShowPacks(1, interstitial, offer, parentPresenter);
}

void MultiOfferInterstitialStyleContainer::Show(const OfferInterstitial& interstitial, const RunningOffer& offer,
                                                OfferInterstitialPopupPresenter& parentPresenter) {
  ShowPacks(offer.Packs.size(), interstitial, offer, parentPresenter);
  const float gap = OfferContainer->Get<engine::LayoutGroup>()->Spacing.x;
  float needed = -gap;
  for (const auto* tile : OfferContainer->GetAllInChildren<AShopPackageView>())
    needed += tile->GetNode().GetSize().x + gap;
  const float available = OfferContainer->GetSize().x;
  OfferContainer->SetScale(available / std::max(available, needed));
}

void CollectionsOfferInterstitialStyleContainer::Show(const OfferInterstitial& interstitial, const RunningOffer& offer,
                                                      OfferInterstitialPopupPresenter& parentPresenter) {
  ShowPacks(1, interstitial, offer, parentPresenter);
  const auto* season = stickerCollectionService->GetCurrentSeasonProgress();
  const auto album = season ? stickerCollectionService->GetStickerCollectionAlbum(season->AlbumId) : std::nullopt;
  AlbumContainer->SetActive(album.has_value());
  if (!album) return;
  const std::string& name = album->StickerAlbumDefinition.AlbumName;
  AlbumTitleText->SetKey(shell::LocaKeyHelper::GetStickerAlbumName(name));
  AlbumIcon->SetAlbumIcon(name);
}

void FixedSingleOfferInterstitialStyleContainer::Show(const OfferInterstitial& interstitial, const RunningOffer& offer,
                                                      OfferInterstitialPopupPresenter& parentPresenter) {
  const auto packs = PacksByPriority(offer);
  if (packs.empty()) return;
  shopPackageView->Init(packs.front(), NameOf(interstitial, offer));
  if (packs.front().EndTime) CloseAtEnd(*packs.front().EndTime, *serverClock, parentPresenter);
}

void ShopLinkOfferInterstitialStyleContainer::Show(const OfferInterstitial&, const RunningOffer&,
                                                   OfferInterstitialPopupPresenter& parentPresenter) {
  ToTheShopButton->Clicked.Unsubscribe(*this);
  ToTheShopButton->Clicked.Subscribe(*this, [&parentPresenter] { parentPresenter.OpenShop(); });
}

void OfferInterstitialPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { CloseWith("ManualClose"); });
  styleContainer = GetNode().GetInChildren<OfferInterstitialStyleContainer>(true);
}

void OfferInterstitialPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::ShopMessages::PurchaseSuccessful>(WhileOpen(), [this](const auto& message) {
    const auto& packs = UiData->RunningOffer.Packs;
    const bool isFromHere = std::any_of(
        packs.begin(), packs.end(), [&](const RunningOfferPack& pack) { return pack.PackageId == message.PackageId; });
    if (isFromHere) CloseWith("PurchaseSuccessful");
  });
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) {
    const auto running = offersService->GetAllRunningOfferPacks();
    const auto isGone = [&](const AShopPackageView* tile) {
      return !base::FindBy(running, &RunningOfferPack::PackageId, tile->GetPackId());
    };
    // Not at once: if he has just bought the last one, that is why the popup closes.
    if (std::ranges::any_of(GetNode().GetAllInChildren<AShopPackageView>(), isGone)) SetPackCloseDelay(0);
  });
}

void OfferInterstitialPopupPresenter::OnSetUiData() {
  ShowTexts();
  ShowCloseTime();
  if (styleContainer) styleContainer->Show(UiData->OfferInterstitial, UiData->RunningOffer, *this);
  tracker->EnterScreen(ScreenTrackingName(), UiData->OfferInterstitial.Trigger);
}

void OfferInterstitialPopupPresenter::ShowTexts() {
  const auto show = [this](engine::Text* text, const std::string& key, const char* usualKey) {
    if (text) l10n->SetText(text, l10n->HasKeyWithContent(key) ? key : usualKey);
  };
  show(HeaderText.Get(), UiData->OfferInterstitial.HeaderKey, "OfferInterstitial.Title.Default");
  show(DescriptionText.Get(), UiData->OfferInterstitial.DescriptionKey, "OfferInterstitial.Description.Default");
}

void OfferInterstitialPopupPresenter::ShowCloseTime() {
  const auto& closeTime = UiData->OfferInterstitial.CloseTime;
  if (InterstitialTimerContainer) InterstitialTimerContainer->SetActive(closeTime.has_value());
  if (!closeTime) return;
  base::CallAfter(WhileOpen(), *closeTime, [this] { CloseWith("AutoClose"); }).Forget();
  if (InterstitialTimerWidget)
    InterstitialTimerWidget->SetEndTime(serverClock->UtcServer() + std::chrono::seconds{*closeTime});
}

void OfferInterstitialPopupPresenter::SetPackCloseDelay(float totalSeconds) {
  packCloseDelayedCall.Stop();
  packCloseDelayedCall = base::CallAfter(WhileOpen(), totalSeconds, [this] { CloseWith("AutoClose"); });
}

bool OfferInterstitialPopupPresenter::BackButtonPressed() {
  CloseWith("ManualClose");
  return true;
}

void OfferInterstitialPopupPresenter::CloseWith(const char* action) {
  if (IsClosing()) return;
  Close();
  tracker->ScreenAction(ScreenTrackingName(), action);
}

void OfferInterstitialPopupPresenter::OpenShop() {
  CloseWith("GoToShop");
  uiSystem->CloseAllByLayer(UiCanvasList::Popups);
  uiSystem->Open(uiCatalog->ShopScreen, UiCanvasList::Screens, interfaces::ShopScreenUiData{{}, ScreenTrackingName()});
}

void OfferInterstitialPopupPresenter::OnClosed() {
  if (InterstitialTimerWidget) InterstitialTimerWidget->Clear();
  if (const auto complete = std::exchange(UiData->CompleteAction, nullptr)) complete(false);
}

std::string OfferInterstitialPopupPresenter::ScreenTrackingName() const {
  return NameOf(UiData->OfferInterstitial, UiData->RunningOffer);
}

}  // namespace meta_ui
