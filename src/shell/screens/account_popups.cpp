#include "shell/screens/account_popups.h"

#include "engine/device.h"
#include "interfaces/blimp_messages.h"

namespace shell {
namespace {

// The height of the button with the space above it.
constexpr engine::Vec2 RoomOfContactButton{0, 104};

}  // namespace

void AccountBannedPopupPresenter::OnLoaded() {
  CopyAccountIdButton->Clicked.Subscribe(*this, [this] { CopyId(); });
  ContactSupportButton->Clicked.Subscribe(*this, [this] { ContactSupport(); });
  if (!helpshiftSettings->HasContact()) LeaveOutContact();
}

void AccountBannedPopupPresenter::LeaveOutContact() {
  l10n->SetText(CopyText.Get(), "AccountBannedPopup.CopyNoContact");
  ContactSupportButton->GetNode().SetActive(false);
  Panel->SetSize(Panel->GetSize() - RoomOfContactButton);
}

void AccountBannedPopupPresenter::CopyId() {
  engine::CopyToClipboard(UiData->UserId);
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Settings.CopyPlayerIdToClipboard")});
}

// What follows a blank isn't part of the id.
void AccountBannedPopupPresenter::ContactSupport() {
  const std::size_t blank = UiData->UserId.find(' ');
  helpshiftService->OpenMailToLink("ID " + (blank == 0 ? UiData->UserId : UiData->UserId.substr(0, blank)), "");
}

void AccountDeletedPopupPresenter::OnLoaded() {
  RevokeDeletionButton->Clicked.Subscribe(*this, [this] { RevokeDeletion().Forget(); });
  // Starts as a new guest: the service no longer knows whose device this was.
  BeginAnewButton->Clicked.Subscribe(*this, [this] { appService->SignOutAndReloadApp(); });
}

void AccountDeletedPopupPresenter::OnSetUiData() {
  const bool canRestore = UiData->RestorePossible;
  l10n->SetText(HeaderText.Get(), canRestore ? "AccountDeletedPopup.Title" : "AccountDeletedPopup.TitleNoRestore");
  l10n->SetText(CopyText.Get(), canRestore ? "AccountDeletedPopup.Copy" : "AccountDeletedPopup.CopyNoRestore");
  RevokeDeletionButton->GetNode().SetActive(canRestore);
  BeginAnewButton->GetNode().SetActive(!canRestore);
}

base::Task<> AccountDeletedPopupPresenter::RevokeDeletion() {
  const auto reply = co_await metaGameFunctions->RestoreDeletedAccount();
  if (reply && reply->ErrorCode == shared::RequestErrorCode::Success) appService->ReloadApp();
}

}  // namespace shell
