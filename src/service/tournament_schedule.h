#pragma once

#include "service/hub/match_host.h"
#include "service/tournament_boards.h"

namespace service {

// Announces tournaments, ends them and forgets them.
class TournamentSchedule {
 public:
  TournamentSchedule(const Ledger& gameLedger, const MatchHosts& matchHosts, const Tournaments& gameTournaments,
                     TournamentBoards& tournamentBoards)
      : ledger(gameLedger), hosts(matchHosts), tournaments(gameTournaments), boards(tournamentBoards) {}

  // Announces the next tournament of each kind while the last one still runs, and brings all boards up to date.
  void GoOn();
  // Refuses a tournament that can't be played.
  void Add(const shared::Tournament& tournament);
  // Sets until when players can join, and start a game, so that the last game ends in time.
  static void LeaveTimeToPlay(shared::Tournament& tournament);
  // Its players get their results now.
  void EndEarly(const std::string& tournamentId);

 private:
  // Makes sure that a tournament of this kind is running, and that the next one is announced.
  void ScheduleNext(const shared::TournamentDefinition& definition);
  shared::Tournament ScheduleAfter(const shared::Tournament& last, const std::string& definitionId,
                                   base::TimePoint start);
  // Ends a tournament of a later day if it has players: they joined it while the clock was ahead, and shouldn't wait
  // for that day.
  void EndIfJoined(const std::string& tournamentId, shared::Tournament tournament);
  void EndNow(const std::string& tournamentId, shared::Tournament tournament);
  using ScheduledTournaments = std::vector<std::pair<std::string, shared::Tournament>>;
  // Whether a tournament can be forgotten. One with players stays until newer ones have ended, too: a clock that is
  // ahead must not take it from them.
  bool IsOld(const std::string& tournamentId, const shared::Tournament& tournament,
             const ScheduledTournaments& all) const;
  void Forget(const std::string& tournamentId);
  bool IsHosted(const shared::TournamentDefinition& definition) const;
  std::string TrophyAfter(const std::string& trophyId, base::TimePoint start) const;

  const Ledger& ledger;
  const MatchHosts& hosts;
  const Tournaments& tournaments;
  TournamentBoards& boards;
};

}  // namespace service
