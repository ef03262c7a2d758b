#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "rules/messages.h"
#include "rules/skat/match_info.h"

// The events at a table of Skat, as the service reports them: each step of a match holds one message per event.
namespace skat {

struct SkatGameServerMessageKey {
  static constexpr const char* ActionTimeout = "ActionTimeout";
  static constexpr const char* PhaseChanged = "PhaseChanged";
  static constexpr const char* GameStartAction = "GameStartAction";
  static constexpr const char* GameReadyAction = "GameReadyAction";
  static constexpr const char* RoundStartStarted = "RoundStartStarted";
  static constexpr const char* RoundStartAction = "RoundStartAction";
  static constexpr const char* DealStarted = "DealStarted";
  static constexpr const char* DealAction = "DealAction";
  static constexpr const char* DealOverAction = "DealOverAction";
  static constexpr const char* RamschStartStarted = "RamschStartStarted";
  static constexpr const char* RamschStartAction = "RamschStartAction";
  static constexpr const char* BiddingStarted = "BiddingStarted";
  static constexpr const char* BiddingAction = "BiddingAction";
  static constexpr const char* AnnouncingGrandHandAction = "AnnouncingGrandHandAction";
  static constexpr const char* AnnouncingHandGameStarted = "AnnouncingHandGameStarted";
  static constexpr const char* AnnouncingHandGameAction = "AnnouncingHandGameAction";
  static constexpr const char* AnnouncingDiscardSkatAction = "AnnouncingDiscardSkatAction";
  static constexpr const char* AnnouncingGameTypeAction = "AnnouncingGameTypeAction";
  static constexpr const char* AnnouncingMultiplierAction = "AnnouncingMultiplierAction";
  static constexpr const char* AnnouncingContraStarted = "AnnouncingContraStarted";
  static constexpr const char* AnnouncingContraAction = "AnnouncingContraAction";
  static constexpr const char* AnnouncingReStarted = "AnnouncingReStarted";
  static constexpr const char* AnnouncingReAction = "AnnouncingReAction";
  static constexpr const char* RevealSoloPlayerCards = "RevealSoloPlayerCards";
  static constexpr const char* PlayStarted = "PlayStarted";
  static constexpr const char* PlayCardAction = "PlayCardAction";
  static constexpr const char* PlayGiftRestAction = "PlayGiftRestAction";
  static constexpr const char* PlayRequestGiftRestAction = "PlayRequestGiftRestAction";
  static constexpr const char* PlayRequestPlayOpenAction = "PlayRequestPlayOpenAction";
  static constexpr const char* PlayRequestRestIsMineAction = "PlayRequestRestIsMineAction";
  static constexpr const char* PlayTeamGiftRestAction = "PlayTeamGiftRestAction";
  static constexpr const char* PlayTeamPlayOpenAction = "PlayTeamPlayOpenAction";
  static constexpr const char* PlaySoloGiftRestAction = "PlaySoloGiftRestAction";
  static constexpr const char* PlaySoloRestIsMineAction = "PlaySoloRestIsMineAction";
  static constexpr const char* PlayEarlyExitAction = "PlayEarlyExitAction";
  static constexpr const char* RoundOverStarted = "RoundOverStarted";
  static constexpr const char* RoundOverAction = "RoundOverAction";
  static constexpr const char* GameOverStarted = "GameOverStarted";
  static constexpr const char* GameOverAction = "GameOverAction";
};

struct ActionTimeoutMessageValue : rules::IGameServerMessageValue {
  base::TimePoint LastAppliedTimeStamp = base::NoTime;
  base::TimePoint TimeoutTimeStamp = base::NoTime;
  base::TimePoint NextTimeStamp = base::NoTime;
  std::vector<int> CurrentPlayerIndices;
  SimSkatPhase Phase = SimSkatPhase::Unknown;
  std::map<std::string, SkatCoreGameClientPrediction> LegalActionsClientPrediction;
};
BOOST_DESCRIBE_STRUCT(ActionTimeoutMessageValue, (rules::IGameServerMessageValue),
                      (LastAppliedTimeStamp, TimeoutTimeStamp, NextTimeStamp, CurrentPlayerIndices, Phase,
                       LegalActionsClientPrediction))

struct PhaseChangedMessageValue : rules::IGameServerMessageValue {
  SimSkatPhase LastPhase = SimSkatPhase::Unknown;
  SimSkatPhase Phase = SimSkatPhase::Unknown;
};
BOOST_DESCRIBE_STRUCT(PhaseChangedMessageValue, (rules::IGameServerMessageValue), (LastPhase, Phase))

struct GameStartActionMessageValue : rules::IGameServerMessageValue {
  std::vector<std::string> PlayerOrder;
  int NumberOfRounds = 0;
  int NumberOfPlayers = 0;
  bool SeegerFabianScoringSystem = false;
  bool RamschEnabled = false;
  bool ContraReEnabled = false;
  SkatCoreGameScoreInfo ScoreInfo;
};
BOOST_DESCRIBE_STRUCT(GameStartActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerOrder, NumberOfRounds, NumberOfPlayers, SeegerFabianScoringSystem, RamschEnabled,
                       ContraReEnabled, ScoreInfo))

