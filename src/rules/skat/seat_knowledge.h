#pragma once

#include "rules/random.h"
#include "rules/skat/card_set.h"
#include "rules/skat/state.h"

namespace skat {

// What one seat may know of the cards of a round: those it holds, those that lie open, and where the others can be.
class SeatKnowledge {
 public:
  SeatKnowledge(const SimSkatState& state, rules::SimPlayer player);

  // What is certain.
  const CardsByPlace& Known() const { return known; }
  // What a seat, or the skat, may hold besides.
  CardSet Possible(std::size_t place) const { return room[place] > 0 ? unseen & possible[place] : 0; }

  // One of the ways in which the unseen cards may lie.
  CardsByPlace Deal(rules::CoreGameRandom& random) const;
  // Deals the same to who knows the same, so that matches can be repeated.
  rules::CoreGameRandom Random() const;

 private:
  void LookAtCards(const SimSkatState& state, rules::SimPlayer player);
  void LookAtTricks(const SimSkatRound& round);
  bool TryToDeal(CardsByPlace& cards, rules::CoreGameRandom& random) const;

  CardsByPlace known{};
  CardSet unseen = 0;
  // What each place isn't known to lack.
  CardsByPlace possible;
  // How many unseen cards lie there.
  std::array<int, NumPlayers + 1> room{};
};

}  // namespace skat
