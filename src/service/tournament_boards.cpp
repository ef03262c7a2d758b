#include "service/tournament_boards.h"

#include <algorithm>

#include "service/machine_players.h"
#include "shared/design/item_list.h"

namespace service {
namespace {

using shared::Tournament;
using shared::TournamentProgress;
using shared::TournamentsConstants;

const std::string RootPath(Root);
constexpr int BoardSize = 100;
// Nobody leads just by coming first: from the first score on, made-up players are at least as far as after this share
// of the time.
constexpr double ShareBeforeAnybody = 0.15;

std::string BoardPath(const std::string& tournamentId) {
  return TournamentsConstants::GetLeaderboardPath(RootPath, tournamentId);
}

// The scores of all real players, including those too low for the board.
std::string ScoresPath(const std::string& tournamentId) {
  return BoardPath(tournamentId) + "/LeaderboardScores";
}

// Where each player's progress is kept as it was when he was paid.
std::string PrizesPath(const std::string& tournamentId) {
  return BoardPath(tournamentId) + "/Prizes";
}

std::string PrizePath(const std::string& tournamentId, const std::string& userId) {
  return PrizesPath(tournamentId) + '/' + userId;
}

}  // namespace

void TournamentBoards::Add(const std::string& tournamentId) {
  Save(ledger.store, BoardPath(tournamentId), shared::TopLeaderboard{.MaxEntries = BoardSize});
}

shared::TopLeaderboard TournamentBoards::Read(const std::string& tournamentId) const {
  return Load<shared::TopLeaderboard>(ledger.store, BoardPath(tournamentId));
}

bool TournamentBoards::IsFinal(const std::string& tournamentId) const {
  return tournaments.IsOver(tournamentId) && Read(tournamentId).IsClosed;
}

void TournamentBoards::BringUpToDate(const std::string& tournamentId) {
  const bool isOver = tournaments.IsOver(tournamentId);
  if (isOver && Read(tournamentId).IsClosed) return;
  if (isOver) settleGames();
  Rank(tournamentId, isOver);
}

void TournamentBoards::Rank(const std::string& tournamentId, bool isFinal) {
  const auto before = Read(tournamentId);
  if (before.IsClosed) CallBackPlayers(tournamentId);
  auto board = before;
  const auto scores = LoadAll<shared::TopLeaderboardEntry>(ledger.store, ScoresPath(tournamentId));
  board.Entries = MachinePlayersOf(tournamentId, before, scores.empty() ? 0 : ShareBeforeAnybody);
  for (const auto& [path, entry] : scores) board.Entries.push_back(entry);
  board.Entries = shared::TopLeaderboardExtensions::GetOrderedEntries(board);
  if (board.Entries.size() > BoardSize) board.Entries.resize(BoardSize);
  board.IsClosed = isFinal;
  if (board != before) Save(ledger.store, BoardPath(tournamentId), board);
}

std::vector<shared::TopLeaderboardEntry> TournamentBoards::MachinePlayersOf(const std::string& tournamentId,
                                                                            const shared::TopLeaderboard& before,
                                                                            double leastShare) const {
  const Tournament tournament = tournaments.Find(tournamentId);
  const auto& definition = tournaments.DefinitionOf(tournament.DefinitionId);
  const double share =
      std::max(MachinePlayers::ShareOf(tournament.StartTime, tournament.EndTime, ledger.Now()), leastShare);
  std::map<std::string, shared::TopLeaderboardEntry> known;
  for (const auto& entry : before.Entries) known[entry.Uid] = entry;
  std::vector<shared::TopLeaderboardEntry> entries;
  // One place stays free for the next player.
  for (const std::string& id : MachinePlayers::Pick(tournamentId, BoardSize - 1)) {
    const auto run = MachinePlayers::PlayTournament(tournamentId + id, ledger.design.TournamentScores,
                                                    static_cast<int>(definition.Games.size()), share);
    if (run.games == 0) continue;
    auto entry = known[id];
    if (entry.Uid.empty()) {
      const auto profile = LoadIfWhole<shared::PublicProfile>(
          ledger.store, shared::PlayerProfileConstants::GetPublicProfileDocumentPath(RootPath, id));
      if (!profile) continue;
      entry = {.Uid = id, .Avatar = profile->Avatar};
    }
    entry.Name = MachinePlayers::NameOf(ledger.design, id);
    const base::TimePoint time =
        tournament.StartTime +
        base::FromSeconds(run.lastGame * base::ToSeconds(tournament.EndTime - tournament.StartTime));
    entry.ExtraInfo["GameCount"] = std::to_string(run.games);
    shared::TopLeaderboardExtensions::SetScore(entry, run.score, time, time);
    entries.push_back(std::move(entry));
  }
  return entries;
}

void TournamentBoards::SetScore(const std::string& tournamentId, const Player& player, int score, int games) {
  if (IsFinal(tournamentId)) RefuseData("The tournament is over");
  const auto profile = player.Public();
  shared::TopLeaderboardEntry entry{.Uid = player.Id(), .Name = profile.PlayerName, .Avatar = profile.Avatar};
  entry.ExtraInfo["GameCount"] = std::to_string(games);
  shared::TopLeaderboardExtensions::SetScore(entry, score, ledger.Now(), ledger.Now());
  Save(ledger.store, ScoresPath(tournamentId) + '/' + player.Id(), entry);
  // Others may still have a game to settle.
  Rank(tournamentId, false);
}

// ---- The players ----

bool TournamentBoards::IsJoined(const std::string& tournamentId) const {
  if (!ledger.store.ReadCollection(PrizesPath(tournamentId)).empty()) return true;
  const auto paths = ProgressPaths(tournamentId);
  return std::any_of(paths.begin(), paths.end(), [this](const std::string& path) {
    const auto progress = LoadIfWhole<TournamentProgress>(ledger.store, path);
    return progress && progress->HasJoined;
  });
}

void TournamentBoards::SetEnd(const std::string& tournamentId, base::TimePoint endTime) {
  UpdateProgresses(tournamentId, [&](TournamentProgress& progress) { progress.EndTime = endTime; });
}

void TournamentBoards::Dismiss(const std::string& userId, const std::string& tournamentId,
                               TournamentProgress progress) {
  const std::string prize = PrizePath(tournamentId, userId);
  ledger.store.Remove(TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId));
  // Nobody is called back to it any more.
  if (tournaments.IsForgotten(tournamentId)) {
    ledger.store.Remove(prize);
    return RemoveBoardIfLeft(tournamentId);
  }
  if (const auto earlier = EarlierResult(userId, tournamentId))
    shared::ItemListExtensions::GrantItems(progress.Result->Rewards, earlier->Rewards);
  Save(ledger.store, prize, progress);
}

