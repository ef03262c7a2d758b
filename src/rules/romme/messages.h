#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/time.h"
#include "rules/messages.h"
#include "rules/romme/cards.h"
#include "rules/romme/rule_set.h"

// The messages of a Romme match in both directions: one keyed message per step, and one per move. Members that have
// their default are not sent; most defaults are -1, since 0 is a valid seat, meld or place.
namespace romme {

struct RommeGameServerMessageKey {
  static constexpr const char* GameSetup = "gameSetup";
  static constexpr const char* RoundSetup = "roundSetup";
  static constexpr const char* TurnStarted = "turnStarted";
  static constexpr const char* CardDrawn = "cardDrawn";
  static constexpr const char* CardDiscarded = "cardDiscarded";
  static constexpr const char* MeldCreated = "meldCreated";
  static constexpr const char* MeldExtended = "meldExtended";
  static constexpr const char* RoundResult = "roundResult";
  static constexpr const char* BoardRevoked = "boardRevoked";
  static constexpr const char* DrawPileReshuffled = "drawPileReshuffled";
  static constexpr const char* InvalidRequest = "invalidRequest";
};

struct ClientMessageKey {
  static constexpr const char* DrawCard = "drawCard";
  static constexpr const char* DiscardCard = "discardCard";
  static constexpr const char* CreateMeld = "createMeld";
  static constexpr const char* ExtendMeld = "extendMeld";
  static constexpr const char* ConfirmRoundResult = "confirmRoundResult";
  static constexpr const char* RevokeBoard = "revokeBoard";
};

enum class DrawCardType { DrawFromDrawPile = 0, DrawFromDiscardPile = 1 };
BOOST_DESCRIBE_ENUM(DrawCardType, DrawFromDrawPile, DrawFromDiscardPile)

// Moves, as players ask for them and as the match allows and reports them.
struct DrawCardAction {
  romme::DrawCardType DrawCardType = romme::DrawCardType::DrawFromDrawPile;
  std::optional<RommeCardVo> Card;
  std::optional<RommePileVo> Target;
  bool operator==(const DrawCardAction&) const = default;
};
BOOST_DESCRIBE_STRUCT(DrawCardAction, (), (DrawCardType, Card, Target))
constexpr auto FactsOf(const DrawCardAction*) {
  return std::tuple{base::DeclaredDefault<&DrawCardAction::DrawCardType, int>{-1}};
}
std::string ToString(const DrawCardAction& action);

struct MoveCardAction {
  std::optional<RommeCardVo> Card;
  std::optional<RommePileVo> Target;
  // -1 for none, since 0 is a valid place and a valid card id.
  int PositionIndex = -1;
  int ReplacedJokerCardId = -1;
  bool operator==(const MoveCardAction&) const = default;
};
BOOST_DESCRIBE_STRUCT(MoveCardAction, (), (Card, Target, PositionIndex, ReplacedJokerCardId))
constexpr auto FactsOf(const MoveCardAction*) {
  return std::tuple{base::DeclaredDefault<&MoveCardAction::PositionIndex, int>{-1},
                    base::DeclaredDefault<&MoveCardAction::ReplacedJokerCardId, int>{-1}};
}

struct CreateMeldAction {
  int MeldIndex = 0;
  RommeCards Cards;
  bool operator==(const CreateMeldAction&) const = default;
};
BOOST_DESCRIBE_STRUCT(CreateMeldAction, (), (MeldIndex, Cards))
constexpr auto FactsOf(const CreateMeldAction*) {
  return std::tuple{base::DeclaredDefault<&CreateMeldAction::MeldIndex, int>{-1}};
}

// The cards of one hand.
struct PlayerCardsData {
  int PlayerIndex = 0;
  RommeCards PlayerCards;
  bool operator==(const PlayerCardsData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerCardsData, (), (PlayerIndex, PlayerCards))
constexpr auto FactsOf(const PlayerCardsData*) {
  return std::tuple{base::DeclaredDefault<&PlayerCardsData::PlayerIndex, int>{-1}};
}

// By seat. Places count from 0.
struct RommeRoundResult : IRommeScoreInfo {
  std::vector<int> RoundPlacement;
  std::vector<int> FinalPlacement;
  // The cards left in the hands.
  std::vector<romme::PlayerCardsData> PlayerCardsData;
};
BOOST_DESCRIBE_STRUCT(RommeRoundResult, (IRommeScoreInfo), (RoundPlacement, FinalPlacement, PlayerCardsData))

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
  return std::tuple{base::DeclaredDefault<&GameSetupMessageValue::LocalPlayerIndex, int>{-1}};
}

struct RoundSetupMessageValue : rules::IGameServerMessageValue {
  int CurrentRoundIndex = 0;
  std::vector<romme::PlayerCardsData> PlayerCardsData;
  RommeCards DrawPile;
  std::optional<RommeCardVo> DiscardCard;
};
BOOST_DESCRIBE_STRUCT(RoundSetupMessageValue, (rules::IGameServerMessageValue),
                      (CurrentRoundIndex, PlayerCardsData, DrawPile, DiscardCard))
constexpr auto FactsOf(const RoundSetupMessageValue*) {
  return std::tuple{base::DeclaredDefault<&RoundSetupMessageValue::CurrentRoundIndex, int>{-1}};
}

struct TurnStartedMessageValue : rules::IGameServerMessageValue {
  int ActivePlayerIndex = 0;
  base::TimePoint TimeStampNow = base::NoTime;
  base::TimePoint TimeStampTimeOut = base::NoTime;
  std::vector<DrawCardAction> DrawCardActions;
};
BOOST_DESCRIBE_STRUCT(TurnStartedMessageValue, (rules::IGameServerMessageValue),
                      (ActivePlayerIndex, TimeStampNow, TimeStampTimeOut, DrawCardActions))
constexpr auto FactsOf(const TurnStartedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&TurnStartedMessageValue::ActivePlayerIndex, int>{-1}};
}

