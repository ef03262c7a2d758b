#include "games/tarot/logic/play_commands.h"

#include "match/gameplay/match_messages.h"

namespace tarot {

void TarotPlayCommands::Execute(const DogTurnStartedMessageValue& turn) {
  StartTurn(turn);
  WatchedRound& round = clientModel->Round;
  round.TakeDog();
  const int hand = clientModel->ConvertToLocalPlayerBasedIndex(round.Taker());
  messageBus->Publish(
      Messages::TakeDog{{}, turn.DogCards, {TarotPileType::PlayerHand, hand}, clientModel->IsRejoining()});
  TellStanding();
}

void TarotPlayCommands::Execute(const DogTurnCardsDiscardedMessageValue& dog) {
  clientModel->Round.LayAside(dog.DogCards);
  GatherWonCards();
}

void TarotPlayCommands::Execute(const TrickTurnStartedMessageValue& turn) {
  StartTurn(turn);
  // A player who rejoins now would still see bids that are long over.
  if (clientModel->IsRejoining()) messageBus->Publish(match::RommeCoreGameBusMessages::RequestedSpeechBubbleClosing{});
  clientModel->Round.CloseDog();
  GatherWonCards();
  TellStanding();
}

void TarotPlayCommands::Execute(const TrickTurnCardPlayedMessageValue& move) {
  clientModel->Round.Play(move.PlayerIndex, move.TrickCard);
  Move({move.TrickCard}, {TarotPileType::Trick});
  // The card can reveal who plays with the taker.
  GatherWonCards();
  TellStanding();
}

void TarotPlayCommands::Execute(const TrickTurnFinishedMessageValue& trick) {
  WatchedRound& round = clientModel->Round;
  round.EndTrick(trick.WinnerPlayerIndex, trick.TrickScore);
  const bool isOwn = round.IsAttacker(trick.WinnerPlayerIndex) == round.IsAttacker(clientModel->LocalPlayerIndex);
  if (isOwn && !clientModel->IsRejoining()) audioService->PlaySfx(tarotAudioCatalog->TrickWon);
  GatherWonCards();
  TellStanding();
}

void TarotPlayCommands::Execute(const RoundResultMessageValue& result) {
  EndTurn();
  messageBus->Publish(match::CoreGameMessages::RoundEnded{});
  Tell(report->ResultOf(result));
}

void TarotPlayCommands::GatherWonCards() {
  const WatchedRound& round = clientModel->Round;
  const bool isAttacker = round.IsAttacker(clientModel->LocalPlayerIndex);
  Move(round.CardsOf(isAttacker), {TarotPileType::PlayerTrick, 0});
  Move(round.CardsOf(!isAttacker), {TarotPileType::PlayerTrick, 1});
}

void TarotPlayCommands::Move(TarotCards cards, const TarotPileVo& target) {
  messageBus->Publish(Messages::MoveCards{{}, std::move(cards), target, clientModel->IsRejoining()});
}

void TarotPlayCommands::Tell(std::string text) {
  messageBus->Publish(Messages::TablePlaysByItself{{}, std::move(text)});
}

}  // namespace tarot
