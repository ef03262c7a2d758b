#include "games/romme/logic/romme_gameplay_state_chart.h"

#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "rules/romme/melds.h"

namespace romme {

using interfaces::UiCanvasList;
using match::CoreGameMessages;

namespace {

constexpr double MedalDelay = 1;

}  // namespace

void RommeGameplayStateChart::SubscribeToGameplayMessages() {
  using Chart = RommeGameplayStateChart;
  messageBus->Subscribe(*this, &Chart::OnResetRound);
  messageBus->Subscribe(*this, &Chart::OnDrawCard);
  messageBus->Subscribe(*this, &Chart::OnDiscardCard);
  messageBus->Subscribe(*this, &Chart::OnCreateMeld);
  messageBus->Subscribe(*this, &Chart::OnExtendMeld);
  messageBus->Subscribe(*this, &Chart::OnGoingOutBannerAnimationFinished);
  messageBus->Subscribe(*this, &Chart::OnConfirmRoundResult);
  messageBus->Subscribe(*this, &Chart::OnRevokeBoard);
  messageBus->Subscribe(*this, &Chart::OnLocalPlayerTimedOut);
  messageBus->Subscribe(*this, &Chart::OnShowRoundResult);
  tableLeaving->Left.Subscribe(*this, [this] { messageBus->PublishOnMainThread(Messages::HideLayoffSequence{}); });
}

void RommeGameplayStateChart::UnsubscribeFromGameplayMessages() {
  messageBus->UnsubscribeAll(*this);
}

std::string RommeGameplayStateChart::GetPilesHashCode() const {
  const auto& beforeDrag = rommeClientModel->PileSnapshotHashCodeBeforeDrag;
  return beforeDrag ? *beforeDrag : pilesManager->GetCustomHashCode();
}

void RommeGameplayStateChart::SendClientMessageAndResetAllowedCardActions(const char* key,
                                                                          RommeClientMessageHelper::Value value) {
  cardHints->ResetAllowedCardActions();
  messageHandler->SendClientMessage(key, std::move(value), rommeClientModel->LastAppliedStep.Index);
}

void RommeGameplayStateChart::OnDrawCard(const Messages::UserInteractionDrawCardTriggered& message) {
  SanityCheckUserInteraction();
  const RommeCardView* card = rommeClientModel->GetLegalInteractableCardFromPile(*message.SourcePileView);
  const auto action = card ? rommeClientModel->GetDrawCardAction(card->GetId()) : std::nullopt;
  if (!action) return;
  std::string pilesHashCode = GetPilesHashCode();
  rommeClientModel->DrawnCardIsAlreadyBeingDragged = message.DrawnCardIsAlreadyBeingDragged;
  if (!message.DrawnCardIsAlreadyBeingDragged)
    messageBus->Publish(Messages::MoveCard{{}, *action->Card, {RommePileType::PlayerHand, 0}});
  audioService->PlaySfx(rommeAudioCatalog->DrawCard);
  SendClientMessageAndResetAllowedCardActions(ClientMessageKey::DrawCard,
                                              RommeClientMessageHelper::DrawCard(std::move(pilesHashCode), *action));
}

void RommeGameplayStateChart::OnDiscardCard(const Messages::UserInteractionDiscardTriggered& message) {
  SanityCheckUserInteraction();
  if (!IsAllowedToDiscard(*message.CardView)) return;
  const RommePileView* hand = pilesManager->GetPileView(RommePileType::PlayerHand);
  const auto melds = RommeSharedCoreGameUtils::GetHandMelds(hand ? hand->GetCards() : RommeCards{});
  const RommeCardVo card = message.CardView->GetCard();
  const RommePileVo target{message.Target->GetType(), message.Target->PileIndex};
  SendClientMessageAndResetAllowedCardActions(
      ClientMessageKey::DiscardCard,
      RommeClientMessageHelper::DiscardCard(GetPilesHashCode(), card, target, static_cast<int>(melds.size())));
  messageBus->Publish(Messages::MoveCard{{}, card, target});
  audioService->PlaySfx(rommeAudioCatalog->PlaceCard);
  rommeClientModel->SetClientState(ClientState::Idle);
}

bool RommeGameplayStateChart::IsAllowedToDiscard(const RommeCardView& cardView) {
  if (pilesManager->IsLastCardOnLocalPlayerHand(cardView)) return true;
  const auto& drawn = rommeClientModel->DrawnCardFromDiscard;
  if (drawn && drawn->Id == cardView.GetId()) {
    Refuse("CoreGame.InvalidDiscardingNotification");
    return false;
  }
  const std::vector<int>& jokers = rommeClientModel->ReplacedJokerIds();
  if (jokers.empty() || jokers == std::vector{cardView.GetId()}) return true;
  Refuse("CoreGame.Blimp.JokerRule");
  ShowReplacedJokers();
  return false;
}

void RommeGameplayStateChart::Refuse(const char* reasonKey) {
  messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText(reasonKey)});
  messageBus->Publish(Messages::AbortCardInteraction{});
}

void RommeGameplayStateChart::ShowReplacedJokers() {
  for (const int joker : rommeClientModel->ReplacedJokerIds())
    cardViewFactory->GetCardView(joker).ShowErrorHighlight(true, true);
}

