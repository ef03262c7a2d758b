// Which frames come late because of work on the main thread while a table of Tarot is found and its 78 cards are dealt.
// Run it from the project's folder.

#include "games/tarot/tarot_game.h"
#include "interfaces/tables.h"
#include "late_frames.h"
#include "rules/tarot/messages.h"

int main() {
  DrivenApp app{tarot::TarotGame()};
  app.Start();
  if (!app.EnterLobby()) return 1;
  app.Screen().SetDrawsEveryFrame(true);
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(
      {"FixedEntry_4",
       "table_1",
       {{"Ruleset", tarot::TarotRuleSet::Classic}, {"NumberOfRounds", "1"}, {"NumberOfPlayers", "4"}}});
  bench::LateFrames frames{app};
  while (!app.Sees("OpenRulesButton")) frames.Step();
  const double end = app.clock.UnscaledTime() + 9;
  while (app.clock.UnscaledTime() < end) frames.Step();
  frames.Report("From the lobby to the last card");
  return 0;
}
