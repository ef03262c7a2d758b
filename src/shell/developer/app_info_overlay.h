#pragma once

#include "backend/firebase/firebase_service.h"
#include "base/container.h"
#include "engine/stage.h"
#include "engine/views/view_loader.h"
#include "foundation/message_bus.h"
#include "interfaces/app_service.h"
#include "interfaces/game_config.h"
#include "interfaces/market_service.h"
#include "interfaces/player_profile.h"
#include "shell/app/scene_host.h"

namespace shell {

// Shows developers, in front of all views, which app this is, who plays, and how it performs.
class AppInfoOverlay final : public base::Owner {
 public:
  void Initialize();
  void Dispose();

  bool GetIsEnabled() const { return overlayCanvas && overlayCanvas->IsActive(); }
  void Enable(bool enable) { overlayCanvas->SetActive(enable); }

 private:
  void ShowApp();
  // Measures the main thread's work in each frame.
  base::Routine MeasureFrames();
  base::Routine ShowPerformance();

  double frameTime = 0;
  int frameTimeCount = 0;
  engine::Handle<engine::Node> overlayCanvas;
  engine::Text* topText = nullptr;
  engine::Text* bottomText = nullptr;

  base::Inject<engine::Stage> stage;
  base::Inject<engine::ViewLoader> views;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<ISceneHost> sceneHost;
};

}  // namespace shell
