#pragma once

#include <functional>

#include "service/tournaments.h"
#include "shared/domains/leaderboards.h"

namespace service {

// Who is where in a tournament, and who has had his prize for it.
class TournamentBoards {
 public:
  // Books the games that have ended, also of players who have not come back yet.
  using SettleGames = std::function<void()>;

  TournamentBoards(const Ledger& gameLedger, const Tournaments& gameTournaments, SettleGames settleAllGames)
      : ledger(gameLedger), tournaments(gameTournaments), settleGames(std::move(settleAllGames)) {}

  // An empty one, for a new tournament.
  void Add(const std::string& tournamentId);
  // As it was last brought up to date.
  shared::TopLeaderboard Read(const std::string& tournamentId) const;
  // After the end of the tournament the board is closed, with all games that ended in time, and stays as it is. One
  // that a clock closed too early opens again, and its players are called back.
  void BringUpToDate(const std::string& tournamentId);
  // Nobody's place changes any more.
  bool IsFinal(const std::string& tournamentId) const;
  // Puts a player where his score belongs. `games` is how many he took for it.
  void SetScore(const std::string& tournamentId, const Player& player, int score, int games);

  // Also by players who have had their prize.
  bool IsJoined(const std::string& tournamentId) const;
  // From then on its players can have their results.
  void SetEnd(const std::string& tournamentId, base::TimePoint endTime);
  // The player has his prize, and is done with the tournament.
  void Dismiss(const std::string& userId, const std::string& tournamentId, shared::TournamentProgress progress);
  // What a player was paid for while the clock was ahead. Most have none while they still play for it.
  std::optional<shared::TournamentResult> EarlierResult(const std::string& userId,
                                                        const std::string& tournamentId) const;
  // Leaves to players who come back late what decides their prize: the board, and what they have had already.
  void Forget(const std::string& tournamentId);

 private:
  void Rank(const std::string& tournamentId, bool isFinal);
  // Nobody comes back for it any more.
  void RemoveBoardIfLeft(const std::string& tournamentId);
  // As far as they have come by now, or when `leastShare` of the time is over. There are as many whoever else plays:
  // nobody rises by accounts that only lose.
  std::vector<shared::TopLeaderboardEntry> MachinePlayersOf(const std::string& tournamentId,
                                                            const shared::TopLeaderboard& before,
                                                            double leastShare) const;
  // Everybody plays on where he was, also who has his prize already.
  void CallBackPlayers(const std::string& tournamentId);
  // Where it stands what each player has done in it.
  std::vector<std::string> ProgressPaths(const std::string& tournamentId) const;
  void UpdateProgresses(const std::string& tournamentId,
                        const std::function<void(shared::TournamentProgress&)>& change);

  const Ledger& ledger;
  const Tournaments& tournaments;
  const SettleGames settleGames;
};

// Shows a player on all boards as he looks and is called now.
void RenameInTournaments(DocumentStore& store, const Player& player);

}  // namespace service
