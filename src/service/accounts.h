#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/clock.h"
#include "service/database.h"
#include "service/tokens.h"
#include "shared/wire/accounts.h"

namespace service {

// Signs players in. Keeps their accounts, the devices that open guest accounts, and running sessions.
class Accounts {
 public:
  // Stand-ins for outside accounts prove nothing: trust them only where no stranger can reach the service. After
  // damage, earlier players are told why their accounts are gone.
  Accounts(Database& accountDatabase, const base::Clock& serviceClock, bool trustsStandIns, bool beganAfterDamage);

  // The reply to a sign-in route; none for any other route.
  std::optional<shared::SignInReply> Answer(std::string_view route, const shared::SignInRequest& request);

  // The same device always opens the same account, until ForgetDevice().
  std::string MakeGuestToken(std::string_view deviceId);
  // Empty for a new device.
  std::string FindGuest(std::string_view deviceId) const;
  void ForgetDevice(std::string_view deviceId);

  // Whose ID token this is; none for one that is forged or expired.
  std::optional<TokenClaims> Verify(std::string_view idToken) const;

  // Whether the user can also sign in with an outside account of this kind.
  bool IsLinked(const std::string& userId, const std::string& providerId) const;
  shared::SignedInUser Describe(const std::string& userId) const;

 private:
  std::string MakeUser(bool isAnonymous);
  std::optional<std::string> FindOwner(const shared::SignInRequest& credential);
  shared::SignInReply AnswerCredential(std::string_view route, const shared::SignInRequest& request);
  shared::SignInReply SignInWithCredential(const shared::SignInRequest& credential);
  shared::SignInReply LinkCredential(const std::string& userId, const shared::SignInRequest& credential);
  shared::SignInReply UnlinkProvider(const std::string& userId, const std::string& providerId);
  shared::SignInReply StartSession(const std::string& userId);
  shared::SignInReply Welcome(const std::string& userId, std::string refreshToken) const;
  shared::SignInReply RefreshSession(const std::string& refreshToken);

  Database& database;
  const base::Clock& clock;
  TokenSigner signer;
  const bool acceptsStandIns;
  const bool followsDamage;
};

}  // namespace service