struct GameReadyActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(GameReadyActionMessageValue, (rules::IGameServerMessageValue), ())

struct RoundStartStartedMessageValue : rules::IGameServerMessageValue {
  int RoundIndex = 0;
  SkatCoreGameScoreInfo ScoreInfo;
};
BOOST_DESCRIBE_STRUCT(RoundStartStartedMessageValue, (rules::IGameServerMessageValue), (RoundIndex, ScoreInfo))

struct RoundStartActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(RoundStartActionMessageValue, (rules::IGameServerMessageValue), ())

struct DealStartedMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(DealStartedMessageValue, (rules::IGameServerMessageValue), ())

struct DealActionMessageValue : rules::IGameServerMessageValue {
  std::vector<SimSkatPlayAction> Cards;
  std::vector<SimSkatCardLocation> CardLocations;
};
BOOST_DESCRIBE_STRUCT(DealActionMessageValue, (rules::IGameServerMessageValue), (Cards, CardLocations))

struct DealOverActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(DealOverActionMessageValue, (rules::IGameServerMessageValue), ())

struct RamschStartStartedMessageValue : rules::IGameServerMessageValue {
  bool AllPassedInBiddingPhase = false;
};
BOOST_DESCRIBE_STRUCT(RamschStartStartedMessageValue, (rules::IGameServerMessageValue), (AllPassedInBiddingPhase))

struct RamschStartActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(RamschStartActionMessageValue, (rules::IGameServerMessageValue), ())

struct BiddingStartedMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  std::optional<SkatCoreGameBiddingInfo> BiddingInfo;
};
BOOST_DESCRIBE_STRUCT(BiddingStartedMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, BiddingInfo))

struct BiddingActionMessageValue : rules::IGameServerMessageValue {
  SimSkatBiddingAction BiddingAction{};
  int PlayerIndex = 0;
  std::optional<SkatCoreGameBiddingInfo> BiddingInfo;
};
BOOST_DESCRIBE_STRUCT(BiddingActionMessageValue, (rules::IGameServerMessageValue),
                      (BiddingAction, PlayerIndex, BiddingInfo))

struct AnnouncingGrandHandActionMessageValue : rules::IGameServerMessageValue {
  SimSkatAnnounceGrandHandAction AnnounceGrandHandAction{};
  int PlayerIndex = 0;
  SkatCoreGameTakeSkatInfo TakeSkatInfo;
  int SoloPlayerIndex = rules::SimPlayer::Invalid.Value;
};
BOOST_DESCRIBE_STRUCT(AnnouncingGrandHandActionMessageValue, (rules::IGameServerMessageValue),
                      (AnnounceGrandHandAction, PlayerIndex, TakeSkatInfo, SoloPlayerIndex))

struct AnnouncingHandGameStartedMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(AnnouncingHandGameStartedMessageValue, (rules::IGameServerMessageValue), ())

struct AnnouncingHandGameActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  std::array<SimSkatAnnounceHandGameAction, NumPlayers> AnnouncedHandGame{SimSkatAnnounceHandGameAction::Unknown,
                                                                          SimSkatAnnounceHandGameAction::Unknown,
                                                                          SimSkatAnnounceHandGameAction::Unknown};
  std::vector<SimSkatPlayAction> CardsOnHand;
  SkatCoreGameTakeSkatInfo TakeSkatInfo;
};
BOOST_DESCRIBE_STRUCT(AnnouncingHandGameActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, AnnouncedHandGame, CardsOnHand, TakeSkatInfo))

struct AnnouncingDiscardSkatActionMessageValue : rules::IGameServerMessageValue {
  SimSkatPlayAction Card{};
  int PlayerIndex = 0;
};
BOOST_DESCRIBE_STRUCT(AnnouncingDiscardSkatActionMessageValue, (rules::IGameServerMessageValue), (Card, PlayerIndex))

struct AnnouncingGameTypeActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatAnnounceGameTypeAction AnnouncedGameType{};
};
BOOST_DESCRIBE_STRUCT(AnnouncingGameTypeActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, AnnouncedGameType))

struct AnnouncingMultiplierActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  std::vector<SimSkatPlayAction> SoloPlayerCards;
  int SoloPlayerIndex = rules::SimPlayer::Invalid.Value;
  SimSkatAnnounceMultiplierAction AnnouncedMultiplier{};
};
BOOST_DESCRIBE_STRUCT(AnnouncingMultiplierActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, SoloPlayerCards, SoloPlayerIndex, AnnouncedMultiplier))

struct AnnouncingContraStartedMessage : rules::IGameServerMessageValue {
  std::optional<std::vector<int>> RequestPlayerIndices;
};
BOOST_DESCRIBE_STRUCT(AnnouncingContraStartedMessage, (rules::IGameServerMessageValue), (RequestPlayerIndices))

struct AnnouncingContraActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatAnnounceContraReAction ContraAction{};
};
BOOST_DESCRIBE_STRUCT(AnnouncingContraActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, ContraAction))

struct AnnouncingReStartedMessageValue : rules::IGameServerMessageValue {
  int RequestPlayerIndex = 0;
};
BOOST_DESCRIBE_STRUCT(AnnouncingReStartedMessageValue, (rules::IGameServerMessageValue), (RequestPlayerIndex))

struct AnnouncingReActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatAnnounceContraReAction ReAction{};
};
BOOST_DESCRIBE_STRUCT(AnnouncingReActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, ReAction))

struct RevealSoloPlayerCardsMessageValue : rules::IGameServerMessageValue {
  std::vector<SimSkatPlayAction> SoloPlayerCards;
  int SoloPlayerIndex = rules::SimPlayer::Invalid.Value;
};
BOOST_DESCRIBE_STRUCT(RevealSoloPlayerCardsMessageValue, (rules::IGameServerMessageValue),
                      (SoloPlayerCards, SoloPlayerIndex))

struct PlayStartedMessageValue : rules::IGameServerMessageValue {
  std::vector<SimSkatPlayAction> CardsOnHand;
};
BOOST_DESCRIBE_STRUCT(PlayStartedMessageValue, (rules::IGameServerMessageValue), (CardsOnHand))

struct PlayCardActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatPlayAction PlayAction{};
  SkatCoreGameTrickInfo TrickInfo;
  SkatCoreGameTrickInfo LastTrickInfo;
  std::vector<int> Points;
  bool PointsIncludesSkat = false;
  int PointsInSkat = 0;
};
BOOST_DESCRIBE_STRUCT(PlayCardActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, PlayAction, TrickInfo, LastTrickInfo, Points, PointsIncludesSkat, PointsInSkat))

struct PlayGiftRestActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
};
BOOST_DESCRIBE_STRUCT(PlayGiftRestActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex))

