#include "games/romme/logic/move_commands.h"

namespace romme {
namespace {

constexpr const char* TableHasChanged = "CoreGame.PileSnapshotAppliedNotification";
constexpr const char* JokersWentBack = "CoreGame.UnusedJokersNotification";

// Where the player goes on after a refused move.
std::optional<ClientState> GetStateBefore(const std::string& refusedKey) {
  if (refusedKey == ClientMessageKey::DrawCard) return ClientState::Draw;
  for (const char* key : {ClientMessageKey::RevokeBoard, ClientMessageKey::CreateMeld, ClientMessageKey::ExtendMeld,
                          ClientMessageKey::DiscardCard}) {
    if (refusedKey == key) return ClientState::Meld;
  }
  return std::nullopt;
}

}  // namespace

void RommeMoveCommands::Execute(const CardDrawnMessageValue& draw) {
  if (!IsSeat(draw.ActivePlayerIndex)) return;
  const bool isLocal = IsLocalPlayer(draw.ActivePlayerIndex);
  PreExecuteCleanup(draw.ActivePlayerIndex, draw.ReplacedJokerIds);
  clientModel->SetAllowedMoveCardActions(draw.AllowedMoveCardActions);
  clientModel->SetActivePlayerAllowedToExtendMeld(draw.IsMeldExtensionAllowed);
  if (isLocal && (clientModel->IsRejoining() || !draw.IsAutoMove)) clientModel->SetClientState(ClientState::Meld);
  clientModel->DrawnCardFromDiscard = draw.DrawnCardFromDiscard;
  if (draw.DrawCardAction.Card) TakeDrawnCard(draw);
  pileSnapshots->HandlePileSnapshots(draw.PileSnapshots, isLocal, TableHasChanged);
  RefreshLastCardHighlight();
}

void RommeMoveCommands::TakeDrawnCard(const CardDrawnMessageValue& draw) {
  const RommeCardVo& card = *draw.DrawCardAction.Card;
  messageBus->Publish(Messages::SetCardValues{{}, card});
  if (clientModel->IsRejoining()) return MoveToHand(draw.DrawCardAction);
  if (draw.IsAutoMove || !IsLocalPlayer(draw.ActivePlayerIndex)) {
    MoveToHand(draw.DrawCardAction);
    return PlaySfx(audioCatalog->DrawCard);
  }
  if (!std::exchange(clientModel->DrawnCardIsAlreadyBeingDragged, false)) return MoveToHand(draw.DrawCardAction);
  if (RommePileView* discardPile = pilesManager->GetPileView(RommePileType::Discard))
    discardPile->IsInteractableTarget = clientModel->IsDiscardingCardAllowed(card.Id);
}

void RommeMoveCommands::MoveToHand(const DrawCardAction& action) {
  if (!action.Target || !IsSeat(action.Target->Index)) return;
  const int hand = clientModel->ConvertToLocalPlayerBasedIndex(action.Target->Index);
  messageBus->Publish(Messages::MoveCard{{}, *action.Card, {RommePileType::PlayerHand, hand}});
}

void RommeMoveCommands::Execute(const CardDiscardedMessageValue& discard) {
  if (!IsSeat(discard.ActivePlayerIndex)) return;
  const bool isLocal = IsLocalPlayer(discard.ActivePlayerIndex);
  const bool heldJokers = !clientModel->ReplacedJokerIds().empty();
  PreExecuteCleanup(discard.ActivePlayerIndex, discard.ReplacedJokerIds);
  // Needed after a lost connection, too: he may still be holding the very card that was discarded for him.
  if (isLocal) messageBus->Publish(Messages::AbortCardInteraction{});
  if (!isLocal || discard.IsAutoMove) PlaySfx(audioCatalog->PlaceCard);
  // Not in a live match, where the last card keeps glowing on its way to the pile.
  if (clientModel->IsRejoining()) cardHints->ResetLastCardHighlight();
  messageBus->Publish(Messages::CompressCompletedMelds{});
  if (const auto& [card, target, position, joker] = discard.DiscardCardAction; card && target) {
    messageBus->Publish(Messages::CardDiscarded{{}, card->Id});
    messageBus->Publish(Messages::SetCardValues{{}, *card});
    messageBus->Publish(Messages::MoveCard{{}, *card, *target});
  }
  clientModel->DrawnCardFromDiscard.reset();
  clientModel->SetClientState(ClientState::Idle);
  pileSnapshots->HandlePileSnapshots(discard.PileSnapshots, isLocal, heldJokers ? JokersWentBack : TableHasChanged);
  cardHints->ResetLastCardHighlight();
  messageBus->Publish(match::CoreGameMessages::ActivePlayerChanged{});
}

template <class Message>
void RommeMoveCommands::ExecuteMeldChange(const Message& message, const interfaces::AudioClipDefinition& sound,
                                          const std::function<void()>& show) {
  const bool isLocal = IsLocalPlayer(message.ActivePlayerIndex);
  const bool isOwnMove = isLocal && !message.IsAutoMove;
  const bool isRejoining = clientModel->IsRejoining();
  if (isLocal || isRejoining) clientModel->SetAllowedMoveCardActions(message.AllowedMoveCardActions);
  // The service may lay down the very card that is under his finger.
  if (isLocal && message.IsAutoMove) messageBus->Publish(Messages::AbortCardInteraction{});
  if (!isOwnMove || isRejoining) show();
  if (!isOwnMove) PlaySfx(sound);
  messageBus->Publish(Messages::MeldsUpdated{{}, isOwnMove});
  pileSnapshots->HandlePileSnapshots(message.PileSnapshots, isLocal, TableHasChanged);
  if (message.PileSnapshots) cardHints->ResetLastCardHighlight();
  cardHints->ShowLastCardHighlight();
}

void RommeMoveCommands::Execute(const MeldCreatedMessageValue& meld) {
  if (!IsSeat(meld.ActivePlayerIndex)) return;
  PreExecuteCleanup(meld.ActivePlayerIndex, meld.ReplacedJokerIds);
  clientModel->SetActivePlayerAllowedToExtendMeld(meld.IsMeldExtensionAllowed);
  ExecuteMeldChange(meld, audioCatalog->CreateMeld, [&] {
    messageBus->Publish(Messages::MeldCreated{
        {}, meld.CreateMeldAction.MeldIndex, meld.CreateMeldAction.Cards, IsLocalPlayer(meld.ActivePlayerIndex)});
  });
}

void RommeMoveCommands::Execute(const MeldExtendedMessageValue& extension) {
  if (!IsSeat(extension.ActivePlayerIndex)) return;
  PreExecuteCleanup(extension.ActivePlayerIndex, extension.ReplacedJokerIds);
  ExecuteMeldChange(extension, audioCatalog->PlaceCard, [&] {
    messageBus->Publish(Messages::MeldExtended{
        {}, extension.ExtendMeldAction, clientModel->ConvertToLocalPlayerBasedIndex(extension.ActivePlayerIndex)});
  });
}

void RommeMoveCommands::Execute(const BoardRevokedMessageValue& revocation) {
  if (!IsSeat(revocation.ActivePlayerIndex)) return;
  const bool isLocal = IsLocalPlayer(revocation.ActivePlayerIndex);
  PreExecuteCleanup(revocation.ActivePlayerIndex, revocation.ReplacedJokerIds);
  clientModel->SetActivePlayerAllowedToExtendMeld(revocation.IsMeldExtensionAllowed);
  if (isLocal) clientModel->SetAllowedMoveCardActions(revocation.AllowedMoveCardActions);
  pileSnapshots->HandlePileSnapshots(revocation.PileSnapshots, isLocal);
  PlaySfx(audioCatalog->RevokeBoard);
  RefreshLastCardHighlight();
}

void RommeMoveCommands::Execute(const InvalidRequestMessageValue& refusal) {
  const bool isLocal = IsLocalPlayer(refusal.ActivePlayerIndex);
  PreExecuteCleanup(refusal.ActivePlayerIndex, refusal.ReplacedJokerIds);
  clientModel->SetActivePlayerAllowedToExtendMeld(refusal.IsMeldExtensionAllowed);
  if (isLocal) {
    clientModel->CurrentDrawCardActions = refusal.DrawCardActions;
    clientModel->SetAllowedMoveCardActions(refusal.AllowedMoveCardActions);
  }
  pileSnapshots->HandlePileSnapshots(refusal.PileSnapshots, isLocal, TableHasChanged);
  RefreshLastCardHighlight();
  const auto state = isLocal ? GetStateBefore(refusal.InvalidMessageKey) : std::nullopt;
  if (state) clientModel->SetClientState(*state);
  cardHints->SetValidInteractionSources(refusal.DrawCardActions);
  messageBus->Publish(Messages::MeldsUpdated{{}, isLocal && refusal.HadBoardInteractionThisTurn});
  PlaySfx(audioCatalog->RevokeBoard);
}

void RommeMoveCommands::RefreshLastCardHighlight() {
  cardHints->ResetLastCardHighlight();
  cardHints->ShowLastCardHighlight();
}

}  // namespace romme
