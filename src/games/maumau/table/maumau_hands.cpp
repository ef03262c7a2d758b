#include "games/maumau/table/maumau_hands.h"

#include <algorithm>

#include "interfaces/blimp_messages.h"
#include "rules/maumau/helper.h"

namespace maumau {

using match::CardView;
using Messages = MauMauCoreGameMessages;

void MauMauLocalPlayerLocation::OnCreated() {
  messageBus->Subscribe<Messages::CurrentPlayerChanged>(*this, [this](const auto& message) {
    data = message.Model->Data;
    RefreshLegalActions(*data);
    CancelHint();
    if (IsMyTurn() && data->Phase == SimMauMauPhase::Play) HintAtTurn();
  });
  messageBus->Subscribe<Messages::GameModelUpdated>(*this, [this](const auto& message) {
    data = message.ClientDataModel;
    RefreshLegalActions(*data);
  });
  // The player has made his choice, so no card looks forbidden until the service answers.
  messageBus->Subscribe<Messages::PlayerActionSent>(
      *this, [this](const auto&) { ShowLegalCards([](const CardView& card) { return card.IsLegalMove; }, false); });
}

void MauMauLocalPlayerLocation::SetLastCard(bool show) {
  for (CardView* card : cardViews) {
    card->IsGlowing = show && cardViews.size() == 1;
    card->RefreshView(ShadowType);
  }
}

void MauMauLocalPlayerLocation::SetCardDefaultValues(CardView& card) {
  LocalHandLocation::SetCardDefaultValues(card);
  card.FliesHigh = false;
}

void MauMauLocalPlayerLocation::PositionCard(CardView& card, float duration) {
  // Card numbers are ordered by suit and rank: the highest card is on the left.
  std::sort(cardViews.begin(), cardViews.end(),
            [](const auto* left, const auto* right) { return left->Id > right->Id; });
  LocalHandLocation::PositionCard(card, duration);
}

void MauMauLocalPlayerLocation::PlayCard(int id, int location) {
  messageBus->Publish(Messages::PlayerMovedCardToLocation{{}, id, static_cast<SimMauMauCardLocation>(location)});
}

void MauMauLocalPlayerLocation::RefreshLegalActions(const MauMauClientDataModel& model) {
  // Before play begins, all seats are only asked whether the game can go on.
  SetIsMyTurn(model.Phase >= SimMauMauPhase::Play && model.IsPlayersTurn(Owner));
  const bool playsCards = model.Phase == SimMauMauPhase::Play;
  ShowLegalCards(
      [&](const CardView& card) {
        return playsCards && model.LegalActionsClientPrediction.contains(std::to_string(card.Id));
      },
      IsMyTurn() && playsCards);
}

void MauMauLocalPlayerLocation::RefuseCard(int id) {
  // Choosing a suit or going on to the next round needs no card.
  if (data->Phase != SimMauMauPhase::Play) return;
  // A second tap on a card that was just played hits the next one.
  if (cardViews.size() < data->CurrentRound().CardsOnHand.size()) return;
  messageBus->Publish(interfaces::BlimpMessages::Show{.Text = GetWarning(id)});
}

std::string MauMauLocalPlayerLocation::GetWarning(int id) const {
  const MauMauCoreGameRoundInfo& round = data->CurrentRound();
  const int penalty = MauMauGameplayProperties::Draw2CardsFactor * round.Draw2CardsInfo.NumberOfStackedDraw2Cards;
  if (SimMauMauHelper::IsNominateSuitCard(id, round.GameVariant) && penalty == 0) {
    return l10n->GetText("CoreGame.InvalidActionJackOnJackForbidden");
  }
  const auto& legal = data->LegalActionsClientPrediction;
  const auto draw = std::to_string(static_cast<int>(SimMauMauPlayAction::DrawCard));
  if (legal.size() != 1 || !legal.contains(draw)) return l10n->GetText("CoreGame.InvalidActionCardNotAllowed");
  const int cards = std::max(penalty, MauMauGameplayProperties::NumCardsToDrawIfHasNoPlayableCard);
  return l10n->GetText("CoreGame.InvalidActionMustDraw", {std::to_string(cards)}, cards);
}

void MauMauRemotePlayerLocation::CardAtFinalPosition(CardView& card) {
  card.IsVisible = false;
  card.RefreshView(ShadowType);
}

}  // namespace maumau
