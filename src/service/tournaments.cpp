#include "service/tournaments.h"

#include <algorithm>

#include "service/machine_players.h"
#include "shared/design/item_list.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using shared::Tournament;
using shared::TournamentDefinition;
using shared::TournamentProgress;
using shared::TournamentsConstants;

const std::string RootPath(Root);
constexpr int BoardSize = 100;
constexpr base::Duration Runtime = 48h;
// Nobody leads because he came first: as many made-up players as after this share of the time have played by then.
constexpr double ShareBeforeAnybody = 0.15;
// Apps look back for a day, and some stay open for long.
constexpr base::Duration ListedAfterEnd = 7 * 24h;

std::string BoardPath(const std::string& tournamentId) {
  return TournamentsConstants::GetLeaderboardPath(RootPath, tournamentId);
}

// The scores of people, also of those who are too far below to be on the board.
std::string ScoresPath(const std::string& tournamentId) {
  return BoardPath(tournamentId) + "/LeaderboardScores";
}

// With what each player had done when he was paid.
std::string PrizesPath(const std::string& tournamentId) {
  return BoardPath(tournamentId) + "/Prizes";
}

std::string NameIn(const std::string& path) {
  return path.substr(path.rfind('/') + 1);
}

auto AllScheduled(const DocumentStore& store) {
  return LoadAll<Tournament>(store, TournamentsConstants::GetScheduledTournamentsCollectionPath(RootPath));
}

}  // namespace

void Tournaments::GoOn() {
  const auto all = AllScheduled(ledger.store);
  for (const auto& [path, tournament] : all) {
    Attempt(ledger.store, path, [&] {
      const base::TimePoint now = ledger.Now();
      const std::string id = NameIn(path);
      if (now + Runtime < tournament.StartTime) return EndIfJoined(id, tournament);
      if (tournament.StartTime <= now) BoardOf(id);
      if (IsOld(id, tournament, all)) Forget(id);
    });
  }
  for (const TournamentDefinition& definition : ledger.design.Tournaments)
    if (IsHosted(definition)) ScheduleNext(definition);
}

bool Tournaments::IsHosted(const TournamentDefinition& definition) const {
  return std::all_of(definition.Games.begin(), definition.Games.end(), [&](const shared::TournamentGame& game) {
    const auto host = hosts.find(game.RuleSet);
    return host != hosts.end() && host->second.Game == ledger.design.Game;
  });
}

bool Tournaments::IsOld(const std::string& tournamentId, const Tournament& tournament,
                        const ScheduledTournaments& all) const {
  const base::TimePoint now = ledger.Now();
  const base::TimePoint lastListed = tournament.EndTime + ListedAfterEnd;
  if (now <= lastListed) return false;
  return !IsJoined(tournamentId) || std::any_of(all.begin(), all.end(), [&](const auto& entry) {
    return lastListed < entry.second.EndTime && entry.second.EndTime < now;
  });
}

bool Tournaments::IsJoined(const std::string& tournamentId) const {
  if (!ledger.store.ReadCollection(PrizesPath(tournamentId)).empty()) return true;
  const auto paths = ProgressPaths(tournamentId);
  return std::any_of(paths.begin(), paths.end(), [this](const std::string& path) {
    const auto progress = LoadIfWhole<TournamentProgress>(ledger.store, path);
    return progress && progress->HasJoined;
  });
}

void Tournaments::Forget(const std::string& tournamentId) {
  for (const std::string& collection : {ScoresPath(tournamentId), PrizesPath(tournamentId)})
    for (const Document& document : ledger.store.ReadCollection(collection)) ledger.store.Remove(document.path);
  ledger.store.Remove(TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId));
}

void Tournaments::ScheduleNext(const TournamentDefinition& definition) {
  const base::TimePoint now = ledger.Now();
  Tournament running, next;
  for (const auto& [path, one] : AllScheduled(ledger.store)) {
    // What starts later than the next one can was scheduled while the clock was ahead. Nobody waits for it.
    if (one.DefinitionId != definition.Id || now + Runtime < one.StartTime) continue;
    Tournament& known = one.StartTime <= now ? running : next;
    if (known.EndTime < one.EndTime) known = one;
  }
  if (running.EndTime <= now) running = ScheduleAfter(running, definition.Id, now);
  if (next.DefinitionId.empty()) ScheduleAfter(running, definition.Id, running.EndTime);
}

