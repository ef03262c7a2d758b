#pragma once

#include "rules/skat/round.h"
#include "rules/skat/trick_order.h"

namespace skat {

// An imagined round with all cards open. The players follow rules of thumb, to show how the round may end.
class OpenDeal {
 public:
  using Game = SimSkatAnnounceGameTypeAction;

  // Takes card numbers. `solo` is invalid in Ramsch.
  OpenDeal(Game game, const CardsByPlace& cards, rules::SimPlayer solo, rules::SimPlayer leader);

  // Card points without the skat, and tricks.
  PerPlayer Points{};
  PerPlayer Tricks{};

  void Play(int card) { PlayRank(order->RankOf(card)); }
  // Up to the last card, or until a Null game is lost.
  void PlayOut();
  int CardsLeft() const { return CountOf(hands[static_cast<std::size_t>(turn)]); }

 private:
  CardSet HandOf(int seat) const { return hands[static_cast<std::size_t>(seat)]; }
  static int SeatAfter(int seat) { return seat == NumPlayers - 1 ? 0 : seat + 1; }
  bool IsLast() const { return cardsInTrick == NumCardsInTrick - 1; }
  bool AreFriends(int one, int other) const { return one != solo && other != solo; }
  static CardSet Choices(CardSet hand, CardSet led) { return hand & led ? hand & led : hand; }
  CardSet Choices() const { return Choices(HandOf(turn), suitLed); }
  bool MayTake(int seat, int rank, CardSet led) const { return Choices(HandOf(seat), led) & order->Above(rank); }
  // Whether no opponent who plays after the current player can beat this card.
  bool Holds(int rank) const;

  void PlayRank(int rank);
  void EndTrick();
  int Choose() const;

  // For a player who wants points.
  int Lead() const;
  int LeadTrump() const;
  int Follow() const;
  // For a player who wants no trick.
  int LeadLow() const;
  int StayBelow() const;
  int GetRid(CardSet choices) const;
  // For a player who wants the solo player to take a trick.
  int LeadAgainstNull() const;
  int FollowAgainstNull() const;

  // By seat, as ranks.
  std::array<CardSet, NumPlayers> hands{};
  const TrickOrder* order;
  Game game;
  int solo;
  int turn;

  CardSet suitLed = 0;
  int cardsInTrick = 0;
  int pointsInTrick = 0;
  int best = 0;
  int winner = 0;
};

}  // namespace skat
