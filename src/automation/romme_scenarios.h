#pragma once

#include "automation/run_time_tester.h"
#include "automation/scenario.h"
#include "games/romme/screens/table_buttons.h"

// What only Romme has in its scenarios.
namespace automation {

inline constexpr const char* RommeQuery = "Romme";

// Switched on, these flags lead a new player through the lesson; off, straight into the lobby.
std::map<std::string, bool> GetRommeFtueFlags(bool value = false);

// Waits until the player has his cards, then leaves the table. No card is played.
base::Task<> RommePlayCoreGame(RunTimeTester& tester, std::string query);

// Plays a new player's first visit: the lesson to its end, what it earns him, and the table that he is offered then.
class RommeInteractiveTutorialLoop final : public ITestScenario {
 public:
  explicit RommeInteractiveTutorialLoop(std::string gameQuery) : query(std::move(gameQuery)) {}
  base::Task<> Run(RunTimeTester& tester) override;

 private:
  struct Step;

  base::Task<> CompleteInteractiveTutorial(RunTimeTester& tester);
  base::Task<> Read(RunTimeTester& tester, std::string step, std::string wait);
  base::Task<> Follow(RunTimeTester& tester, Step step);
  base::Task<> WaitForTurn(RunTimeTester& tester, int seat, base::Duration maxWaitTime);
  base::Task<> Sort(RunTimeTester& tester);
  base::Task<> PutJokerBetweenSpades(RunTimeTester& tester);
  base::Task<> SeeTheResult(RunTimeTester& tester);
  base::Task<> TakeRewards(RunTimeTester& tester);
  base::Task<> AcceptNextTable(RunTimeTester& tester);

  const std::string query;
  Found<romme::RommeSortButtonPresenter> sortButton;
};

}  // namespace automation