Tournament Tournaments::ScheduleAfter(const Tournament& last, const std::string& definitionId, base::TimePoint start) {
  Tournament next{.DefinitionId = definitionId, .TrophyId = TrophyAfter(last.TrophyId)};
  next.StartTime = start;
  next.EndTime = start + Runtime;
  // Who comes too late for the last one sees the next.
  next.TeaseTime = start - 2h;
  LeaveTimeToPlay(next);
  Schedule(next);
  return next;
}

void Tournaments::LeaveTimeToPlay(Tournament& tournament) {
  tournament.LastJoinTime = tournament.EndTime - 2h;
  tournament.LastGameStartTime = tournament.EndTime - 1h;
}

std::string Tournaments::TrophyAfter(const std::string& trophyId) const {
  const auto& trophies = ledger.design.TrophyCollection;
  if (trophies.empty()) return "";
  const auto last =
      std::find_if(trophies.begin(), trophies.end(), [&](const auto& one) { return one.TrophyId == trophyId; });
  return last == trophies.end() || last + 1 == trophies.end() ? trophies.front().TrophyId : (last + 1)->TrophyId;
}

void Tournaments::Schedule(const Tournament& tournament) {
  DefinitionOf(tournament.DefinitionId);
  if (tournament.EndTime <= tournament.StartTime) RefuseData("The tournament ends before it starts");
  const std::string id =
      tournament.DefinitionId + '-' + std::to_string(base::ToUnixMilliseconds(tournament.StartTime) / 1000);
  const std::string path = TournamentsConstants::GetScheduledTournamentsPath(RootPath, id);
  if (ledger.store.Contains(path)) RefuseData("There is a tournament at this time");
  Save(ledger.store, path, tournament);
  Save(ledger.store, BoardPath(id), shared::TopLeaderboard{.MaxEntries = BoardSize});
}

void Tournaments::EndEarly(const std::string& tournamentId) {
  const Tournament tournament = Find(tournamentId);
  const base::TimePoint now = ledger.Now();
  if (now <= tournament.StartTime || tournament.EndTime < now) RefuseData("The tournament does not run");
  EndNow(tournamentId, tournament);
}

void Tournaments::EndIfJoined(const std::string& tournamentId, Tournament tournament) {
  if (!IsJoined(tournamentId)) return;
  tournament.TeaseTime = tournament.StartTime = ledger.Now() - Runtime;
  EndNow(tournamentId, tournament);
}

void Tournaments::EndNow(const std::string& tournamentId, Tournament tournament) {
  // The last moment of a tournament belongs to it.
  tournament.EndTime = ledger.Now() - 1ms;
  Save(ledger.store, TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId), tournament);
  UpdateProgresses(tournamentId, [&](TournamentProgress& progress) { progress.EndTime = tournament.EndTime; });
  BoardOf(tournamentId);
}

std::vector<std::string> Tournaments::ProgressPaths(const std::string& tournamentId) const {
  std::vector<std::string> paths;
  const std::string profiles = shared::PlayerProfileConstants::GetPublicProfileDocumentPath(RootPath, "");
  for (const Document& profile :
       ledger.store.ReadCollection(std::string_view(profiles).substr(0, profiles.size() - 1))) {
    const std::string userId = profile.path.substr(profiles.size());
    auto path = TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId);
    if (ledger.store.Contains(path)) paths.push_back(std::move(path));
  }
  return paths;
}

void Tournaments::UpdateProgresses(const std::string& tournamentId,
                                   const std::function<void(TournamentProgress&)>& change) const {
  for (const std::string& path : ProgressPaths(tournamentId))
    Attempt(ledger.store, path, [&] { Update<TournamentProgress>(ledger.store, path, change); });
}

Tournament Tournaments::Find(const std::string& tournamentId) const {
  CheckName(tournamentId, "a tournament");
  const auto fields = ledger.store.Read(TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId));
  if (!fields) RefuseData("There is no such tournament");
  return shared::FromDocument<Tournament>(*fields);
}

const TournamentDefinition& Tournaments::DefinitionOf(const std::string& definitionId) const {
  const auto& all = ledger.design.Tournaments;
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.Id == definitionId; });
  if (found == all.end()) RefuseData("There is no such tournament any more");
  return *found;
}

bool Tournaments::IsOver(const std::string& tournamentId) const {
  const auto fields = ledger.store.Read(TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId));
  return !fields || shared::FromDocument<Tournament>(*fields).EndTime < ledger.Now();
}

// ---- The prizes ----

