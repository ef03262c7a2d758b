#include "service/profile_functions.h"

#include <algorithm>

#include "service/inbox_functions.h"
#include "shared/design/item_list.h"
#include "shared/design/player_names.h"
#include "shared/design/player_regions.h"
#include "shared/wire/device_id_helper.h"

namespace service {
namespace {

using namespace shared::MetaGameRequests;

constexpr base::Duration RestoreTimeout = std::chrono::days{30};
constexpr const char* Deleted = "DeletedDate";
constexpr const char* Banned = "Banned";

std::string BackendProfileOf(const std::string& userId) {
  return shared::PlayerProfileConstants::GetBackendProfileDocumentPath(std::string(Root), userId);
}

// The app waits for both profiles after its login, and shows what is in the inventory.
void Welcome(Player& player, const GameDesign& design, base::TimePoint now) {
  shared::PublicProfile profile;
  profile.PlayerName = shared::PlayerNameConstants::GetGuestPlayerName(player.Id(), "");
  profile.Region = shared::PlayerRegions::Common().front();
  profile.Avatar = "Avatar_Default";
  profile.JoinDate = now;
  player.Save(player.Own("PublicProfile"), profile);
  player.Save(player.Own("PrivateProfile"), shared::PrivateProfile{});
  player.Save(player.Own("Inventory"), shared::ItemContainer{});
  player.Credit(design.StartInventory);
}

// Texts of the app that only its own screens give a meaning.
void CheckShortText(const std::string& text, const char* what) {
  if (text.empty() || text.size() > 200) RefuseData(std::string("Not ") + what);
}

}  // namespace

ProfileFunctions::ProfileFunctions(Functions& functions, Accounts& gameAccounts, const Ledger& gameLedger,
                                   std::string deviceSalt)
    : accounts(gameAccounts), ledger(gameLedger), guestSalt(std::move(deviceSalt)) {
  functions.AddOpen<shared::MetaGameRequests::GetGuestToken>(*this, &ProfileFunctions::GetGuestToken);
  functions.Add<shared::MetaGameRequests::Login>(*this, &ProfileFunctions::Login);
  functions.Add<shared::ConfigRequests::GetVariants>(*this, &ProfileFunctions::GetVariants);
  functions.Add<shared::MetaGameRequests::DeleteAccount>(*this, &ProfileFunctions::DeleteAccount);
  functions.Add<shared::MetaGameRequests::RestoreDeletedAccount>(*this, &ProfileFunctions::RestoreDeletedAccount);
  functions.Add<shared::MetaGameRequests::SetPlayerName>(*this, &ProfileFunctions::SetPlayerName);
  functions.Add<shared::MetaGameRequests::SetAvatar>(*this, &ProfileFunctions::SetAvatar);
  functions.Add<shared::MetaGameRequests::SetPlayerRegion>(*this, &ProfileFunctions::SetPlayerRegion);
  functions.Add<shared::MetaGameRequests::ClaimLevelUpReward>(*this, &ProfileFunctions::ClaimLevelUpReward);
  functions.Add<shared::MetaGameRequests::FinishTimer>(*this, &ProfileFunctions::FinishTimer);
}

bool ProfileFunctions::IsBanned(const std::string& userId) const {
  const auto state = ledger.store.Read(BackendProfileOf(userId));
  const auto* banned = state ? shared::FindField(*state, Banned) : nullptr;
  return banned && *banned == shared::DocumentValue(true);
}

GetGuestToken::ResponsePayload ProfileFunctions::GetGuestToken(
    Id, Request<shared::MetaGameRequests::GetGuestToken> request) {
  CheckShortText(request.DeviceId, "a device id");
  if (request.Checksum != shared::DeviceIdHelper::HashDeviceId(request.DeviceId, guestSalt))
    RefuseData("The checksum does not belong to this device");
  return {accounts.MakeGuestToken(request.DeviceId)};
}

Login::ResponsePayload ProfileFunctions::Login(Id userId, Request<shared::MetaGameRequests::Login>) {
  const base::TimePoint now = ledger.Now();
  Player player = ledger.Open(userId);
  shared::MetaGameRequests::Login::ResponsePayload reply;
  const auto state = ledger.store.Read(BackendProfileOf(userId)).value_or(shared::DocumentMap{});
  if (IsBanned(userId)) reply.Banned = true;
  if (const auto* deleted = shared::FindField(state, Deleted)) {
    reply.UserDeletedDate = *deleted->As<base::TimePoint>();
    reply.UserDeletedLongerThanRestoreTimeout = now - *reply.UserDeletedDate > RestoreTimeout;
  }
  if (!ledger.store.Read(player.Own("PublicProfile"))) Welcome(player, ledger.design, now);
  RemoveExpiredMessages(ledger, userId);

  auto profile = player.Public();
  profile.LastLogin = now;
  ++profile.LoginCounter;
  player.Save(player.Own("PublicProfile"), profile);
  return reply;
}

shared::ConfigRequests::GetVariants::ResponsePayload ProfileFunctions::GetVariants(Id, const shared::EmptyPayload&) {
  // Each document names the revision in force; the variants lie below it.
  shared::ConfigRequests::GetVariants::ResponsePayload reply;
  const std::string collection = std::string(Root) + '/' + shared::ConfigFirestoreHelper::FrontendConfig;
  for (const Document& config : ledger.store.ReadCollection(collection)) {
    const auto* revision = shared::FindField(config.fields, "Revision");
    if (revision && revision->As<std::string>())
      reply.Variants[config.path.substr(collection.size() + 1)] = *revision->As<std::string>();
  }
  return reply;
}

shared::EmptyPayload ProfileFunctions::DeleteAccount(Id userId, const shared::EmptyPayload&) {
  auto state = ledger.store.Read(BackendProfileOf(userId)).value_or(shared::DocumentMap{});
  state.try_emplace(Deleted, ledger.Now());
  ledger.store.Write(BackendProfileOf(userId), state);
  return Done;
}

shared::EmptyPayload ProfileFunctions::RestoreDeletedAccount(Id userId, const shared::EmptyPayload&) {
  auto state = ledger.store.Read(BackendProfileOf(userId)).value_or(shared::DocumentMap{});
  const auto* deleted = shared::FindField(state, Deleted);
  if (deleted && ledger.Now() - *deleted->As<base::TimePoint>() > RestoreTimeout)
    throw Refusal(shared::RequestErrorCode::PlayerDeleted, "The account is gone for good");
  state.erase(Deleted);
  ledger.store.Write(BackendProfileOf(userId), state);
  return Done;
}

shared::EmptyPayload ProfileFunctions::SetPlayerName(Id userId,
                                                     Request<shared::MetaGameRequests::SetPlayerName> request) {
  if (!shared::PlayerNameConstants::IsAllowedPlayerName(request.PlayerName)) RefuseData("Not a name for a player");
  Player player = ledger.Open(userId);
  auto profile = player.Public();
  profile.PlayerName = request.PlayerName;
  profile.PlayerNameLastChange = ledger.Now();
  player.Save(player.Own("PublicProfile"), profile);
  return Done;
}

shared::EmptyPayload ProfileFunctions::SetAvatar(Id userId, Request<shared::MetaGameRequests::SetAvatar> request) {
  CheckShortText(request.Avatar, "an avatar");
  Player player = ledger.Open(userId);
  auto profile = player.Public();
  profile.Avatar = request.Avatar;
  profile.AvatarSource = request.AvatarSource.substr(0, 200);
  profile.AvatarLastChange = ledger.Now();
  player.Save(player.Own("PublicProfile"), profile);
  return Done;
}

shared::EmptyPayload ProfileFunctions::SetPlayerRegion(Id userId,
                                                       Request<shared::MetaGameRequests::SetPlayerRegion> request) {
  const auto& regions = shared::PlayerRegions::AllRegions();
  if (std::find(regions.begin(), regions.end(), request.PlayerRegion) == regions.end()) RefuseData("Not a region");
  Player player = ledger.Open(userId);
  auto profile = player.Public();
  profile.Region = request.PlayerRegion;
  player.Save(player.Own("PublicProfile"), profile);
  return Done;
}

shared::EmptyPayload ProfileFunctions::ClaimLevelUpReward(
    Id userId, Request<shared::MetaGameRequests::ClaimLevelUpReward> request) {
  Player player = ledger.Open(userId);
  auto own = player.Private();
  const auto pending = std::find(own.PendingLevelUpRewards.begin(), own.PendingLevelUpRewards.end(), request.Level);
  if (pending == own.PendingLevelUpRewards.end()) RefuseData("No reward waits for this level");
  own.PendingLevelUpRewards.erase(pending);
  player.Save(player.Own("PrivateProfile"), own);
  const auto index = static_cast<std::size_t>(request.Level - 1);
  if (index < ledger.design.Levels.size()) player.Credit(ledger.design.Levels[index].Rewards);
  return Done;
}

shared::EmptyPayload ProfileFunctions::FinishTimer(Id userId, Request<shared::MetaGameRequests::FinishTimer> request) {
  ledger.Open(userId).FinishTimer(request.TimerId);
  return Done;
}

}  // namespace service
