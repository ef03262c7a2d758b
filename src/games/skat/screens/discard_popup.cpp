#include "games/skat/screens/discard_popup.h"

#include "interfaces/timers.h"

namespace skat {
namespace {

constexpr double SecondsToSeeSkat = 1;

}  // namespace

void DiscardSkatPopupPresenter::OnLoaded() {
  DiscardButton->Clicked.Subscribe(*this, [this] { OnDiscardButton(); });
  messageBus->Subscribe<SkatCoreGameMessages::ShowDiscardSkatPopup>(
      *this, [this](const auto& message) { Show(message.DiscardSkatPopupUiData); });
  messageBus->Subscribe<SkatCoreGameMessages::HideDiscardSkatPopup>(*this, [this](const auto&) { Hide(); });
  GetNode().SetActive(false);
}

void DiscardSkatPopupPresenter::Show(const DiscardSkatPopupUiData& data) {
  uiData = data;
  GetNode().SetActive(true);
  whileShown.EndWork();
  messageBus->Subscribe<SkatCoreGameMessages::GameModelUpdated>(
      whileShown, [this](const auto& message) { ValidateInputs(*message.LocalModel); });
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(whileShown,
                                                               [this](const auto&) { RefreshTimeToClose(); });
  hasMovedCard = false;
  messageBus->Subscribe<SkatCoreGameMessages::PlayerMovedCardToLocation>(whileShown,
                                                                         [this](const auto&) { hasMovedCard = true; });
  HeaderText->SetText(data.HeaderText);
  MessageText->SetText(data.MessageText);
  closingTime = serverClock->UtcServer() + data.TimeToClose;
  RefreshTimeToClose();
  hasSeenSkat = false;
  base::CallAfter(whileShown, SecondsToSeeSkat, [this] {
    hasSeenSkat = true;
    ValidateInputs(*uiData.SkatCoreGameModel->Local);
  }).Forget();
  ValidateInputs(*data.SkatCoreGameModel->Local);
}

void DiscardSkatPopupPresenter::Hide() {
  GetNode().SetActive(false);
  whileShown.EndWork();
}

void DiscardSkatPopupPresenter::ValidateInputs(const SkatLocalModel& model) {
  const auto handGame = model.AnnouncedHandGame.at(static_cast<std::size_t>(model.LocalPlayerIndex));
  const auto& pushed = model.SkatPreviewCards;
  const bool areLegal = std::ranges::all_of(
      pushed, [&](int card) { return model.LegalActionsClientPrediction.contains(std::to_string(card)); });
  const bool hasTakenSkat = hasSeenSkat && handGame == SimSkatAnnounceHandGameAction::TakeSkat;
  DiscardButton->SetInteractable(hasTakenSkat && pushed.size() == 2 && areLegal);
}

void DiscardSkatPopupPresenter::RefreshTimeToClose() {
  const int seconds = static_cast<int>(base::ToSeconds(closingTime - serverClock->UtcServer()));
  DiscardButton->SetLabel("DiscardSkatPopup.DiscardButton", {std::to_string(std::max(seconds, 1))});
  // If the player has left the skat as it was, the service chooses.
  if (seconds < 1 && hasMovedCard && DiscardButton->IsInteractable()) OnDiscardButton();
}

void DiscardSkatPopupPresenter::OnDiscardButton() {
  Hide();
  uiData.DiscardAction();
}

}  // namespace skat
