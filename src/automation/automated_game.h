#pragma once

#include <optional>

#include "automation/demo_loop_runner.h"
#include "games/common/game.h"

namespace automation {

// A game that plays itself when whoever started the app wants that: its first scene brings the runner, and each one
// the scenarios.
class AutomatedGame {
 public:
  AutomatedGame(games::Game playedGame, IGameLoopManager& gameLoopManager)
      : game(std::move(playedGame)), manager(gameLoopManager) {}

  // For the app; this must outlive it.
  games::Game GetGame();

 private:
  void Install(base::Container& container);

  games::Game game;
  IGameLoopManager& manager;
  std::optional<DemoLoopRunner> runner;
};

}  // namespace automation
