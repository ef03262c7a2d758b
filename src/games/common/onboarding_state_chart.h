#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "foundation/ui_system.h"
#include "interfaces/player_profile.h"
#include "interfaces/tables.h"
#include "interfaces/user_prefs.h"
#include "statechart/fsm.h"

namespace interfaces {
struct UiCatalog;
}

namespace games {

// A question to a new player. It is asked again if he leaves before he has answered.
struct OnboardingQuestion {
  // The name of its state in the chart.
  std::string Name;
  const foundation::UiViewDefinition& Popup;
  std::function<bool()> IsAnswered;
  std::function<void(std::function<void()> onAnswered)> Ask;
};

// The first steps of a new player: asks him what the game wants to know, and starts a match at the table "Tutorial". A
// player who has played before, or can't play there, goes on to the lobby.
class OnboardingStateChart : public base::Owner {
 public:
  virtual ~OnboardingStateChart() = default;
  void SetupStateChart(const statechart::FsmCreateArgs& args);

 protected:
  virtual std::vector<OnboardingQuestion> GetQuestions() { return {}; }
  // What only this game settles before the first match.
  virtual void PrepareFirstGame(std::map<std::string, std::string>& /*ticketData*/) {}

  void OpenPopup(const foundation::UiViewDefinition& popup, foundation::AnyUiData data);
  void Track(const char* step, const shared::FtueValues& values = {}) { tracker->Ftue(step, values); }

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;

 private:
  bool OnboardingEnabled() const;
  base::Routine InitOnboarding();
  void StartFirstGame();
  base::Routine WaitForStart();

  std::vector<OnboardingQuestion> questions;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ITablesService> tablesService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::ITracker> tracker;
};

}  // namespace games
