#include "games/skat/logic/announcing_commands.h"

#include <algorithm>

namespace skat {

using rules::SimPlayer;
using GameType = SimSkatAnnounceGameTypeAction;
using HandGame = SimSkatAnnounceHandGameAction;

void SkatAnnouncingCommands::Execute(const RamschStartStartedMessageValue& start, bool) {
  Local().AnnouncedGameType = GameType::Ramsch;
  Local().RamschAllPassedInBiddingPhase = start.AllPassedInBiddingPhase;
}

// --- Bidding

void SkatAnnouncingCommands::Execute(const BiddingStartedMessageValue& start, bool isInstant) {
  Local().BiddingInfo = start.BiddingInfo.value();
  messageBus->Publish(Messages::BiddingStarted{.BiddingInfo = Local().BiddingInfo,
                                               .RoundIndex = Local().CurrentRoundIndex,
                                               .NextPlayer = SimPlayer::FromInt(start.PlayerIndex),
                                               .MoveInstant = isInstant});
}

void SkatAnnouncingCommands::Execute(const BiddingActionMessageValue& bid, bool isInstant) {
  Local().BiddingInfo = bid.BiddingInfo.value();
  messageBus->Publish(Messages::PlayerBiddingAction{
      .Player = SimPlayer::FromInt(bid.PlayerIndex),
      .Bidding = bid.BiddingAction,
      .BiddingValue = Local().BiddingInfo.BiddingValues.at(static_cast<std::size_t>(bid.PlayerIndex)),
      .MoveInstant = isInstant});
  TryPlayAutoMoveSound(isInstant);
}

// --- The skat

void SkatAnnouncingCommands::MoveSkat(Location target, bool isInstant) {
  for (const SimSkatPlayAction card : {Local().TakeSkatInfo.SkatCard1, Local().TakeSkatInfo.SkatCard2})
    cardMoves->Move(Location::Skat, target, static_cast<int>(card), isInstant);
}

void SkatAnnouncingCommands::Execute(const AnnouncingGrandHandActionMessageValue& decision, bool isInstant) {
  SkatLocalModel& local = Local();
  local.CurrentRound().SoloPlayerIndex = decision.SoloPlayerIndex;
  local.TakeSkatInfo = decision.TakeSkatInfo;
  if (decision.AnnounceGrandHandAction == SimSkatAnnounceGrandHandAction::GrandHand) {
    local.AnnouncedGameType = GameType::Grand;
    local.AnnouncedHandGame.at(static_cast<std::size_t>(decision.SoloPlayerIndex)) = HandGame::HandGame;
    MoveSkat(SkatOf(decision.PlayerIndex), isInstant);
  }
  messageBus->Publish(Messages::GrandHandGameAnnounced{.Player = SimPlayer::FromInt(decision.PlayerIndex),
                                                       .AnnounceGrandHandGame = decision.AnnounceGrandHandAction,
                                                       .MoveInstant = isInstant});
  TryPlayAutoMoveSound(isInstant);
}

void SkatAnnouncingCommands::Execute(const AnnouncingHandGameStartedMessageValue&, bool) {
  CloseLocalPlayerSpeechBubble();
  CloseAllSpeechBubbles(std::chrono::seconds{2});
}

void SkatAnnouncingCommands::Execute(const AnnouncingHandGameActionMessageValue& decision, bool isInstant) {
  SkatLocalModel& local = Local();
  const int player = decision.PlayerIndex;
  local.AnnouncedHandGame = decision.AnnouncedHandGame;
  local.TakeSkatInfo = decision.TakeSkatInfo;
  local.CardsOnHand = decision.CardsOnHand;
  local.SkatPreviewCards.clear();

  const HandGame announced = local.AnnouncedHandGame.at(static_cast<std::size_t>(player));
  const SkatCoreGameTakeSkatInfo& skat = local.TakeSkatInfo;
  if (announced == HandGame::TakeSkat) {
    const bool isShown = IsLocalPlayer(player) || skat.TargetLocation == Location::PushSkat;
    if (isShown) local.SkatPreviewCards = {static_cast<int>(skat.SkatCard1), static_cast<int>(skat.SkatCard2)};
    MoveSkat(isShown ? Location::PushSkat : skat.TargetLocation, isInstant);
  } else if (local.AnnouncedGameType != GameType::Ramsch || HandOf(player) == Location::Rearhand) {
    // In Ramsch all but the last player pass the skat on.
    MoveSkat(SkatOf(player), isInstant);
  }
  messageBus->Publish(Messages::HandGameAnnounced{.SkatLocalModel = model->Local,
                                                  .Player = SimPlayer::FromInt(player),
                                                  .AnnounceHandGame = announced,
                                                  .MoveInstant = isInstant});
}

void SkatAnnouncingCommands::ReturnPreviewCards(Location hand, bool isInstant) {
  for (const int card : std::exchange(Local().SkatPreviewCards, {}))
    cardMoves->Move(Location::PushSkat, hand, card, isInstant);
}

bool SkatAnnouncingCommands::TakePreviewCard(int card) {
  auto& preview = Local().SkatPreviewCards;
  const auto found = std::find(preview.begin(), preview.end(), card);
  if (found == preview.end()) return false;
  preview.erase(found);
  return true;
}

void SkatAnnouncingCommands::Execute(const AnnouncingDiscardSkatActionMessageValue& discard, bool isInstant) {
  const Location hand = HandOf(discard.PlayerIndex);
  const int card = static_cast<int>(discard.Card);
  if (isInstant) {
    ReturnPreviewCards(hand, true);
    return cardMoves->Move(hand, SkatOf(discard.PlayerIndex), card, true);
  }
  if (!model->LastAppliedStep.WasRequestedByHuman) ReturnPreviewCards(hand, false);
  const Location source = TakePreviewCard(card) ? Location::PushSkat : hand;
  // In Ramsch the next player may take the cards.
  const bool isPassedOn = Local().AnnouncedGameType == GameType::Ramsch && hand != Location::Rearhand;
  cardMoves->Move(source, isPassedOn ? Location::Skat : SkatOf(discard.PlayerIndex), card, false);
  TryPlayAutoMoveSound(false);
}

// --- The game

void SkatAnnouncingCommands::Execute(const AnnouncingGameTypeActionMessageValue& game, bool isInstant) {
  Local().AnnouncedGameType = game.AnnouncedGameType;
  messageBus->Publish(Messages::GameTypeAnnounced{.Player = SimPlayer::FromInt(game.PlayerIndex),
                                                  .AnnounceGameType = game.AnnouncedGameType});
  TryPlayAutoMoveSound(isInstant);
}

void SkatAnnouncingCommands::Execute(const AnnouncingMultiplierActionMessageValue& multiplier, bool isInstant) {
  SkatLocalModel& local = Local();
  local.AnnouncedMultiplier = multiplier.AnnouncedMultiplier;
  local.CurrentRound().SoloPlayerIndex = multiplier.SoloPlayerIndex;
  messageBus->Publish(Messages::MultiplierAnnounced{
      .Player = SimPlayer::FromInt(multiplier.PlayerIndex),
      .AnnounceMultiplier = multiplier.AnnouncedMultiplier,
      .AnnounceGameType = local.AnnouncedGameType,
      .AnnounceHandGameAction = local.AnnouncedHandGame.at(static_cast<std::size_t>(multiplier.PlayerIndex)),
      .MoveInstant = isInstant});
  if (multiplier.AnnouncedMultiplier == SimSkatAnnounceMultiplierAction::Ouvert)
    OpenCards(multiplier.SoloPlayerIndex, multiplier.SoloPlayerCards, isInstant);
  TryPlayAutoMoveSound(isInstant);
}

void SkatAnnouncingCommands::Execute(const AnnouncingContraStartedMessage& start, bool isInstant) {
  messageBus->Publish(Messages::PlayersDecidingContraRe{
      .PlayerIndices = start.RequestPlayerIndices.value_or(std::vector<int>{}), .MoveInstant = isInstant});
}

void SkatAnnouncingCommands::Execute(const AnnouncingContraActionMessageValue& answer, bool isInstant) {
  messageBus->Publish(Messages::PlayerContraReAction{
      .Player = SimPlayer::FromInt(answer.PlayerIndex), .Action = answer.ContraAction, .MoveInstant = isInstant});
  TryPlayAutoMoveSound(isInstant);
}

void SkatAnnouncingCommands::Execute(const AnnouncingReStartedMessageValue& start, bool isInstant) {
  messageBus->Publish(
      Messages::PlayersDecidingContraRe{.PlayerIndices = {start.RequestPlayerIndex}, .MoveInstant = isInstant});
}

void SkatAnnouncingCommands::Execute(const AnnouncingReActionMessageValue& answer, bool isInstant) {
  Local().AnnouncedContraReAction = answer.ReAction;
  messageBus->Publish(Messages::PlayerContraReAction{
      .Player = SimPlayer::FromInt(answer.PlayerIndex), .Action = answer.ReAction, .MoveInstant = isInstant});
  TryPlayAutoMoveSound(isInstant);
}

void SkatAnnouncingCommands::Execute(const RevealSoloPlayerCardsMessageValue& solo, bool isInstant) {
  if (Local().AnnouncedMultiplier != SimSkatAnnounceMultiplierAction::Ouvert) return;
  OpenCards(solo.SoloPlayerIndex, solo.SoloPlayerCards, isInstant);
  messageBus->Publish(Messages::VisualizationSortRemotePlayerCards{.AnnounceGameType = Local().AnnouncedGameType,
                                                                   .PlayerIndex = solo.SoloPlayerIndex});
}

}  // namespace skat
