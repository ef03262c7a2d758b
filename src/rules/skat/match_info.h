#pragma once

#include <string>
#include <vector>

#include "base/record.h"
#include "rules/skat/values.h"

// What the service reports about a match of Skat. Players are seat numbers, or -3 for none; a card that the receiver
// may not see is -1.
namespace skat {

// What follows if the receiver takes one of his legal actions.
struct SkatCoreGameClientPrediction {
  int NextPlayerIndex = rules::SimPlayer::Invalid.Value;
  int NextTimeoutMs = 0;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameClientPrediction, (), (NextPlayerIndex, NextTimeoutMs))

struct SkatCoreGameBiddingInfo {
  SimSkatCardLocation BiddingLocation = SimSkatCardLocation::Unknown;
  SimSkatCardLocation ListeningLocation = SimSkatCardLocation::Unknown;
  bool BiddingLocationChanged = false;
  bool ListeningLocationChanged = false;
  // The last value that each player bid or held, and the next bid.
  std::vector<int> BiddingValues;
  int NextBiddingValue = 0;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameBiddingInfo, (),
                      (BiddingLocation, ListeningLocation, BiddingLocationChanged, ListeningLocationChanged,
                       BiddingValues, NextBiddingValue))

struct SkatCoreGameSkatInfo {
  SimSkatPlayAction InitialSkatCard1 = SimSkatPlayAction::Unknown;
  SimSkatPlayAction InitialSkatCard2 = SimSkatPlayAction::Unknown;
  SimSkatPlayAction DiscardedSkatCard1 = SimSkatPlayAction::Unknown;
  SimSkatPlayAction DiscardedSkatCard2 = SimSkatPlayAction::Unknown;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameSkatInfo, (),
                      (InitialSkatCard1, InitialSkatCard2, DiscardedSkatCard1, DiscardedSkatCard2))

struct SkatCoreGameTakeSkatInfo {
  // Where the skat goes on the receiver's table.
  SimSkatCardLocation TargetLocation = SimSkatCardLocation::Unknown;
  SimSkatPlayAction SkatCard1 = SimSkatPlayAction::Unknown;
  SimSkatPlayAction SkatCard2 = SimSkatPlayAction::Unknown;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameTakeSkatInfo, (), (TargetLocation, SkatCard1, SkatCard2))

struct SkatCoreGameTrickInfo {
  int LeaderIndex = rules::SimPlayer::Invalid.Value;
  // In the order played.
  std::vector<SimSkatPlayAction> Cards;
  bool IsFinal = false;
  int WinnerIndex = rules::SimPlayer::Invalid.Value;

  bool AllCardsPlayed() const { return Cards.size() == NumCardsInTrick; }
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameTrickInfo, (), (LeaderIndex, Cards, IsFinal, WinnerIndex))

struct SkatCoreGameScoreInfo {
  // By seat. `GameScores` include `WinsMinusLosesScores` and `OpponentLosesScores`.
  std::vector<int> RoundScores;
  std::vector<int> GameScores;
  std::vector<int> GamePlaces;
  std::vector<int> WinsMinusLosesScores;
  std::vector<int> OpponentLosesScores;
  bool RoundScoreComplete = false;
  bool AllPassedInBiddingPhase = false;
  bool SoloPlayerWon = false;
  // Tops are counted "with" or "without" the Jack of Clubs.
  bool HadJackOfClubs = false;
  int NumberOfTops = 0;
  std::vector<int> Points;
  bool PointsIncludesSkat = false;
  int PointsInSkat = 0;
  SimSkatAnnounceMultiplierAction WinLevelReached = SimSkatAnnounceMultiplierAction::Unknown;
  // 0: the game was worth the bid.
  int OverBidMultiplier = 0;
  int RoundScore = 0;
  int JungfrauPlayerIndex = rules::SimPlayer::Invalid.Value;
  int DurchmarschPlayerIndex = rules::SimPlayer::Invalid.Value;
  int SkatPointReceiverPlayerIndex = rules::SimPlayer::Chance.Value;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameScoreInfo, (),
                      (RoundScores, GameScores, GamePlaces, WinsMinusLosesScores, OpponentLosesScores,
                       RoundScoreComplete, AllPassedInBiddingPhase, SoloPlayerWon, HadJackOfClubs, NumberOfTops, Points,
                       PointsIncludesSkat, PointsInSkat, WinLevelReached, OverBidMultiplier, RoundScore,
                       JungfrauPlayerIndex, DurchmarschPlayerIndex, SkatPointReceiverPlayerIndex))

struct SkatCoreGameRoundInfo {
  int SoloPlayerIndex = rules::SimPlayer::Invalid.Value;
  SkatCoreGameScoreInfo ScoreInfo;
};
BOOST_DESCRIBE_STRUCT(SkatCoreGameRoundInfo, (), (SoloPlayerIndex, ScoreInfo))

}  // namespace skat
