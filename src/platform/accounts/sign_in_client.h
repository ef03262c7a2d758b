#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "base/container.h"
#include "base/event.h"
#include "base/task.h"
#include "platform/net/http_client.h"
#include "shared/wire/accounts.h"

namespace platform {

// The sign-in failed: refused by the service, or it could not be reached.
class SignInError : public base::Error {
 public:
  SignInError(const std::string& reason, bool isRefused) : Error(reason), IsRefused(isRefused) {}
  bool IsRefused;
};

// The proof that an outside provider gives of who somebody is there.
struct AuthCredential {
  std::string ProviderId;
  std::string Token;
};

// Who is signed in on this device. All on the main thread.
class ISignInClient {
 public:
  virtual ~ISignInClient() = default;

  // Another user, nobody, or a fresh token of the same user.
  base::Event<> IdTokenChanged;

  // None when nobody is signed in.
  virtual const std::optional<shared::SignedInUser>& CurrentUser() const = 0;
  // Who was signed in before, when his account was lost with a damaged database and the current user takes his place.
  // Empty for most.
  virtual const std::string& LostUserId() const = 0;

  // Fail with a SignInError and then change nothing.
  virtual base::Task<shared::SignedInUser> SignInAnonymously() = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCustomToken(std::string customToken) = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCredential(AuthCredential credential) = 0;
  virtual void SignOut() = 0;

  // From now on the outside account opens the current user's. A taken one is refused with
  // AccountErrors::CredentialAlreadyInUse.
  virtual base::Task<shared::SignedInUser> LinkWithCredential(AuthCredential credential) = 0;
  virtual base::Task<shared::SignedInUser> UnlinkProvider(std::string providerId) = 0;
  // The current user's token for calls to the backend. Fails when nobody is signed in.
  virtual base::Task<std::string> GetIdToken(bool forceRefresh) = 0;
};

// Signs in at the service of a game and stays signed in over restarts of the app.
class SignInClient final : public ISignInClient, public base::Owner {
 public:
  SignInClient(std::string gameAddress, std::filesystem::path sessionFile);

  const std::optional<shared::SignedInUser>& CurrentUser() const override { return user; }
  const std::string& LostUserId() const override { return lostUserId; }
  base::Task<shared::SignedInUser> SignInAnonymously() override;
  base::Task<shared::SignedInUser> SignInWithCustomToken(std::string customToken) override;
  base::Task<shared::SignedInUser> SignInWithCredential(AuthCredential credential) override;
  void SignOut() override;
  base::Task<shared::SignedInUser> LinkWithCredential(AuthCredential credential) override;
  base::Task<shared::SignedInUser> UnlinkProvider(std::string providerId) override;
  base::Task<std::string> GetIdToken(bool forceRefresh) override;

 private:
  base::Task<shared::SignInReply> Ask(const char* route, shared::SignInRequest request);
  base::Task<shared::SignedInUser> SignIn(const char* route, shared::SignInRequest request);
  base::Task<shared::SignedInUser> ChangeProviders(const char* route, shared::SignInRequest request);
  void Enter(shared::SignInReply reply);
  void KeepSession() const;
  void Leave();

  base::Inject<IHttpClient> http;
  std::string address;
  // Empty: the session ends with the app.
  std::filesystem::path file;
  std::optional<shared::SignedInUser> user;
  std::string lostUserId;
  std::string idToken;
  std::string refreshToken;
};

// For a look at another account, beside the player's own. Nothing of it is kept over a restart.
class ISecondSignIn {
 public:
  virtual ~ISecondSignIn() = default;
  virtual ISignInClient& Client() = 0;
};

class SecondSignIn final : public ISecondSignIn {
 public:
  explicit SecondSignIn(const std::string& gameAddress) : client(gameAddress, "") {}
  ISignInClient& Client() override { return client; }

 private:
  SignInClient client;
};

}  // namespace platform
