#include "service/game.h"

#include "base/log.h"
#include "service/document_session.h"
#include "service/envelope.h"
#include "service/leagues.h"
#include "service/machine_players.h"
#include "shared/wire/documents.h"
#include "shared/wire/tracking.h"
#include "shared/wire/troubles.h"

namespace service {
namespace {

using shared::RequestErrorCode;

constexpr std::string_view AccountPrefix = "accounts/";
constexpr std::string_view TrackingPrefix = shared::FrontendTrackingRequests::TrackEvent::RequestUrlBase;
constexpr base::Duration ChoreInterval = std::chrono::minutes{1};

// The first part of the address of a function: which service, and which version of it. "", "1.0.0-dot-",
// "coregame-dot-" and "1.0.0-dot-coregame-dot-" all lead here; another version does not.
bool IsServiceName(std::string_view name, std::string_view version) {
  constexpr std::string_view separator = "-dot-";
  constexpr std::string_view matches = "coregame-dot-";
  if (name.ends_with(matches)) name.remove_suffix(matches.size());
  return name.empty() || (name.ends_with(separator) && name.substr(0, name.size() - separator.size()) == version);
}

}  // namespace

Game::Game(shared::GameId gameId, const std::string& databaseFile, const Surroundings& gameSurroundings)
    : surroundings(gameSurroundings),
      database(databaseFile),
      documents(database),
      design(shared::DesignFolder(surroundings.designFolder, gameId), surroundings.country),
      ledger{documents, design, surroundings.clock},
      accounts(database, surroundings.clock, surroundings.hasStandInStore, HasDamagedForerunner(databaseFile)),
      functions(database, documents, surroundings.clock),
      profileFunctions(functions, accounts, ledger, surroundings.guestSalt, surroundings.country),
      shopFunctions(functions, ledger, surroundings.hasStandInStore, surroundings.videos),
      inboxFunctions(functions, ledger),
      missionFunctions(functions, ledger),
      stickerFunctions(functions, ledger),
      tournaments(ledger),
      tournamentBoards(ledger, tournaments, [this] { matchmaking.CleanUp(); }),
      tournamentSchedule(ledger, surroundings.hosts, tournaments, tournamentBoards),
      tournamentFunctions(functions, ledger, tournaments, tournamentBoards),
      matchmaking(functions, ledger, surroundings.alarms, apps, tournamentFunctions,
                  {surroundings.hosts, surroundings.version, surroundings.allowsCheats}) {
  if (surroundings.allowsCheats) {
    cheatFunctions.emplace(functions, ledger, tournaments, tournamentBoards, tournamentSchedule);
    stickerFunctions.AddCheats(functions);
  }
  Transaction transaction(documents);
  PublishDesign(documents, shared::DesignFolder(surroundings.designFolder, gameId));
  MachinePlayers::Create(documents, design, surroundings.clock.UtcNow());
  ShowWhereMachinePlayersPlay(documents, design);
  transaction.Commit();
  DoChores();
  Attempt(documents, "Searches", [this] { matchmaking.Resume(); });
}

void Game::DoChores() {
  chores = surroundings.alarms.After(ChoreInterval, [this] { DoChores(); });
  Attempt(documents, "Leagues", [this] { TurnLeagueSeasons(documents, design, surroundings.clock.UtcNow()); });
  Attempt(documents, "Tickets", [this] { matchmaking.CleanUp(); });
  Attempt(documents, "Tournaments", [this] { tournamentSchedule.GoOn(); });
  profileFunctions.CatchUpOnBoards();
}

WebReply Game::Answer(const WebRequest& request, std::string_view address) {
  const base::TimePoint now = surroundings.clock.UtcNow();
  if (request.method != "POST")
    return Failure(405, RequestErrorCode::InvalidData, "Only POST", now, surroundings.version);
  if (address.starts_with(AccountPrefix)) return SignIn(request, address);

  const auto nameEnd = address.find('/');
  if (nameEnd == std::string_view::npos)
    return Failure(400, RequestErrorCode::Failed, "Not the address of a function", now, surroundings.version);
  // A 404 without the header of our version makes the app drop the version that it asked for.
  if (!IsServiceName(address.substr(0, nameEnd), surroundings.version)) return {.status = 404};
  return Call(request, address.substr(nameEnd + 1));
}

WebReply Game::SignIn(const WebRequest& request, std::string_view route) {
  shared::SignInReply refusal;
  try {
    const auto wanted = base::FromJson<shared::SignInRequest>(request.body);
    Transaction transaction(documents);
    const auto reply = accounts.Answer(route, wanted);
    if (!reply) return {404, base::ToJson(shared::SignInReply{.Error = "Unknown way to sign in"}), {}};
    transaction.Commit();
    return {reply->Error.empty() ? 200 : 403, base::ToJson(*reply), {}};
  } catch (const base::JsonError& error) {
    return {400, base::ToJson(shared::SignInReply{.Error = error.what()}), {}};
  } catch (const DatabaseFull&) {
    return {507, base::ToJson(shared::SignInReply{.Error = shared::DiskFull}), {}};
  }
}

WebReply Game::Call(const WebRequest& request, std::string_view route) {
  const base::TimePoint now = surroundings.clock.UtcNow();
  const std::string& version = surroundings.version;
  const auto user = accounts.Verify(request.BearerToken());
  const bool isTracking = route.starts_with(TrackingPrefix);
  const bool isOpen =
      isTracking ? shared::AnonymousAllowList::IsAllowed(route.substr(TrackingPrefix.size())) : functions.IsOpen(route);
  if (!user && !isOpen) return Failure(401, RequestErrorCode::Failed, "Not signed in", now, version);
  // Tracking events are accepted, but nobody evaluates them.
  if (isTracking) return Success("{}", now, version);

  // A banned player's app still learns of the ban, and gets the data that it needs to show it.
  const bool isOpenToBanned = route == shared::MetaGameRequests::Login::RequestType ||
                              route == shared::ConfigRequests::GetVariants::RequestType;
  if (user && !isOpenToBanned && profileFunctions.IsBanned(user->userId))
    return Failure(400, RequestErrorCode::PlayerBanned, "The player is banned", now, version);

  try {
    std::string answer = functions.Run(
        {user ? user->userId : "", std::string(request.Header(shared::HttpHeaderKeys::RequestId)), std::string(route),
         request.body, std::string(request.Header(shared::HttpHeaderKeys::SessionId))});
    return Success(std::move(answer), now, version);
  } catch (const Refusal& refusal) {
    return Failure(400, refusal.Code(), refusal.what(), now, version);
  }
}

std::unique_ptr<TextSession> Game::Open(const WebRequest& request, std::string_view address, TextPeer& peer,
                                        WebReply& refusal) {
  const base::TimePoint now = surroundings.clock.UtcNow();
  const auto refuse = [&](int status, std::string reason) {
    refusal = Failure(status, RequestErrorCode::Failed, std::move(reason), now, surroundings.version);
    return nullptr;
  };
  const auto user = accounts.Verify(request.BearerToken());
  if (!user) return refuse(401, "Not signed in");
  if (address == shared::DocumentsRoute)
    return std::make_unique<DocumentSession>(documents, apps, surroundings.alarms, *user,
                                             std::string(request.Header(shared::HttpHeaderKeys::SessionId)), now, peer);
  const auto nameEnd = address.find('/');
  if (nameEnd == std::string_view::npos || address.substr(nameEnd + 1) != rules::CoreGameConstants::HubUrl)
    return refuse(400, "Nothing to talk to here");
  // Another version of the service has the match.
  if (!IsServiceName(address.substr(0, nameEnd), surroundings.version)) {
    refusal = {.status = 404};
    return nullptr;
  }
  Match* match = matchmaking.FindMatch(std::string(request.Header(shared::HttpHeaderKeys::MatchId)), user->userId);
  if (!match || request.Header(shared::HttpHeaderKeys::UserId) != user->userId)
    return refuse(403, "No seat in this match");
  return std::make_unique<HubSession>(peer, surroundings.alarms, user->userId, match->Connect(user->userId));
}

}  // namespace service
