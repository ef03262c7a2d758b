#include "backend/firebase/firebase_service.h"

#include <algorithm>

#include "backend/firebase/listeners.h"
#include "base/log.h"
#include "shared/firebase/firebase_constants.h"
#include "shared/wire/tracking.h"

namespace backend {

using shared::AuthProviderIds;

void FirebaseService::Initialize() {
  if (!buildTimeSettings->FirebaseAnalyticsEnabled) {
    base::LogWarning("Firebase Analytics is disabled");
    return;
  }
  analytics->SetCollectionEnabled(true);
  SetAllowAdPersonalization(true);
}

void FirebaseService::Dispose() {
  // A copy, since each listener leaves the list while it stops.
  const auto listeners = activeFirestoreListener;
  for (FirestoreListener* listener : listeners) listener->StopListen();
  activeFirestoreListener.clear();
  FirestoreReads = FirestoreReadsFromCache = 0;
}

void FirebaseService::SetAllowAdPersonalization(bool isAllowed) {
  if (!buildTimeSettings->FirebaseAnalyticsEnabled) return;
  analytics->SetUserProperty("allow_ad_personalization_signals", isAllowed ? "true" : "false");
}

base::Task<> FirebaseService::SignInGuestAsync() {
  const auto user = co_await signIn->SignInAnonymously();
  base::LogInfo("SignInAnonymously successful: UserId: {}", user.UserId);
}

base::Task<> FirebaseService::SignInWithCustomTokenAsync(std::string customToken) {
  const auto user = co_await signIn->SignInWithCustomToken(std::move(customToken));
  base::LogInfo("SignInWithCustomToken successful: UserId: {}", user.UserId);
}

base::Task<shared::SignedInUser> FirebaseService::SignInWithCredentialAsync(platform::AuthCredential credential) {
  return signIn->SignInWithCredential(std::move(credential));
}

base::Task<> FirebaseService::SwitchAccount(platform::AuthCredential credential) {
  // The old session lasts until the new one is there: a guest may have no other way back.
  co_await signIn->SignInWithCredential(std::move(credential));
}

base::Task<AuthResponseResult> FirebaseService::SignInWithGooglePlay() {
  if (!buildTimeSettings->GooglePlayServicesEnabled) co_return AuthResponseResult::Error;
  const auto code = co_await playGames->SignIn();
  if (!code) co_return AuthResponseResult::Error;
  co_return co_await SignInWithProvider({AuthProviderIds::PlayGames, *code});
}

base::Task<AuthResponseResult> FirebaseService::SignInWithApple() {
  return base::Task<AuthResponseResult>::FromResult(AuthResponseResult::Error);
}

base::Task<AuthResponseResult> FirebaseService::SignInWithFacebook() {
  const auto login = co_await facebookService->Login();
  if (!login.Error.empty() || login.Cancelled || login.AccessToken.empty()) co_return AuthResponseResult::Error;
  base::LogInfo("Facebook access token received");
  co_return co_await SignInWithProvider({AuthProviderIds::Facebook, login.AccessToken});
}

base::Task<AuthResponseResult> FirebaseService::SignInWithProvider(platform::AuthCredential credential) {
  try {
    co_await signIn->SignInWithCredential(std::move(credential));
    co_return AuthResponseResult::Success;
  } catch (const platform::SignInError&) {
    base::LogException(std::current_exception(), "Sign-in");
    co_return AuthResponseResult::Error;
  }
}

bool FirebaseService::IsSignedInWithGooglePlay() const {
  return IsSignedInWith(AuthProviderIds::PlayGames);
}
bool FirebaseService::IsSignedInWithApple() const {
  return IsSignedInWith(AuthProviderIds::Apple);
}
bool FirebaseService::IsSignedInWithFacebook() const {
  return IsSignedInWith(AuthProviderIds::Facebook);
}

bool FirebaseService::IsSignedInWith(std::string_view providerId) const {
  const auto& user = signIn->CurrentUser();
  return user && std::any_of(user->Providers.begin(), user->Providers.end(),
                             [&](const auto& provider) { return provider.ProviderId == providerId; });
}

void FirebaseService::RegisterFirestoreListener(FirestoreListener& listener) {
  activeFirestoreListener.push_back(&listener);
}

void FirebaseService::UnregisterFirestoreListener(FirestoreListener& listener) {
  const auto found = std::find(activeFirestoreListener.begin(), activeFirestoreListener.end(), &listener);
  if (found != activeFirestoreListener.end()) activeFirestoreListener.erase(found);
}

}  // namespace backend
