#include "games/maumau/screens/table_signs.h"

#include "match/gameplay/match_messages.h"

namespace maumau {

using Messages = MauMauCoreGameMessages;

void DirectionIndicatorWidget::OnLoaded() {
  messageBus->Subscribe<Messages::TurnDirectionChanged>(
      *this, [this](const auto& message) { Animator->SetBool("DirectionClockwise", !message.IsReverseTurnDirection); });
  messageBus->Subscribe<Messages::DealOver>(*this, [this](const auto&) { Animator->SetBool("ShowIndicator", true); });
  messageBus->Subscribe<Messages::RoundOver>(*this, [this](const auto&) { Reset(); });
  // A match may end in the middle of a round.
  messageBus->Subscribe<match::CoreGameMessages::GameOver>(*this, [this](const auto&) { Reset(); });
  Reset();
}

void DirectionIndicatorWidget::Reset() {
  Animator->SetBool("ShowIndicator", false);
  Animator->SetBool("DirectionClockwise", true);
}

void MauMauCoreGameActionIndicatorPresenter::OnBeforeOpen() {
  Indicator->Hide();
  messageBus->Subscribe<Messages::UpdateTableGameActionIndicator>(WhileOpen(), [this](const auto& message) {
    Sign->SetAction(message.GameAction);
    Indicator->Show();
  });
  messageBus->Subscribe<Messages::ResetTableGameActionIndicator>(WhileOpen(),
                                                                 [this](const auto&) { Indicator->Hide(); });
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto&) { Indicator->Hide(); });
  messageBus->Subscribe<match::CoreGameMessages::GameOver>(WhileOpen(), [this](const auto&) { Indicator->Hide(); });
}

void MauMauCoreGameAlertTextWidget::OnBeforeOpen() {
  Indicator->Hide();
  messageBus->Subscribe<Messages::GameReady>(WhileOpen(), [this](const auto& message) {
    matchModel = message.MatchModel;
    localSeat = message.ClientDataModel->LocalPlayerIndex;
  });
  messageBus->Subscribe<Messages::ForgotAnnounceLastCard>(
      WhileOpen(), [this](const auto& message) { ShowWho(message.PlayerIndex); });
}

void MauMauCoreGameAlertTextWidget::ShowWho(int seat) {
  if (seat == localSeat) {
    l10n->SetText(MessageTextfield.Get(), "CoreGame.ForgotAnnounceLastCard");
  } else {
    l10n->SetText(MessageTextfield.Get(), "CoreGame.OpponentForgotAnnounceLastCard",
                  {profiles.Get(*matchModel, seat).PlayerName});
  }
  Indicator->ShowFor(MinOpenTime);
}

void MauMauRoundResultButtonPresenter::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { messageBus->Publish(Messages::ShowIntermediateResult{}); });
}

void MauMauRoundResultButtonPresenter::OnBeforeOpen() {
  Button->SetInteractable(false);
  messageBus->Subscribe<Messages::GameReady>(WhileOpen(),
                                             [this](const auto& message) { ShowRound(*message.ClientDataModel); });
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto& message) {
    Button->SetInteractable(true);
    ShowRound(*message.ClientDataModel);
  });
}

}  // namespace maumau
