#pragma once

#include <functional>

#include "service/tournaments.h"
#include "shared/domains/leaderboards.h"

namespace service {

// Who is where in a tournament, and who has had his prize for it.
class TournamentBoards {
 public:
  // Books the games that have ended, even if their players have not come back yet.
  using SettleGames = std::function<void()>;

  TournamentBoards(const Ledger& gameLedger, const Tournaments& gameTournaments, SettleGames settleAllGames)
      : ledger(gameLedger), tournaments(gameTournaments), settleGames(std::move(settleAllGames)) {}

  // Adds an empty board for a new tournament.
  void Add(const std::string& tournamentId);
  // As it was last brought up to date.
  shared::TopLeaderboard Read(const std::string& tournamentId) const;
  // After the end of the tournament, closes the board with all games that ended in time; it then stays as it is. One
  // that was closed too early, while the clock was ahead, opens again, and its players are called back.
  void BringUpToDate(const std::string& tournamentId);
  // True when nobody's place changes any more.
  bool IsFinal(const std::string& tournamentId) const;
  // Puts a player where his score belongs. `games` is how many he took for it.
  void SetScore(const std::string& tournamentId, const Player& player, int score, int games);

  // Whether anybody has joined, even if he has already had his prize.
  bool IsJoined(const std::string& tournamentId) const;
  // Players can have their results from `endTime` on.
  void SetEnd(const std::string& tournamentId, base::TimePoint endTime);
  // The player has his prize, and is done with the tournament.
  void Dismiss(const std::string& userId, const std::string& tournamentId, shared::TournamentProgress progress);
  // The result that a player was paid for too early, while the clock was ahead. None for all others who still play.
  std::optional<shared::TournamentResult> EarlierResult(const std::string& userId,
                                                        const std::string& tournamentId) const;
  // Keeps only what decides the prize of players who come back late: the board, and what they have already had.
  void Forget(const std::string& tournamentId);

 private:
  void Rank(const std::string& tournamentId, bool isFinal);
  // Removes the board when nobody can come back for it.
  void RemoveBoardIfLeft(const std::string& tournamentId);
  // The made-up players' present scores, or those after `leastShare` of the time if that is later. Their number doesn't
  // depend on who else plays: nobody rises by adding accounts that only lose.
  std::vector<shared::TopLeaderboardEntry> MachinePlayersOf(const std::string& tournamentId,
                                                            const shared::TopLeaderboard& before,
                                                            double leastShare) const;
  // Lets everybody play on where he was, even after he has had his prize.
  void CallBackPlayers(const std::string& tournamentId);
  // The paths of all players' progress in the tournament.
  std::vector<std::string> ProgressPaths(const std::string& tournamentId) const;
  void UpdateProgresses(const std::string& tournamentId,
                        const std::function<void(shared::TournamentProgress&)>& change);

  const Ledger& ledger;
  const Tournaments& tournaments;
  const SettleGames settleGames;
};

// Updates the player's name and avatar on all boards.
void RenameInTournaments(DocumentStore& store, const Player& player);

}  // namespace service
