#include "games/romme/model/romme_client_model.h"

#include <algorithm>

#include "games/romme/table/romme_pile_view.h"

namespace romme {

void RommeClientModel::Init() {
  NumberOfRounds = CurrentRoundIndex = NumberOfPlayers = LocalPlayerIndex = 0;
  ActivePlayerIndex = -1;
  IsGameOver = false;
  RoundResults.clear();
  LastAppliedStep = {};
  DrawnCardIsAlreadyBeingDragged = false;
  clientState = ClientState::Idle;
  ResetAllowedActions();
  DrawnCardFromDiscard.reset();
  PileSnapshotHashCodeBeforeDrag.reset();
  SetReplacedJokerIds({});
  playersWhichCreatedAMeld.clear();
}

// Placeholders until the service sends the first results.
void RommeClientModel::InitRoundResults() {
  const auto seats = static_cast<std::size_t>(NumberOfPlayers);
  RommeRoundResult toCome;
  toCome.RoundPlacement = toCome.FinalPlacement = std::vector<int>(seats, -1);
  toCome.RoundScores = toCome.FinalScores = std::vector<int>(seats, 0);
  toCome.RoundWinnerPlayerIndex = -1;
  RoundResults.assign(static_cast<std::size_t>(NumberOfRounds), toCome);
}

void RommeClientModel::ResetRound() {
  ResetAllowedActions();
  SetClientState(ClientState::Idle);
  DrawnCardIsAlreadyBeingDragged = false;
  ActivePlayerIndex = -1;
  playersWhichCreatedAMeld.assign(static_cast<std::size_t>(NumberOfPlayers), false);
  DrawnCardFromDiscard.reset();
  replacedJokerIds.clear();
  PileSnapshotHashCodeBeforeDrag.reset();
}

const RommeRoundResult* RommeClientModel::FindCurrentRoundResult() const {
  const auto round = static_cast<std::size_t>(CurrentRoundIndex);
  return round < RoundResults.size() ? &RoundResults[round] : nullptr;
}

bool RommeClientModel::IsLocalPlayerRoundWinner() const {
  const RommeRoundResult* result = FindCurrentRoundResult();
  return result && result->RoundWinnerPlayerIndex == LocalPlayerIndex;
}

void RommeClientModel::SetClientState(ClientState state) {
  if (clientState == state) return;
  clientState = state;
  messageBus->Publish(Messages::ClientStateChanged{{}, state});
  messageBus->Publish(match::CoreGameMessages::LocalPlayerTurn{});
}

void RommeClientModel::SetBoardInteractableState(bool isInteractable) {
  if (isBoardInteractable == isInteractable) return;
  isBoardInteractable = isInteractable;
  messageBus->Publish(Messages::BoardInteractableStateChanged{{}, isInteractable});
}

void RommeClientModel::SetReplacedJokerIds(std::vector<int> ids) {
  replacedJokerIds = std::move(ids);
  messageBus->Publish(Messages::ReplacedJokerIdsChanged{{}, replacedJokerIds});
}

bool RommeClientModel::IsActivePlayerAllowedToExtendMeld() const {
  const auto seat = static_cast<std::size_t>(ActivePlayerIndex);
  return seat < playersWhichCreatedAMeld.size() && playersWhichCreatedAMeld[seat];
}

void RommeClientModel::SetActivePlayerAllowedToExtendMeld(bool isAllowed) {
  const auto seat = static_cast<std::size_t>(ActivePlayerIndex);
  if (seat < playersWhichCreatedAMeld.size()) playersWhichCreatedAMeld[seat] = isAllowed;
}

void RommeClientModel::SetAllowedMoveCardActions(std::optional<std::vector<MoveCardAction>> actions) {
  allowedMoveCardActions = std::move(actions);
  if (allowedMoveCardActions) SetBoardInteractableState(true);
  messageBus->Publish(Messages::AllowedMoveCardActionsChanged{});
}

void RommeClientModel::ResetAllowedActions() {
  CurrentDrawCardActions.clear();
  allowedMoveCardActions.emplace();
  SetBoardInteractableState(false);
}

std::vector<int> RommeClientModel::GetValidInteractableCards() const {
  std::vector<int> ids;
  if (clientState != ClientState::Draw) return ids;
  for (const DrawCardAction& action : CurrentDrawCardActions) {
    if (action.Card) ids.push_back(action.Card->Id);
  }
  return ids;
}

RommeCardView* RommeClientModel::GetLegalInteractableCardFromPile(const RommePileView& pile) const {
  for (const int id : GetValidInteractableCards()) {
    if (match::PileCardView* card = pile.GetCardView(id)) return &RommeCardView::Of(*card);
  }
  return nullptr;
}

std::optional<DrawCardAction> RommeClientModel::GetDrawCardAction(int cardId) const {
  const auto found =
      std::find_if(CurrentDrawCardActions.begin(), CurrentDrawCardActions.end(),
                   [cardId](const DrawCardAction& action) { return action.Card && action.Card->Id == cardId; });
  return found == CurrentDrawCardActions.end() ? std::nullopt : std::optional{*found};
}

std::vector<MoveCardAction> RommeClientModel::GetAllowedMoveCardActions(int cardId, const RommePileVo& target) const {
  std::vector<MoveCardAction> found;
  if (!allowedMoveCardActions) return found;
  std::copy_if(allowedMoveCardActions->begin(), allowedMoveCardActions->end(), std::back_inserter(found),
               [&](const MoveCardAction& action) {
                 return action.Card && action.Card->Id == cardId && action.Target == target;
               });
  return found;
}

bool RommeClientModel::IsDiscardingCardAllowed(int cardId) const {
  if (!allowedMoveCardActions) return false;
  return std::any_of(allowedMoveCardActions->begin(), allowedMoveCardActions->end(), [&](const MoveCardAction& action) {
    return action.Card && action.Card->Id == cardId && action.Target && action.Target->Type == RommePileType::Discard;
  });
}

}  // namespace romme
