// Which frames come late because of work on the main thread while a table of Tarot is found and 78 cards are dealt.
// Run it from the project's folder.

#include "games/tarot/tarot_game.h"
#include "interfaces/tables.h"
#include "late_frames.h"

int main() {
  DrivenApp app{tarot::TarotGame()};
  app.Start();
  if (!app.EnterLobby()) return 1;
  app.Screen().SetDrawsEveryFrame(true);
  for (const char* players : {"3", "4", "5"}) {
    app.Get<interfaces::ITablesService>().PlayTableWithTicketData(
        {std::string{"FixedEntry_"} + players, "table_1", {{"NumberOfRounds", "1"}, {"NumberOfPlayers", players}}});
    bench::LateFrames frames{app};
    while (!app.Sees("OpenRulesButton")) frames.Step();
    const double end = app.clock.UnscaledTime() + 9;
    while (app.clock.UnscaledTime() < end) frames.Step();
    frames.Report("From the lobby to the last card");
    app.Start();
    if (!app.EnterLobby()) return 1;
  }
  return 0;
}
