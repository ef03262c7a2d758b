#pragma once

#include "rules/random.h"
#include "rules/skat/card_set.h"
#include "rules/skat/state.h"

namespace skat {

// Plays for a seat without a human. It deals the cards that the seat doesn't see in many ways, plays each choice to its
// end, and takes the best on average. It always decides alike for who knows the same.
class AutomaticPlayer {
 public:
  // So many deals make a player who forgives nothing; with one he often goes wrong.
  static constexpr int MostDeals = 20;

  AutomaticPlayer(const SimSkatState& state, rules::SimPlayer player, int deals = MostDeals);

  // One of the actions that the rules allow the seat right now.
  rules::SimAction Choose() const;
  // During the play of cards: neither gives up nor claims the rest.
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

// Takes a match one step on: deals, goes on or decides for whoever is on the move.
void PlayStep(SimSkatState& state, rules::CoreGameRandom& random, int deals = AutomaticPlayer::MostDeals);

}  // namespace skat
