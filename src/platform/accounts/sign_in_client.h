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

// An outside provider's proof of who the player is there.
struct AuthCredential {
  std::string ProviderId;
  std::string Token;
};

// Who is signed in on this device. Main thread only.
class ISignInClient {
 public:
  virtual ~ISignInClient() = default;

  // Raised for another user, for none, and for a fresh token of the same user.
  base::Event<> IdTokenChanged;

  // None when nobody is signed in.
  virtual const std::optional<shared::SignedInUser>& CurrentUser() const = 0;
  // The user whose account was lost with a damaged database, and whom the current one replaces. Usually empty.
  virtual const std::string& LostUserId() const = 0;

  // Fail with a SignInError and then change nothing.
  virtual base::Task<shared::SignedInUser> SignInAnonymously() = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCustomToken(std::string customToken) = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCredential(AuthCredential credential) = 0;
  virtual void SignOut() = 0;

  // Lets the current user sign in with the outside account, too. One that is linked to another user is refused with
  // AccountErrors::CredentialAlreadyInUse.
  virtual base::Task<shared::SignedInUser> LinkWithCredential(AuthCredential credential) = 0;
  virtual base::Task<shared::SignedInUser> UnlinkProvider(std::string providerId) = 0;
  // The current user's token for calls to the backend. Fails when nobody is signed in.
  virtual base::Task<std::string> GetIdToken(bool forceRefresh) = 0;
};

// Signs in to the service of a game, and stays signed in across restarts.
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

// A second sign-in, to look at another account beside the player's own. It isn't kept after a restart.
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
