#include "games/maumau/screens/maumau_seat.h"

namespace maumau {

void MauMauCoreGamePlayerPresenter::Init(int seat, const MauMauClientDataModel& model,
                                         const match::MatchModel& matchModel) {
  isLocalPlayer = seat == model.LocalPlayerIndex;
  TakeSeat(seat, matchModel);
  LastCardIndicatorWidget->Init(WhileSeated(), seat);
  if (PenaltyPointsIndicatorWidget) PenaltyPointsIndicatorWidget->Init(WhileSeated());
  if (!isLocalPlayer) InitOpponent();

  messageBus->Subscribe<Messages::CurrentPlayerChanged>(
      WhileSeated(), [this](const auto& message) { OnCurrentPlayerChanged(message); });
  messageBus->Subscribe<Messages::PlayerActionSent>(WhileSeated(),
                                                    [this](const auto& message) { OnPlayerActionSent(message); });
  messageBus->Subscribe<Messages::RoundOver>(WhileSeated(), [this](const auto&) { EndTurn(); });
  messageBus->Subscribe<Messages::PlayerDraw2Cards>(WhileSeated(), [this](const auto& message) {
    if (message.PlayerIndex == GetSeat()) ShowReceivedPenalty(message.GameAction);
  });
}

void MauMauCoreGamePlayerPresenter::InitOpponent() {
  GamePhaseIndicatorWidget->Init(WhileSeated(), GetSeat());
  NominateSuitIndicatorWidget->Init(WhileSeated(), GetSeat());
  messageBus->Subscribe<Messages::NumberOfCardsOnPlayerHandChanged>(WhileSeated(), [this](const auto& message) {
    ShowCardAmount(message.NumOfCardsOnPlayerHands.at(static_cast<std::size_t>(GetSeat())));
  });
}

void MauMauCoreGamePlayerPresenter::Reset(const shared::PublicProfile* publicProfile) {
  TurnSeatPresenter::Reset(publicProfile);
  LastCardIndicatorWidget->Hide();
  if (PenaltyPointsIndicatorWidget) PenaltyPointsIndicatorWidget->Reset();
  if (Cards) ShowCardAmount(0);
}

void MauMauCoreGamePlayerPresenter::ShowCardAmount(int cards) {
  Cards->GetNode().SetActive(cards > 0);
  Cards->SetNumberOfCards(cards);
  CardAmount->SetText(std::to_string(cards));
}

void MauMauCoreGamePlayerPresenter::OnCurrentPlayerChanged(const Messages::CurrentPlayerChanged& message) {
  const MauMauClientDataModel& model = *message.Model->Data;
  const bool hasTurns = model.Phase > SimMauMauPhase::GameReady && model.Phase < SimMauMauPhase::RoundOver;
  const bool isPlayersTurn = model.IsPlayersTurn(GetSeat());
  ShowTurn(message.StepIndex, {.IsOn = hasTurns && isPlayersTurn && (isLocalPlayer || !model.IsItMultiplePlayersTurn()),
                               .IsSomebodyElses = !model.CurrentPlayerIndices.empty() && !isPlayersTurn,
                               .Start = message.Model->LastAppliedTimeStamp,
                               .End = message.Model->TimeoutTimeStamp,
                               .HasAlert = isLocalPlayer && model.Phase == SimMauMauPhase::Play});
}

// After a wish card, it is still his turn to choose the suit.
void MauMauCoreGamePlayerPresenter::OnPlayerActionSent(const Messages::PlayerActionSent& message) {
  if (message.Prediction.NextPlayerIndex == GetSeat()) {
    ForeseeTurn(message.Step, message.Prediction.NextTimeoutMs);
  } else if (isLocalPlayer) {
    EndTurn();
  }
}

void MauMauCoreGamePlayerPresenter::ShowReceivedPenalty(MauMauGameAction action) {
  const int cards = 2 * (1 + static_cast<int>(action) - static_cast<int>(MauMauGameAction::DrawTwoCards));
  base::CallAfter(WhileSeated(), PenaltyDelay, [this, cards] {
    PenaltyText->SetText("+" + std::to_string(cards));
    PenaltyPlayer->Play("ShowReceivePenalty");
  }).Forget();
}

}  // namespace maumau
