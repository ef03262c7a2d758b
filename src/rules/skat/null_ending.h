#pragma once

#include "rules/skat/trick_order.h"

namespace skat {

// The rest of a Null game whose cards all lie open. It looks at every way to play on.
class NullEnding {
 public:
  // As ranks.
  using Hands = std::array<CardSet, NumPlayers>;
  struct Trick {
    CardSet suitLed = 0;
    int best = NoCard;
    int winner = 0;
    int cardsPlayed = 0;
  };

  explicit NullEnding(int soloPlayer) : solo(soloPlayer) {}

  // Whether the solo player can avoid all tricks, whatever the others do. Also false when that takes too long to find
  // out: the limit is for all that is asked of one object.
  bool IsWon(const Hands& hands, const Trick& trick, int turn);

 private:
  // No more than a glance for a player, and half a millisecond for the processor.
  static constexpr int MostPositions = 10'000;

  bool IsWonAfter(int rank, Hands hands, Trick trick, int turn);
  bool IsSafe(const Hands& hands) const;
  CardSet ChoicesOf(const Hands& hands, const Trick& trick, int turn) const;
  CardSet ChoicesOfSolo(CardSet choices, const Trick& trick) const;

  const TrickOrder& order = TrickOrder::Of(SimSkatAnnounceGameTypeAction::NullGame);
  const int solo;
  int positions = 0;
};

}  // namespace skat
