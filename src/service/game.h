#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "service/accounts.h"
#include "service/alarms.h"
#include "service/cheat_functions.h"
#include "service/database.h"
#include "service/document_store.h"
#include "service/functions.h"
#include "service/hub/matchmaking.h"
#include "service/inbox_functions.h"
#include "service/mission_functions.h"
#include "service/open_apps.h"
#include "service/profile_functions.h"
#include "service/shop_functions.h"
#include "service/sticker_functions.h"
#include "service/tournament_functions.h"
#include "service/tournament_schedule.h"
#include "service/web.h"

namespace service {

// What all games of a service share.
struct Surroundings {
  const base::Clock& clock;
  Alarms& alarms;
  // A secret: apps hash it together with their device's id to open the guest account of that device.
  std::string guestSalt;
  // Where the players are: "DE". Decides the names of guests and made-up players.
  std::string country;
  // Of this service, as apps and tickets know it.
  std::string version;
  // "assets/design"
  std::string designFolder;
  MatchHosts hosts;
  // See ServiceOptions.
  std::set<std::string> videos;
  bool allowsCheats;
  bool hasStandInStore;
};

// One card game: its players, their documents, its functions and its matches. An `address` is what follows the game's
// short id in a path.
class Game {
 public:
  Game(shared::GameId gameId, const std::string& databaseFile, const Surroundings& gameSurroundings);

  WebReply Answer(const WebRequest& request, std::string_view address);
  std::unique_ptr<TextSession> Open(const WebRequest& request, std::string_view address, TextPeer& peer,
                                    WebReply& refusal);
  bool IsPlayed() const { return matchmaking.HasRunningMatch(); }
  // Nothing that it answers can be trusted any more.
  bool IsDamaged() const { return database.IsDamaged(); }

 private:
  WebReply SignIn(const WebRequest& request, std::string_view route);
  WebReply Call(const WebRequest& request, std::string_view route);
  // What is due without anybody asking: seasons, tournaments, forgotten tickets.
  void DoChores();

  const Surroundings& surroundings;
  Database database;
  DocumentStore documents;
  OpenApps apps;
  GameDesign design;
  Ledger ledger;
  Accounts accounts;
  Functions functions;
  ProfileFunctions profileFunctions;
  ShopFunctions shopFunctions;
  InboxFunctions inboxFunctions;
  MissionFunctions missionFunctions;
  StickerFunctions stickerFunctions;
  Tournaments tournaments;
  TournamentBoards tournamentBoards;
  TournamentSchedule tournamentSchedule;
  TournamentFunctions tournamentFunctions;
  Matchmaking matchmaking;
  std::optional<CheatFunctions> cheatFunctions;
  Alarm chores;
};

}  // namespace service
