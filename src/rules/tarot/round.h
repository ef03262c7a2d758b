#pragma once

#include <optional>
#include <vector>

#include "rules/tarot/card_rules.h"
#include "rules/tarot/round_result.h"

namespace tarot {

// The highest bid.
struct TarotContractData {
  int PlayerIndex = -1;
  TarotContractType ContractType = TarotContractType::None;
  int NumberOfBids = 0;
  bool IsSlamAnnounced = false;

  void Reset() { *this = {}; }
};

// The taker and his partner against all others.
struct TarotTeamData {
  int CallerPlayerIndex = -1;
  int PartnerPlayerIndex = -1;
  std::optional<TarotCardVo> CalledCard;
  bool IsTeamFormed = false;
  std::vector<int> AttackerPlayerIndices;
  std::vector<int> DefenderPlayerIndices;

  void Reset() { *this = {}; }
};

struct TarotTrickData {
  int WinnerPlayerIndex = -1;
  float TrickScore = 0;
  TarotCards Cards;

  void Reset() { *this = {}; }
};

// One deal, from the first card to the result. Moves are not checked: callers choose them from the lists it returns.
class TarotRound {
 public:
  TarotRound(int numberOfPlayers, int firstSeat);

  // ---- The deal, card by card ----

  void DealCard(const TarotCardVo& card);
  bool IsDealt() const { return static_cast<int>(dog.size()) == dogSize; }
  // Whether a hand has the One, but no other trump and no Excuse, and so would lose it for sure.
  bool IsUnfair() const;

  // ---- Bids, one a seat ----

  std::vector<TarotContractType> SelectableContracts() const;
  void Bid(TarotContractType type);
  bool IsBiddingOver() const;

  // ---- The taker's turns ----

  bool HasKingCall() const { return SeatCount() == 5; }
  // Kings; queens if the taker holds all kings, and knights if he holds all queens, too.
  TarotRank CallableRank() const;
  void CallKing(TarotSuit suit);
  // Whether the taker may look at the dog.
  bool HasDogTurn() const;
  void TakeDog();
  TarotCards DiscardableCards() const;
  void LayAside(const TarotCardVo& card);
  bool IsDogFull() const { return static_cast<int>(dog.size()) == dogSize; }

  // ---- The tricks ----

  void StartTricks();
  TarotCards PlayableCards() const;
  void Play(const TarotCardVo& card);
  bool IsTrickFull() const { return static_cast<int>(trick.Cards.size()) == SeatCount(); }
  void EndTrick();
  bool IsOver() const { return Hand(0).empty(); }
  TarotRoundResultData Result() const;

  // ---- How it stands ----

  int SeatCount() const { return static_cast<int>(hands.size()); }
  int ActiveSeat() const { return activeSeat; }
  const TarotCards& Hand(int seat) const { return hands[static_cast<std::size_t>(seat)]; }
  const TarotCards& Dog() const { return dog; }
  // The dog as the taker found it.
  const TarotCards& ShownDog() const { return shownDog; }
  const TarotContractData& Contract() const { return contract; }
  TarotContractType LatestBid() const { return latestBid; }
  const TarotTeamData& Team() const { return team; }
  // The current trick; a full one stays until the next card is played.
  const TarotTrickData& Trick() const { return trick; }
  int SeatOfTrickCard(int index) const { return (leader + index) % SeatCount(); }
  bool IsAttacker(int seat) const { return seat == contract.PlayerIndex || seat == team.PartnerPlayerIndex; }
  // The called card has been played, so everybody knows the teams.
  bool IsPartnerKnown() const { return isPartnerKnown; }
  // Whether he has shown that he has no card of this suit.
  bool IsKnownToLack(int seat, TarotSuit suit) const {
    return lackedSuits[static_cast<std::size_t>(seat)][static_cast<std::size_t>(suit)];
  }

 private:
  void FormTeams();
  void Count(const TarotCards& cards, bool isForAttackers);

  const int handSize;
  const int dogSize;
  const int firstSeat;
  std::vector<TarotCards> hands;
  // As it was dealt, then what the taker laid aside.
  TarotCards dog;
  TarotCards shownDog;
  int activeSeat;

  TarotContractData contract;
  TarotContractType latestBid = TarotContractType::None;
  TarotTeamData team;
  bool isPartnerKnown = false;

  int leader;
  TarotTrickData trick;
  // By seat and suit.
  std::vector<std::array<bool, 5>> lackedSuits;
  int trickCount = 0;
  int attackerTricks = 0;
  float attackerPoints = 0;
  int attackerOudlers = 0;
  // 1 if the attackers have won the One in the last trick, -1 if the defenders have.
  int petitAuBout = 0;
};

}  // namespace tarot
