#pragma once

#include <functional>

#include "service/hub/match_host.h"
#include "service/ledger.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/tournaments.h"

namespace service {

// Which tournaments there are, and who is where on their boards.
class Tournaments {
 public:
  Tournaments(const Ledger& gameLedger, const MatchHosts& matchHosts) : ledger(gameLedger), hosts(matchHosts) {}

  // Announces the next tournament of each kind while the last one still runs, and brings all boards up to date.
  void GoOn();
  // Refuses a tournament that can't be played.
  void Schedule(const shared::Tournament& tournament);
  // Until when players may join, and start a game, so that a tournament's last game ends in time.
  static void LeaveTimeToPlay(shared::Tournament& tournament);
  // Its players get their results now.
  void EndEarly(const std::string& tournamentId);

  shared::Tournament Find(const std::string& tournamentId) const;
  const shared::TournamentDefinition& DefinitionOf(const std::string& definitionId) const;

  // Also when it was so long ago that nothing is known of it any more.
  bool IsOver(const std::string& tournamentId) const;

  // As it stands now; after the end of the tournament it is closed, and stays as it is. One that a clock closed too
  // early opens again.
  shared::TopLeaderboard BoardOf(const std::string& tournamentId) const;
  // Puts a player where his score belongs. `games` is how many he took for it.
  void SetScore(const std::string& tournamentId, const Player& player, int score, int games) const;

  // The player has his prize, and is done with the tournament.
  void Dismiss(const std::string& userId, const std::string& tournamentId, shared::TournamentProgress progress) const;
  // Most have nothing yet while they still play for it.
  std::vector<shared::Item> PaidTo(const std::string& userId, const std::string& tournamentId) const;

 private:
  // What there is of one kind: it runs all the time, and the next one is announced.
  void ScheduleNext(const shared::TournamentDefinition& definition);
  shared::Tournament ScheduleAfter(const shared::Tournament& last, const std::string& definitionId,
                                   base::TimePoint start);
  // Players can only have come to a later day by a clock that was ahead: they don't wait for it to come again.
  void EndIfJoined(const std::string& tournamentId, shared::Tournament tournament);
  void EndNow(const std::string& tournamentId, shared::Tournament tournament);
  // Everybody plays on where he was, also who has his prize already.
  void CallBackPlayers(const std::string& tournamentId) const;
  using ScheduledTournaments = std::vector<std::pair<std::string, shared::Tournament>>;
  // A clock that is ahead must not take a tournament from those who have joined it: such a one stays until newer ones
  // have ended, too.
  bool IsOld(const std::string& tournamentId, const shared::Tournament& tournament,
             const ScheduledTournaments& all) const;
  bool IsJoined(const std::string& tournamentId) const;
  void Forget(const std::string& tournamentId);
  // Where it stands what each player has done in it.
  std::vector<std::string> ProgressPaths(const std::string& tournamentId) const;
  void UpdateProgresses(const std::string& tournamentId,
                        const std::function<void(shared::TournamentProgress&)>& change) const;
  bool IsHosted(const shared::TournamentDefinition& definition) const;
  std::string TrophyAfter(const std::string& trophyId) const;
  // As far as they have come by now, or when `leastShare` of the time is over. There are as many whoever else plays:
  // nobody rises by accounts that only lose.
  std::vector<shared::TopLeaderboardEntry> MachinePlayersOf(const std::string& tournamentId,
                                                            const shared::TopLeaderboard& before,
                                                            double leastShare) const;

  const Ledger& ledger;
  const MatchHosts& hosts;
};

}  // namespace service
