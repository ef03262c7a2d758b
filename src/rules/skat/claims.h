#pragma once

#include "rules/skat/null_ending.h"
#include "rules/skat/seat_knowledge.h"

namespace skat {

int PointsOfDefenders(const SimSkatRound& round);
// The points that the solo player needs in all, by what he announced or claimed.
int PointsForSolo(const SimSkatRound& round);

// What a player can prove of the tricks to come, however the cards lie that he doesn't see.
class Claims {
 public:
  Claims(const SimSkatState& state, rules::SimPlayer player);

  // Whether a hand that he sees, and whose turn it is, takes every trick to come; in Null none, which a defender asks.
  bool TakesTheRest(rules::SimPlayer claimer) const;
  // Whether his own cards leave it possible that his partner takes every trick to come.
  bool MayBelievePartner() const;
  // Whether no trick to come can turn a game for points.
  bool IsDecided() const;
  // Whether a defender who has shown his cards makes the solo player take the next trick, and so lose his Null game.
  bool IsCaughtBy(rules::SimPlayer claimer) const;

 private:
  // What a seat holds or may hold, as ranks.
  struct Holding {
    CardSet cards = 0;
    int count = 0;
    // He still plays to the trick on the table.
    bool isBehind = false;

    bool MustFollow(CardSet suit) const { return CountOf(cards & ~suit) < count; }
  };

  std::vector<Holding> OthersThan(rules::SimPlayer claimer) const;
  // Whether the card of the claimer takes the trick, whoever is behind him.
  bool TakesTrick(int rank, const std::vector<Holding>& others) const;
  bool TakesAll(CardSet hand, const Holding& other) const;
  bool TakesNone(rules::SimPlayer claimer) const;

  const SimSkatRound& round;
  const TrickOrder& order;
  const rules::SimPlayer player;
  std::array<Holding, NumPlayers> holdings;
  // The trick on the table.
  CardSet suitLed = 0;
  int best = NoCard;
};

}  // namespace skat