void Tournaments::Dismiss(const std::string& userId, const std::string& tournamentId,
                          TournamentProgress progress) const {
  shared::ItemListExtensions::GrantItems(progress.Result->Rewards, PaidTo(userId, tournamentId));
  Save(ledger.store, PrizesPath(tournamentId) + '/' + userId, progress);
  ledger.store.Remove(TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId));
}

std::vector<shared::Item> Tournaments::PaidTo(const std::string& userId, const std::string& tournamentId) const {
  const auto progress = Load<TournamentProgress>(ledger.store, PrizesPath(tournamentId) + '/' + userId);
  return progress.Result ? progress.Result->Rewards : std::vector<shared::Item>{};
}

void Tournaments::CallBackPlayers(const std::string& tournamentId) const {
  for (const auto& [path, progress] : LoadAll<TournamentProgress>(ledger.store, PrizesPath(tournamentId))) {
    const auto place = TournamentsConstants::GetParticipantProgressPath(RootPath, NameIn(path), tournamentId);
    if (!ledger.store.Contains(place)) Save(ledger.store, place, progress);
  }
  UpdateProgresses(tournamentId, [](TournamentProgress& progress) { progress.Result.reset(); });
}

// ---- The boards ----

shared::TopLeaderboard Tournaments::BoardOf(const std::string& tournamentId) const {
  auto board = Load<shared::TopLeaderboard>(ledger.store, BoardPath(tournamentId));
  const bool isOver = IsOver(tournamentId);
  if (board.IsClosed && isOver) return board;
  if (board.IsClosed) CallBackPlayers(tournamentId);
  const auto before = board;
  const auto scores = LoadAll<shared::TopLeaderboardEntry>(ledger.store, ScoresPath(tournamentId));
  board.Entries = MachinePlayersOf(tournamentId, before, scores.empty() ? 0 : ShareBeforeAnybody);
  for (const auto& [path, entry] : scores) board.Entries.push_back(entry);
  board.Entries = shared::TopLeaderboardExtensions::GetOrderedEntries(board);
  if (board.Entries.size() > BoardSize) board.Entries.resize(BoardSize);
  board.IsClosed = isOver;
  if (board != before) Save(ledger.store, BoardPath(tournamentId), board);
  return board;
}

std::vector<shared::TopLeaderboardEntry> Tournaments::MachinePlayersOf(const std::string& tournamentId,
                                                                       const shared::TopLeaderboard& before,
                                                                       double leastShare) const {
  const Tournament tournament = Find(tournamentId);
  const auto& definition = DefinitionOf(tournament.DefinitionId);
  const double share =
      std::max(MachinePlayers::ShareOf(tournament.StartTime, tournament.EndTime, ledger.Now()), leastShare);
  std::map<std::string, shared::TopLeaderboardEntry> known;
  for (const auto& entry : before.Entries) known[entry.Uid] = entry;
  std::vector<shared::TopLeaderboardEntry> entries;
  // One place is for somebody who comes yet.
  for (const std::string& id : MachinePlayers::Pick(tournamentId, BoardSize - 1)) {
    const auto run = MachinePlayers::PlayTournament(tournamentId + id, ledger.design.TournamentScores,
                                                    static_cast<int>(definition.Games.size()), share);
    if (run.games == 0) continue;
    auto entry = known[id];
    if (entry.Uid.empty()) {
      const auto profile = ledger.Open(id).Public();
      entry = {.Uid = id, .Name = profile.PlayerName, .Avatar = profile.Avatar};
    }
    if (entry.Name.empty()) continue;
    const base::TimePoint time =
        tournament.StartTime +
        base::FromSeconds(run.lastGame * base::ToSeconds(tournament.EndTime - tournament.StartTime));
    entry.ExtraInfo["GameCount"] = std::to_string(run.games);
    shared::TopLeaderboardExtensions::SetScore(entry, run.score, time, time);
    entries.push_back(std::move(entry));
  }
  return entries;
}

void Tournaments::SetScore(const std::string& tournamentId, const Player& player, int score, int games) const {
  if (BoardOf(tournamentId).IsClosed) RefuseData("The tournament is over");
  const auto profile = player.Public();
  shared::TopLeaderboardEntry entry{.Uid = player.Id(), .Name = profile.PlayerName, .Avatar = profile.Avatar};
  entry.ExtraInfo["GameCount"] = std::to_string(games);
  shared::TopLeaderboardExtensions::SetScore(entry, score, ledger.Now(), ledger.Now());
  Save(ledger.store, ScoresPath(tournamentId) + '/' + player.Id(), entry);
  BoardOf(tournamentId);
}

}  // namespace service
