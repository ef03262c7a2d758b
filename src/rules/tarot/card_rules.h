#pragma once

#include <array>
#include <map>
#include <optional>
#include <span>

#include "rules/tarot/cards.h"

namespace tarot {

struct TarotCoreGameSettings {
  static constexpr int NumberOfCards = 78;
  static constexpr int TotalScoreNumber = 91;
  static constexpr float PipScore = 0.5F;
  static constexpr float JackScore = 1.5F;
  static constexpr float KnightScore = 2.5F;
  static constexpr float QueenScore = 3.5F;
  static constexpr float KingScore = 4.5F;
  static constexpr float TrumpScore = 0.5F;
  // The trumps 1 and 21, and the Excuse.
  static constexpr float OudlerScore = 4.5F;

  static constexpr int BaseBonus = 25;
  static constexpr int PetitAuBoutBonus = 10;
  static constexpr int AnnouncedSlamBonus = 400;
  static constexpr int UnannouncedSlamBonus = 200;
  static constexpr int SlamFailureBonus = -200;

  // Single, double and triple handful, and the number of trumps that each requires, by the number of players.
  static constexpr std::array HandfulBonus{20, 40, 60};
  static const std::map<int, std::array<int, 3>>& HandfulBonusRequiredJokers();
  static const std::map<TarotContractType, int>& ContractMultiplier();
  // By the number of oudlers among the attackers' cards.
  static constexpr std::array PointsToWin{56, 51, 41, 36};

  static constexpr std::array PipSuits{TarotSuit::Diamonds, TarotSuit::Hearts, TarotSuit::Spades, TarotSuit::Clubs};
  static constexpr std::array FaceRanks{TarotRank::Jack, TarotRank::Knight, TarotRank::Queen, TarotRank::King};

  static constexpr bool ObfuscateOpponentCards = true;
};

// What cards are worth, and when they may be played.
namespace TarotSharedCoreGameUtils {

using Cards = std::span<const TarotCardVo>;

bool IsOudler(TarotRank rank, TarotSuit suit);
constexpr bool IsTrump(TarotSuit suit) {
  return suit == TarotSuit::Trump;
}
bool IsPip(TarotRank rank, TarotSuit suit);
bool IsJack(TarotRank rank, TarotSuit suit);
bool IsKnight(TarotRank rank, TarotSuit suit);
bool IsQueen(TarotRank rank, TarotSuit suit);
bool IsKing(TarotRank rank, TarotSuit suit);

float GetCardScoreValue(TarotRank rank, TarotSuit suit);
inline float GetCardScoreValue(const TarotCardVo& card) {
  return GetCardScoreValue(card.Rank, card.Suit);
}
float GetCardsScoreSum(Cards cards);

int GetNumberOfDealCards(int numberOfPlayers);
int GetNumberOfDogCards(int numberOfPlayers);

// Null, or none, if there is no such card.
const TarotCardVo* GetLeadingCard(Cards trick);
const TarotCardVo* GetHighestTrumpCard(Cards trick);
std::optional<TarotCards> TryGetCardsOfSuit(Cards cards, TarotSuit suit);

bool IsValidDogCard(const TarotCardVo& card);
// Players must follow suit, else play a trump, and beat the highest trump if they can. The Excuse is always allowed.
bool IsValidTrickCard(const TarotCardVo& card, Cards hand, Cards trick);
// Whether the card would win the trick so far.
bool IsCardWinningTrick(const TarotCardVo& card, Cards trick);

}  // namespace TarotSharedCoreGameUtils
}  // namespace tarot
