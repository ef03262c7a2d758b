#include "meta_ui/gifts/free_chips.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace meta_ui {

using interfaces::EcoScalingMessages;
using interfaces::RewardedAdMessages;
using shared::OfferSpotNames;

void FreeChipsTimerWidget::OnLoaded() {
  CollectButton->Clicked.Subscribe(*this, [this] { Press(); });
}

void FreeChipsTimerWidget::Show(const std::string& newPackageId, const std::string& newReadyTextKey,
                                const std::string& newOfferSpot) {
  offerSpot = newOfferSpot;
  readyTextKey = newReadyTextKey;
  scaledPackDefinition = ecoScalingService->GetScaledPackDefinition(newPackageId);
  if (!scaledPackDefinition) base::LogWarning("{} not found", newPackageId);
  GetNode().SetActive(scaledPackDefinition.has_value());
  if (scaledPackDefinition) Refresh();
}

void FreeChipsTimerWidget::Hide() {
  scaledPackDefinition.reset();
  GetNode().SetActive(false);
}

void FreeChipsTimerWidget::Refresh() {
  const shared::PackDefinition& pack = *scaledPackDefinition;
  CollectButton->SetInteractable(!isCollecting);
  if (!pack.CreditItems.empty()) ItemTextWidget->SetItem(pack.CreditItems.front());
  TimerServiceTextWidget->SetTimerId(pack.Id);
  const bool isWaiting = timerService->IsTimerRunning(pack.Id);
  for (engine::Text* text : StatusTexts) l10n->SetText(text, isWaiting ? "FreeChips.MoreIn" : readyTextKey);
  WaitingContainer->SetActive(isWaiting);
  CollectableContainer->SetActive(!isWaiting);
  if (!isWaiting) ShowCoins(!isCollecting);
}

void FreeChipsTimerWidget::ShowCoins(bool areThere) {
  CoinsContainer->SetActive(areThere);
  if (Pulse) Pulse->SetActive(!areThere);
}

void FreeChipsTimerWidget::Press() {
  if (!scaledPackDefinition) return;
  if (timerService->IsTimerRunning(scaledPackDefinition->Id)) {
    messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, l10n->GetText("FreeChips.WaitMessage")});
    return;
  }
  Collect(*scaledPackDefinition).Forget();
}

base::Task<> FreeChipsTimerWidget::Collect(shared::PackDefinition pack) {
  isCollecting = true;
  CollectButton->SetInteractable(false);
  ShowCoins(false);
  flyingRewardsService->QueueFeedbackAtTransform(shared::Item{shared::ItemConstants::SC, 0}, *RewardSpawn,
                                                 interfaces::FlyingRewardsStyle::MultipleFew);
  const auto receipt = co_await shopService->BuyPack(pack.Id, offerSpot);
  isCollecting = false;
  if (receipt.Success) {
    // If the timer isn't known yet, its first update refreshes the tile.
    if (scaledPackDefinition && timerService->IsTimerRunning(pack.Id)) Refresh();
    co_return;
  }
  CollectButton->SetInteractable(true);
  flyingRewardsService->ClearQueue();
  ShowCoins(true);
  ShowFailure(pack, receipt.Canceled);
}

// Mentions videos only to a player who wanted to watch one.
void FreeChipsTimerWidget::ShowFailure(const shared::PackDefinition& pack, bool isCanceled) {
  const char* const videoText = isCanceled ? "VideoAds.Error.Canceled" : "VideoAds.Error.NotAvailable";
  shell::AlertPopupUiData alert;
  alert.HeaderText = l10n->GetText("Generic.Error");
  alert.MessageText = l10n->GetText(pack.DebitVideoId.empty() ? "PurchaseErrorPopup.Header" : videoText);
  uiSystem->Open(uiCatalog->AlertPopup, interfaces::UiCanvasList::Popups, std::move(alert));
}

void FreeChipsWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::TimerMessages::Updated>(WhileOpen(), [this](const auto&) { Refresh(); });
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPrivateProfileUpdated>(WhileOpen(),
                                                                                    [this](const auto&) { Refresh(); });
  messageBus->Subscribe<EcoScalingMessages::TiersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(WhileOpen(),
                                                                           [this](const auto&) { Refresh(); });
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  messageBus->Subscribe<RewardedAdMessages::RewardedAdLoaded>(WhileOpen(), [this](const auto& message) {
    if (message.VideoId == interfaces::RewardedAdVideoIds::FreeChips) Refresh();
  });
  Refresh();
}

void FreeChipsWidget::Refresh() {
  constexpr const char* FreeText = "FreeChipsWidget.ButtonFree";
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::VideoAdsFreeChips)) {
    ShowTopPack(*FreeChipsTimerWidget, OfferSpotNames::FreeChipsTimer, FreeText);
    FreeChipsVideoTimerWidget->SetVisible(false);
    return;
  }
  ShowTopPack(*FreeChipsTimerWidget, OfferSpotNames::FreeChipsTimerBeforeVideo, FreeText);
  ShowTopPack(*FreeChipsVideoTimerWidget, OfferSpotNames::FreeChipsTimerVideo, "FreeChipsWidget.ButtonVideo");
  const bool offersVideo = IsVideoReady() && IsFreeClaimWaiting();
  FreeChipsTimerWidget->SetVisible(!offersVideo);
  FreeChipsVideoTimerWidget->SetVisible(offersVideo);
}

void FreeChipsWidget::ShowTopPack(meta_ui::FreeChipsTimerWidget& widget, const char* spot, const char* readyTextKey) {
  const auto offers = offersService->GetRunningOffersBySpot(spot);
  if (offers.empty() || offers.front().Packs.empty()) return widget.Hide();
  const auto& packs = offers.front().Packs;
  const auto top = std::max_element(packs.begin(), packs.end(),
                                    [](const auto& left, const auto& right) { return left.Priority < right.Priority; });
  widget.Show(top->PackageId, readyTextKey, spot);
}

bool FreeChipsWidget::IsVideoReady() const {
  const auto packs = offersService->GetRunningOfferPacksBySpot(OfferSpotNames::FreeChipsTimerVideo);
  if (packs.empty()) return false;
  const auto pack = ecoScalingService->GetScaledPackDefinition(packs.front().PackageId);
  return pack && adMobIntegrationService->IsAdAvailable(pack->DebitVideoId) &&
         adMobIntegrationService->GetDailyAdViewCount(pack->DebitVideoId) < MostVideosADay;
}

bool FreeChipsWidget::IsFreeClaimWaiting() const {
  const auto packs = offersService->GetRunningOfferPacksBySpot(OfferSpotNames::FreeChipsTimerBeforeVideo);
  return packs.empty() || timerService->IsTimerRunning(packs.front().PackageId);
}

}  // namespace meta_ui
