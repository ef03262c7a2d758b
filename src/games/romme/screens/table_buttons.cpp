#include "games/romme/screens/table_buttons.h"

#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "rules/romme/sorting.h"

namespace romme {

using match::CoreGameMessages;
using Messages = RommeCoreGameBusMessages;

void RommeRevokeButtonPresenter::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] {
    messageBus->Publish(Messages::RevokeBoard{});
    SetRevokeButtonActive(false);
  });
}

void RommeRevokeButtonPresenter::OnBeforeOpen() {
  SetRevokeButtonActive(false);
  messageBus->Subscribe<Messages::MeldsUpdated>(
      WhileOpen(), [this](const auto& message) { SetRevokeButtonActive(message.IsInitiatedByLocalPlayer); });
  messageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(WhileOpen(),
                                                               [this](const auto&) { SetRevokeButtonActive(false); });
  messageBus->Subscribe<Messages::BoardInteractableStateChanged>(WhileOpen(), [this](const auto& message) {
    if (!message.IsBoardInteractable) SetRevokeButtonActive(false);
  });
  messageBus->Subscribe<Messages::PreventRevokePermanently>(
      WhileOpen(), [this](const auto& message) { preventRevokingPermanently = message.PreventRevoke; });
}

void RommeRevokeButtonPresenter::SetRevokeButtonActive(bool isActive) {
  Button->GetNode().SetActive(isActive && !preventRevokingPermanently);
}

void RommeRoundResultButtonPresenter::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { messageBus->Publish(Messages::ShowRoundResult{{}, true}); });
}

void RommeRoundResultButtonPresenter::OnBeforeOpen() {
  Button->SetInteractable(false);
  messageBus->Subscribe<CoreGameMessages::GameSetupReceived>(WhileOpen(), [this](const auto& message) {
    Button->GetNode().SetActive(message.NumberOfRounds > 1);
    ShowRound(message.CurrentRoundIndex, message.NumberOfRounds);
  });
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto& message) {
    Button->SetInteractable(true);
    ShowRound(message.CurrentRoundIndex, message.NumberOfRounds);
  });
}

void RommeSortButtonPresenter::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { Sort(); });
}

void RommeSortButtonPresenter::OnBeforeOpen() {
  Button->SetInteractable(true);
  SetNextSort(isSortBySequence);
  messageBus->Subscribe<Messages::DealCards>(WhileOpen(), [this](const auto&) { SetNextSort(false); });
  messageBus->Subscribe<Messages::SetSortButtonInteractable>(
      WhileOpen(), [this](const auto& message) { Button->SetInteractable(message.IsInteractable); });
}

void RommeSortButtonPresenter::SetNextSort(bool bySequence) {
  isSortBySequence = bySequence;
  Button->SetLabel(bySequence ? "CoreGame.SortSequences" : "CoreGame.SortSets");
}

void RommeSortButtonPresenter::Sort() {
  using namespace RommeSharedSortUtils;
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (!hand) return;
  hand->ApplySort(isSortBySequence
                      ? MoveAcesToBestSpots(SortBy(hand->GetCards(), &RommeCardComparer::CompareBySequencesAcesAtEnd))
                      : SortBy(hand->GetCards(), &RommeCardComparer::CompareBySets));
  SetNextSort(!isSortBySequence);
  messageBus->Publish(Messages::UserInteractionSortingTriggered{});
}

}  // namespace romme
