#pragma once

#include <map>
#include <optional>
#include <vector>

#include "rules/tarot/cards.h"

namespace tarot {

// The round that the table plays, as far as this player may know it: who plays what with whom, and who has won what.
// The service tells all of it, in the order of these functions. Seats are the service's.
class WatchedRound {
 public:
  WatchedRound() = default;
  WatchedRound(int localSeat, TarotCards ownCards, TarotCards dealtDog)
      : ownSeat(localSeat), hand(std::move(ownCards)), dog(std::move(dealtDog)) {}

  // The highest bid so far.
  void SetContract(int taker, TarotContractType type);
  // The player who holds the card is the taker's partner, and keeps quiet about it.
  void CallCard(const TarotCardVo& card);
  // The taker picks it up for everybody to see.
  void TakeDog() { dog.clear(); }
  void LayAside(const TarotCards& cards);
  // A dog that stayed closed counts for one of the sides.
  void CloseDog();
  void Play(int seat, const TarotCardVo& card);
  void EndTrick(int winner, float score);

  int Taker() const { return contractor; }
  TarotContractType Contract() const { return contract; }
  // The taker, and his partner once this player knows him.
  std::vector<int> Attackers() const;
  bool IsAttacker(int seat) const { return seat >= 0 && (seat == contractor || seat == partner); }
  bool HasTricks() const { return hasTricks; }

  // What this side has won so far. As long as the partner is not known, his cards are among those of the defenders.
  TarotCards CardsOf(bool areAttackers) const;
  // Without the cards that this player has not seen.
  float PointsOfAttackers() const;
  // Whether some of the attackers' cards have points that this player can't know.
  bool HaveAttackersHiddenCards() const;

 private:
  struct Won {
    TarotCards Cards;
    float Points = 0;
  };
  // The owner of what belongs to the defenders as a side, such as the dog.
  static constexpr int Defenders = -1;

  int ownSeat = -1;
  TarotCards hand;
  TarotCards dog;
  int contractor = -1;
  TarotContractType contract = TarotContractType::None;
  std::optional<TarotCardVo> calledCard;
  int partner = -1;
  // The running trick, by seat.
  std::vector<std::pair<int, TarotCardVo>> trick;
  bool hasTricks = false;
  std::map<int, Won> won;
};

}  // namespace tarot
