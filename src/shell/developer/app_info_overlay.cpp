#include "shell/developer/app_info_overlay.h"

#include <cmath>
#include <malloc.h>

namespace shell {

using backend::FirebaseMessages;
using interfaces::PlayerProfileMessages;

void AppInfoOverlay::Initialize() {
  overlayCanvas = views->Load("developer/AppInfoOverlay", stage->GetRoot());
  // In front of every layer of views.
  overlayCanvas->Get<engine::Canvas>()->SetSortingOrder(1);
  topText = overlayCanvas->FindBelow("TopText")->Get<engine::Text>();
  bottomText = overlayCanvas->FindBelow("BottomText")->Get<engine::Text>();
  messageBus->Subscribe<FirebaseMessages::Authenticated>(*this, [this](const auto&) { ShowApp(); });
  messageBus->Subscribe<PlayerProfileMessages::MyPrivateProfileUpdated>(*this, [this](const auto&) { ShowApp(); });
  ShowApp();
  MeasureFrames().Forget();
  ShowPerformance().Forget();
}

void AppInfoOverlay::Dispose() {
  if (overlayCanvas) overlayCanvas->Destroy();
}

void AppInfoOverlay::ShowApp() {
  std::string text = fmt::format(
      "V: {} GameId: {} Env: {} GCP: {}", appService->GetFullAppVersion(), shared::ShortIdOf(gameConfig->GameId),
      gameConfig->EnvironmentId ? shared::ShortIdOf(*gameConfig->EnvironmentId) : "", firebaseSettings->ProjectId);
  if (const std::string userId = firebaseService->GetCurrentUserId(); !userId.empty()) text += " UserId: " + userId;
  const shared::PrivateProfile* profile = playerProfileService->MyPrivateProfile();
  if (profile && !profile->PlatformUserId.empty()) text += " PlatformUserId: " + profile->PlatformUserId;
  bottomText->SetText(text + " Market: " + marketService->Market());
}

base::Routine AppInfoOverlay::MeasureFrames() {
  const base::Clock& clock = stage->GetClock();
  while (true) {
    co_await base::NextFrame();
    const base::Duration start = clock.SinceStart();
    co_await base::EndOfFrame();
    frameTime += base::ToSeconds(clock.SinceStart() - start);
    ++frameTimeCount;
  }
}

base::Routine AppInfoOverlay::ShowPerformance() {
  const base::Clock& clock = stage->GetClock();
  while (true) {
    const base::Duration start = clock.SinceStart();
    frameTime = 0;
    frameTimeCount = 0;
    co_await base::RealSeconds(1);
    if (!GetIsEnabled() || frameTimeCount == 0) continue;
    const double seconds = base::ToSeconds(clock.SinceStart() - start);
    std::string text = fmt::format("FPS: {} Max: {} | {:.1f}ms - {:.1f}ms | usedHeap={} | ",
                                   std::nearbyint(frameTimeCount / seconds), sceneHost->GetFrameRate(),
                                   frameTime * 1000 / frameTimeCount, frameTime * 1000, mallinfo2().uordblks >> 20);
    if (appService->BootTime() > 0) text += fmt::format("Bt={} ", appService->BootTime());
    topText->SetText(text + fmt::format("AL={} Reads={} ({})", firebaseService->FirestoreListenerCount(),
                                        firebaseService->FirestoreReads, firebaseService->FirestoreReadsFromCache));
  }
}

}  // namespace shell