void RommeGameplayStateChart::OnCreateMeld(const Messages::CreateMeld& message) {
  if (!rommeClientModel->IsBoardInteractable()) return;
  SanityCheckUserInteraction();
  SendClientMessageAndResetAllowedCardActions(
      ClientMessageKey::CreateMeld,
      RommeClientMessageHelper::CreateMeld(GetPilesHashCode(), message.MeldIndex, message.Cards));
  messageBus->Publish(Messages::MeldCreated{{}, message.MeldIndex, message.Cards, true});
  audioService->PlaySfx(rommeAudioCatalog->CreateMeld);
  cardHints->ShowLastCardHighlight();
}

void RommeGameplayStateChart::OnExtendMeld(const Messages::ExtendMeld& message) {
  SanityCheckUserInteraction();
  if (!IsAllowedToExtend()) return;
  SendClientMessageAndResetAllowedCardActions(
      ClientMessageKey::ExtendMeld, RommeClientMessageHelper::ExtendMeld(GetPilesHashCode(), message.ExtendMeldAction));
  messageBus->Publish(Messages::MeldExtended{{}, message.ExtendMeldAction, 0});
  audioService->PlaySfx(rommeAudioCatalog->PlaceCard);
  cardHints->ShowLastCardHighlight();
}

bool RommeGameplayStateChart::IsAllowedToExtend() {
  if (rommeClientModel->IsActivePlayerAllowedToExtendMeld()) return true;
  Refuse("CoreGame.CannotExtendMeld");
  return false;
}

void RommeGameplayStateChart::OnRevokeBoard(const Messages::RevokeBoard&) {
  SanityCheckUserInteraction();
  SendClientMessageAndResetAllowedCardActions(ClientMessageKey::RevokeBoard,
                                              std::make_shared<RevokeBoardMessageValue>());
}

void RommeGameplayStateChart::OnLocalPlayerTimedOut(const CoreGameMessages::LocalPlayerTimedOut&) {
  rommeClientModel->ActivePlayerIndex = -1;
  cardHints->ResetAllowedCardActions();
  rommeClientModel->SetClientState(ClientState::Idle);
  audioService->PlaySfx(audioCatalog->TimeOut);
  messageBus->Publish(CoreGameMessages::ActivePlayerChanged{});
  messageBus->Publish(Messages::AbortCardInteraction{});
}

void RommeGameplayStateChart::OnResetRound(const Messages::ResetRound& message) {
  // A card under the finger must not come back to a table that is cleared.
  messageBus->Publish(Messages::AbortCardInteraction{});
  pilesManager->CollectAllCards(message.TargetPile);
  rommeClientModel->ResetRound();
  cardViewFactory->Reset();
  awaitsConfirmation = false;
  for (const auto* popup : {&rommeUiCatalog->RoundResultPopup, &rommeUiCatalog->SingleRoundResultPopup})
    uiSystem->Close(*popup, UiCanvasList::Popups);
  messageBus->Publish(Messages::ResetPiles{});
}

void RommeGameplayStateChart::OnGoingOutBannerAnimationFinished(const Messages::GoingOutBannerAnimationFinished&) {
  const RommeRoundResult* result = rommeClientModel->FindCurrentRoundResult();
  messageBus->Publish(Messages::ShowLayoffSequence{{}, result ? *result : RommeRoundResult{}});
}

void RommeGameplayStateChart::OnShowRoundResult(const Messages::ShowRoundResult& message) {
  if (tableLeaving->HasLeft()) return;
  match::RoundResultPopupUiData data = GetScores();
  if (!message.IsIntermediateResult) {
    messageBus->Publish(Messages::ResetRound{{}, RommePileType::Temp});
    awaitsConfirmation = true;
    data.PressedContinueAction = [this, isGameOver = rommeClientModel->IsGameOver] {
      messageBus->Publish(Messages::ConfirmRoundResultMessage{{}, isGameOver});
    };
  }
  const bool hasList = data.NumberOfRounds > 1;
  uiSystem->Open(hasList ? rommeUiCatalog->RoundResultPopup : rommeUiCatalog->SingleRoundResultPopup,
                 UiCanvasList::Popups, std::move(data));
}

match::RoundResultPopupUiData RommeGameplayStateChart::GetScores() const {
  match::RoundResultPopupUiData data;
  data.MatchModel = matchModel->shared_from_this();
  data.LocalPlayerIndex = rommeClientModel->LocalPlayerIndex;
  data.NumberOfRounds = rommeClientModel->NumberOfRounds;
  data.RoundIndex = rommeClientModel->CurrentRoundIndex;
  data.IsGameOver = rommeClientModel->IsGameOver;
  data.HasMedals = true;
  data.WinnerDelay = MedalDelay;
  // Before the first result all scores are 0.
  data.GamePlaces = data.GameScores = std::vector<int>(static_cast<std::size_t>(rommeClientModel->NumberOfPlayers));
  for (const RommeRoundResult& round : rommeClientModel->RoundResults) {
    if (round.RoundWinnerPlayerIndex < 0) break;
    data.Rounds.push_back({round.RoundPlacement, round.RoundScores, round.IsHandRummy});
    data.GamePlaces = round.FinalPlacement;
    data.GameScores = round.FinalScores;
  }
  return data;
}

void RommeGameplayStateChart::OnConfirmRoundResult(const Messages::ConfirmRoundResultMessage& message) {
  if (!std::exchange(awaitsConfirmation, false)) return;
  if (message.IsGameOver) {
    GameOverEvent().Trigger();
  } else {
    SendClientMessageAndResetAllowedCardActions(ClientMessageKey::ConfirmRoundResult,
                                                std::make_shared<ConfirmRoundResultMessageValue>());
  }
}

}  // namespace romme
