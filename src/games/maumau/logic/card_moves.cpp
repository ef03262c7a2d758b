#include "games/maumau/logic/card_moves.h"

#include "rules/maumau/helper.h"

namespace maumau {
namespace {

double Now() {
  return base::MainLoop::Current().GetClock().UnscaledTime();
}

}  // namespace

void MauMauCardMoves::Move(Location source, Location target, int cardId, bool moveInstant, bool playSound) {
  messageBus->Publish(MauMauCoreGameMessages::VisualizationMoveCard{
      .Source = source, .Target = target, .CardId = cardId, .MoveInstant = moveInstant, .PlaySound = playSound});
}

void MauMauCardMoves::Later(double seconds, Happening happening) {
  upcoming.emplace(Now() + seconds, std::move(happening));
  if (showing.IsDone()) showing = ShowUpcoming();
}

base::Routine MauMauCardMoves::ShowUpcoming() {
  while (!upcoming.empty()) {
    co_await base::NextFrame();
    while (!upcoming.empty() && upcoming.begin()->first <= Now()) {
      const auto next = upcoming.extract(upcoming.begin());
      next.mapped()(false);
    }
  }
}

void MauMauCardMoves::CatchUp() {
  for (const auto& [time, happening] : std::exchange(upcoming, {})) happening(true);
}

void MauMauCardMoves::PlayAhead(int seat, int cardId) {
  Move(SimMauMauHelper::PlayerIndexToLocation(seat), Location::Discard, cardId, false);
  playedAhead = {seat, cardId};
}

void MauMauCardMoves::Play(int seat, int cardId, bool moveInstant) {
  if (playedAhead != PlayedCard{seat, cardId}) ReturnRefusedCard();
  playedAhead.reset();
  Move(SimMauMauHelper::PlayerIndexToLocation(seat), Location::Discard, cardId, moveInstant);
}

void MauMauCardMoves::ReturnRefusedCard() {
  const auto refused = std::exchange(playedAhead, {});
  if (refused) Move(Location::Discard, SimMauMauHelper::PlayerIndexToLocation(refused->Seat), refused->CardId, false);
}

}  // namespace maumau
