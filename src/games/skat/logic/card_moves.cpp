#include "games/skat/logic/card_moves.h"

#include <algorithm>

namespace skat {
namespace {

// Three cards for everybody, two for the skat, four for everybody, then three again.
struct Packet {
  std::size_t Cards;
  double Seconds;
  interfaces::AudioClipDefinition SkatAudioCatalog::* Sound;
};
constexpr Packet Packets[] = {{3, 1.0, &SkatAudioCatalog::CardThrowOut}, {3, 1.2, &SkatAudioCatalog::CardThrowOut},
                              {3, 1.4, &SkatAudioCatalog::CardToTrick},  {2, 1.8, &SkatAudioCatalog::CardToTrick},
                              {4, 2.2, &SkatAudioCatalog::CardThrowOut}, {4, 2.4, &SkatAudioCatalog::CardThrowOut},
                              {4, 2.6, &SkatAudioCatalog::CardToTrick},  {3, 3.0, &SkatAudioCatalog::CardThrowOut},
                              {3, 3.2, &SkatAudioCatalog::CardThrowOut}, {3, 3.4, &SkatAudioCatalog::CardToTrick}};

}  // namespace

void SkatCardMoves::Move(Location source, Location target, int cardId, bool moveInstant) {
  FinishDeal();
  messageBus->Publish(SkatCoreGameMessages::VisualizationMoveCard{
      .Source = source, .Target = target, .CardId = cardId, .MoveInstant = moveInstant, .PlaySound = true});
}

void SkatCardMoves::Deal(const DealActionMessageValue& deal, bool moveInstant) {
  Reset();
  for (std::size_t index = 0; index < deal.Cards.size(); ++index)
    undealt.push_back({static_cast<int>(deal.Cards[index]), deal.CardLocations.at(index)});
  if (moveInstant) return DealCards(undealt.size(), true);
  dealing = DealInPackets();
}

void SkatCardMoves::FinishDeal() {
  dealing.Stop();
  DealCards(undealt.size(), true);
}

void SkatCardMoves::PlayAhead(Location hand, int cardId) {
  Move(hand, Location::Trick, cardId, false);
  playedAhead = {cardId, hand};
}

void SkatCardMoves::Play(Location hand, int cardId, bool moveInstant) {
  if (playedAhead != PlayedCard{cardId, hand}) ReturnRefusedCard();
  playedAhead.reset();
  Move(hand, Location::Trick, cardId, moveInstant);
}

void SkatCardMoves::ReturnRefusedCard() {
  if (const auto refused = std::exchange(playedAhead, {})) Move(Location::Trick, refused->Hand, refused->CardId, false);
}

void SkatCardMoves::Reset() {
  dealing.Stop();
  undealt.clear();
  playedAhead.reset();
}

base::Routine SkatCardMoves::DealInPackets() {
  const base::Clock& clock = base::MainLoop::Current().GetClock();
  const double start = clock.UnscaledTime();
  for (const Packet& packet : Packets) {
    co_await base::RealSeconds(start + packet.Seconds - clock.UnscaledTime());
    audioService->PlaySfx((*skatAudioCatalog).*packet.Sound);
    DealCards(packet.Cards, false);
  }
}

void SkatCardMoves::DealCards(std::size_t count, bool moveInstant) {
  for (count = std::min(count, undealt.size()); count > 0; --count) {
    const DealtCard card = undealt.front();
    undealt.pop_front();
    messageBus->Publish(SkatCoreGameMessages::VisualizationMoveCard{.Source = Location::Deck,
                                                                    .Target = card.Target,
                                                                    .CardId = card.CardId,
                                                                    .MoveInstant = moveInstant,
                                                                    .PlaySound = moveInstant});
  }
}

}  // namespace skat
