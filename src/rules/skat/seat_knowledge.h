#pragma once

#include "rules/random.h"
#include "rules/skat/card_set.h"
#include "rules/skat/state.h"

namespace skat {

// What one seat may know of the cards of a round: those it holds, those that lie open, and where the others can be.
class SeatKnowledge {
 public:
  SeatKnowledge(const SimSkatState& state, rules::SimPlayer player);

  // The cards whose place is certain.
  const CardsByPlace& Known() const { return known; }
  // The other cards that a seat, or the skat, may hold.
  CardSet Possible(std::size_t place) const { return room[place] > 0 ? unseen & possible[place] : 0; }

  // A random deal of the unseen cards that agrees with everything known.
  CardsByPlace Deal(rules::CoreGameRandom& random) const;
  // Seeded by what is known, so that a repeated match gets the same deals.
  rules::CoreGameRandom Random() const;

 private:
  void LookAtCards(const SimSkatState& state, rules::SimPlayer player);
  void LookAtTricks(const SimSkatRound& round);
  bool TryToDeal(CardsByPlace& cards, rules::CoreGameRandom& random) const;

  CardsByPlace known{};
  CardSet unseen = 0;
  // All cards except those that the place is known not to hold.
  CardsByPlace possible;
  // The number of unseen cards at each place.
  std::array<int, NumPlayers + 1> room{};
};

}  // namespace skat
