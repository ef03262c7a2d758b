#pragma once

#include "rules/skat/trick_order.h"

namespace skat {

// The rest of a Null game with all cards open. Searches every way to play on.
class NullEnding {
 public:
  // By seat, as ranks.
  using Hands = std::array<CardSet, NumPlayers>;
  struct Trick {
    CardSet suitLed = 0;
    int best = NoCard;
    int winner = 0;
    int cardsPlayed = 0;
  };

  explicit NullEnding(int soloPlayer) : solo(soloPlayer) {}

  // Whether the solo player can avoid all tricks, whatever the others do. Also false if the search takes too long; the
  // limit applies to all calls on one object together.
  bool IsWon(const Hands& hands, const Trick& trick, int turn);

 private:
  // As much as a player sees at a glance; half a millisecond for the processor.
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
