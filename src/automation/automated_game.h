#pragma once

#include <optional>

#include "automation/demo_loop_runner.h"
#include "games/common/game.h"

namespace automation {

// A game that plays itself when the app was started for that. Its first scene brings the runner, and each scene gives
// it the scenarios.
class AutomatedGame {
 public:
  AutomatedGame(games::Game playedGame, IGameLoopManager& gameLoopManager)
      : game(std::move(playedGame)), manager(gameLoopManager) {}

  // This must outlive the returned game.
  games::Game GetGame();

 private:
  void Install(base::Container& container);

  games::Game game;
  IGameLoopManager& manager;
  std::optional<DemoLoopRunner> runner;
};

}  // namespace automation
