#include "shell/app/age_verification_service.h"

#include "interfaces/sign_in_views.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace shell {

using interfaces::UiCanvasList;
using interfaces::UserPrefsKeys;

bool AgeVerificationService::AgeCheckRequired() const {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::AgeCheckEnabled)) return false;
  if (playerProfileService->MyPublicProfile()->Level > HighestLevelAsked) return false;
  return !userPrefsService->Remote()->GetBool(UserPrefsKeys::AgeCheckPassed);
}

base::Task<bool> AgeVerificationService::ShowAgeVerificationScreen() {
  passed = std::make_shared<base::TaskSource<bool>>();
  const auto answer = passed->GetTask();
  co_await uiSystem->OpenAsync(uiCatalog->BlimpScreen, UiCanvasList::Blimps);
  co_await uiSystem->OpenAsync(uiCatalog->AgeVerificationScreen, UiCanvasList::ForegroundScreens,
                               interfaces::AgeVerificationScreenUiData{{}, [this] { Complete(); }});
  uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
  co_return co_await answer;
}

// Start-up goes on behind the loading screen.
void AgeVerificationService::Complete() {
  userPrefsService->Remote()->SetBool(UserPrefsKeys::AgeCheckPassed, true);
  uiSystem->Open(uiCatalog->LoadingScreen, UiCanvasList::LoadingScreen, {});
  passed->TrySetResult(true);
}

}  // namespace shell
