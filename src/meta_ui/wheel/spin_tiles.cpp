#include "meta_ui/wheel/spin_tiles.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta_ui {

using interfaces::SpinScreenUiData;
using interfaces::UiCanvasList;
using shared::OfferSpotNames;

namespace {

constexpr const char* Referrer = "SpinWidget";

}  // namespace

void DailyGoldenSpinSwitchWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::TimerMessages::Updated>(
      WhileOpen(), [this](const auto&) { Refresh(playerProfileService->MyPublicProfile()); });
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      WhileOpen(), [this](const auto& message) { Refresh(&message.MyPublicProfile); });
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(
      WhileOpen(), [this](const auto&) { Refresh(playerProfileService->MyPublicProfile()); });
  Refresh(playerProfileService->MyPublicProfile());
}

void DailyGoldenSpinSwitchWidget::Refresh(const shared::PublicProfile* profile) {
  const bool hasLevel = profile && profile->Level > 0;
  const auto isOffered = [this](const char* spot) { return !offersService->GetRunningOfferPacksBySpot(spot).empty(); };
  const bool isDailyReady = isOffered(OfferSpotNames::DailySpin) && !IsWaiting(OfferSpotNames::DailySpin) &&
                            !IsWaiting(OfferSpotNames::DailySpinDoubleVideo);
  DailySpinButton->SetActive(hasLevel && isDailyReady);
  GoldenSpinButton->SetActive(hasLevel && !isDailyReady && isOffered(OfferSpotNames::GoldenSpin));
}

bool DailyGoldenSpinSwitchWidget::IsWaiting(const char* spot) const {
  const auto packs = offersService->GetRunningOfferPacksBySpot(spot);
  return !packs.empty() && timerService->IsTimerRunning(packs.front().PackageId);
}

void DailySpinButtonWidget::OnLoaded() {
  SpinButton->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->FreeSpinScreen, UiCanvasList::Screens,
                   SpinScreenUiData{{}, Referrer, OfferSpotNames::DailySpin});
  });
}

void DailySpinButtonWidget::OnBeforeOpen() {
  SpinText->SetKey("Spin.DailyFreeSpin.Name");
  NotificationBadge->SetActive(true);
}

void GoldenSpinButtonWidget::OnLoaded() {
  SpinButton->Clicked.Subscribe(*this, [this] {
    if (offersService->GetRunningOfferPacksBySpot(OfferSpotNames::GoldenSpin).empty()) return;
    uiSystem->Open(uiCatalog->GoldenSpinScreen, UiCanvasList::Screens,
                   SpinScreenUiData{{}, Referrer, OfferSpotNames::GoldenSpin});
  });
}

void GoldenSpinButtonWidget::OnBeforeOpen() {
  NotificationBadge->InitWithNotificationId(interfaces::NotificationBadgeId::GoldenSpin);
  SpinText->SetKey("Spin.GoldenSpin.Name");
}

}  // namespace meta_ui
