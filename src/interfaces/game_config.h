#pragma once

#include <optional>
#include <string>

#include "interfaces/build_time_settings.h"
#include "shared/config/identities.h"

namespace interfaces {

// What the app knows before it talks to any server. One for the whole run: a reload keeps what the first launch chose.
class GameConfig {
 public:
  explicit GameConfig(const BuildTimeSettings& settings = {}) : isPerformanceBuild(settings.PerformanceTest) {}

  shared::GameId GameId = shared::GameId::Blankard;
  // None until the launcher or the game has chosen one.
  std::optional<shared::EnvironmentId> EnvironmentId;
  // None: the market is detected.
  std::optional<std::string> OverrideMarket;
  std::string StorePageLinkUrl;
  std::string LandingPageUrl;
  // The site with surveys for players; empty when there is none.
  std::string SurveyUrl;
  // Asks even a known player to sign in.
  bool ForceAuthentication = false;
  // The description of the operating system.
  std::string PlatformVersion;

  // Where a reload starts; the first name written stays.
  const std::string& GetLauncherSceneName() const { return launcherSceneName; }
  void SetLauncherSceneName(const std::string& name) {
    if (launcherSceneName.empty()) launcherSceneName = name;
  }

  bool IsPerformanceTest() const { return isPerformanceBuild; }

 private:
  std::string launcherSceneName;
  bool isPerformanceBuild;
};

}  // namespace interfaces
