#pragma once

#include <map>

#include "rules/simulation.h"
#include "service/hub/match_host.h"

namespace service {

// Runs a match on a rules engine: waits for players who have to decide, decides for agents and late players, and goes
// on by itself when nobody has to decide. A game adds its engine, its pace and its words.
class TurnHost : public MatchHost {
 public:
  void Start() override { GoOn(); }
  void OnMove(int seat, int previousStepIndex, const rules::ByteLists& encoded) override;
  void OnPlayerChanged(int seat) override;
  void OnReconnected(int seat) override;

 protected:
  struct Turn {
    base::TimePoint Start;
    // When the time that the players see runs out.
    base::TimePoint End;
    // Until then apps still send a move; then the host waits only for what is on its way.
    base::TimePoint LastSend;
    int LengthMs = 0;
  };

  explicit TurnHost(MatchTable& matchTable);

  // ---- The course of the match ----

  virtual rules::SimState& State() = 0;
  virtual const rules::SimState& State() const = 0;
  virtual void BeforeMove() {}
  // Deals, or goes on when there is nothing else to do.
  virtual void PlayByItself() = 0;
  virtual rules::SimAction ChooseFor(int seat) = 0;
  // For a human whose time is over.
  virtual rules::SimAction ChooseForLate(int seat) { return ChooseFor(seat); }
  virtual bool MayDo(int seat, rules::SimAction action) const;
  // Whether agents now decide for the humans, too.
  virtual bool IsPlayedByService() const { return false; }
  // Whether the latest decision is only a part of what apps send together.
  virtual bool IsUnfinished() const = 0;
  virtual MatchResult Result() const = 0;
  virtual void End() { table.Finish(Result()); }

  // ---- Its pace ----

  virtual base::Duration TurnTime() const = 0;
  virtual base::Duration ExtraTime() const { return rules::CoreGameConstants::ExtraTime; }
  virtual base::Duration ThinkingTime() const { return std::chrono::seconds{1}; }
  // How long to wait before the match goes on by itself: players' tables need the time to show what happened.
  virtual base::Duration ViewingTime() const = 0;
  // Whether players only have to say that they are ready: nobody loses his seat by missing that.
  virtual bool IsPause() const = 0;
  virtual void MissTurn(int seat) { table.MissMove(seat); }

  // ---- Its words ----

  // What a player sent. Empty if it isn't a move.
  virtual std::vector<rules::SimAction> Read(const rules::ByteLists& encoded) const;
  // Adds the latest move to what the next step tells.
  virtual void Note(const Turn& turn) = 0;
  // Moves what was noted for the seat into its step.
  virtual void Tell(int seat, rules::CoreGameStep& step) = 0;
  // Tells a player again whose turn it is, and for how long.
  virtual void Remind(int seat, const Turn& turn, rules::CoreGameStep& step) = 0;

  // Tells a player whose turn it is, unless he has asked too often.
  void Answer(int seat);

  MatchTable& table;

 private:
  struct Decision {
    rules::SimAction action;
    bool isByHuman = false;
  };

  // The seats that still have to decide.
  std::vector<int> Undecided() const;
  // Whether the match waits for the seat's human. In a pause it doesn't wait for one who never came, since the others
  // want their cards.
  bool IsAwaited(int seat) const;
  void GoOn();
  void Wait();
  void CallAgents();
  void DecideFor(const std::vector<int>& seats);
  void EndTurn();
  void RepeatTurn();
  void ApplyDecisions();
  void Play(rules::SimAction action);
  void StartTurn();
  void Publish(rules::SimPlayer mover, bool isByHuman);
  rules::CoreGameStep NewStep() const;

  std::map<int, Decision> decisions;
  Turn turn;
  // By seat: how many steps it has got, with which of them the turn began, and how many answers it got since then.
  std::vector<int> stepCounts;
  std::vector<int> turnSteps;
  std::vector<int> answers;
  Alarm next;
  Alarm agents;
};

// A long seed unless a certain deal is wanted, so that nobody can find out the cards by trying seeds.
std::uint64_t SeedFor(const shared::CoreGameDefinition& definition);

}  // namespace service
