#include "service/profile_functions.h"

#include <algorithm>

#include "base/codec.h"
#include "base/collections.h"
#include "base/identity.h"
#include "service/inbox_functions.h"
#include "service/leagues.h"
#include "service/mission_functions.h"
#include "service/offers.h"
#include "service/sticker_functions.h"
#include "service/tournament_boards.h"
#include "shared/config/markets.h"
#include "shared/design/item_list.h"
#include "shared/design/player_names.h"
#include "shared/design/player_regions.h"
#include "shared/domains/leagues.h"
#include "shared/domains/trophies.h"
#include "shared/firebase/firebase_constants.h"
#include "shared/wire/device_id_helper.h"

namespace service {
namespace {

using namespace shared::MetaGameRequests;
using Profiles = shared::PlayerProfileConstants;

// Older services read the same data, so this isn't FirebaseAuthConstants::DeletedDateKey.
constexpr const char* Deleted = "DeletedDate";

// What was decided about an account. Only for reading: where nothing was decided, nothing is stored.
struct AccountState {
  std::optional<base::TimePoint> DeletedDate;
  bool Banned = false;
};
BOOST_DESCRIBE_STRUCT(AccountState, (), (DeletedDate, Banned))

// Each change on a board is sent to the apps of the whole league: a player who keeps changing his name would flood
// them.
constexpr base::Duration ChangePause = std::chrono::seconds{1};
// A board sends the links of all its players: with longer ones it would be too large to be sent at all.
constexpr std::size_t LongestLink = 2000;

std::string BackendProfileOf(const std::string& userId) {
  return Profiles::GetBackendProfileDocumentPath(std::string(Root), userId);
}

AccountState StateOf(const DocumentStore& store, const std::string& userId) {
  return LoadIfWhole<AccountState>(store, BackendProfileOf(userId)).value_or(AccountState{});
}

// The id that customer support asks for: "7KQF-25XM-B8PA-W3TD".
std::string NewPlatformUserId() {
  constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  std::string id;
  for (const std::uint8_t byte : base::RandomBytes(16)) {
    if (id.size() % 5 == 4) id += '-';
    id += letters[byte % letters.size()];
  }
  return id;
}

}  // namespace

ProfileFunctions::ProfileFunctions(Functions& functions, Accounts& gameAccounts, const Ledger& gameLedger,
                                   std::string deviceSalt, std::string playerCountry)
    : accounts(gameAccounts),
      ledger(gameLedger),
      avatars(ledger.design.Game),
      guestSalt(std::move(deviceSalt)),
      country(std::move(playerCountry)) {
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
  functions.Add<shared::MetaGameRequests::GetLinkedAccountInfo>(*this, &ProfileFunctions::GetLinkedAccountInfo);
  functions.Add<shared::MetaGameRequests::LinkAccount>(*this, &ProfileFunctions::LinkAccount);
  functions.Add<shared::MetaGameRequests::UnlinkAccount>(*this, &ProfileFunctions::UnlinkAccount);
}

void ProfileFunctions::PutUnreadableAside(const Player& player) const {
  const auto check = [&]<class Record>(Player::PathOfUser pathOf, Record) {
    PutAsideIfDamaged<Record>(ledger.store, player.Own(pathOf));
  };
  // For documents with any fields.
  constexpr shared::EmptyPayload free;
  check(Profiles::GetBackendProfileDocumentPath, AccountState{});
  check(Profiles::GetPublicProfileDocumentPath, shared::PublicProfile{});
  check(Profiles::GetPrivateProfileDocumentPath, shared::PrivateProfile{});
  check(shared::InventoryConstants::GetInventoryDocumentPath, shared::ItemContainer{});
  check(shared::TimerConstants::GetTimerDocumentPath, free);
  check(shared::UserPrefsConstants::GetUserPrefsDocumentPath, free);
  check(shared::MissionsConstants::GetMissionsProgressPath, shared::MissionsProgress{});
  check(shared::StickerCollectionConstants::GetStickerCollectionProgressPath, shared::StickerCollectionProgress{});
  check(shared::TrophyCollectionConstants::GetTrophyCollectionPath, shared::TrophyCollectionProgress{});
  check(OffersPath, OfferState{});
  for (const auto& league : ledger.design.Leagues)
    PutAsideIfDamaged<shared::ParticipantInfo>(ledger.store, shared::LeaguesConstants::GetParticipantInfoPath(
                                                                 std::string(Root), league.LeagueId, player.Id()));
}

void ProfileFunctions::Welcome(Player& player) const {
  PutUnreadableAside(player);
  const auto lacks = [&](Player::PathOfUser pathOf) { return !ledger.store.Contains(player.Own(pathOf)); };
  if (lacks(Profiles::GetPublicProfileDocumentPath))
    player.Save(Profiles::GetPublicProfileDocumentPath, NewProfile(player.Id()));
  if (lacks(Profiles::GetPrivateProfileDocumentPath))
    player.Save(Profiles::GetPrivateProfileDocumentPath, shared::PrivateProfile{});
  if (!lacks(shared::InventoryConstants::GetInventoryDocumentPath)) return;
  player.Save(shared::InventoryConstants::GetInventoryDocumentPath, shared::ItemContainer{});
  player.Credit(ledger.design.StartInventory);
}

shared::PublicProfile ProfileFunctions::NewProfile(const std::string& userId) const {
  const auto faces = avatars.GetDefaultPlayerAvatarIds();
  shared::PublicProfile profile;
  profile.PlayerName = shared::PlayerNameConstants::GetGuestPlayerName(userId, country);
  profile.Region = shared::PlayerRegions::Common().front();
  profile.Avatar =
      faces[static_cast<std::size_t>(base::UniformHashingAlgorithm::GetHash(userId, static_cast<int>(faces.size())))];
  profile.JoinDate = ledger.Now();
  return profile;
}

bool ProfileFunctions::IsBanned(const std::string& userId) const {
  return StateOf(ledger.store, userId).Banned;
}

bool ProfileFunctions::IsGone(const std::string& userId) const {
  const auto deleted = StateOf(ledger.store, userId).DeletedDate;
  return deleted && ledger.Now() - *deleted > shared::FirebaseAuthConstants::AccountRestoreTimeoutServer;
}

Reply<GetGuestToken> ProfileFunctions::GetGuestToken(UserId, Request<shared::MetaGameRequests::GetGuestToken> request) {
  CheckText(request.DeviceId, "a device id");
  if (request.Checksum != shared::DeviceIdHelper::HashDeviceId(request.DeviceId, guestSalt))
    RefuseData("The checksum does not belong to this device");
  // If the account is gone for good, the device gets a new one.
  if (IsGone(accounts.FindGuest(request.DeviceId))) accounts.ForgetDevice(request.DeviceId);
  return {accounts.MakeGuestToken(request.DeviceId)};
}

Reply<Login> ProfileFunctions::Login(UserId userId, Request<shared::MetaGameRequests::Login>) {
  const base::TimePoint now = ledger.Now();
  Player player = ledger.Open(userId);
  Welcome(player);
  // Corrects what a clock that was ahead has put off too far.
  Attempt(ledger.store, "Times of " + userId, [&] {
    player.ShortenTimers();
    ShortenMissions(ledger, userId);
    LeaveLaterSeason(ledger, userId);
  });
  Reply<shared::MetaGameRequests::Login> reply;
  if (IsBanned(userId)) reply.Banned = true;
  reply.UserDeletedDate = StateOf(ledger.store, userId).DeletedDate;
  if (reply.UserDeletedDate) reply.UserDeletedLongerThanRestoreTimeout = IsGone(userId);
  player.UpdatePrivate([now](shared::PrivateProfile& own) {
    if (own.PlatformUserId.empty()) own.PlatformUserId = NewPlatformUserId();
    for (shared::VideoWatchInfo& video : own.VideoWatchLog) video.Timestamp = std::min(video.Timestamp, now);
  });
  RemoveExpiredMessages(ledger, userId);
  DeliverLetters(ledger, userId);

  player.UpdatePublic([&](shared::PublicProfile& profile) {
    profile.LastLogin = now;
    ++profile.LoginCounter;
  });
  return reply;
}

Reply<shared::ConfigRequests::GetVariants> ProfileFunctions::GetVariants(UserId, const shared::EmptyPayload&) {
  // Each document names the revision in force; the variants are below it.
  Reply<shared::ConfigRequests::GetVariants> reply;
  const std::string collection = std::string(Root) + '/' + shared::ConfigFirestoreHelper::FrontendConfig;
  for (const Document& config : ledger.store.ReadCollection(collection)) {
    const auto* revision = shared::FindField(config.fields, "Revision");
    if (revision && revision->As<std::string>())
      reply.Variants[config.path.substr(collection.size() + 1)] = *revision->As<std::string>();
  }
  return reply;
}

shared::EmptyPayload ProfileFunctions::DeleteAccount(UserId userId, const shared::EmptyPayload&) {
  auto state = ledger.store.Read(BackendProfileOf(userId)).value_or(shared::DocumentMap{});
  state.try_emplace(Deleted, ledger.Now());
  ledger.store.Write(BackendProfileOf(userId), state);
  return Done;
}

shared::EmptyPayload ProfileFunctions::RestoreDeletedAccount(UserId userId, const shared::EmptyPayload&) {
  auto state = ledger.store.Read(BackendProfileOf(userId)).value_or(shared::DocumentMap{});
  if (IsGone(userId)) throw Refusal(shared::RequestErrorCode::PlayerDeleted, "The account is gone for good");
  state.erase(Deleted);
  ledger.store.Write(BackendProfileOf(userId), state);
  return Done;
}

Reply<shared::MetaGameRequests::GetLinkedAccountInfo> ProfileFunctions::GetLinkedAccountInfo(
    UserId, Request<shared::MetaGameRequests::GetLinkedAccountInfo> request) {
  const auto other = accounts.Verify(request.AccessToken);
  if (!other) RefuseData("Not the token of an account");
  Player player = ledger.Open(other->userId);
  Welcome(player);
  return {.PublicProfile = player.Public(),
          .Inventory = player.Inventory(),
          .Banned = IsBanned(other->userId),
          .Deleted = StateOf(ledger.store, other->userId).DeletedDate.has_value()};
}

// The link itself is kept by `accounts`; here it only counts for missions.
shared::EmptyPayload ProfileFunctions::LinkAccount(UserId userId,
                                                   Request<shared::MetaGameRequests::LinkAccount> request) {
  CheckText(request.ProviderId, "an outside account");
  if (accounts.IsLinked(userId, request.ProviderId)) ledger.Open(userId).Count({{shared::MissionTypes::fb_connect}});
  return Done;
}

shared::EmptyPayload ProfileFunctions::UnlinkAccount(UserId, Request<shared::MetaGameRequests::UnlinkAccount> request) {
  CheckText(request.ProviderId, "an outside account");
  if (!accounts.Verify(request.AccessToken)) RefuseData("Not the token of an account");
  return Done;
}

void ProfileFunctions::ShowOnBoards(const Player& player) const {
  RenameInLeagues(ledger.store, ledger.design, player);
  RenameInTournaments(ledger.store, player);
}

void ProfileFunctions::ShowChangeOnBoards(const Player& player, base::TimePoint lastChange) {
  if (std::chrono::abs(ledger.Now() - lastChange) >= ChangePause) return ShowOnBoards(player);
  behindOnBoards.insert(player.Id());
}

void ProfileFunctions::CatchUpOnBoards() {
  std::erase_if(behindOnBoards, [this](const std::string& userId) {
    return Attempt(ledger.store, "New name of " + userId, [&] { ShowOnBoards(ledger.Open(userId)); });
  });
}

shared::EmptyPayload ProfileFunctions::SetPlayerName(UserId userId,
                                                     Request<shared::MetaGameRequests::SetPlayerName> request) {
  if (!shared::PlayerNameConstants::IsAllowedPlayerName(request.PlayerName)) RefuseData("Not a name for a player");
  Player player = ledger.Open(userId);
  const base::TimePoint lastChange = player.Public().PlayerNameLastChange;
  player.UpdatePublic([&](shared::PublicProfile& profile) {
    profile.PlayerName = request.PlayerName;
    profile.PlayerNameLastChange = ledger.Now();
  });
  ShowChangeOnBoards(player, lastChange);
  return Done;
}

// The apps of all opponents open an avatar's link: only that of the player's own photo is allowed.
bool ProfileFunctions::IsAvatarOf(const std::string& userId, const std::string& avatar) const {
  if (avatars.GetAvatarGender(avatar) != shared::AvatarGenderEnum::None) return true;
  return !avatar.empty() && avatar.size() <= LongestLink &&
         std::ranges::count(accounts.Describe(userId).Providers, avatar, &shared::LinkedProvider::PhotoUrl) > 0;
}

shared::EmptyPayload ProfileFunctions::SetAvatar(UserId userId, Request<shared::MetaGameRequests::SetAvatar> request) {
  if (!IsAvatarOf(userId, request.Avatar)) RefuseData("Not an avatar");
  if (!request.AvatarSource.empty()) CheckText(request.AvatarSource, "the source of an avatar");
  Player player = ledger.Open(userId);
  const base::TimePoint lastChange = player.Public().AvatarLastChange;
  player.UpdatePublic([&](shared::PublicProfile& profile) {
    profile.Avatar = request.Avatar;
    profile.AvatarSource = request.AvatarSource;
    profile.AvatarLastChange = ledger.Now();
  });
  ShowChangeOnBoards(player, lastChange);
  return Done;
}

shared::EmptyPayload ProfileFunctions::SetPlayerRegion(UserId userId,
                                                       Request<shared::MetaGameRequests::SetPlayerRegion> request) {
  const auto& regions = shared::PlayerRegions::AllRegions();
  if (!base::Contains(regions, request.PlayerRegion)) RefuseData("Not a region");
  ledger.Open(userId).UpdatePublic([&](shared::PublicProfile& profile) { profile.Region = request.PlayerRegion; });
  return Done;
}

shared::EmptyPayload ProfileFunctions::ClaimLevelUpReward(
    UserId userId, Request<shared::MetaGameRequests::ClaimLevelUpReward> request) {
  Player player = ledger.Open(userId);
  player.UpdatePrivate([&](shared::PrivateProfile& own) {
    if (std::erase(own.PendingLevelUpRewards, request.Level) == 0) RefuseData("No reward waits for this level");
  });
  const auto index = static_cast<std::size_t>(request.Level - 1);
  if (index < ledger.design.Levels.size()) player.Credit(ledger.design.Levels[index].Rewards);
  return Done;
}

shared::EmptyPayload ProfileFunctions::FinishTimer(UserId userId,
                                                   Request<shared::MetaGameRequests::FinishTimer> request) {
  CheckText(request.TimerId, "a timer");
  ledger.Open(userId).FinishTimer(request.TimerId);
  return Done;
}

}  // namespace service
