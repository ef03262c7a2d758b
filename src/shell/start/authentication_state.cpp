#include "shell/start/authentication_state.h"

#include "base/log.h"
#include "interfaces/sign_in_views.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/config/markets.h"
#include "shared/wire/device_id_helper.h"

namespace shell {

using backend::AuthResponseResult;
using interfaces::UiCanvasList;

void AuthenticationState::SetupStateChart(const statechart::FsmCreateArgs& args) {
  signInAsGuestEvent = &args.Domain.CreateEvent("signInAsGuestEvent");
  signInWithGooglePlayEvent = &args.Domain.CreateEvent("signInWithGooglePlayEvent");
  signInWithAppleEvent = &args.Domain.CreateEvent("signInWithAppleEvent");
  signInWithFacebookEvent = &args.Domain.CreateEvent("signInWithFacebookEvent");
  failureEvent = &args.Domain.CreateEvent("failure");

  auto& editor = args.Editor;
  auto& authChoice = editor.Choice("authChoice");
  auto& authenticateAsGuest = editor.State("authenticateAsGuest");
  auto& openingAuthenticationScreen = editor.State("openingAuthenticationScreen");
  auto& authenticationScreen = editor.State("authenticationScreen");
  auto& authenticationComplete = editor.State("authenticationComplete");

  editor.Initial("initial").Transition().Target(authChoice);
  const auto mustChoose = [this] {
    if (gameConfig->ForceAuthentication) return true;
    const auto user = firebaseService->GetCurrentUser();
    if (!user) return bootSettings->ShowAuthenticationScreenForNewUsers;
    return user->IsAnonymous && bootSettings->ShowAuthenticationScreenForAnonymousUser;
  };
  authChoice.Transition().Condition(mustChoose).Target(openingAuthenticationScreen);
  authChoice.Transition()
      .Condition([this, mustChoose] { return !mustChoose() && firebaseService->IsAuthenticated(); })
      .Target(authenticationComplete);
  authChoice.Transition().Target(authenticateAsGuest);

  openingAuthenticationScreen.Do([this] { return ShowAuthenticationScreen(); })
      .Transition()
      .Target(authenticationScreen);
  authenticationScreen.Exit([this] { HideAuthenticationScreen(); });
  authenticationScreen.Event(*signInAsGuestEvent).Target(authenticateAsGuest);
  authenticateAsGuest.Do([this] { return AuthenticateAsGuest(); }).Transition().Target(authenticationComplete);

  const std::tuple<const char*, statechart::IFsmEvent*, SignIn> providers[] = {
      {"authenticateWithGooglePlay", signInWithGooglePlayEvent, &backend::IFirebaseService::SignInWithGooglePlay},
      {"authenticateWithApple", signInWithAppleEvent, &backend::IFirebaseService::SignInWithApple},
      {"authenticateWithFacebook", signInWithFacebookEvent, &backend::IFirebaseService::SignInWithFacebook}};
  for (const auto& [name, event, signIn] : providers) {
    auto& state = editor.State(name);
    authenticationScreen.Event(*event).Target(state);
    state.Do([this, signIn = signIn](const std::shared_ptr<statechart::IFsmDoActivity>& activity) {
      AuthenticateWith(signIn, activity).Forget();
    });
    state.Event(*failureEvent).Target(openingAuthenticationScreen);
    state.Transition().Target(authenticationComplete);
  }
  authenticationComplete.Entry([this] { CompleteAuthentication(); }).Transition().Target(editor.Final());
}

base::Routine AuthenticationState::ShowAuthenticationScreen() {
  tracker->SetUserInteractionDuringLoadingStep();
  co_await uiSystem->OpenAsync(
      uiCatalog->AuthenticationScreen, UiCanvasList::Screens,
      interfaces::AuthenticationScreenUiData{
          {}, signInAsGuestEvent, signInWithGooglePlayEvent, signInWithAppleEvent, signInWithFacebookEvent});
  uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
}

void AuthenticationState::HideAuthenticationScreen() {
  uiSystem->Open(uiCatalog->LoadingScreen, UiCanvasList::LoadingScreen, {});
  uiSystem->Close(uiCatalog->AuthenticationScreen, UiCanvasList::Screens);
}

// The same device id gives the same guest, even without a saved session.
base::Task<> AuthenticationState::AuthenticateAsGuest() {
  const std::string deviceId = deviceIdentity->GetDeviceId();
  const std::string salt = firebaseSettings->GuestSalt;
  const bool isAnonymous = featureFlagsService->IsOn(shared::DebugFeatureFlags::UseAnonymousSignIn);
  if (!isAnonymous && !deviceId.empty() && !salt.empty()) {
    base::LogInfo("Sign in with the device's id");
    const auto reply =
        co_await metaGameFunctions->GetGuestToken(deviceId, shared::DeviceIdHelper::HashDeviceId(deviceId, salt));
    if (reply && reply->IsSuccess() && reply->Payload) {
      co_await firebaseService->SignInWithCustomTokenAsync(reply->Payload->GuestToken);
      co_return;
    }
    base::LogWarning("No guest token, use SignInAnonymously");
  } else if (!isAnonymous) {
    base::LogInfo("No device id available use SignInAnonymously");
  }
  co_await firebaseService->SignInGuestAsync();
}

// The failure event is bound to the activity, since the provider may answer after the state was left.
base::Task<> AuthenticationState::AuthenticateWith(SignIn signIn,
                                                   std::shared_ptr<statechart::IFsmDoActivity> activity) {
  const auto failure = activity->Bind(*failureEvent);
  auto result = AuthResponseResult::Error;
  try {
    result = co_await ((*firebaseService).*signIn)();
  } catch (const base::Error& error) {
    base::LogWarning("The sign-in failed: {}", error.what());
  }
  if (result == AuthResponseResult::Success) {
    activity->Complete();
  } else {
    failure->Trigger();
  }
}

void AuthenticationState::CompleteAuthentication() {
  base::LogInfo("Authentication complete");
  const auto user = firebaseService->GetCurrentUser();
  for (const auto& provider : user->Providers) base::LogInfo("Provider: {}", provider.ProviderId);
  messageBus->PublishOnMainThread(backend::FirebaseMessages::Authenticated{{}, *user});
  tracker->LoadingStep("FirebaseAuthenticated");
}

}  // namespace shell
