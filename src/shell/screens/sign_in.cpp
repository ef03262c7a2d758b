#include "shell/screens/sign_in.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace shell {

using backend::FirebaseMessages;
using interfaces::AuthenticationScreenUiData;
using interfaces::PlayerProfileMessages;

void LoadingScreenPresenter::OnBeforeOpen() {
  firebaseId.clear();
  platformUserId.clear();
  ShowIds();
  VersionText->SetText(appService->GetAppVersion());
  messageBus->Subscribe<FirebaseMessages::Authenticated>(WhileOpen(), [this](const auto& message) {
    firebaseId = message.FirebaseUser.UserId;
    ShowIds();
  });
  messageBus->Subscribe<PlayerProfileMessages::MyPrivateProfileUpdated>(WhileOpen(), [this](const auto& message) {
    platformUserId = message.MyPrivateProfile.PlatformUserId;
    ShowIds();
  });
}

void LoadingScreenPresenter::ShowIds() {
  UserIdText->SetText(platformUserId.empty() ? firebaseId : firebaseId + " (" + platformUserId + ")");
}

void AuthenticationScreenPresenter::OnLoaded() {
  const std::pair<GenericButton&, statechart::IFsmEvent * AuthenticationScreenUiData::*> ways[] = {
      {*GuestButton, &AuthenticationScreenUiData::SignInAsGuestEvent},
      {*GooglePlayButton, &AuthenticationScreenUiData::SignInWithGooglePlayEvent},
      {*SignInWithAppleButton, &AuthenticationScreenUiData::SignInWithAppleEvent},
      {*ConnectWithFacebookButton, &AuthenticationScreenUiData::SignInWithFacebookEvent}};
  for (const auto& [button, event] : ways) {
    button.Clicked.Subscribe(*this, [this, event = event] { SignIn(event); });
  }
}

void AuthenticationScreenPresenter::OnBeforeOpen() {
  // The text recommends an account. Where none is offered, it would only worry a guest.
  AccountText->GetNode().SetActive(GooglePlayButton->GetNode().IsActive() ||
                                   SignInWithAppleButton->GetNode().IsActive() ||
                                   ConnectWithFacebookButton->GetNode().IsActive());
  VersionText->SetText(appService->GetAppVersion());
}

void AuthenticationScreenPresenter::SignIn(statechart::IFsmEvent* AuthenticationScreenUiData::* event) {
  uiSystem->Open(uiCatalog->LoadingScreen, interfaces::UiCanvasList::LoadingScreen);
  ((*UiData).*event)->Trigger();
}

}  // namespace shell
