#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

// Signing in: one POST to a route below the game's address, with a record as JSON each way. Every route replies with a
// SignInReply; the status is 200, or another one with `Error` set.
//
// The ID token is the bearer token of calls, documents and matches: a signed JWT with the claims "sub" (the user's id)
// and "exp" (Unix seconds). The refresh token is the session: the app keeps it (mode 0600), shows it to no one else and
// trades it for the next ID token, also after a restart.
namespace shared {

struct AccountRoutes {
  // A new user, who can only come back with the refresh token. The request is an empty SignInRequest.
  static constexpr const char* SignInAnonymously = "accounts/SignInAnonymously";
  // `Token` is the guest token of the function "GetGuestToken".
  static constexpr const char* SignInWithCustomToken = "accounts/SignInWithCustomToken";
  // `Token` is the proof of an outside account at `ProviderId`. Signs in the user that it is linked to, else a new one.
  static constexpr const char* SignInWithCredential = "accounts/SignInWithCredential";
  // With the same proof: links the outside account to the user of `IdToken`. Replies with the user alone.
  static constexpr const char* LinkCredential = "accounts/LinkCredential";
  // Unlinks the account at `ProviderId` from the user of `IdToken`. Replies with the user alone.
  static constexpr const char* UnlinkProvider = "accounts/UnlinkProvider";
  // `Token` is the refresh token; it stays valid.
  static constexpr const char* RefreshSession = "accounts/RefreshSession";
  // `Token` is the refresh token, which is invalid afterwards. Replies without a user.
  static constexpr const char* SignOut = "accounts/SignOut";
};

struct SignInRequest {
  std::string Token;
  std::string ProviderId;
  std::string IdToken;
};
BOOST_DESCRIBE_STRUCT(SignInRequest, (), (Token, ProviderId, IdToken))

struct AccountErrors {
  // The outside account is linked to another user.
  static constexpr const char* CredentialAlreadyInUse =
      "This credential is already associated with a different user account.";
};

// An outside account that the user can sign in with.
struct LinkedProvider {
  std::string ProviderId;
  std::string PhotoUrl;
  bool operator==(const LinkedProvider&) const = default;
};
BOOST_DESCRIBE_STRUCT(LinkedProvider, (), (ProviderId, PhotoUrl))

struct SignedInUser {
  std::string UserId;
  bool IsAnonymous = false;
  std::vector<LinkedProvider> Providers;
};
BOOST_DESCRIBE_STRUCT(SignedInUser, (), (UserId, IsAnonymous, Providers))

struct SignInReply {
  // Empty: signed in.
  std::string Error;
  SignedInUser User;
  std::string IdToken;
  std::string RefreshToken;
};
BOOST_DESCRIBE_STRUCT(SignInReply, (), (Error, User, IdToken, RefreshToken))

}  // namespace shared
