#pragma once

#include <memory>
#include <vector>

#include "foundation/message_bus.h"
#include "games/maumau/model/game_actions.h"
#include "games/maumau/model/maumau_core_game_model.h"
#include "match/connection/match_model.h"

namespace maumau {

// The messages between the parts of a match of Mau Mau. Players are given by seat, cards by the numbers of the rules;
// an unknown card is -1. `MoveInstant` is true while the table catches up with old steps: everything then goes to its
// place at once, and silently.
struct MauMauCoreGameMessages {
  using IBusMessage = foundation::IBusMessage;
  using Location = SimMauMauCardLocation;
  using DataModel = std::shared_ptr<const MauMauClientDataModel>;

  // The match and its rounds.
  struct GameReady : IBusMessage {
    DataModel ClientDataModel;
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  struct RoundStarted : IBusMessage {
    DataModel ClientDataModel;
    std::shared_ptr<match::MatchModel> MatchModel;
    bool MoveInstant = false;
  };
  // Also for the last round.
  struct RoundOver : IBusMessage {
    DataModel ClientDataModel;
    std::shared_ptr<match::MatchModel> MatchModel;
  };

  // At the end of every step: whose turn it is may have changed.
  struct CurrentPlayerChanged : IBusMessage {
    std::shared_ptr<const MauMauCoreGameModel> Model;
    std::shared_ptr<match::MatchModel> MatchModel;
    int StepIndex = 0;
  };
  struct GameModelUpdated : IBusMessage {
    DataModel ClientDataModel;
  };

  // Cards on the table.
  struct DealStarted : IBusMessage {
    DataModel ClientDataModel;
    bool MoveInstant = false;
  };
  // The card that opens the discard pile.
  struct DealPlaceDiscardCard : IBusMessage {
    int CardId = -1;
  };
  struct DealOver : IBusMessage {};
  struct VisualizationMoveCard : IBusMessage {
    Location Source = Location::Unknown;
    Location Target = Location::Unknown;
    int CardId = -1;
    bool MoveInstant = false;
    bool PlaySound = false;
  };
  struct VisualizationMoveAllCards : IBusMessage {
    Location Source = Location::Unknown;
    Location Target = Location::Unknown;
    bool MoveInstant = false;
    bool PlaySound = false;
  };
  struct NumberOfCardsOnPlayerHandChanged : IBusMessage {
    std::vector<int> NumOfCardsOnPlayerHands;
    int LocalPlayerPenaltyPoints = 0;
  };
  struct NumberOfCardsOnDrawPileChanged : IBusMessage {
    int Amount = 0;
  };
  // The discard pile becomes a new draw pile, except for its top card.
  struct Reshuffle : IBusMessage {
    int TopDiscardCardId = -1;
    bool MoveInstant = false;
  };

  // What cards and rules do to the players.
  struct LastCardAnnounced : IBusMessage {
    int AnnouncingPlayer = -1;
    bool MoveInstant = false;
  };
  struct LastCardAnnouncementsUpdate : IBusMessage {
    std::vector<bool> LastCardAnnouncedList;
  };
  struct PlayerSkipped : IBusMessage {
    int PlayerIndex = -1;
    MauMauGameAction GameAction = MauMauGameAction::SkipTurn;
  };
  struct PlayerDraw2Cards : IBusMessage {
    int PlayerIndex = -1;
    MauMauGameAction GameAction = MauMauGameAction::NoAction;
  };
  struct PlayerNominateSuit : IBusMessage {
    int PlayerIndex = -1;
  };
  struct TurnDirectionChanged : IBusMessage {
    int PlayerIndex = -1;
    bool IsReverseTurnDirection = false;
  };
  struct ForgotAnnounceLastCard : IBusMessage {
    int PlayerIndex = -1;
    MauMauGameAction GameAction = MauMauGameAction::ForgotAnnounceLastCard;
  };
  // A wish or a penalty is in force, or none is any more.
  struct UpdateTableGameActionIndicator : IBusMessage {
    MauMauGameAction GameAction = MauMauGameAction::NoAction;
  };
  struct ResetTableGameActionIndicator : IBusMessage {};
  // A bubble closes only when it has been open for `MinOpenTime`.
  struct RequestedSpeechBubbleClosing : IBusMessage {
    bool OnlyLocalPlayer = false;
    base::Duration MinOpenTime{};
  };

  // What this player does.
  struct PlayerMovedCardToLocation : IBusMessage {
    int CardId = -1;
    SimMauMauCardLocation Location = SimMauMauCardLocation::Unknown;
  };
  struct PlayerDrawCard : IBusMessage {};
  struct AnnounceLastCard : IBusMessage {};
  struct LocalPlayerNominatedSuitAction : IBusMessage {
    SimMauMauSuitValue SuitValue = SimMauMauSuitValue::Unknown;
  };
  struct ShowIntermediateResult : IBusMessage {};
  // His action is on its way to the service, and this is what will follow.
  struct PlayerActionSent : IBusMessage {
    MauMauCoreGameClientPrediction Prediction;
    // The latest step that he had seen.
    int Step = 0;
  };
};

}  // namespace maumau
