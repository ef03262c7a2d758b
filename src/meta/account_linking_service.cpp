#include "meta/account_linking_service.h"

#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/sign_in_views.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/firebase/firebase_constants.h"
#include "shell/screens/popups.h"

namespace meta {

using interfaces::UiCanvasList;
using shared::AuthProviderIds;

namespace {

constexpr const char* Failure = "Settings.SecureAccount.Failure";
constexpr const char* AlreadyConnected = "Settings.SecureAccount.AlreadyConnected";

}  // namespace

bool AccountLinkingService::OffersFacebook() const {
  return featureFlagsService->IsOn(backend::BaseFeatureFlags::FacebookEnabled) && !facebookSettings->AppId.empty();
}

bool AccountLinkingService::OffersAccounts() const {
  return buildTimeSettings->GooglePlayServicesEnabled || buildTimeSettings->SignInWithAppleEnabled || OffersFacebook();
}

void AccountLinkingService::LinkGooglePlay() {
  if (firebaseService->IsSignedInWithGooglePlay()) return Tell(AlreadyConnected);
  if (!buildTimeSettings->GooglePlayServicesEnabled) return Tell(Failure);
  Link(&AccountLinkingService::AskGooglePlay).Forget();
}

// The devices that the app runs on don't offer this sign-in.
void AccountLinkingService::LinkApple() {
  Tell(firebaseService->IsSignedInWithApple() ? AlreadyConnected : Failure);
}

void AccountLinkingService::LinkFacebook() {
  if (!facebookService->IsInitialized()) return Tell(Failure);
  if (firebaseService->IsSignedInWithFacebook()) return Tell(AlreadyConnected);
  Link(&AccountLinkingService::AskFacebook).Forget();
}

base::Task<AccountLinkingService::Credential> AccountLinkingService::AskGooglePlay() {
  const auto code = co_await playGames->SignIn();
  if (!code) throw base::Error("Error signin in, status: cancelled");
  co_return Credential{AuthProviderIds::PlayGames, *code};
}

base::Task<AccountLinkingService::Credential> AccountLinkingService::AskFacebook() {
  const auto login = co_await facebookService->Login();
  if (login.AccessToken.empty() || login.Cancelled || !login.Error.empty())
    throw base::Error("Error signin in, status: " + login.Error);
  base::LogInfo("Facebook access token received");
  co_return Credential{AuthProviderIds::Facebook, login.AccessToken};
}

base::Task<> AccountLinkingService::Link(CredentialSource source) {
  switch (co_await TryToLink(source)) {
    case LinkStatus::Success:
      co_return;
    case LinkStatus::Failure:
      co_return Tell(Failure);
    case LinkStatus::CredentialAlreadyLinked:
      break;
  }
  if (co_await EnterOtherAccount(source)) co_return co_await ChooseAccount(source);
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups,
                 shell::AlertPopupUiData{.HeaderText = l10n->GetText("AccountLinking.AlreadyLinked.Title"),
                                         .MessageText = l10n->GetText("AccountLinking.AlreadyLinked.Copy")});
}

base::Task<AccountLinkingService::LinkStatus> AccountLinkingService::TryToLink(CredentialSource source) {
  const interfaces::InteractionBlock block{*interactionBlockService};
  try {
    const Credential credential = co_await (this->*source)();
    co_await signIn->LinkWithCredential(credential);
    co_await FinishLinking(credential.ProviderId);
    co_return LinkStatus::Success;
  } catch (const base::Error& error) {
    if (std::string_view{error.what()} == shared::AccountErrors::CredentialAlreadyInUse)
      co_return LinkStatus::CredentialAlreadyLinked;
    base::LogException(std::current_exception(), "Linking an account");
  }
  co_return LinkStatus::Failure;
}

base::Task<> AccountLinkingService::FinishLinking(std::string providerId) {
  co_await metaGameFunctions->LinkAccount({.ProviderId = providerId, .Trigger = Trigger});
  Tell("Settings.SecureAccount.Success");
  messageBus->PublishOnMainThread(backend::FirebaseMessages::AccountLinkStatusChanged{});
}

