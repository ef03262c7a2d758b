#pragma once

#include <memory>
#include <vector>

#include "base/time.h"
#include "foundation/message_bus.h"
#include "games/skat/model/skat_popup_data.h"
#include "games/skat/skat_texts.h"

namespace skat {

// The messages between the parts of a match of Skat. The models are those of the running match, not copies.
// `MoveInstant` is true while the table catches up with the match: cards then go to their places at once, and silently.
struct SkatCoreGameMessages {
  using IBusMessage = foundation::IBusMessage;
  using Location = SimSkatCardLocation;

  // The match and its rounds.
  struct GameStarted : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  struct RoundStarted : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  // The card play ends before all cards are played.
  struct RoundEarlyExit : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    std::shared_ptr<match::MatchModel> MatchModel;
    bool MoveInstant = false;
  };
  // Also for the last round. Its scores and the skat are known.
  struct RoundOver : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  // The result is being shown.
  struct RoundEnded : IBusMessage {
    bool MoveInstant = false;
  };
  struct GameEnded : IBusMessage {
    bool MoveInstant = false;
  };

  // Whose turn it is may have changed.
  struct CurrentPlayerChanged : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    std::shared_ptr<match::MatchModel> MatchModel;
    int StepIndex = 0;
  };
  struct GameModelUpdated : IBusMessage {
    std::shared_ptr<const SkatLocalModel> LocalModel;
  };

  // Cards on the table.
  struct DealStarted : IBusMessage {
    int RoundIndex = 0;
    bool MoveInstant = false;
  };
  struct VisualizationMoveCard : IBusMessage {
    Location Source = Location::Unknown;
    Location Target = Location::Unknown;
    int CardId = NoCard;
    bool MoveInstant = false;
    bool PlaySound = false;
  };
  struct VisualizationOpenCards : IBusMessage {
    Location Target = Location::Unknown;
    std::vector<int> CardIds;
    bool Instant = false;
  };
  struct VisualizationMoveAllCards : IBusMessage {
    Location Source = Location::Unknown;
    Location Target = Location::Unknown;
    bool MoveInstant = false;
    bool PlaySound = false;
  };
  // The trick is complete, and this is where it will go.
  struct SetClearTrickLocation : IBusMessage {
    Location Target = Location::Unknown;
    bool LocalPlayerWonTrick = false;
    bool MoveInstant = false;
  };
  struct VisualizationSortLocalPlayerCards : IBusMessage {
    SimSkatAnnounceGameTypeAction AnnounceGameType = SimSkatAnnounceGameTypeAction::Unknown;
  };
  struct VisualizationSortRemotePlayerCards : IBusMessage {
    SimSkatAnnounceGameTypeAction AnnounceGameType = SimSkatAnnounceGameTypeAction::Unknown;
    int PlayerIndex = rules::SimPlayer::Invalid.Value;
  };
  struct ShowPushSkatPreviewOutlines : IBusMessage {
    bool Value = false;
  };
  struct SetCardLocationVisible : IBusMessage {
    bool Value = false;
    // The seats whose cards are shown or hidden.
    std::vector<int> LocationOwners;
  };
  struct SetAllCardLocationVisible : IBusMessage {
    bool Value = false;
  };

  // What this player does.
  struct PlayerMovedCardToLocation : IBusMessage {
    int CardId = NoCard;
    SimSkatCardLocation Location = SimSkatCardLocation::Unknown;
  };
  struct PlayerRequestedGiftRest : IBusMessage {};
  struct PlayerRequestedRestIsMine : IBusMessage {};
  // His action is on its way to the service, and this is what will follow.
  struct PlayerActionSent : IBusMessage {
    SkatCoreGameClientPrediction Prediction;
    // The latest step that he had seen.
    int Step = 0;
  };

  // What the players say.
  struct DeclaringStarted : IBusMessage {
    rules::SimPlayer Player;
    bool MoveInstant = false;
  };
  struct BiddingStarted : IBusMessage {
    SkatCoreGameBiddingInfo BiddingInfo;
    int RoundIndex = 0;
    rules::SimPlayer NextPlayer;
    bool MoveInstant = false;
  };
  struct PlayerBiddingAction : IBusMessage {
    rules::SimPlayer Player;
    SimSkatBiddingAction Bidding = SimSkatBiddingAction::Unknown;
    int BiddingValue = 0;
    bool MoveInstant = false;
  };
  struct GrandHandGameAnnounced : IBusMessage {
    rules::SimPlayer Player;
    SimSkatAnnounceGrandHandAction AnnounceGrandHandGame = SimSkatAnnounceGrandHandAction::Unknown;
    bool MoveInstant = false;
  };
  struct HandGameAnnounced : IBusMessage {
    std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
    rules::SimPlayer Player;
    SimSkatAnnounceHandGameAction AnnounceHandGame = SimSkatAnnounceHandGameAction::Unknown;
    bool MoveInstant = false;
  };
  struct GameTypeAnnounced : IBusMessage {
    rules::SimPlayer Player;
    SimSkatAnnounceGameTypeAction AnnounceGameType = SimSkatAnnounceGameTypeAction::Unknown;
  };
  struct MultiplierAnnounced : IBusMessage {
    rules::SimPlayer Player;
    SimSkatAnnounceMultiplierAction AnnounceMultiplier = SimSkatAnnounceMultiplierAction::Unknown;
    SimSkatAnnounceGameTypeAction AnnounceGameType = SimSkatAnnounceGameTypeAction::Unknown;
    SimSkatAnnounceHandGameAction AnnounceHandGameAction = SimSkatAnnounceHandGameAction::Unknown;
    bool MoveInstant = false;
  };
  struct PlayersDecidingContraRe : IBusMessage {
    std::vector<int> PlayerIndices;
    bool MoveInstant = false;
  };
  struct PlayerContraReAction : IBusMessage {
    rules::SimPlayer Player;
    SimSkatAnnounceContraReAction Action = SimSkatAnnounceContraReAction::Unknown;
    bool MoveInstant = false;
  };
  // Ways to end the card play early.
  struct PlayerGiftRestAction : IBusMessage {
    rules::SimPlayer Player;
    SimSkatPlayAction Action = SimSkatPlayAction::Unknown;
    Listener To = Listener::Defenders;
    bool MoveInstant = false;
    bool IsNullGame = false;
  };
  struct PlayerRestIsMineAction : IBusMessage {
    rules::SimPlayer Player;
    int SoloPlayerIndex = rules::SimPlayer::Invalid.Value;
    SimSkatPlayAction Action = SimSkatPlayAction::Unknown;
    Listener To = Listener::Defenders;
    bool MoveInstant = false;
    bool IsNullGame = false;
  };
  struct PlayerPlayOpenAction : IBusMessage {
    rules::SimPlayer Player;
    SimSkatPlayAction Action = SimSkatPlayAction::Unknown;
    Listener To = Listener::Defenders;
    bool MoveInstant = false;
    bool IsNullGame = false;
  };
  // A bubble closes only when it has been open for `MinOpenTime`.
  struct RequestedSpeechBubbleClosing : IBusMessage {
    bool OnlyLocalPlayer = false;
    base::Duration MinOpenTime{};
  };

  // Popups that are part of the table's screen.
  struct ShowAnnouncePopup : IBusMessage {
    skat::AnnouncePopupUiData AnnouncePopupUiData;
  };
  struct HideAnnouncePopup : IBusMessage {};
  struct ShowDiscardSkatPopup : IBusMessage {
    skat::DiscardSkatPopupUiData DiscardSkatPopupUiData;
  };
  struct HideDiscardSkatPopup : IBusMessage {};
};

}  // namespace skat
