#include "shell/start/login_state.h"

#include "base/collections.h"
#include "base/log.h"
#include "foundation/error_reload_popup.h"
#include "interfaces/sign_in_views.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace shell {

using interfaces::UiCanvasList;
using shared::RequestErrorCode;
using statechart::FsmArgs;

void LoginState::SetupStateChart(const statechart::FsmCreateArgs& args) {
  loginErrorEvent = &args.Domain.CreateEvent("loginErrorEvent");
  loginBannedEvent = &args.Domain.CreateEvent("loginBannedEvent");
  loginDeletedEvent = &args.Domain.CreateEvent("loginDeletedEvent");
  loginBlockedEvent = &args.Domain.CreateEvent("loginBlockedEvent");

  auto& editor = args.Editor;
  auto& login = editor.State("login");
  auto& loginError = editor.State("loginError");
  auto& loginBanned = editor.State("loginBanned");
  auto& loginDeleted = editor.State("loginDeleted");
  editor.Initial().Transition().Target(login);
  login.Do([this](const Activity& activity) { Run(activity).Forget(); }).Transition().Target(editor.Final());
  login.Event(*loginErrorEvent).Target(loginError);
  login.Event(*loginBannedEvent).Target(loginBanned);
  login.Event(*loginDeletedEvent).Target(loginDeleted);
  login.Event(*loginBlockedEvent).Target(editor.State());
  loginError.Entry([this](const FsmArgs& error) { ShowError(error.Data<std::string>()); });
  loginBanned.Entry([this] { ShowBanned(); });
  loginDeleted.Entry([this](const FsmArgs& deleted) { ShowDeleted(deleted.Data<bool>()); });
}

bool LoginState::IsTestPlayer() const {
  if (const auto signer = deviceIdentity->GetSignatureHash()) {
    const auto& testers = buildTimeSettings->DevelopmentSignatureHashes;
    if (base::Contains(testers, *signer)) {
      base::LogWarning("Flagged as test player (Android app signer: {})", *signer);
      return true;
    }
    base::LogInfo("Android app signer: {}", *signer);
  }
  return demoLoopRunner && demoLoopRunner->Tester() != nullptr;
}

base::Task<> LoginState::Run(Activity activity) {
  try {
    co_await DoLogin(activity);
  } catch (const std::exception& error) {
    loginErrorEvent->Trigger(std::string{error.what()});
  }
}

// Completes the state only when the player is let in; otherwise an event leaves it.
base::Task<> LoginState::DoLogin(Activity activity) {
  const auto reply = co_await metaGameFunctions->Login(IsTestPlayer());
  const auto code = reply ? reply->ErrorCode : RequestErrorCode::Failed;
  // The call itself has shown what is wrong.
  if (code == RequestErrorCode::Failed || code == RequestErrorCode::OutdatedClient ||
      code == RequestErrorCode::ConnectionError) {
    loginBlockedEvent->Trigger();
    co_return;
  }
  if (code != RequestErrorCode::Success || !reply->Payload) {
    loginErrorEvent->Trigger(fmt::format("Login  {}:  {}", base::NameOf(code), reply->ErrorText));
    co_return;
  }
  const auto& player = *reply->Payload;
  if (player.UserDeletedLongerThanRestoreTimeout.value_or(false)) {
    base::LogInfo("UserPermanentlyDeleted");
    loginDeletedEvent->Trigger(false);
  } else if (player.Banned.value_or(false)) {
    base::LogInfo("UserIsBanned");
    loginBannedEvent->Trigger();
  } else if (player.UserDeletedDate) {
    base::LogInfo("UserIsDeleted since {}", base::FormatIsoTime(*player.UserDeletedDate));
    loginDeletedEvent->Trigger(true);
  } else {
    featureFlagsService->Update(player.Config);
    base::LogInfo("Connected to backend version: {}", backendService->CurrentBackendVersion());
    if (buildTimeSettings->FirebaseAnalyticsEnabled) analytics->LogEvent("login");
    tracker->LoadingStep("LoginSuccessful");
    activity->Complete();
  }
}

void LoginState::ShowError(const std::string& text) {
  uiSystem->Open(uiCatalog->ErrorReloadPopup, UiCanvasList::ForegroundPopups,
                 foundation::ErrorReloadPopupUiData{{}, RequestErrorCode::Failed, text});
}

void LoginState::ShowBanned() {
  uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
  uiSystem->Open(uiCatalog->AccountBannedPopup, UiCanvasList::Popups,
                 interfaces::AccountBannedPopupUiData{{}, firebaseService->GetCurrentUserId()});
}

void LoginState::ShowDeleted(bool restorePossible) {
  uiSystem->CloseAllByLayer(UiCanvasList::LoadingScreen);
  uiSystem->Open(uiCatalog->AccountDeletedPopup, UiCanvasList::Popups,
                 interfaces::AccountDeletedPopupUiData{{}, restorePossible});
}

}  // namespace shell
