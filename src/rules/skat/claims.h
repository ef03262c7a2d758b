#pragma once

#include "rules/skat/null_ending.h"
#include "rules/skat/seat_knowledge.h"

namespace skat {

int PointsOfDefenders(const SimSkatRound& round);
// The points that the solo player needs in total, given what he announced or claimed.
int PointsForSolo(const SimSkatRound& round);

// What a player can prove about the remaining tricks, wherever the cards are that he doesn't see.
class Claims {
 public:
  Claims(const SimSkatState& state, rules::SimPlayer player);

  // Whether the claimer, whose cards the player sees and whose turn it is, takes every remaining trick. In Null,
  // whether he takes none; only a defender may ask that.
  bool TakesTheRest(rules::SimPlayer claimer) const;
  // Whether his own cards allow his partner to take every remaining trick.
  bool MayBelievePartner() const;
  // Whether the remaining tricks can no longer change who wins a game for points.
  bool IsDecided() const;
  // Whether a defender who has shown his cards can force the solo player to take the next trick, and so to lose Null.
  bool IsCaughtBy(rules::SimPlayer claimer) const;

 private:
  // What a seat holds or may hold, as ranks.
  struct Holding {
    CardSet cards = 0;
    int count = 0;
    // He has yet to play to the current trick.
    bool isBehind = false;

    bool MustFollow(CardSet suit) const { return CountOf(cards & ~suit) < count; }
  };

  std::vector<Holding> OthersThan(rules::SimPlayer claimer) const;
  // Whether the claimer's card takes the trick, whatever the players after him play.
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
