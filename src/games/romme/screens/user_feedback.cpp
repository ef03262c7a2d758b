#include "games/romme/screens/user_feedback.h"

#include "interfaces/blimp_messages.h"

namespace romme {

void UserFeedbackController::OnBeforeOpen() {
  allowDrawPileHighlight = allowDiscardPileHighlight = true;
  messageBus->Subscribe<match::CoreGameMessages::ActivePlayerChanged>(WhileOpen(), [this](const auto& message) {
    for (engine::Animator* area : {MeldAreaAnimator.Get(), DrawAreaAnimator.Get(), DiscardAreaAnimator.Get()})
      area->SetBool("IsLocalPlayerTurn", message.IsLocalPlayer);
  });
  messageBus->Subscribe<Messages::ClientStateChanged>(
      WhileOpen(), [this](const auto& message) { ShowPileHighlights(message.RommeClientState); });
  messageBus->Subscribe<Messages::SetAllowPileHighlight>(WhileOpen(), [this](const auto& message) {
    allowDrawPileHighlight = message.AllowDrawPileHighlight;
    allowDiscardPileHighlight = message.AllowDiscardPileHighlight;
    ShowPileHighlights(message.RommeClientState);
  });
  messageBus->Subscribe<Messages::CardSelectionUpdated>(WhileOpen(), [this](const auto& message) {
    MeldAreaAnimator->SetBool("ShowHighlight",
                              message.IsValidMeld && rommeClientModel->GetClientState() == ClientState::Meld);
  });
  messageBus->Subscribe<Messages::ShowWrongInteractionWarning>(WhileOpen(), [this](const auto&) { ShowWarning(); });
}

void UserFeedbackController::ShowPileHighlights(ClientState state) {
  const bool canDraw = state == ClientState::Draw;
  DrawAreaAnimator->SetBool("ShowHighlight", canDraw && allowDrawPileHighlight);
  DiscardAreaAnimator->SetBool("ShowHighlight", canDraw && allowDiscardPileHighlight);
}

void UserFeedbackController::ShowWarning() {
  const ClientState state = rommeClientModel->GetClientState();
  if (state == ClientState::RoundResult) return;
  const char* reason = "CoreGame.WarningNotYourTurn";
  if (state == ClientState::Draw) reason = "CoreGame.WarningDrawCardFirst";
  if (state == ClientState::Meld) reason = "CoreGame.WarningKeepOneCard";
  audioService->PlaySfx(rommeAudioCatalog->Warning);
  messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText(reason)});
}

}  // namespace romme
