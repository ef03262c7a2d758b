#pragma once

#include <functional>
#include <string>
#include <vector>

#include "games/skat/model/skat_core_game_model.h"

namespace skat {

// How a round was scored, as text: what was played, line by line what came of it, and whether the player has won.
struct RoundCalculation {
  struct Row {
    std::string Label;
    std::string Value;
    // What the lines above come to.
    bool IsSum = false;
    bool operator==(const Row&) const = default;
  };
  std::string Title;
  std::vector<Row> Rows;
  // Who gets the points of the round, or loses them.
  std::string Scorers;
  bool HasWon = false;
};

// What the calculation needs besides the scores.
struct RoundCalculationTexts {
  std::function<std::string(const std::string& key)> Localize;
  std::function<std::string(int seat)> PlayerName;
  // The deck in use, which decides what the suits are called.
  std::string DeckPrefix;
  // All levels that the game has reached, not only the last.
  bool ShowsAllLevels = false;
};

RoundCalculation CalculateRound(const SkatLocalModel& model, const RoundCalculationTexts& texts);

}  // namespace skat
