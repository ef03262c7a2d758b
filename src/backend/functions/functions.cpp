#include "backend/functions/meta_game_functions.h"
#include "backend/functions/ticket_functions.h"
#include "base/text.h"
#include "shared/design/eco_scaling.h"

namespace backend {

base::Task<BackendReply<shared::MetaGameRequests::Login>> MetaGameFunctions::Login(bool testPlayer) const {
  return backendService->Call<shared::MetaGameRequests::Login>(
      backendSettings->MetaGameInfo,
      {.TestPlayer = testPlayer ? std::optional{true} : std::nullopt, .DeviceModel = deviceInfo->GetDeviceModel()},
      {.IsBlocking = true});
}

base::Task<BackendReply<shared::MetaGameRequests::GetGuestToken>> MetaGameFunctions::GetGuestToken(
    const std::string& deviceId, const std::string& checksum) const {
  return backendService->CallUnauthenticated<shared::MetaGameRequests::GetGuestToken>(
      backendSettings->MetaGameInfo, {.DeviceId = deviceId, .Checksum = checksum}, {.IsBlocking = true});
}

base::Task<BackendReply<shared::MetaGameRequests::BuyPack>> MetaGameFunctions::BuyPack(
    const std::string& packId, const std::string& transactionId, const std::string& buyTrigger) const {
  shared::MetaGameRequests::BuyPack::RequestPayload request{
      .PackId = packId, .TransactionId = base::NoneIfEmpty(transactionId), .BuyTrigger = base::NoneIfEmpty(buyTrigger)};
  if (!vipRankService->IsVipSystemEnabled()) {
    request.IgnoreScalingGroups.push_back(shared::EcoScalingIds::VipScalingGroupId);
  }
  return backendService->Call<shared::MetaGameRequests::BuyPack>(backendSettings->MetaGameInfo, request,
                                                                 {.IsBlocking = true});
}

base::Task<BackendReply<shared::MatchMakingRequests::GetMatch>> TicketFunctions::GetMatch(
    const shared::Ticket& ticket) const {
  return backendService->Call<shared::MatchMakingRequests::GetMatch>(
      backendSettings->CoreGameInfo, {.MatchId = ticket.Assignment.MatchId},
      {.IsBlocking = true, .BackendVersion = base::NoneIfEmpty(ticket.BackendVersion)});
}

}  // namespace backend