struct PlayRequestGiftRestActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  bool IsHidden = false;
};
BOOST_DESCRIBE_STRUCT(PlayRequestGiftRestActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, IsHidden))

struct PlayRequestPlayOpenActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  bool IsHidden = false;
};
BOOST_DESCRIBE_STRUCT(PlayRequestPlayOpenActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, IsHidden))

struct PlayRequestRestIsMineActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  int OpenedPlayerIndex = rules::SimPlayer::Invalid.Value;
  std::vector<SimSkatPlayAction> OpenedPlayerCards;
};
BOOST_DESCRIBE_STRUCT(PlayRequestRestIsMineActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, OpenedPlayerIndex, OpenedPlayerCards))

struct PlayTeamGiftRestActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatPlayAction PlayAction{};
};
BOOST_DESCRIBE_STRUCT(PlayTeamGiftRestActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, PlayAction))

struct PlayTeamPlayOpenActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatPlayAction PlayAction{};
  int OpenedPlayerIndex = rules::SimPlayer::Invalid.Value;
  std::vector<SimSkatPlayAction> OpenedPlayerCards;
};
BOOST_DESCRIBE_STRUCT(PlayTeamPlayOpenActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, PlayAction, OpenedPlayerIndex, OpenedPlayerCards))

struct PlaySoloGiftRestActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  SimSkatPlayAction PlayAction{};
};
BOOST_DESCRIBE_STRUCT(PlaySoloGiftRestActionMessageValue, (rules::IGameServerMessageValue), (PlayerIndex, PlayAction))

struct PlaySoloRestIsMineActionMessageValue : rules::IGameServerMessageValue {
  int PlayerIndex = 0;
  int SoloPlayerIndex = 0;
  SimSkatPlayAction PlayAction{};
};
BOOST_DESCRIBE_STRUCT(PlaySoloRestIsMineActionMessageValue, (rules::IGameServerMessageValue),
                      (PlayerIndex, SoloPlayerIndex, PlayAction))

struct PlayEarlyExitActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(PlayEarlyExitActionMessageValue, (rules::IGameServerMessageValue), ())

struct RoundOverStartedMessageValue : rules::IGameServerMessageValue {
  SkatCoreGameSkatInfo SkatInfo;
  SkatCoreGameScoreInfo ScoreInfo;
};
BOOST_DESCRIBE_STRUCT(RoundOverStartedMessageValue, (rules::IGameServerMessageValue), (SkatInfo, ScoreInfo))

struct RoundOverActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(RoundOverActionMessageValue, (rules::IGameServerMessageValue), ())

struct GameOverStartedMessageValue : rules::IGameServerMessageValue {
  SkatCoreGameSkatInfo SkatInfo;
  SkatCoreGameScoreInfo ScoreInfo;
};
BOOST_DESCRIBE_STRUCT(GameOverStartedMessageValue, (rules::IGameServerMessageValue), (SkatInfo, ScoreInfo))

struct GameOverActionMessageValue : rules::IGameServerMessageValue {};
BOOST_DESCRIBE_STRUCT(GameOverActionMessageValue, (rules::IGameServerMessageValue), ())

struct SkatGameServerMessageUtils {
  static std::vector<std::uint8_t> GetSerializedMessage(const rules::GameServerMessage& message);
  // Throws if the bytes aren't a message of Skat.
  static rules::GameServerMessage GetGameServerMessage(std::span<const std::uint8_t> bytes);

  // Wraps a value in its message.
  template <class Value>
  static rules::GameServerMessage MakeMessage(Value value) {
    return {KeyOf<Value>(), std::make_shared<Value>(std::move(value))};
  }
  // The key is the name of the value's class, up to "Message".
  template <class Value>
  static std::string KeyOf() {
    const std::string& name = base::RecordOf<Value>().name;
    return name.substr(0, name.rfind("Message"));
  }

  static const base::JsonProfile& Profile();
};

}  // namespace skat
