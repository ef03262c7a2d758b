#pragma once

#include <string>
#include <vector>

#include "rules/core_game.h"
#include "rules/messages.h"
#include "rules/tarot/cards.h"
#include "rules/tarot/round_result.h"

// The messages of a Tarot match in both directions: one keyed message per step, and one per move. Members that have
// their default are not sent.
namespace tarot {

struct TarotGameServerMessageKey {
  static constexpr const char* GameSetup = "gameSetup";
  static constexpr const char* RoundSetup = "roundSetup";
  static constexpr const char* BiddingTurnStarted = "biddingTurnStarted";
  static constexpr const char* BiddingTurnContractSelected = "biddingTurnContractSelected";
  static constexpr const char* CallKingTurnStarted = "callKingTurnStarted";
  static constexpr const char* CallKingTurnCardSelected = "callKingTurnCardSelected";
  static constexpr const char* DogTurnStarted = "dogTurnStarted";
  static constexpr const char* DogTurnCardsDiscarded = "dogTurnCardsDiscarded";
  static constexpr const char* TrickTurnStarted = "trickTurnStarted";
  static constexpr const char* TrickTurnCardPlayed = "trickTurnCardPlayed";
  static constexpr const char* TrickTurnFinished = "trickTurnFinished";
  static constexpr const char* RoundResult = "roundResult";
  // Never sent: apps can't read these two, and their match would end.
  static constexpr const char* GameResult = "gameResult";
  static constexpr const char* InvalidRequest = "invalidRequest";
};

struct ClientMessageKey {
  static constexpr const char* BiddingTurnPlayerSelection = "biddingTurnPlayerSelection";
  static constexpr const char* CallKingTurnPlayerSelection = "callKingTurnPlayerSelection";
  static constexpr const char* DogTurnDiscardCards = "dogTurnDiscardCards";
  static constexpr const char* TrickTurnPlayCard = "trickTurnPlayCard";
};

struct TarotRuleSet {
  static constexpr const char* Classic = "tarot-classic";

  // 0 for an unknown name.
  static int FromString(std::string_view) { return 0; }
  // Empty for an unknown number.
  static std::string FromInt(int id) { return id == 0 ? Classic : ""; }
};

struct TarotAccountingMode {
  static constexpr const char* FixedEntry = "fixed-entry";
  static constexpr const char* ListTournament = "list-tournament";
};

// The cards of one hand.
struct PlayerCardsData {
  int PlayerIndex = 0;
  TarotCards PlayerCards;
  bool operator==(const PlayerCardsData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerCardsData, (), (PlayerIndex, PlayerCards))
constexpr auto FactsOf(const PlayerCardsData*) {
  return std::tuple{base::DeclaredDefault<&PlayerCardsData::PlayerIndex, int>{-1}};
}

// By seat. Places count from 0.
struct TarotRoundResult : rules::ICoreGameScoreInfo {
  std::vector<int> RoundPlacement;
  std::vector<int> FinalPlacement;
};
BOOST_DESCRIBE_STRUCT(TarotRoundResult, (rules::ICoreGameScoreInfo), (RoundPlacement, FinalPlacement))

// From the match to the players.

struct GameSetupMessageValue : rules::IGameServerMessageValue {
  int NumberOfRounds = 0;
  int NumberOfPlayers = 0;
  int LocalPlayerIndex = 0;
  std::string RuleSet;
  bool IsInteractiveTutorial = false;
};
BOOST_DESCRIBE_STRUCT(GameSetupMessageValue, (rules::IGameServerMessageValue),
                      (NumberOfRounds, NumberOfPlayers, LocalPlayerIndex, RuleSet, IsInteractiveTutorial))
constexpr auto FactsOf(const GameSetupMessageValue*) {
  return std::tuple{base::DeclaredDefault<&GameSetupMessageValue::LocalPlayerIndex, int>{-1},
                    base::AlwaysSent<&GameSetupMessageValue::IsInteractiveTutorial>{}};
}

struct RoundSetupMessageValue : rules::IGameServerMessageValue {
  int CurrentRoundIndex = 0;
  std::vector<tarot::PlayerCardsData> PlayerCardsData;
  TarotCards DogCards;
};
BOOST_DESCRIBE_STRUCT(RoundSetupMessageValue, (rules::IGameServerMessageValue),
                      (CurrentRoundIndex, PlayerCardsData, DogCards))
constexpr auto FactsOf(const RoundSetupMessageValue*) {
  return std::tuple{base::DeclaredDefault<&RoundSetupMessageValue::CurrentRoundIndex, int>{-1}};
}

struct BiddingTurnStartedMessageValue : rules::IActivePlayerIndexProvider {
  std::vector<TarotContractType> SelectableContracts;
};
BOOST_DESCRIBE_STRUCT(BiddingTurnStartedMessageValue, (rules::IActivePlayerIndexProvider), (SelectableContracts))

struct BiddingTurnContractSelectedMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  TarotContractType SelectedContract = TarotContractType::None;
  int HighestBidPlayerIndex = 0;
  TarotContractType HighestBidContract = TarotContractType::None;
};
BOOST_DESCRIBE_STRUCT(BiddingTurnContractSelectedMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, SelectedContract, HighestBidPlayerIndex, HighestBidContract))
constexpr auto FactsOf(const BiddingTurnContractSelectedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&BiddingTurnContractSelectedMessageValue::PlayerIndex, int>{-1}};
}

