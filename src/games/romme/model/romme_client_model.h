#pragma once

#include <optional>
#include <vector>

#include "base/container.h"
#include "games/romme/model/romme_core_game_messages.h"
#include "match/gameplay/client_model.h"

namespace romme {

// A running match as the service reports it. What this player may do is never worked out here: it comes with every
// step. One for all matches of an app. Seats are numbered as in the service.
class RommeClientModel final : public match::BaseClientModel {
 public:
  // One for each round of the match, also for those to come.
  std::vector<RommeRoundResult> RoundResults;
  // The player is already dragging the card that he draws, so it must not fly to his hand.
  bool DrawnCardIsAlreadyBeingDragged = false;
  std::vector<DrawCardAction> CurrentDrawCardActions;
  // The hash of the table before the card left its pile; the service checks a move against that one.
  std::optional<std::string> PileSnapshotHashCodeBeforeDrag;
  // Under some rules it can't be discarded in the same turn.
  std::optional<RommeCardVo> DrawnCardFromDiscard;

  void Init() override;
  void InitRoundResults();
  void ResetRound();

  // Null when the service has sent none for this round.
  const RommeRoundResult* FindCurrentRoundResult() const;
  bool IsLocalPlayerRoundWinner() const;

  ClientState GetClientState() const { return clientState; }
  void SetClientState(ClientState state);
  bool IsBoardInteractable() const { return isBoardInteractable; }
  void SetBoardInteractableState(bool isInteractable);

  // The jokers that the active player has taken from melds and still has to lay down.
  const std::vector<int>& ReplacedJokerIds() const { return replacedJokerIds; }
  void SetReplacedJokerIds(std::vector<int> ids);

  bool IsActivePlayerAllowedToExtendMeld() const;
  void SetActivePlayerAllowedToExtendMeld(bool isAllowed);

  const std::optional<std::vector<MoveCardAction>>& AllowedMoveCardActions() const { return allowedMoveCardActions; }
  // A list, even an empty one, lets the player act on the board.
  void SetAllowedMoveCardActions(std::optional<std::vector<MoveCardAction>> actions);
  void ResetAllowedActions();

  // The cards that can be drawn.
  std::vector<int> GetValidInteractableCards() const;
  // The drawable card in this pile; null if there is none.
  RommeCardView* GetLegalInteractableCardFromPile(const RommePileView& pile) const;
  // None when this card can't be drawn.
  std::optional<DrawCardAction> GetDrawCardAction(int cardId) const;
  std::vector<MoveCardAction> GetAllowedMoveCardActions(int cardId, const RommePileVo& target) const;
  bool IsDiscardingCardAllowed(int cardId) const;

 private:
  using Messages = RommeCoreGameBusMessages;

  base::Inject<foundation::IMessageBus> messageBus;
  ClientState clientState = ClientState::Idle;
  bool isBoardInteractable = false;
  std::vector<int> replacedJokerIds;
  std::optional<std::vector<MoveCardAction>> allowedMoveCardActions = std::vector<MoveCardAction>{};
  // By seat; empty before the first round.
  std::vector<bool> playersWhichCreatedAMeld;
};

}  // namespace romme
