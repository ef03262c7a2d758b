#pragma once

#include "rules/random.h"
#include "rules/skat/state.h"

namespace skat {

// Plays for a seat without a human: a beginner who knows the game, looks at nothing but his own cards and what lies on
// the table, and always decides alike.
class AutomaticPlayer {
 public:
  AutomaticPlayer(const SimSkatState& state, rules::SimPlayer player);

  // One of the actions that the rules allow the seat right now.
  rules::SimAction Choose() const;

 private:
  // A game that the hand could be played as, and how good it looks; about 8 is worth playing.
  struct Plan {
    SimSkatAnnounceGameTypeAction game;
    int strength;
    int value;
  };
  std::vector<Plan> Plans() const;
  const Plan* BestPlan(const std::vector<Plan>& plans, int bid) const;

  int CountTrumps() const;

  rules::SimAction Bid() const;
  rules::SimAction Discard() const;
  rules::SimAction AnnounceGame() const;
  rules::SimAction AnswerRestIsMine() const;
  rules::SimAction Play() const;
  int PlayCard() const;
  int Lead() const;
  int Follow() const;

  bool IsSolo() const { return player == round.SoloPlayer; }
  // Low cards are good: in Null for the solo player, in Ramsch for all.
  bool AvoidsTricks() const { return round.IsRamschGame() || (round.IsNullGame() && IsSolo()); }
  bool IsLost() const;
  // Whether these cards take every trick, whatever the others hold.
  bool TakesAllTricks(const std::vector<int>& cards) const;

  const SimSkatState& state;
  const SimSkatRound& round;
  rules::SimPlayer player;
  std::vector<int> hand;
  std::vector<rules::SimAction> legal;
};

// Takes a match one step on: deals, goes on or decides for whoever is on the move.
void PlayStep(SimSkatState& state, rules::CoreGameRandom& random);

}  // namespace skat
