#include "automation/automated_game.h"

#include "automation/game_scenarios.h"
#include "base/record.h"

namespace automation {

games::Game AutomatedGame::GetGame() {
  games::Game automated = game;
  automated.Install = [this](base::Container& container, const std::filesystem::path& designFolder) {
    game.Install(container, designFolder);
    Install(container);
  };
  return automated;
}

void AutomatedGame::Install(base::Container& container) {
  if (!runner) runner.emplace(manager, container, std::string{base::NameOf(game.Id)});
  runner->SetScenarios(&GetScenarios(game.Id));
  container.Instance<DemoLoopRunner, interfaces::IDemoLoopRunner>(*runner);
}

}  // namespace automation
