#include "shell/developer/dev_launcher.h"

#include "base/record.h"

namespace shell {

using shared::EnvironmentId;

void DevLauncher::OnFirstFrame() {
  gameConfig->SetLauncherSceneName(SceneName);
  gameConfig->OverrideMarket.reset();
  gameConfig->ForceAuthentication = ForceAuthenticationToggle->IsOn();
  ForceAuthenticationToggle->ValueChanged.Subscribe(*this,
                                                    [this](bool isOn) { gameConfig->ForceAuthentication = isOn; });
  DevelopmentButton->Clicked.Subscribe(*this, [this] { StartGame(EnvironmentId::Development); });
  StagingButton->Clicked.Subscribe(*this, [this] { StartGame(EnvironmentId::Staging); });
  ProductionButton->Clicked.Subscribe(*this, [this] { StartGame(EnvironmentId::Production); });
  MarketButton->Clicked.Subscribe(*this, [this] { OnMarketButton(); });
  GameNameText->SetText(base::NameOf(gameConfig->GameId));
  RefreshMarketButton();

  const bool isAutomatic = demoLoopRunner && demoLoopRunner->Tester();
  if (buildTimeSettings->PerformanceTest || isAutomatic) StartGame(EnvironmentId::Development);
}

void DevLauncher::StartGame(EnvironmentId environmentId) {
  gameConfig->EnvironmentId = environmentId;
  sceneHost->StartGame();
}

void DevLauncher::OnMarketButton() {
  const auto markets = marketDetector->GetAvailableMarkets();
  selectedMarket = (selectedMarket + 2) % (static_cast<int>(markets.size()) + 1) - 1;
  gameConfig->OverrideMarket.reset();
  if (selectedMarket >= 0) gameConfig->OverrideMarket = markets[static_cast<std::size_t>(selectedMarket)];
  RefreshMarketButton();
}

void DevLauncher::RefreshMarketButton() {
  MarketText->SetText("Market: " + gameConfig->OverrideMarket.value_or("auto-detect"));
}

}  // namespace shell
