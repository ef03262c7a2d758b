#pragma once

#include "rules/random.h"
#include "rules/skat/card_set.h"
#include "rules/skat/state.h"

namespace skat {

// Plays for a seat without a human. It deals the unseen cards in many ways, plays each choice to its end on all of
// them, and takes the one that is best on average. The same knowledge always leads to the same choice.
class AutomaticPlayer {
 public:
  // With this many deals the player forgives no mistake; with one he often goes wrong.
  static constexpr int MostDeals = 20;

  AutomaticPlayer(const SimSkatState& state, rules::SimPlayer player, int deals = MostDeals);

  // One of the actions that the rules allow the seat right now.
  rules::SimAction Choose() const;
  // Always a card: unlike `Choose()`, never gives up or claims the remaining tricks.
  rules::SimAction ChooseCard() const;

 private:
  bool Allows(rules::SimAction action) const;

  rules::SimAction Bid() const;
  rules::SimAction TakeSkat() const;
  rules::SimAction Discard() const;
  rules::SimAction AnnounceGame() const;
  rules::SimAction Play() const;
  rules::SimAction AnswerPlayOpen() const;
  bool IsDecided() const;
  bool HasNothingToGain() const;
  bool HoldsTheRest() const;

  const SimSkatState& state;
  const SimSkatRound& round;
  const rules::SimPlayer player;
  const int deals;
  const std::vector<rules::SimAction> legal;
};

// Decides for an opponent whom everybody can beat.
rules::SimAction ChooseInPractice(const SimSkatState& state, rules::SimPlayer player, rules::CoreGameRandom& random);

// Advances a match by one step: deals, continues, or decides for whoever is on the move.
void PlayStep(SimSkatState& state, rules::CoreGameRandom& random, int deals = AutomaticPlayer::MostDeals);

}  // namespace skat
