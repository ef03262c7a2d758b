#include "games/skat/table/skat_card_location_container.h"

#include "base/collections.h"
#include "base/record.h"
#include "games/skat/table/skat_piles.h"
#include "match/gameplay/match_messages.h"
#include "rules/skat/helper.h"

namespace skat {

using match::CardLocation;
using match::CardView;
using Messages = SkatCoreGameMessages;

void SkatCardLocationContainer::Init() {
  messageBus->Subscribe<Messages::RoundStarted>(*this,
                                                [this](const auto& message) { ResetTable(*message.SkatLocalModel); });
  messageBus->Subscribe<Messages::RoundEarlyExit>(*this,
                                                  [this](const auto& message) { ClearRound(message.MoveInstant); });
  messageBus->Subscribe(*this, &SkatCardLocationContainer::Move);
  messageBus->Subscribe(*this, &SkatCardLocationContainer::OpenCards);
  messageBus->Subscribe<Messages::VisualizationMoveAllCards>(*this, [this](const auto& message) {
    MoveAllCards(message.Source, message.Target, message.MoveInstant, message.PlaySound);
  });
  messageBus->Subscribe<Messages::SetClearTrickLocation>(*this, [this](const auto& message) {
    auto& trick = dynamic_cast<SkatTrickLocation&>(GetCardLocation(Location::Trick));
    trick.SetClearTargetLocation(message.Target, message.LocalPlayerWonTrick, message.MoveInstant);
  });
  messageBus->Subscribe<Messages::SetCardLocationVisible>(*this, [this](const auto& message) {
    for (CardLocation* location : GetLocations()) {
      if (base::Contains(message.LocationOwners, location->Owner)) location->SetVisible(message.Value, false);
    }
  });
  messageBus->Subscribe<Messages::SetAllCardLocationVisible>(*this, [this](const auto& message) {
    for (CardLocation* location : GetLocations()) location->SetVisible(message.Value, false);
  });
  messageBus->Subscribe<match::MatchmakingMessages::MatchOver>(*this, [this](const auto&) { Reset(); });
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(*this, [this](const auto&) { RefreshDeckAsset(); });
}

void SkatCardLocationContainer::Reset() {
  std::exchange(gathering, {}).Stop();
  RemoveAllCards();
}

std::optional<int> SkatCardLocationContainer::NumberOf(const std::string& locationName) const {
  const auto location = base::ValueOf<Location>(locationName);
  return location ? std::optional{static_cast<int>(*location)} : std::nullopt;
}

std::string SkatCardLocationContainer::NameOf(int location) const {
  return "SimSkatCardLocation " + SimSkatHelper::LocationToString(static_cast<Location>(location));
}

CardLocation& SkatCardLocationContainer::GetCardLocation(Location location) {
  return CardLocationContainer::GetCardLocation(static_cast<int>(location));
}

void SkatCardLocationContainer::MoveAllCards(Location source, Location target, bool instant, bool playSound) {
  CardLocationContainer::MoveAllCards(static_cast<int>(source), static_cast<int>(target), instant, playSound);
}

void SkatCardLocationContainer::ResetTable(const SkatLocalModel& model) {
  Reset();
  RefreshDeckAsset();
  CardLocation& deck = GetCardLocation(Location::Deck);
  for (int card = 0; card < NumCards; ++card) AddToTargetLocation(NoCard, SpawnCard(), deck, true, false);
  for (CardLocation* location : GetLocations()) location->SetVisible(true, true);
  // The roles of the seats change with every round.
  int seat = model.LocalPlayerIndex;
  for (CardLocation* hand : {LocalHand.Get(), LeftHand.Get(), RightHand.Get()}) {
    hand->Owner = seat;
    hand->Location = static_cast<int>(SimSkatHelper::PlayerIndexToLocation(seat, model.CurrentRoundIndex));
    seat = (seat + 1) % model.NumberOfPlayers;
  }
}

void SkatCardLocationContainer::Move(const Messages::VisualizationMoveCard& move) {
  Location source = move.Source;
  // After instant steps in Ramsch, cards that were passed on lie at their player's seat.
  if (source == Location::Skat && GetCardLocation(source).GetCardViews().empty()) {
    for (const Location place : {Location::LocalPlayerSkat, Location::RemotePlayer1Skat, Location::RemotePlayer2Skat}) {
      if (!GetCardLocation(place).GetCardViews().empty()) source = place;
    }
  }
  MoveCard(static_cast<int>(source), static_cast<int>(move.Target), move.CardId, move.MoveInstant, move.PlaySound);
}

void SkatCardLocationContainer::OpenCards(const Messages::VisualizationOpenCards& opened) {
  CardLocation& location = GetCardLocation(opened.Target);
  location.ForceUpsideDown = false;
  bool playSound = true;
  for (const int id : opened.CardIds) {
    CardView* card = location.RemoveCard(id, opened.Instant);
    if (card) AddToTargetLocation(id, *card, location, opened.Instant, std::exchange(playSound, false));
  }
}

void SkatCardLocationContainer::ClearRound(bool instant) {
  for (const Location source : {Location::Skat, Location::Trick, Location::LocalPlayerSkat, Location::RemotePlayer1Skat,
                                Location::RemotePlayer2Skat, Location::PushSkat}) {
    MoveAllCards(source, Location::Deck, true, false);
  }
  gathering = GatherHands(instant);
}

base::Routine SkatCardLocationContainer::GatherHands(bool instant) {
  for (const Location hand : {Location::Forehand, Location::Midhand, Location::Rearhand}) {
    MoveAllCards(hand, Location::Deck, instant, false);
    if (instant) continue;
    audioService->PlaySfx(skatAudioCatalog->Shuffle);
    co_await base::RealSeconds(0.1);
  }
}

}  // namespace skat
