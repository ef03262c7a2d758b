#include "shell/app/app_service.h"

#include <cmath>

#include "base/log.h"
#include "engine/device.h"
#include "engine/motion/tween.h"
#include "interfaces/interaction_block_service.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace shell {

using interfaces::AppMessages;
using interfaces::UiCanvasList;
using interfaces::UserPrefsKeys;
using shared::RequestErrorCode;

namespace {

constexpr float SaveLimit = 0.5f;
constexpr float ReloadDelay = 0.5f;
constexpr int UsualFrameRate = 60;
constexpr int SavingFrameRate = 30;

const base::Clock& DeviceClock() {
  return base::MainLoop::Current().GetClock();
}

}  // namespace

void AppService::Initialize() {
  lastFocusTime = DeviceClock().SinceStart();
  messageBus->Subscribe(*this, &AppService::OnApplicationFocus);
  messageBus->Subscribe(*this, &AppService::OnPhoneBackButtonPressed);
}

void AppService::OnApplicationFocus(const AppMessages::OnApplicationFocus& message) {
  const base::Duration now = DeviceClock().SinceStart();
  if (!message.HasFocus) {
    lastFocusTime = now;
  } else if (now - lastFocusTime > MaxBackgroundTimeSpan) {
    ReloadApp();
  } else {
    tracker->ActivateApp(true);
  }
}

void AppService::OnPhoneBackButtonPressed(const AppMessages::PhoneBackButtonPressed&) {
  if (!uiSystem->BackButtonPressed()) RequestQuitGame();
}

base::Task<> AppService::PrepareReloadApp() {
  base::LogWarning("ReloadApp");
  interactionBlockService->ShowBlocker();
  tickService->StopTicking();
  timerService->TimerStopListen();
  engine::KillAllTweens();
  coroutineProvider->StopAllCoroutines();
  messageBus->DisposeAllSubscriptions();
  // What the player has just set must not get lost, but a service that does not answer must not hold him up either.
  co_await base::WhenAny(*this, {userPrefsService->Save(), base::CallAfter(*this, SaveLimit, [] {})});
  serverClock->Clear();
}

base::Task<> AppService::Reload() {
  if (std::exchange(isReloading, true)) co_return;
  co_await PrepareReloadApp();
  co_await base::RealSeconds(ReloadDelay);
  startTime->Offset = DeviceClock().SinceStart();
  sceneHost->ReloadScene();
}

base::Task<> AppService::SignOutAndReload() {
  if (std::exchange(isReloading, true)) co_return;
  co_await PrepareReloadApp();
  firebaseService->SignOut();
  startTime->Offset = DeviceClock().SinceStart();
  sceneHost->ReloadScene();
}

base::Task<> AppService::DeleteAccountAndReloadApp() {
  const auto reply = co_await metaGameFunctions->DeleteAccount();
  if (reply && reply->IsSuccess()) {
    if (std::exchange(isReloading, true)) co_return;
    co_await PrepareReloadApp();
    sceneHost->ReloadScene();
    co_return;
  }
  // Failed and ConnectionError have already shown their own popup.
  const auto code = reply ? reply->ErrorCode : RequestErrorCode::Failed;
  if (code == RequestErrorCode::Failed || code == RequestErrorCode::ConnectionError) co_return;
  AlertPopupUiData alert;
  alert.HeaderText = l10n->GetText("Generic.Error");
  alert.MessageText = l10n->GetText("ErrorReloadPopup.Copy");
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups, std::move(alert));
}

float AppService::GetTimeSinceStartup() const {
  const double seconds = base::ToSeconds(DeviceClock().SinceStart() - startTime->Offset);
  return static_cast<float>(std::nearbyint(seconds * 100) / 100);
}

void AppService::InitWithUserPrefs() {
  const auto* preferences = userPrefsService->Remote();
  EnableBatterySaver(preferences->GetBool(UserPrefsKeys::BatterySaverEnabled, false));
  EnableVibrations(preferences->GetBool(UserPrefsKeys::VibrationsEnabled, true));
}

void AppService::EnableBatterySaver(bool isEnabled) {
  batterySaverEnabled = isEnabled;
  sceneHost->SetFrameRate(isEnabled ? SavingFrameRate : UsualFrameRate);
  Keep(UserPrefsKeys::BatterySaverEnabled, isEnabled);
}

void AppService::EnableVibrations(bool isEnabled) {
  vibrationsEnabled = isEnabled;
  haptics->SetEnabled(isEnabled);
  Keep(UserPrefsKeys::VibrationsEnabled, isEnabled);
}

void AppService::Keep(const char* key, bool value) {
  auto* preferences = userPrefsService->Remote();
  if (preferences && preferences->GetBool(key, !value) != value) preferences->SetBool(key, value);
}

void AppService::OpenStorePage() {
  engine::OpenLink(gameConfig->StorePageLinkUrl);
}

void AppService::RequestQuitGame() {
  uiSystem->Open(uiCatalog->QuitGamePopup, UiCanvasList::ForegroundScreens);
}

}  // namespace shell
