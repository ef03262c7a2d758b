#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "rules/core_game.h"
#include "rules/skat/accounting.h"
#include "service/alarms.h"
#include "shared/config/identities.h"
#include "shared/domains/matchmaking.h"

namespace service {

// What a round adds to the players' statistics: by seat ("0"), the counters that it raises.
using RoundDetails = std::map<std::string, std::vector<std::string>>;
// The key in RoundDetails for the tricks of each seat, in games with tricks.
inline constexpr const char* TricksOfRound = "Tricks";
// An alarm this late means that the machine has slept, and with it the players.
inline constexpr base::Duration SleepTime = std::chrono::seconds{5};

// By seat. Places count from 0 for the first.
struct MatchResult {
  std::vector<int> Scores;
  std::vector<int> Places;
  std::vector<shared::CoreGameRoundScore> RoundScores = {};
  std::vector<service::RoundDetails> RoundDetails = {};
};

// What a game's host knows of its table, and does there.
class MatchTable {
 public:
  virtual int SeatCount() const = 0;
  virtual const shared::CoreGameDefinition& Definition() const = 0;
  // None where points aren't paid.
  virtual std::optional<skat::PointPrice> PriceOfPoints() const { return {}; }
  // User ids by seat.
  virtual const std::vector<std::string>& PlayerOrder() const = 0;
  // False: the host plays for the seat.
  virtual bool IsPlayedByHuman(int seat) const = 0;
  // Whether the seat's human has sat down, or is on his way with an app that still loads its table.
  virtual bool HasCome(int seat) const = 0;
  virtual base::TimePoint Now() const = 0;
  virtual Alarm After(base::Duration delay, std::function<void()> work) = 0;

  // Sends the next step: one copy for each seat, without anything that its player must not know. The table numbers,
  // addresses and dates the copies.
  virtual void Publish(std::vector<rules::CoreGameStep> copies) = 0;
  // A step that is for one seat alone.
  virtual void PublishTo(int seat, rules::CoreGameStep step) = 0;
  // For the statistics: a seat has decided, or an agent in its place. Getting ready is no move.
  virtual void CountMove(int seat, bool isByHuman) = 0;
  // The turn of a human ended without a move. After a few of them in a row the seat is no longer his.
  virtual void MissMove(int seat) = 0;
  // After the last step.
  virtual void Finish(MatchResult result) = 0;

 protected:
  ~MatchTable() = default;
};

// The rules of one game at one table: deals, checks moves, plays for the seats without a human, paces the steps.
class MatchHost {
 public:
  virtual ~MatchHost() = default;
  // The humans are there, or have had time to come.
  virtual void Start() = 0;
  // A move of the human at the seat. It may be anything: out of turn, against the rules, unreadable. Every move is
  // answered with a step, even a refused one, since the player's board waits for it.
  virtual void OnMove(int seat, int previousStepIndex, const rules::ByteLists& actions) = 0;
  // The seat changed between human and agent, see IsPlayedByHuman.
  virtual void OnPlayerChanged(int seat) { (void)seat; }
  // The human has got the steps that he missed without a connection. His last move may be lost.
  virtual void OnReconnected(int seat) { (void)seat; }
  // The scores of the rounds so far, for a player who leaves before the end.
  virtual std::vector<shared::CoreGameRoundScore> RoundScores() const { return {}; }
  // The match up to the end of this round, if its players have nothing more to decide. Leaving then isn't giving up.
  virtual std::optional<MatchResult> ResultAfterRound() const { return {}; }
  // Whether the players still watch the end of a match whose result is already known.
  virtual bool IsStillShown() const { return false; }
};

struct HostedGame {
  shared::GameId Game;
  std::function<std::unique_ptr<MatchHost>(MatchTable& table)> Open;
  int MinSeats = 2;
  int MaxSeats = 5;
};
// Who hosts which rule set.
using MatchHosts = std::map<std::string, HostedGame, std::less<>>;

}  // namespace service
