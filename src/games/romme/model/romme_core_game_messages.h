#pragma once

#include <fmt/format.h>
#include <string>
#include <vector>

#include "base/time.h"
#include "engine/nodes/geometry.h"
#include "foundation/message_bus.h"
#include "games/romme/model/tutorial_step.h"
#include "match/gameplay/match_messages.h"
#include "rules/romme/messages.h"

namespace romme {

class RommeCardView;
class RommePileView;

// The phase of this player's turn.
enum class ClientState { Deal = 0, Idle = 1, Draw = 2, Meld = 3, RoundResult = 4 };
BOOST_DESCRIBE_ENUM(ClientState, Deal, Idle, Draw, Meld, RoundResult)

// One card of a deal.
struct DealCardInfoVo {
  RommeCardVo DealCardVo;
  // Hands are counted from this player, who has hand 0.
  RommePileVo TargetPileVo;
};

// The messages between the parts of a match of Romme. Unless stated otherwise, hands are counted from this player, who
// has hand 0, as on his table. Pointers to cards and piles are valid only while a message is delivered.
struct RommeCoreGameBusMessages : match::RommeCoreGameBusMessages {
  using IBusMessage = foundation::IBusMessage;
  using Step = InteractiveTutorialStepEnum;

  // The match, its rounds and turns.
  struct CoreGameScreenInitialized : IBusMessage {};
  struct RoundStarted : IBusMessage {
    int NumberOfRounds = 0;
    int CurrentRoundIndex = 0;
  };
  struct TurnStarted : IBusMessage {
    // As the service numbers the seats.
    int ActivePlayer = -1;
    base::TimePoint TimeStampNow = base::NoTime;
    base::TimePoint TimeStampTimeOut = base::NoTime;
    std::vector<DrawCardAction> DrawCardActions;

    friend std::string ToString(const TurnStarted& turn) {
      return fmt::format("TurnStarted: ActivePlayer: {}, TimeUntilTimeOut: {}", turn.ActivePlayer,
                         base::FormatDuration(turn.TimeStampTimeOut - turn.TimeStampNow));
    }
  };
  struct ClientStateChanged : IBusMessage {
    ClientState RommeClientState = ClientState::Idle;
  };
  // Moves all cards to this pile at once, and resets everything else.
  struct ResetRound : IBusMessage {
    RommePileType TargetPile = RommePileType::Draw;
  };
  // Follows `ResetRound` when the cards are there.
  struct ResetPiles : IBusMessage {};

  // The deal.
  struct DealCards : IBusMessage {
    // In the order in which they are dealt.
    std::vector<DealCardInfoVo> DealCardInfoList;
    bool MoveInstant = false;
    bool SortCards = true;
  };
  struct FinishDealingInstantly : IBusMessage {};
  struct DealingCardsFinished : IBusMessage {};

  // Single cards.
  struct MoveCard : IBusMessage {
    RommeCardVo Card;
    RommePileVo Target;
  };
  // Its face is known now, or no longer.
  struct SetCardValues : IBusMessage {
    RommeCardVo Card;
  };
  struct CardDiscarded : IBusMessage {
    int CardId = -1;
  };

  // The melds on the table.
  struct MeldCreated : IBusMessage {
    int MeldIndex = -1;
    RommeCards Cards;
    bool CreatedByLocalPlayer = false;
  };
  struct MeldExtended : IBusMessage {
    romme::MoveCardAction MoveCardAction;
    // The hand that gets the joker, if one was replaced.
    int ReplaceJokerPlayerHandIndex = 0;
  };
  struct MeldsUpdated : IBusMessage {
    // He has changed something in this turn, and can take it back.
    bool IsInitiatedByLocalPlayer = false;
  };
  struct BoardRevoked : IBusMessage {
    bool IsLocalPlayer = false;
  };
  struct CleanEmptyMelds : IBusMessage {};
  struct CompressCompletedMelds : IBusMessage {};
  struct RemoveBoardCardHighlights : IBusMessage {};

  // What this player may do.
  struct BoardInteractableStateChanged : IBusMessage {
    bool IsBoardInteractable = false;
  };
  struct AllowedMoveCardActionsChanged : IBusMessage {};
  struct ReplacedJokerIdsChanged : IBusMessage {
    std::vector<int> ReplacedJokerIds;
  };
  // Ends a drag and a selection.
  struct AbortCardInteraction : IBusMessage {};
  struct ForceDeactivateHandMeldButtons : IBusMessage {};
  struct SetSortButtonInteractable : IBusMessage {
    bool IsInteractable = true;
  };
  struct SetAllowPileHighlight : IBusMessage {
    bool AllowDrawPileHighlight = true;
    bool AllowDiscardPileHighlight = true;
    ClientState RommeClientState = ClientState::Idle;
  };
  struct PreventRevokePermanently : IBusMessage {
    bool PreventRevoke = false;
  };

  // What this player does.
  struct UserInteractionDrawCardTriggered : IBusMessage {
    RommePileView* SourcePileView = nullptr;
    bool DrawnCardIsAlreadyBeingDragged = false;
  };
  struct UserInteractionDiscardTriggered : IBusMessage {
    RommeCardView* CardView = nullptr;
    RommePileView* Target = nullptr;
  };
  // The player lets go of a card that he has dragged, wherever it goes.
  struct CardLetGo : IBusMessage {
    // Of his finger.
    engine::Vec2 Position;
  };
  struct UserInteractionSortingTriggered : IBusMessage {};
  struct CreateMeld : IBusMessage {
    int MeldIndex = -1;
    RommeCards Cards;
  };
  struct ExtendMeld : IBusMessage {
    MoveCardAction ExtendMeldAction;
  };
  struct RevokeBoard : IBusMessage {};
  struct CardSelectionUpdated : IBusMessage {
    std::vector<RommeCardView*> SelectedCards;
    RommeCardView* CardDragging = nullptr;
    bool IsValidMeld = false;
  };
  struct ShowWrongInteractionWarning : IBusMessage {};
  struct AmountHandMeldsChanged : IBusMessage {
    int AmountHandMelds = 0;
  };
  struct LocalPlayerHandPileViewUpdated : IBusMessage {
    std::vector<RommeCardView*> Cards;
  };

  // The end of a round.
  struct GoingOutBannerAnimationFinished : IBusMessage {};
  struct ShowLayoffSequence : IBusMessage {
    RommeRoundResult RoundResult;
  };
  struct HideLayoffSequence : IBusMessage {};
  struct ShowRoundResult : IBusMessage {
    // Asked for while the round is played.
    bool IsIntermediateResult = false;
  };
  struct ConfirmRoundResultMessage : IBusMessage {
    bool IsGameOver = false;
  };

  // The lesson.
  struct InteractiveTutorialStepUpdated : IBusMessage {
    Step CurrentStep = Step::None;
  };
  struct NextTutorialStep : IBusMessage {};
  // The player has let his time run out, so the lesson is over.
  struct InteractiveTutorialGivenUp : IBusMessage {};
};

}  // namespace romme
