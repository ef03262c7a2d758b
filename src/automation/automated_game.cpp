#include "automation/automated_game.h"

#include "base/record.h"
#include "engine/pointer.h"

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
  if (!runner) {
    runner.emplace(manager, container.Get<engine::Stage>(), container.Get<engine::Pointer>(),
                   std::string{base::NameOf(game.Id)});
  }
  runner->SetScenarios(&scenarios);
  container.Instance<DemoLoopRunner, interfaces::IDemoLoopRunner>(*runner);
}

}  // namespace automation
