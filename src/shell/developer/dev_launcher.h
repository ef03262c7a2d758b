#pragma once

#include "engine/widgets/text.h"
#include "interfaces/demo_loop_runner.h"
#include "interfaces/game_config.h"
#include "shared/config/markets.h"
#include "shell/app/scene_host.h"
#include "shell/widgets/buttons.h"

namespace shell {

// The first screen of development builds: chooses backend and market, and whether known players must sign in again.
class DevLauncher final : public engine::Component {
 public:
  static constexpr const char* SceneName = "DevLauncher";

 private:
  void OnFirstFrame() override;
  void StartGame(shared::EnvironmentId environmentId);
  void OnMarketButton();
  void RefreshMarketButton();

  // -1: detected.
  int selectedMarket = -1;
  engine::Child<engine::Button> DevelopmentButton, StagingButton, ProductionButton, MarketButton;
  engine::Child<engine::Toggle> ForceAuthenticationToggle;
  engine::Child<engine::Text> MarketText, GameNameText;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  base::Inject<shared::IMarketDetector> marketDetector;
  base::Inject<ISceneHost> sceneHost;
  base::OptionalInject<interfaces::IDemoLoopRunner> demoLoopRunner;
  BOOST_DESCRIBE_CLASS(DevLauncher, (), (), (),
                       (DevelopmentButton, StagingButton, ProductionButton, MarketButton, ForceAuthenticationToggle,
                        MarketText, GameNameText))
};

}  // namespace shell
