#include "games/skat/table/skat_hands.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"
#include "games/skat/table/skat_card_location_container.h"
#include "games/skat/table/skat_card_order.h"
#include "rules/skat/helper.h"

namespace skat {

using match::CardView;
using Messages = SkatCoreGameMessages;

void SkatLocalPlayerLocation::OnCreated() {
  messageBus->Subscribe<Messages::RoundStarted>(*this, [this](const auto&) { gameType = GameType::Unknown; });
  messageBus->Subscribe<Messages::CurrentPlayerChanged>(*this, [this](const auto& message) {
    RefreshLegalActions(*message.SkatLocalModel);
    CancelHint();
    if (IsMyTurn() && message.SkatLocalModel->Phase == SimSkatPhase::Play) HintAtTurn();
  });
  messageBus->Subscribe<Messages::GameModelUpdated>(
      *this, [this](const auto& message) { RefreshLegalActions(*message.LocalModel); });
  messageBus->Subscribe<Messages::GameTypeAnnounced>(
      *this, [this](const auto& message) { SortFor(message.AnnounceGameType); });
  messageBus->Subscribe<Messages::VisualizationSortLocalPlayerCards>(
      *this, [this](const auto& message) { SortFor(message.AnnounceGameType); });
  messageBus->Subscribe<Messages::PlayerActionSent>(
      *this, [this](const auto&) { ShowLegalCards([](const CardView&) { return false; }, false); });
  messageBus->Subscribe<Messages::ShowAnnouncePopup>(*this, [this](const auto&) { ShiftCards(false); });
  messageBus->Subscribe<Messages::HideAnnouncePopup>(*this, [this](const auto&) { ShiftCards(true); });
  messageBus->Subscribe<Messages::ShowDiscardSkatPopup>(*this, [this](const auto&) { ShiftCards(false); });
  messageBus->Subscribe<Messages::HideDiscardSkatPopup>(*this, [this](const auto&) { ShiftCards(true); });
}

void SkatLocalPlayerLocation::SetCardDefaultValues(CardView& card) {
  LocalHandLocation::SetCardDefaultValues(card);
  card.IsLegalMove = true;
  card.IsGlowing = SimSkatHelper::IsTrump(card.Id, gameType);
}

void SkatLocalPlayerLocation::PositionCard(CardView& card, float duration) {
  SortCards(cardViews, gameType);
  LocalHandLocation::PositionCard(card, duration);
}

void SkatLocalPlayerLocation::OnTouchEnded(const engine::PointerEvent& event) {
  finger = event.Position;
  LocalHandLocation::OnTouchEnded(event);
}

void SkatLocalPlayerLocation::PlayCard(int id, int location) {
  const auto move = [this](int card, int target) {
    messageBus->Publish(Messages::PlayerMovedCardToLocation{{}, card, static_cast<SimSkatCardLocation>(target)});
  };
  // A card that is dropped on or beside the full skat changes places with the nearer one there.
  if (const CardView* other = FindSkatCardToReplace()) move(other->Id, Location);
  move(id, location);
}

const CardView* SkatLocalPlayerLocation::FindSkatCardToReplace() const {
  auto& table = *GetNode().GetInParents<SkatCardLocationContainer>();
  const auto& skat = table.GetCardLocation(SimSkatCardLocation::PushSkat).GetCardViews();
  if (skat.size() < NumCardsInSkat) return nullptr;
  // To its place: the card may still be on the way there.
  const auto distanceTo = [this](const CardView* card) {
    return engine::Length(finger - card->GetNode().GetParent()->GetPosition());
  };
  const CardView* nearest = *std::ranges::min_element(skat, {}, distanceTo);
  // So near, the dropped card touches the skat. A tap on the hand is further away.
  constexpr float Reach = 300;
  return distanceTo(nearest) < Reach ? nearest : nullptr;
}

void SkatLocalPlayerLocation::SortFor(GameType newGameType) {
  gameType = newGameType;
  for (CardView* card : cardViews) {
    card->IsGlowing = SimSkatHelper::IsTrump(card->Id, gameType);
    card->RefreshView(ShadowType);
  }
  SortCards(cardViews, gameType);
  UpdateCards(CardSelectAnimationDuration);
}

void SkatLocalPlayerLocation::RefreshLegalActions(const SkatLocalModel& model) {
  // Before the bidding, all seats are only asked whether the game can go on.
  SetIsMyTurn(model.Phase >= SimSkatPhase::Bidding && model.IsPlayersTurn(Owner));
  const bool playsCards = model.Phase == SimSkatPhase::AnnouncingDiscardSkat || model.Phase == SimSkatPhase::Play;
  const GameType game = model.AnnouncedGameType == GameType::Unknown ? gameType : model.AnnouncedGameType;
  for (CardView* card : cardViews) card->IsGlowing = SimSkatHelper::IsTrump(card->Id, game);
  ShowLegalCards(
      [&](const CardView& card) {
        return playsCards && model.LegalActionsClientPrediction.contains(std::to_string(card.Id));
      },
      IsMyTurn() && playsCards);
}

void SkatLocalPlayerLocation::ShiftCards(bool up) {
  // No further: the index of each card stays visible, so that the player sees what he can discard.
  constexpr float ShiftAmount = 100;
  constexpr float Duration = 0.5f;
  if (cardsLowered != up) return;
  cardsLowered = !up;
  // Nothing else moves the container: the cards move inside it.
  engine::KillTweens(*CardContainer);
  engine::MoveYTo(*CardContainer, up ? 0 : -ShiftAmount, Duration);
}

void SkatRemotePlayerLocation::Configure(engine::Attributes& attributes) {
  HandLocation::Configure(attributes);
  faceUpCardOffsetX = attributes.Number("open-step", faceUpCardOffsetX);
  growsLeft = attributes.Flag("grows-left", growsLeft);
}

void SkatRemotePlayerLocation::OnCreated() {
  messageBus->Subscribe<Messages::GameTypeAnnounced>(
      *this, [this](const auto& message) { lastSortType = message.AnnounceGameType; });
  messageBus->Subscribe<Messages::MultiplierAnnounced>(
      *this, [this](const auto& message) { lastSortType = message.AnnounceGameType; });
  messageBus->Subscribe<Messages::VisualizationSortRemotePlayerCards>(*this, [this](const auto& message) {
    lastSortType = message.AnnounceGameType;
    if (message.PlayerIndex == Owner) UpdateCards(CardAnimationDuration);
  });
}

void SkatRemotePlayerLocation::UpdateCards(float duration) {
  const bool isOpen =
      std::any_of(cardViews.begin(), cardViews.end(), [](const CardView* card) { return !card->ShowsBack(); });
  engine::Node& container = isOpen ? *CardContainerFaceUpCards : *CardContainer;
  for (CardView* card : cardViews) {
    if (card->GetNode().GetParent() != &container) card->PutInto(container);
    card->IsGlowing = SimSkatHelper::IsTrump(card->Id, lastSortType);
    card->RefreshView(ShadowType);
  }
  SortCards(cardViews, lastSortType);
  if (isOpen) {
    UpdateCardsStraight(duration);
  } else {
    HandLocation::UpdateCards(duration);
  }
}

void SkatRemotePlayerLocation::UpdateCardsStraight(float duration) {
  const float width = cardViews.front()->GetNode().GetSize().x;
  const float row = width + faceUpCardOffsetX * (static_cast<float>(cardViews.size()) - 1);
  float place = width / 2 - (growsLeft ? row : 0);
  for (CardView* card : cardViews) {
    card->GetNode().SetAsLastSibling();
    card->MoveTo({{place, 0}}, duration);
    place += faceUpCardOffsetX;
  }
}

}  // namespace skat
