#pragma once

#include <array>
#include <string>
#include <vector>

#include "rules/skat/values.h"

namespace skat {

// The rules of cards, trumps and values: pure functions for the service and the apps.
struct SimSkatHelper {
  // The most that a round can cost: 264, doubled for losing, by Contra and by Re.
  static constexpr int MaxGameResult = 2112;
  static constexpr int MaxRounds = 63;
  static constexpr int MaxTotalGameScore = MaxGameResult * MaxRounds;
  static constexpr const char* EmptyCardSymbol = "\U0001F0A0";

  // Whether a Null game can still reach the bid, and how the announcement screen treats its Ouvert.
  enum class NullGameType { None, OuvertAutoSelected, OuvertUnselected, NullDisabled };

  // The bids of steps 1 to 63. The zeros around them mean "no bid yet" and "no higher bid".
  static constexpr std::array BiddingValues{
      0,   18,  20,  22,  23,  24,  27,  30,  33,  35,  36,  40,  44,  45,  46,  48,  50,  54,  55,  59,  60,  63,
      66,  70,  72,  77,  80,  81,  84,  88,  90,  96,  99,  100, 108, 110, 117, 120, 121, 126, 130, 132, 135, 140,
      143, 144, 150, 153, 154, 156, 160, 162, 165, 168, 170, 176, 180, 187, 192, 198, 204, 216, 240, 264, 0};
  static int BiddingValue(int biddingStep);

  static constexpr int CardRank(int card) { return card % NumRanks; }
  static constexpr int CardSuit(int card) { return card / NumRanks; }
  static constexpr int Card(SimSkatRankValue rank, SimSkatSuitValue suit) {
    return static_cast<int>(rank) + static_cast<int>(suit) * NumRanks;
  }
  static constexpr bool IsCardAction(int action) { return action >= 0 && action < NumCards; }
  static int CardValue(int card);

  static constexpr bool IsJack(int card) { return CardRank(card) == static_cast<int>(SimSkatRankValue::Jack); }
  static bool IsTrump(int card, SimSkatAnnounceGameTypeAction announcedGame);
  // -1 for no trump.
  static int TrumpOrder(int card, SimSkatAnnounceGameTypeAction announcedGame);
  // The strength of a card in a trick that began with the first card; -1 for one that can't win it.
  static int CardOrder(int card, int firstCard, SimSkatAnnounceGameTypeAction announcedGame);
  static int NullOrder(int rank);
  static int RamschOrder(int rank);
  // The cards that may be played after the first one: all if there is no first one (-1), or if none follows suit.
  static std::vector<int> FollowingCards(const std::vector<int>& cards, int firstCard,
                                         SimSkatAnnounceGameTypeAction announcedGame);

  // The trumps from the top: the Jacks, then the trump suit. `NoCard` after the last one.
  static int TopCard(int order, SimSkatAnnounceGameTypeAction gameType);
  // How many trumps from the top are held, or missing, in a row.
  static int CalculateTops(const std::vector<int>& cards, SimSkatAnnounceGameTypeAction gameType, bool& hasJackOfClubs);

  static int GetBasicValue(SimSkatAnnounceGameTypeAction gameType, SimSkatAnnounceHandGameAction announceHand,
                           SimSkatAnnounceMultiplierAction multiplier);
  static int CalculateGameValue(int numberOfTops, SimSkatAnnounceHandGameAction announceHandGame,
                                SimSkatAnnounceGameTypeAction gameType, SimSkatAnnounceMultiplierAction multiplier);
  static std::vector<SimSkatAnnounceMultiplierAction> GetMultiplierChoices(
      SimSkatAnnounceHandGameAction announceHandGameAction, SimSkatAnnounceGameTypeAction announcedGame);
  static NullGameType IsImpossibleNullGame(bool isHandGame, SimSkatAnnounceGameTypeAction gameType, int biddingValue);
  // A game that is worth exactly the bid, to explain an overbid; all three unknown when there is none.
  static void GameForOverbidValue(int biddingValue, SimSkatAnnounceHandGameAction& overbidHandGame,
                                  SimSkatAnnounceGameTypeAction& overbidGameType,
                                  SimSkatAnnounceMultiplierAction& overbidMultiplier);

  // The players change positions in every round.
  static SimSkatCardLocation PlayerIndexToLocation(int playerIndex, int round);
  static int PlayerFromLocation(SimSkatCardLocation location, int round);
  static int OtherTeamPlayerIndex(int playerIndex, int soloPlayerIndex);
  // Where an app shows the tricks and the skat of a player.
  static SimSkatCardLocation PlayerIndexToTrickCollectionLocation(int playerIndex, int localPlayerIndex,
                                                                  int numberOfPlayers);
  static SimSkatCardLocation PlayerIndexToSkatLocation(int playerIndex, int localPlayerIndex, int numberOfPlayers);

  // Orders players by score, then by solo games won, then by solo games not lost.
  static int CalculateScoreIndex(int gameScore, int winCount, int invLoseCount);

  static std::string ActionToString(int action);
  static std::string PhaseToString(SimSkatPhase phase);
  static std::string LocationToString(SimSkatCardLocation location);
  // The Unicode symbol of the card; the back of a card for -1.
  static std::string ToCardSymbol(int card);
};

}  // namespace skat