// Messages that change piles may list what is in them now, and which replaced jokers must still be laid down.
struct SnapshotGameServerMessageValue : rules::IGameServerMessageValue {
  // Any list, even an empty one, replaces the whole table of the player.
  std::optional<std::vector<PileSnapshot>> PileSnapshots;
  std::vector<int> ReplacedJokerIds;

  void AppendPileSnapshotsToLog(std::string& log) const;
  void AppendReplacedJokerIdsToLog(std::string& log) const;
};
BOOST_DESCRIBE_STRUCT(SnapshotGameServerMessageValue, (rules::IGameServerMessageValue),
                      (PileSnapshots, ReplacedJokerIds))

struct CardDrawnMessageValue : SnapshotGameServerMessageValue {
  int ActivePlayerIndex = 0;
  romme::DrawCardAction DrawCardAction;
  std::optional<RommeCardVo> DrawnCardFromDiscard;
  std::optional<std::vector<MoveCardAction>> AllowedMoveCardActions;
  bool IsAutoMove = false;
  bool IsMeldExtensionAllowed = false;
};
BOOST_DESCRIBE_STRUCT(CardDrawnMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, DrawCardAction, DrawnCardFromDiscard, AllowedMoveCardActions, IsAutoMove,
                       IsMeldExtensionAllowed))
constexpr auto FactsOf(const CardDrawnMessageValue*) {
  return std::tuple{base::DeclaredDefault<&CardDrawnMessageValue::ActivePlayerIndex, int>{-1}};
}

struct CardDiscardedMessageValue : SnapshotGameServerMessageValue {
  int ActivePlayerIndex = 0;
  MoveCardAction DiscardCardAction;
  bool IsAutoMove = false;
};
BOOST_DESCRIBE_STRUCT(CardDiscardedMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, DiscardCardAction, IsAutoMove))
constexpr auto FactsOf(const CardDiscardedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&CardDiscardedMessageValue::ActivePlayerIndex, int>{-1},
                    base::AlwaysSent<&CardDiscardedMessageValue::IsAutoMove>{}};
}

struct MeldCreatedMessageValue : SnapshotGameServerMessageValue {
  int ActivePlayerIndex = 0;
  romme::CreateMeldAction CreateMeldAction;
  std::optional<std::vector<MoveCardAction>> AllowedMoveCardActions;
  bool IsAutoMove = false;
  bool IsMeldExtensionAllowed = false;
};
BOOST_DESCRIBE_STRUCT(MeldCreatedMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, CreateMeldAction, AllowedMoveCardActions, IsAutoMove, IsMeldExtensionAllowed))
constexpr auto FactsOf(const MeldCreatedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&MeldCreatedMessageValue::ActivePlayerIndex, int>{-1},
                    base::AlwaysSent<&MeldCreatedMessageValue::IsMeldExtensionAllowed>{}};
}

struct MeldExtendedMessageValue : SnapshotGameServerMessageValue {
  int ActivePlayerIndex = 0;
  MoveCardAction ExtendMeldAction;
  std::optional<std::vector<MoveCardAction>> AllowedMoveCardActions;
  bool IsAutoMove = false;
};
BOOST_DESCRIBE_STRUCT(MeldExtendedMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, ExtendMeldAction, AllowedMoveCardActions, IsAutoMove))
constexpr auto FactsOf(const MeldExtendedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&MeldExtendedMessageValue::ActivePlayerIndex, int>{-1}};
}

