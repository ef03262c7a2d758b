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

  // Fail with a SignInError and then change nothing.
  virtual base::Task<shared::SignedInUser> SignInAnonymously() = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCustomToken(std::string customToken) = 0;
  virtual base::Task<shared::SignedInUser> SignInWithCredential(AuthCredential credential) = 0;
  virtual void SignOut() = 0;

  // The current user's token for calls to the backend. Fails when nobody is signed in.
  virtual base::Task<std::string> GetIdToken(bool forceRefresh) = 0;
};

// Signs in at the service of a game and stays signed in over restarts of the app.
class SignInClient final : public ISignInClient, public base::Owner {
 public:
  SignInClient(std::string gameAddress, std::filesystem::path sessionFile);

  const std::optional<shared::SignedInUser>& CurrentUser() const override { return user; }
  base::Task<shared::SignedInUser> SignInAnonymously() override;
  base::Task<shared::SignedInUser> SignInWithCustomToken(std::string customToken) override;
  base::Task<shared::SignedInUser> SignInWithCredential(AuthCredential credential) override;
  void SignOut() override;
  base::Task<std::string> GetIdToken(bool forceRefresh) override;

 private:
  base::Task<shared::SignInReply> Ask(const char* route, std::string token);
  base::Task<shared::SignedInUser> SignIn(const char* route, std::string token);
  void Enter(shared::SignInReply reply);
  void KeepSession() const;
  void Leave();

  base::Inject<IHttpClient> http;
  std::string address;
  std::filesystem::path file;
  std::optional<shared::SignedInUser> user;
  std::string idToken;
  std::string refreshToken;
};

}  // namespace platform
