#pragma once

#include <optional>

#include "automation/demo_loop_runner.h"
#include "games/common/game.h"

namespace automation {

// A game that is played by one of its scenarios: its first scene brings the runner, and each one the scenarios.
class AutomatedGame {
 public:
  AutomatedGame(games::Game playedGame, TestScenarios gameScenarios, IGameLoopManager& gameLoopManager)
      : game(std::move(playedGame)), scenarios(std::move(gameScenarios)), manager(gameLoopManager) {}

  // For the app; this must outlive it.
  games::Game GetGame();

 private:
  void Install(base::Container& container);

  games::Game game;
  TestScenarios scenarios;
  IGameLoopManager& manager;
  std::optional<DemoLoopRunner> runner;
};

}  // namespace automation
