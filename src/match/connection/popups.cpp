#include "match/connection/popups.h"

namespace match {

void CoreGameConnectionPopupPresenter::OnLoaded() {
  ReloadButton->Clicked.Subscribe(*this, [this] { OnReloadButton(); });
  ReloadButton->SetLabel("CoreGameConnectionPopup.Reconnect");
}

void CoreGameConnectionPopupPresenter::OnSetUiData() {
  ReloadButton->SetButtonActive(true);
  ShowTimeout(UiData->ReconnectTimeout <= 0);
  base::CallAfter(WhileOpen(), UiData->ReconnectTimeout, [this] { ShowTimeout(true); }).Forget();
}

void CoreGameConnectionPopupPresenter::ShowTimeout(bool isOver) {
  ReconnectingContainer->SetActive(!isOver);
  ReconnectTimeoutContainer->SetActive(isOver);
}

void CoreGameConnectionPopupPresenter::OnReloadButton() {
  ReloadButton->SetButtonActive(false);
  UiData->PressedReloadAction();
}

void CoreGameInactivePopupPresenter::OnLoaded() {
  IamBackButton->Clicked.Subscribe(*this, [this] { OnIamBackButton(); });
}

void CoreGameInactivePopupPresenter::OnSetUiData() {
  IamBackButton->SetLabel("CoreGameInactivePopup.IamBack");
  IamBackStatusText->SetText(costOfLeaving->Describe("CoreGameInactivePopup.Message", UiData->Ticket));
  ShowWaiting(false);
}

void CoreGameInactivePopupPresenter::OnIamBackButton() {
  IamBackButton->SetLabel("CoreGameInactivePopup.ContinueToTable");
  l10n->SetText(IamBackStatusText.Get(), "CoreGameInactivePopup.WaitingForOtherPlayer");
  ShowWaiting(true);
  if (UiData->PressedContinueAction) UiData->PressedContinueAction();
}

void CoreGameInactivePopupPresenter::ShowWaiting(bool isWaiting) {
  IamBackButton->SetButtonActive(!isWaiting);
  AskingPicture->SetActive(!isWaiting);
  WaitingPicture->SetActive(isWaiting);
}

void CoreGameKickedOutPopupPresenter::OnLoaded() {
  for (shell::GenericButton* button : {BackToLobbyButton.Get(), ContinueButton.Get()})
    button->Clicked.Subscribe(*this, [this] { Choose(&CoreGameKickedOutPopupUiData::PressedBackToLobbyAction); });
  RematchButton->Clicked.Subscribe(*this, [this] { Choose(&CoreGameKickedOutPopupUiData::PressedRematchAction); });
}

void CoreGameKickedOutPopupPresenter::OnSetUiData() {
  MessageText->SetText(costOfLeaving->Describe("CoreGameKickedOutPopup.Message", UiData->Ticket));
  ShowButtons(true);
}

bool CoreGameKickedOutPopupPresenter::BackButtonPressed() {
  if (!Waiting->IsActive()) Choose(&CoreGameKickedOutPopupUiData::PressedBackToLobbyAction);
  return true;
}

void CoreGameKickedOutPopupPresenter::Choose(std::function<void()> CoreGameKickedOutPopupUiData::* action) {
  ShowButtons(false);
  const auto chosen = (*UiData).*action;
  chosen();
}

void CoreGameKickedOutPopupPresenter::ShowButtons(bool areShown) {
  const bool mayPlayAgain = shared::TicketDataHelper::MayPlayAgain(UiData->Ticket.TicketData.Data);
  BackToLobbyButton->GetNode().SetActive(areShown && mayPlayAgain);
  RematchButton->GetNode().SetActive(areShown && mayPlayAgain);
  ContinueButton->GetNode().SetActive(areShown && !mayPlayAgain);
  Waiting->SetActive(!areShown);
}

}  // namespace match