struct CallKingTurnStartedMessageValue : rules::IActivePlayerIndexProvider {
  TarotRank ValidRank = TarotRank::Excuse;
};
BOOST_DESCRIBE_STRUCT(CallKingTurnStartedMessageValue, (rules::IActivePlayerIndexProvider), (ValidRank))

struct CallKingTurnCardSelectedMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  TarotCardVo SelectedCard;
};
BOOST_DESCRIBE_STRUCT(CallKingTurnCardSelectedMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, SelectedCard))
constexpr auto FactsOf(const CallKingTurnCardSelectedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&CallKingTurnCardSelectedMessageValue::PlayerIndex, int>{-1}};
}

struct DogTurnStartedMessageValue : rules::IActivePlayerIndexProvider {
  TarotCards DogCards;
  TarotCards DiscardablePlayerCards;
};
BOOST_DESCRIBE_STRUCT(DogTurnStartedMessageValue, (rules::IActivePlayerIndexProvider),
                      (DogCards, DiscardablePlayerCards))

struct DogTurnCardsDiscardedMessageValue : rules::IGameServerMessageValue {
  TarotCards DogCards;
};
BOOST_DESCRIBE_STRUCT(DogTurnCardsDiscardedMessageValue, (rules::IGameServerMessageValue), (DogCards))

struct TrickTurnStartedMessageValue : rules::IActivePlayerIndexProvider {
  TarotCards ValidPlayerCards;
  TarotCards TrickCards;
};
BOOST_DESCRIBE_STRUCT(TrickTurnStartedMessageValue, (rules::IActivePlayerIndexProvider), (ValidPlayerCards, TrickCards))

struct TrickTurnCardPlayedMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  TarotCardVo TrickCard;
};
BOOST_DESCRIBE_STRUCT(TrickTurnCardPlayedMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, TrickCard))

struct TrickTurnFinishedMessageValue : rules::IGameServerMessageValue {
  int WinnerPlayerIndex = 0;
  float TrickScore = 0;
};
BOOST_DESCRIBE_STRUCT(TrickTurnFinishedMessageValue, (rules::IGameServerMessageValue), (WinnerPlayerIndex, TrickScore))

struct RoundResultMessageValue : rules::IGameServerMessageValue, TarotRoundResultData {
  int CurrentRoundIndex = 0;
  bool IsGameOver = false;
  std::vector<TarotRoundResult> RoundResults;
  base::TimePoint TimeStampTimeOut = base::NoTime;
};
BOOST_DESCRIBE_STRUCT(RoundResultMessageValue, (rules::IGameServerMessageValue, TarotRoundResultData),
                      (CurrentRoundIndex, IsGameOver, RoundResults, TimeStampTimeOut))
constexpr auto FactsOf(const RoundResultMessageValue*) {
  return std::tuple{base::DeclaredDefault<&RoundResultMessageValue::CurrentRoundIndex, int>{-1},
                    base::AlwaysSent<&RoundResultMessageValue::IsGameOver>{}};
}

// From a player to the match.

struct BiddingTurnPlayerSelectionMessageValue : rules::IClientMessageValue {
  TarotContractType SelectedContract = TarotContractType::None;
};
BOOST_DESCRIBE_STRUCT(BiddingTurnPlayerSelectionMessageValue, (rules::IClientMessageValue), (SelectedContract))

struct CallKingTurnPlayerSelectionMessageValue : rules::IClientMessageValue {
  TarotCardVo SelectedCard;
};
BOOST_DESCRIBE_STRUCT(CallKingTurnPlayerSelectionMessageValue, (rules::IClientMessageValue), (SelectedCard))

struct DogTurnDiscardCardsMessageValue : rules::IClientMessageValue {
  TarotCards DogCards;
};
BOOST_DESCRIBE_STRUCT(DogTurnDiscardCardsMessageValue, (rules::IClientMessageValue), (DogCards))

struct TrickTurnPlayCardMessageValue : rules::IClientMessageValue {
  TarotCardVo PlayedCard;
};
BOOST_DESCRIBE_STRUCT(TrickTurnPlayCardMessageValue, (rules::IClientMessageValue), (PlayedCard))

// Knows the values above by their type tags.
struct TarotSerializationBinder {
  static const base::TypeRegistry& GetSerializationBinder();
};
// How Tarot messages are written, see rules::EncodeMessage.
const base::JsonProfile& TarotJson();

}  // namespace tarot