// A player has taken back what he laid down in his turn.
struct BoardRevokedMessageValue : SnapshotGameServerMessageValue {
  int ActivePlayerIndex = 0;
  std::optional<std::vector<MoveCardAction>> AllowedMoveCardActions;
  bool IsMeldExtensionAllowed = false;
};
BOOST_DESCRIBE_STRUCT(BoardRevokedMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, AllowedMoveCardActions, IsMeldExtensionAllowed))
constexpr auto FactsOf(const BoardRevokedMessageValue*) {
  return std::tuple{base::DeclaredDefault<&BoardRevokedMessageValue::ActivePlayerIndex, int>{-1}};
}

// A move was refused; this is the current table.
struct InvalidRequestMessageValue : SnapshotGameServerMessageValue {
  // Unlike in other messages, read as 0 if it is missing.
  int ActivePlayerIndex = -1;
  std::vector<DrawCardAction> DrawCardActions;
  std::optional<std::vector<MoveCardAction>> AllowedMoveCardActions;
  bool IsMeldExtensionAllowed = false;
  bool HadBoardInteractionThisTurn = false;
  // The key of the refused message.
  std::string InvalidMessageKey;
};
BOOST_DESCRIBE_STRUCT(InvalidRequestMessageValue, (SnapshotGameServerMessageValue),
                      (ActivePlayerIndex, DrawCardActions, AllowedMoveCardActions, IsMeldExtensionAllowed,
                       HadBoardInteractionThisTurn, InvalidMessageKey))
constexpr auto FactsOf(const InvalidRequestMessageValue*) {
  return std::tuple{base::DeclaredDefault<&InvalidRequestMessageValue::ActivePlayerIndex, int>{0}};
}

struct RoundResultMessageValue : rules::IGameServerMessageValue {
  int CurrentRoundIndex = 0;
  bool IsGameOver = false;
  base::TimePoint TimeStampTimeOut = base::NoTime;
  std::vector<RommeRoundResult> RoundResults;
};
BOOST_DESCRIBE_STRUCT(RoundResultMessageValue, (rules::IGameServerMessageValue),
                      (CurrentRoundIndex, IsGameOver, TimeStampTimeOut, RoundResults))
constexpr auto FactsOf(const RoundResultMessageValue*) {
  return std::tuple{base::DeclaredDefault<&RoundResultMessageValue::CurrentRoundIndex, int>{-1}};
}

struct DrawPileReshuffledMessageValue : rules::IGameServerMessageValue {
  std::vector<MoveCardAction> ReshuffledCardActions;
};
BOOST_DESCRIBE_STRUCT(DrawPileReshuffledMessageValue, (rules::IGameServerMessageValue), (ReshuffledCardActions))

// From a player to the match.

struct DrawCardMessageValue : rules::IHashCodeClientMessageValue {
  romme::DrawCardAction DrawCardAction;
};
BOOST_DESCRIBE_STRUCT(DrawCardMessageValue, (rules::IHashCodeClientMessageValue), (DrawCardAction))

struct DiscardCardMessageValue : rules::IHashCodeClientMessageValue {
  MoveCardAction DiscardCardAction;
  int MeldsInHand = 0;
};
BOOST_DESCRIBE_STRUCT(DiscardCardMessageValue, (rules::IHashCodeClientMessageValue), (DiscardCardAction, MeldsInHand))
constexpr auto FactsOf(const DiscardCardMessageValue*) {
  return std::tuple{base::DeclaredDefault<&DiscardCardMessageValue::MeldsInHand, int>{-1}};
}

struct CreateMeldMessageValue : rules::IHashCodeClientMessageValue {
  romme::CreateMeldAction CreateMeldAction;
};
BOOST_DESCRIBE_STRUCT(CreateMeldMessageValue, (rules::IHashCodeClientMessageValue), (CreateMeldAction))

struct ExtendMeldMessageValue : rules::IHashCodeClientMessageValue {
  MoveCardAction ExtendMeldAction;
};
BOOST_DESCRIBE_STRUCT(ExtendMeldMessageValue, (rules::IHashCodeClientMessageValue), (ExtendMeldAction))

struct ConfirmRoundResultMessageValue : rules::IClientMessageValue {};
BOOST_DESCRIBE_STRUCT(ConfirmRoundResultMessageValue, (rules::IClientMessageValue), ())

struct RevokeBoardMessageValue : rules::IClientMessageValue {};
BOOST_DESCRIBE_STRUCT(RevokeBoardMessageValue, (rules::IClientMessageValue), ())

// Knows the values above by their type tags.
struct RommeSerializationBinder {
  static const base::TypeRegistry& GetSerializationBinder();
};
// How Romme messages are written, see rules::EncodeMessage.
const base::JsonProfile& RommeJson();

struct CoreGameUtils {
  // The text of a step's message; empty for a step without one.
  static std::string GetUncompressedGameServerMessage(const std::optional<std::vector<std::uint8_t>>& message);
  // By seat, 0 for the highest score, with gaps after equal ones.
  static std::vector<int> GetSortedPlacement(const std::vector<int>& scores);
};

}  // namespace romme