std::optional<shared::TournamentResult> TournamentBoards::EarlierResult(const std::string& userId,
                                                                        const std::string& tournamentId) const {
  return Load<TournamentProgress>(ledger.store, PrizePath(tournamentId, userId)).Result;
}

void TournamentBoards::Forget(const std::string& tournamentId) {
  for (const Document& score : ledger.store.ReadCollection(ScoresPath(tournamentId))) ledger.store.Remove(score.path);
  for (const Document& prize : ledger.store.ReadCollection(PrizesPath(tournamentId))) {
    // A player who was called back after his prize may still come for the rest of it.
    const std::string userId(NameOf(prize.path));
    if (!ledger.store.Contains(TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId)))
      ledger.store.Remove(prize.path);
  }
  RemoveBoardIfLeft(tournamentId);
}

void TournamentBoards::RemoveBoardIfLeft(const std::string& tournamentId) {
  if (!IsJoined(tournamentId)) ledger.store.Remove(BoardPath(tournamentId));
}

void TournamentBoards::CallBackPlayers(const std::string& tournamentId) {
  for (const auto& [path, progress] : LoadAll<TournamentProgress>(ledger.store, PrizesPath(tournamentId))) {
    const std::string userId(NameOf(path));
    const auto place = TournamentsConstants::GetParticipantProgressPath(RootPath, userId, tournamentId);
    if (!ledger.store.Contains(place)) Save(ledger.store, place, progress);
  }
  UpdateProgresses(tournamentId, [](TournamentProgress& progress) { progress.Result.reset(); });
}

std::vector<std::string> TournamentBoards::ProgressPaths(const std::string& tournamentId) const {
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

void TournamentBoards::UpdateProgresses(const std::string& tournamentId,
                                        const std::function<void(TournamentProgress&)>& change) {
  for (const std::string& path : ProgressPaths(tournamentId))
    Attempt(ledger.store, path, [&] { Update<TournamentProgress>(ledger.store, path, change); });
}

void RenameInTournaments(DocumentStore& store, const Player& player) {
  const auto profile = player.Public();
  const auto rename = [&](shared::TopLeaderboardEntry& entry) {
    if (entry.Uid != player.Id()) return;
    entry.Name = profile.PlayerName;
    entry.Avatar = profile.Avatar;
  };
  for (const Document& tournament :
       store.ReadCollection(TournamentsConstants::GetScheduledTournamentsCollectionPath(RootPath))) {
    const std::string id(NameOf(tournament.path));
    const std::string scorePath = ScoresPath(id) + '/' + player.Id();
    auto score = LoadIfWhole<shared::TopLeaderboardEntry>(store, scorePath);
    if (!score) continue;
    rename(*score);
    Save(store, scorePath, *score);
    auto board = LoadIfWhole<shared::TopLeaderboard>(store, BoardPath(id));
    if (!board) continue;
    std::ranges::for_each(board->Entries, rename);
    Save(store, BoardPath(id), *board);
  }
}

}  // namespace service