base::Task<bool> AccountLinkingService::EnterOtherAccount(CredentialSource source) {
  const interfaces::InteractionBlock block{*interactionBlockService};
  try {
    secondSignIn->Client().SignOut();
    co_await secondSignIn->Client().SignInWithCredential(co_await (this->*source)());
    co_return true;
  } catch (const base::Error&) {
    base::LogException(std::current_exception(), "A look at the other account");
  }
  co_return false;
}

base::Task<> AccountLinkingService::ChooseAccount(CredentialSource source) {
  const std::string token = co_await secondSignIn->Client().GetIdToken(false);
  const auto reply = co_await metaGameFunctions->GetLinkedAccountInfo({.AccessToken = token});
  if (!reply || !reply->Payload || reply->Payload->Banned) co_return Tell(Failure);
  if (reply->Payload->Deleted) co_return co_await KeepCurrentAccount(source);
  interfaces::AccountLinkingPopupUiData choice;
  choice.CurrentAccountData = {*playerProfileService->MyPublicProfile(), inventoryService->Inventory(),
                               [this, source] { KeepCurrentAccount(source).Forget(); }};
  choice.OtherAccountData = {reply->Payload->PublicProfile, reply->Payload->Inventory,
                             [this, source] { KeepOtherAccount(source).Forget(); }};
  uiSystem->Open(uiCatalog->AccountLikingPopup, UiCanvasList::Popups, std::move(choice));
}

base::Task<> AccountLinkingService::KeepCurrentAccount(CredentialSource source) {
  if (!co_await MoveProvider(source)) co_return Tell(Failure);
  co_await SignInAgain(source);
}

// The player is asked before anything changes.
base::Task<bool> AccountLinkingService::MoveProvider(CredentialSource source) {
  const interfaces::InteractionBlock block{*interactionBlockService};
  bool isUnlinked = false;
  try {
    const Credential credential = co_await (this->*source)();
    const std::string otherToken = co_await secondSignIn->Client().GetIdToken(false);
    co_await secondSignIn->Client().UnlinkProvider(credential.ProviderId);
    isUnlinked = true;
    co_await signIn->LinkWithCredential(credential);
    co_await metaGameFunctions->UnLinkAccount(
        {.AccessToken = otherToken, .ProviderId = credential.ProviderId, .Trigger = Trigger});
    co_await FinishLinking(credential.ProviderId);
    co_return true;
  } catch (const base::Error&) {
    base::LogException(std::current_exception(), "Moving an outside account");
  }
  if (isUnlinked) co_await GiveBack(source);
  co_return false;
}

// Links the outside account to the other account again when it could not be moved. Otherwise nobody could open that
// account any more.
base::Task<> AccountLinkingService::GiveBack(CredentialSource source) {
  try {
    co_await secondSignIn->Client().LinkWithCredential(co_await (this->*source)());
  } catch (const base::Error&) {
    base::LogException(std::current_exception(), "The other account has lost its provider");
  }
}

// Signs the player in with the outside account. If he declines, he stays signed in as he is.
base::Task<> AccountLinkingService::SignInAgain(CredentialSource source) {
  std::optional<Credential> credential;
  try {
    credential = co_await (this->*source)();
  } catch (const base::Error&) {
    co_return base::LogException(std::current_exception(), "The session stays as it is");
  }
  try {
    co_await firebaseService->SignInWithCredentialAsync(*credential);
  } catch (const base::Error&) {
    base::LogException(std::current_exception(), "Signing in again");
    appService->ReloadApp();
  }
}

base::Task<> AccountLinkingService::KeepOtherAccount(CredentialSource source) {
  const interfaces::InteractionBlock block{*interactionBlockService};
  std::optional<Credential> credential;
  try {
    credential = co_await (this->*source)();
  } catch (const base::Error&) {
    co_return base::LogException(std::current_exception(), "The player keeps his account");
  }
  try {
    co_await firebaseService->SwitchAccount(*credential);
  } catch (const base::Error&) {
    base::LogException(std::current_exception(), "Switching accounts");
  }
  appService->ReloadApp();
}

void AccountLinkingService::Tell(const char* textKey) const {
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText(textKey)});
}

}  // namespace meta
