#pragma once

#include "backend/functions/backend_function.h"
#include "interfaces/vip_rank_service.h"
#include "platform/device_info.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"

namespace backend {

// Accounts, profile, shop and offers.
class MetaGameFunctions {
 public:
  base::Task<BackendReply<shared::MetaGameRequests::Login>> Login(bool testPlayer) const;
  // The one function that is called before anybody has signed in.
  base::Task<BackendReply<shared::MetaGameRequests::GetGuestToken>> GetGuestToken(const std::string& deviceId,
                                                                                  const std::string& checksum) const;
  // `transactionId` is that of the store, when the pack was paid for there.
  base::Task<BackendReply<shared::MetaGameRequests::BuyPack>> BuyPack(const std::string& packId,
                                                                      const std::string& transactionId,
                                                                      const std::string& buyTrigger) const;

  Blocking<shared::MetaGameRequests::DeleteAccount> DeleteAccount;
  Blocking<shared::MetaGameRequests::RestoreDeletedAccount> RestoreDeletedAccount;
  Quiet<shared::MetaGameRequests::FinishTimer> FinishTimer;
  Blocking<shared::MetaGameRequests::SetPlayerName> SetPlayerName;
  Blocking<shared::MetaGameRequests::SetAvatar> SetAvatar;
  Blocking<shared::MetaGameRequests::SetPlayerRegion> SetPlayerRegion;
  Blocking<shared::MetaGameRequests::ClaimLevelUpReward> ClaimLevelUpReward;
  Quiet<shared::MetaGameRequests::RefreshOffers> RefreshOffers;
  Quiet<shared::MetaGameRequests::ViewOfferInterstitial> ViewOfferInterstitial;
  // Reports a purchase in the stand-in store. On phones, the stores themselves do that.
  Quiet<shared::CheatsRequests::AddPurchase> AddPurchase;
  Blocking<shared::MetaGameRequests::GetLinkedAccountInfo> GetLinkedAccountInfo;
  Quiet<shared::MetaGameRequests::LinkAccount> LinkAccount;
  Quiet<shared::MetaGameRequests::UnlinkAccount> UnLinkAccount;

 private:
  base::Inject<IBackendService> backendService;
  base::Inject<BackendSettings> backendSettings;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<platform::IDeviceInfo> deviceInfo;
};

}  // namespace backend
