#pragma once

#include "service/accounts.h"
#include "service/ledger.h"
#include "shared/config/config_requests.h"
#include "shared/domains/meta_game_requests.h"

namespace service {

// Coming, going, and what players tell about themselves.
class ProfileFunctions {
 public:
  ProfileFunctions(Functions& functions, Accounts& gameAccounts, const Ledger& gameLedger, std::string deviceSalt);

  bool IsBanned(const std::string& userId) const;

 private:
  using Id = const std::string&;
  template <class Function>
  using Request = const typename Function::RequestPayload&;

  shared::MetaGameRequests::GetGuestToken::ResponsePayload GetGuestToken(
      Id, Request<shared::MetaGameRequests::GetGuestToken> request);
  shared::MetaGameRequests::Login::ResponsePayload Login(Id userId, Request<shared::MetaGameRequests::Login> request);
  shared::ConfigRequests::GetVariants::ResponsePayload GetVariants(Id userId, const shared::EmptyPayload&);
  shared::EmptyPayload DeleteAccount(Id userId, const shared::EmptyPayload&);
  shared::EmptyPayload RestoreDeletedAccount(Id userId, const shared::EmptyPayload&);
  shared::EmptyPayload SetPlayerName(Id userId, Request<shared::MetaGameRequests::SetPlayerName> request);
  shared::EmptyPayload SetAvatar(Id userId, Request<shared::MetaGameRequests::SetAvatar> request);
  shared::EmptyPayload SetPlayerRegion(Id userId, Request<shared::MetaGameRequests::SetPlayerRegion> request);
  shared::EmptyPayload ClaimLevelUpReward(Id userId, Request<shared::MetaGameRequests::ClaimLevelUpReward> request);
  shared::EmptyPayload FinishTimer(Id userId, Request<shared::MetaGameRequests::FinishTimer> request);

  Accounts& accounts;
  const Ledger& ledger;
  std::string guestSalt;
};

}  // namespace service
