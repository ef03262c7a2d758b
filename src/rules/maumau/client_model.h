#pragma once

#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/collections.h"
#include "rules/maumau/values.h"
#include "rules/simulation.h"

// What a client knows about its match: the service writes it as JSON for each seat, and sends the changes of that text.
// Seats are -3 and cards -1 where there is none.
namespace maumau {

// What follows a legal action.
struct MauMauCoreGameClientPrediction {
  int NextPlayerIndex = rules::SimPlayer::Invalid.Value;
  int NextTimeoutMs = 0;
  bool operator==(const MauMauCoreGameClientPrediction&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameClientPrediction, (), (NextPlayerIndex, NextTimeoutMs))

struct MauMauCoreGameSkipPlayerInfo {
  int SkippedPlayerIndex = rules::SimPlayer::Invalid.Value;
  bool operator==(const MauMauCoreGameSkipPlayerInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameSkipPlayerInfo, (), (SkippedPlayerIndex))

struct MauMauCoreGameDraw2CardsInfo {
  // The seat that must answer with another such card, or draw two cards for each of them.
  int Draw2CardsPlayerIndex = rules::SimPlayer::Invalid.Value;
  int NumberOfStackedDraw2Cards = 0;
  bool operator==(const MauMauCoreGameDraw2CardsInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameDraw2CardsInfo, (), (Draw2CardsPlayerIndex, NumberOfStackedDraw2Cards))

struct MauMauCoreDrawCardsInfo {
  int CardsToDrawPlayerIndex = rules::SimPlayer::Invalid.Value;
  // In drawing order; -1 for each card that somebody else drew.
  std::optional<std::vector<int>> DrawnCards;
  maumau::DrawCardReason DrawCardReason = maumau::DrawCardReason::Invalid;
  bool operator==(const MauMauCoreDrawCardsInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreDrawCardsInfo, (), (CardsToDrawPlayerIndex, DrawnCards, DrawCardReason))

struct MauMauCoreGameReverseDirectionInfo {
  int ReverseDirectionPlayerIndex = rules::SimPlayer::Invalid.Value;
  bool HasDirectionChanged = false;
  bool IsReverseTurnDirection = false;
  bool operator==(const MauMauCoreGameReverseDirectionInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameReverseDirectionInfo, (),
                      (ReverseDirectionPlayerIndex, HasDirectionChanged, IsReverseTurnDirection))

struct MauMauCoreGameNominatedSuitInfo {
  int NominateSuitPlayerIndex = rules::SimPlayer::Invalid.Value;
  SimMauMauSuitValue LastNominatedSuit = SimMauMauSuitValue::Unknown;
  bool operator==(const MauMauCoreGameNominatedSuitInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameNominatedSuitInfo, (), (NominateSuitPlayerIndex, LastNominatedSuit))

// By seat. Places count from 0.
struct MauMauCoreGameScoreInfo {
  std::vector<int> RoundScores;
  std::vector<int> RoundPlacement;
  std::vector<int> RoundCardAmounts;
  std::vector<int> GameScores;
  std::vector<int> GamePlaces;
  bool RoundScoreComplete = false;
  bool IsGameOver = false;
  std::vector<int> Points;
  bool operator==(const MauMauCoreGameScoreInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameScoreInfo, (),
                      (RoundScores, RoundPlacement, RoundCardAmounts, GameScores, GamePlaces, RoundScoreComplete,
                       IsGameOver, Points))

struct MauMauCoreGameRoundInfo {
  SimMauMauCardLocation LastDealLocation = SimMauMauCardLocation::Unknown;
  int NumberOfCardsDealt = 0;
  // The cards of the seat that this model is for.
  std::vector<int> CardsOnHand;
  std::optional<std::vector<int>> CardsAtDrawLocation;
  std::vector<int> NumCardsOnPlayerHands;
  int NumberOfCardsOnDrawPile = 0;
  std::string GameVariant;
  bool IsFtueRulesOnboarding = false;
  int TopDiscardCard = rules::SimAction::InvalidAction.Value;
  bool HasDirectionChanged = false;
  bool IsReverseTurnDirection = false;
  MauMauCoreGameSkipPlayerInfo SkipPlayerInfo;
  MauMauCoreGameDraw2CardsInfo Draw2CardsInfo;
  MauMauCoreDrawCardsInfo DrawCardsInfo;
  MauMauCoreGameReverseDirectionInfo ReverseDirectionInfo;
  MauMauCoreGameNominatedSuitInfo NominatedSuitInfo;
  MauMauCoreGameScoreInfo ScoreInfo;
  std::vector<bool> LastCardAnnouncedList;
  bool operator==(const MauMauCoreGameRoundInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(MauMauCoreGameRoundInfo, (),
                      (LastDealLocation, NumberOfCardsDealt, CardsOnHand, CardsAtDrawLocation, NumCardsOnPlayerHands,
                       NumberOfCardsOnDrawPile, GameVariant, IsFtueRulesOnboarding, TopDiscardCard, HasDirectionChanged,
                       IsReverseTurnDirection, SkipPlayerInfo, Draw2CardsInfo, DrawCardsInfo, ReverseDirectionInfo,
                       NominatedSuitInfo, ScoreInfo, LastCardAnnouncedList))

struct MauMauClientDataModel {
  // The rounds that have started.
  std::vector<MauMauCoreGameRoundInfo> Round;
  // User ids by seat.
  std::vector<std::string> PlayerOrder;
  int RoundIndex = 0;
  int NumberOfRounds = 0;
  int LocalPlayerIndex = rules::SimPlayer::Invalid.Value;
  int NumberOfPlayers = 0;
  SimMauMauPhase LastPhase = SimMauMauPhase::Unknown;
  SimMauMauPhase Phase = SimMauMauPhase::Unknown;
  // The seats that must act now.
  std::vector<int> CurrentPlayerIndices;
  // One entry for each action that the local player may send now; the key is its decimal number.
  std::map<std::string, MauMauCoreGameClientPrediction> LegalActionsClientPrediction;
  bool operator==(const MauMauClientDataModel&) const = default;

  const MauMauCoreGameRoundInfo& CurrentRound() const { return Round.at(static_cast<std::size_t>(RoundIndex)); }
  bool IsPlayersTurn(int playerIndex) const { return base::Contains(CurrentPlayerIndices, playerIndex); }
  bool IsLocalPlayersTurn() const { return IsPlayersTurn(LocalPlayerIndex); }
  bool IsItMultiplePlayersTurn() const { return CurrentPlayerIndices.size() > 1; }
};
BOOST_DESCRIBE_STRUCT(MauMauClientDataModel, (),
                      (Round, PlayerOrder, RoundIndex, NumberOfRounds, LocalPlayerIndex, NumberOfPlayers, LastPhase,
                       Phase, CurrentPlayerIndices, LegalActionsClientPrediction))

}  // namespace maumau
