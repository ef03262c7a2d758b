#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/id_token_cache.h"
#include "backend/integrations/facebook_service.h"
#include "foundation/message_bus.h"
#include "interfaces/build_time_settings.h"
#include "platform/accounts/sign_in_client.h"
#include "platform/analytics.h"
#include "platform/documents/firestore.h"
#include "platform/social/play_games.h"

namespace backend {

class FirestoreListener;

// How a sign-in with an outside account ended.
enum class AuthResponseResult {
  Success,
  Error,
  // The player has been told already.
  ReportedError
};

struct FirebaseMessages {
  // Somebody has signed in.
  struct Authenticated : foundation::IBusMessage {
    shared::SignedInUser FirebaseUser;
  };
  // The player's account has gained or lost an outside account.
  struct AccountLinkStatusChanged : foundation::IBusMessage {};
};

// Who is signed in, the ways to sign in, and access to the documents.
class IFirebaseService {
 public:
  virtual ~IFirebaseService() = default;

  // None when nobody is signed in.
  virtual std::optional<shared::SignedInUser> GetCurrentUser() const = 0;
  virtual bool IsAuthenticated() const = 0;
  // Empty when nobody is signed in.
  virtual std::string GetCurrentUserId() const = 0;
  // None when nobody is signed in.
  virtual base::Task<std::optional<std::string>> GetCurrentUserToken() = 0;
  virtual platform::FirebaseFirestore Firestore() const = 0;

  virtual void SetAllowAdPersonalization(bool isAllowed) = 0;
  virtual void SignOut() = 0;

  // These three fail with a platform::SignInError.
  virtual base::Task<> SignInGuestAsync() = 0;
  virtual base::Task<> SignInWithCustomTokenAsync(std::string customToken) = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCredentialAsync(platform::AuthCredential credential) = 0;
  // Leaves the account and enters another one.
  virtual base::Task<> SwitchAccount(platform::AuthCredential credential) = 0;
  virtual base::Task<AuthResponseResult> SignInWithGooglePlay() = 0;
  virtual base::Task<AuthResponseResult> SignInWithApple() = 0;
  virtual base::Task<AuthResponseResult> SignInWithFacebook() = 0;

  virtual bool IsSignedInWithGooglePlay() const = 0;
  virtual bool IsSignedInWithApple() const = 0;
  virtual bool IsSignedInWithFacebook() const = 0;

  // For the developers' overlay.
  int FirestoreReads = 0;
  int FirestoreReadsFromCache = 0;
  virtual int FirestoreListenerCount() const = 0;
  // All of them stop when the scene ends.
  virtual void RegisterFirestoreListener(FirestoreListener& listener) = 0;
  virtual void UnregisterFirestoreListener(FirestoreListener& listener) = 0;
};

class FirebaseService final : public IFirebaseService, public base::Owner {
 public:
  void Initialize();
  void Dispose();

  std::optional<shared::SignedInUser> GetCurrentUser() const override { return signIn->CurrentUser(); }
  bool IsAuthenticated() const override { return signIn->CurrentUser().has_value(); }
  std::string GetCurrentUserId() const override { return IsAuthenticated() ? signIn->CurrentUser()->UserId : ""; }
  base::Task<std::optional<std::string>> GetCurrentUserToken() override { return idTokenCache->GetToken(); }
  platform::FirebaseFirestore Firestore() const override { return platform::FirebaseFirestore{*documents}; }

  void SetAllowAdPersonalization(bool isAllowed) override;
  void SignOut() override { signIn->SignOut(); }

  base::Task<> SignInGuestAsync() override;
  base::Task<> SignInWithCustomTokenAsync(std::string customToken) override;
  base::Task<shared::SignedInUser> SignInWithCredentialAsync(platform::AuthCredential credential) override;
  base::Task<> SwitchAccount(platform::AuthCredential credential) override;
  base::Task<AuthResponseResult> SignInWithGooglePlay() override;
  base::Task<AuthResponseResult> SignInWithApple() override;
  base::Task<AuthResponseResult> SignInWithFacebook() override;

  bool IsSignedInWithGooglePlay() const override;
  bool IsSignedInWithApple() const override;
  bool IsSignedInWithFacebook() const override;

  int FirestoreListenerCount() const override { return static_cast<int>(activeFirestoreListener.size()); }
  void RegisterFirestoreListener(FirestoreListener& listener) override;
  void UnregisterFirestoreListener(FirestoreListener& listener) override;

 private:
  base::Task<AuthResponseResult> SignInWithProvider(platform::AuthCredential credential);
  bool IsSignedInWith(std::string_view providerId) const;

  base::Inject<platform::ISignInClient> signIn;
  base::Inject<platform::IDocumentClient> documents;
  base::Inject<platform::IPlayGames> playGames;
  base::Inject<platform::IAnalytics> analytics;
  base::Inject<IdTokenCache> idTokenCache;
  base::Inject<IFacebookService> facebookService;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;

  std::vector<FirestoreListener*> activeFirestoreListener;
};

}  // namespace backend
