#pragma once

#include <set>

#include "service/accounts.h"
#include "service/ledger.h"
#include "shared/config/config_requests.h"
#include "shared/design/player_avatars.h"
#include "shared/domains/meta_game_requests.h"

namespace service {

// Login, deleted and linked accounts, and what players say about themselves.
class ProfileFunctions {
 public:
  ProfileFunctions(Functions& functions, Accounts& gameAccounts, const Ledger& gameLedger, std::string deviceSalt,
                   std::string playerCountry);

  bool IsBanned(const std::string& userId) const;
  // Shows the latest name and avatar of players who changed them too quickly for the boards.
  void CatchUpOnBoards();

 private:
  // Whether the account was deleted too long ago to be restored.
  bool IsGone(const std::string& userId) const;
  // Gives a player what he lacks: the app waits for both profiles after its login, and shows what is in the inventory.
  void Welcome(Player& player) const;
  shared::PublicProfile NewProfile(const std::string& userId) const;
  // Puts aside the player's documents that can't be read, which would make his calls fail. He begins these anew, and
  // keeps the rest.
  void PutUnreadableAside(const Player& player) const;

  Reply<shared::MetaGameRequests::GetGuestToken> GetGuestToken(
      UserId, Request<shared::MetaGameRequests::GetGuestToken> request);
  Reply<shared::MetaGameRequests::Login> Login(UserId userId, Request<shared::MetaGameRequests::Login> request);
  Reply<shared::ConfigRequests::GetVariants> GetVariants(UserId userId, const shared::EmptyPayload&);
  shared::EmptyPayload DeleteAccount(UserId userId, const shared::EmptyPayload&);
  shared::EmptyPayload RestoreDeletedAccount(UserId userId, const shared::EmptyPayload&);
  // The boards have their own copies of a player's name and avatar.
  void ShowOnBoards(const Player& player) const;
  // At once, or with the next CatchUpOnBoards().
  void ShowChangeOnBoards(const Player& player, base::TimePoint lastChange);
  shared::EmptyPayload SetPlayerName(UserId userId, Request<shared::MetaGameRequests::SetPlayerName> request);
  bool IsAvatarOf(const std::string& userId, const std::string& avatar) const;
  shared::EmptyPayload SetAvatar(UserId userId, Request<shared::MetaGameRequests::SetAvatar> request);
  shared::EmptyPayload SetPlayerRegion(UserId userId, Request<shared::MetaGameRequests::SetPlayerRegion> request);
  shared::EmptyPayload ClaimLevelUpReward(UserId userId, Request<shared::MetaGameRequests::ClaimLevelUpReward> request);
  shared::EmptyPayload FinishTimer(UserId userId, Request<shared::MetaGameRequests::FinishTimer> request);

  // Describes another account, whose token proves that it is the player's, too.
  Reply<shared::MetaGameRequests::GetLinkedAccountInfo> GetLinkedAccountInfo(
      UserId userId, Request<shared::MetaGameRequests::GetLinkedAccountInfo> request);
  shared::EmptyPayload LinkAccount(UserId userId, Request<shared::MetaGameRequests::LinkAccount> request);
  shared::EmptyPayload UnlinkAccount(UserId userId, Request<shared::MetaGameRequests::UnlinkAccount> request);

  Accounts& accounts;
  const Ledger& ledger;
  const shared::PlayerAvatars avatars;
  std::string guestSalt;
  std::string country;
  std::set<std::string> behindOnBoards;
};

}  // namespace service
