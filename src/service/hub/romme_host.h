#pragma once

#include <functional>
#include <optional>
#include <set>

#include "rules/romme/deal.h"
#include "rules/romme/score_sheet.h"
#include "rules/romme/seat_view.h"
#include "service/hub/match_host.h"

namespace service {

// A table of Romme. One time limit covers all moves of a turn, each step holds one message, and a refused player gets
// the whole table back.
class RommeHost final : public MatchHost {
 public:
  explicit RommeHost(MatchTable& matchTable);

  void Start() override;
  void OnMove(int seat, int previousStepIndex, const rules::ByteLists& encoded) override;
  void OnPlayerChanged(int seat) override;
  void OnReconnected(int seat) override;
  std::vector<shared::CoreGameRoundScore> RoundScores() const override { return Result().RoundScores; }

  // Whether the first cards have been dealt.
  bool IsDealt() const { return round.has_value(); }
  const romme::Round& Round() const { return *round; }

 private:
  enum class Phase { Dealing, Turn, TurnOver, RoundOver };

  // ---- The course of the match ----

  void Deal();
  void ShuffleDiscardPile();
  void StartTurn();
  // Makes one move for the active seat.
  void PlayOn();
  void TakeOver();
  void StartTime();
  void RepeatTurn();
  void EndRound();
  void GoOnWhenConfirmed();
  // Of the rounds so far.
  MatchResult Result() const;

  // False also while the service ends the player's turn for him.
  bool MayMove(int seat) const { return phase == Phase::Turn && round->ActiveSeat() == seat && !isTakenOver; }
  bool IsTaught(int seat) const { return isLesson && seat == 0; }
  // The piles that the active seat may draw from.
  std::vector<romme::DrawCardType> OpenPiles() const;
  bool IsOffered(const romme::Move& move) const;
  std::optional<romme::Move> NextOfScript();

  // ---- What is said ----

  using Words = std::function<rules::GameServerMessage(int seat)>;
  // Who gets the whole table with a move: the player who moved if his app may show a different one, or all players
  // after the service took moves back.
  enum class TableFor { Nobody, Mover, All };

  romme::SeatView ViewOf(int seat) const { return {*round, seat, areHandsOpen}; }
  void Tell(const Words& words, int mover = rules::SimPlayer::Transition.Value, bool isByHuman = false);
  void TellMove(const romme::Move& move, int mover, bool isByHuman, TableFor tableFor);
  void TellSeat(int seat, rules::CoreGameStep step);
  rules::CoreGameStep NewStep() const;
  rules::GameServerMessage TurnStart(int seat) const;
  void Refuse(int seat, const std::string& key);
  // False for a board that keeps asking for what it can't have.
  bool CountAgainstLimit(int seat);

  MatchTable& table;
  const romme::RoundOptions options;
  rules::CoreGameRandom random;
  romme::ScoreSheet sheet;
  std::optional<romme::Round> round;
  Phase phase = Phase::Dealing;

  // The running turn.
  base::TimePoint turnStart;
  base::TimePoint turnEnd;
  bool hasActed = false;
  bool isTakenOver = false;

  // By seat: how many steps it has got, which of them began the turn, which answer last brought it the whole table, and
  // how often it was refused in this turn.
  std::vector<int> stepCounts;
  std::vector<int> turnSteps;
  std::vector<int> tableSteps;
  std::vector<int> refusals;
  // Who has seen the result of the round.
  std::set<int> confirmed;

  // For a player who learns the game: his opponents follow a script.
  bool isLesson;
  int lessonTurns = 0;
  std::vector<std::vector<romme::Move>> script;
  // The seat with the pupil's cards. Developers can ask for these too, and to see all hands.
  std::optional<int> pupil;
  bool areHandsOpen = false;

  Alarm next;
  Alarm late;
};

}  // namespace service
