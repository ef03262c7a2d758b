#pragma once

#include <string_view>
#include <vector>

#include "rules/romme/messages.h"
#include "rules/romme/round.h"

namespace romme {

// The results of a match: one entry per round, including those to come.
class ScoreSheet {
 public:
  ScoreSheet(std::string_view ruleSet, int rounds, int seats);

  void Enter(const Round& round);
  // How many rounds are entered.
  int RoundCount() const { return entered; }
  bool IsFull() const { return entered == static_cast<int>(results.size()); }
  const std::vector<RommeRoundResult>& Results() const { return results; }

 private:
  const IRommeScoreCalculation* calculation;
  std::vector<RommeRoundResult> results;
  int entered = 0;
};

}  // namespace romme
