#include "meta/player_profile_service.h"

#include <algorithm>
#include <random>

#include "base/codec.h"
#include "base/collections.h"
#include "base/log.h"
#include "base/wait.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "interfaces/vip_rank_service.h"
#include "meta/market_service.h"
#include "shared/design/player_names.h"
#include "shared/domains/leagues.h"

namespace meta {

using interfaces::LevelUpScreenUiData;
using interfaces::PlayerProfileMessages;
using interfaces::VipRankUpScreenUiData;
using shared::AvatarGenderEnum;

// Draws the looks of made-up players. The same seed draws the same on every device, which the standard library's
// distributions don't promise.
class BotLottery {
 public:
  explicit BotLottery(std::string_view seed) : numbers(static_cast<std::uint32_t>(StableHash(seed))) {}
  // From `from` to below `to`.
  int Draw(int from, int to) {
    return to <= from ? from : from + static_cast<int>(numbers() % static_cast<unsigned>(to - from));
  }

 private:
  std::mt19937 numbers;
};

namespace {

// The first avatar of a gender is left to humans.
std::string PickAvatar(BotLottery& lottery, const std::vector<std::string>& avatars) {
  if (avatars.empty()) return "Avatar_Default";
  return avatars[avatars.size() == 1 ? 0 : static_cast<std::size_t>(lottery.Draw(1, static_cast<int>(avatars.size())))];
}

}  // namespace

std::int32_t StableHash(std::string_view text) {
  std::uint32_t even = 5381;
  std::uint32_t odd = 5381;
  bool isEven = true;
  for (const char16_t unit : base::ToUtf16(text)) {
    std::uint32_t& lane = isEven ? even : odd;
    lane = (lane * 33) ^ unit;
    isEven = !isEven;
  }
  return static_cast<std::int32_t>(even + odd * 1566083941u);
}

void PlayerProfileService::Dispose() {
  publicListener.StopListen();
  privateListener.StopListen();
}

base::Task<> PlayerProfileService::MyProfilesStartListen() {
  const std::string& root = firebaseSettings->RootDocumentPath;
  const std::string user = firebaseService->GetCurrentUserId();
  const auto exists = [](const platform::DocumentSnapshot& document) { return document.Exists(); };
  const auto documents = firebaseService->Firestore();
  const auto publicReady = publicListener.StartListenAsync(
      documents.Document(shared::PlayerProfileConstants::GetPublicProfileDocumentPath(root, user)),
      [this](const auto& document) { OnPublicSnapshot(document); }, exists);
  const auto privateReady = privateListener.StartListenAsync(
      documents.Document(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(root, user)),
      [this](const auto& document) { OnPrivateSnapshot(document); }, exists);
  co_await publicReady;
  co_await privateReady;
}

void PlayerProfileService::OnPublicSnapshot(const platform::DocumentSnapshot& document) {
  auto profile = document.ConvertTo<shared::PublicProfile>();
  if (!profile) throw base::Error("Missing public player profile");
  profile->IsLocalPlayer = true;
  const auto before = std::exchange(publicProfile, std::move(profile));
  messageBus->Publish(PlayerProfileMessages::MyPublicProfileUpdated{{}, *publicProfile});
  if (!before) return;
  if (publicProfile->VipRankInfo.VipRank > before->VipRankInfo.VipRank) {
    pendingVipRankUps.push_back(
        VipRankUpScreenUiData{{}, before->VipRankInfo.VipRank, publicProfile->VipRankInfo.VipRank});
    messageBus->Publish(interfaces::VipRankMessages::VipRankUpdated{});
  }
  if (publicProfile->Level != before->Level) {
    messageBus->Publish(PlayerProfileMessages::PlayerLevelChanged{{}, publicProfile->Level});
  }
}

void PlayerProfileService::OnPrivateSnapshot(const platform::DocumentSnapshot& document) {
  auto profile = document.ConvertTo<shared::PrivateProfile>();
  if (!profile) return;
  privateProfile = std::move(profile);
  marketService->SetMarket(privateProfile->Market);
  messageBus->Publish(PlayerProfileMessages::MyPrivateProfileUpdated{{}, *privateProfile});
  messageBus->Publish(interfaces::EcoScalingMessages::TiersUpdated{});
}

base::Task<std::optional<shared::PublicProfile>> PlayerProfileService::FetchPublicProfile(std::string userId) {
  if (!firebaseService->IsAuthenticated()) {
    base::LogError("User not authenticated");
    co_return std::nullopt;
  }
  const auto document = co_await firebaseService->Firestore()
                            .Document(shared::PlayerProfileConstants::GetPublicProfileDocumentPath(
                                firebaseSettings->RootDocumentPath, userId))
                            .GetSnapshotAsync();
  auto profile = document.ConvertTo<shared::PublicProfile>();
  if (profile) profile->IsLocalPlayer = userId == firebaseService->GetCurrentUserId();
  co_return profile;
}

shared::PublicProfile PlayerProfileService::CreateBotPublicProfile(const std::string& userId) const {
  // In 64 bits, as the smallest number has no positive counterpart in 32.
  const std::string digits = std::to_string(std::abs(static_cast<std::int64_t>(StableHash(userId))));
  shared::PublicProfile bot;
  bot.IsHuman = false;
  bot.Avatar = "Avatar_Default";
  bot.PlayerName = "Bot_" + digits.substr(0, 4);
  bot.Level = 42;
  bot.Region = "NA";
  return bot;
}

std::string PlayerProfileService::PickFakeName(BotLottery& lottery, AvatarGenderEnum gender,
                                               const std::vector<std::string>& blockedNames) const {
  const auto& all = fakePlayerNameProvider->GetFakePlayerNames(localizationService->CurrentLanguage(), gender);
  auto names = all;
  for (const std::string& blocked : blockedNames) {
    const auto place = std::find(names.begin(), names.end(), blocked);
    if (place != names.end()) names.erase(place);
  }
  if (names.empty()) names = all;
  return names.empty() ? "" : names[static_cast<std::size_t>(lottery.Draw(0, static_cast<int>(names.size())))];
}

shared::PublicProfile PlayerProfileService::CreateFakePlayerBotPublicProfile(
    const std::string& userId, const std::vector<std::string>& blockedNames) const {
  BotLottery lottery{userId};
  shared::PublicProfile bot;
  bot.IsHuman = false;
  const auto gender =
      lottery.Draw(0, 99) < fakePlayerNameProvider->GetFemaleRate() ? AvatarGenderEnum::Female : AvatarGenderEnum::Male;
  const bool isGuest = lottery.Draw(0, 99) < fakePlayerNameProvider->GetGuestRate();
  bot.PlayerName = isGuest ? shared::PlayerNameConstants::GetGuestPlayerName(userId, RegionOfCulture(deviceCulture))
                           : PickFakeName(lottery, gender, blockedNames);

  // There are more made-up players than names, so those of the same name have to look like the same player.
  BotLottery traits{bot.PlayerName};
  const auto regions = playerRegionProvider->GetRegionsByMarket(marketService->Market());
  if (!regions.empty()) {
    bot.Region = regions[static_cast<std::size_t>(traits.Draw(0, static_cast<int>(regions.size())))];
  }
  bot.Level = traits.Draw(1, 42);
  bot.LeagueDivision[shared::LeagueIds::Permanent] = traits.Draw(0, 7);
  bot.Avatar = PickAvatar(traits, playerAvatars->GetAvatarIds(gender));
  return bot;
}

shared::PublicProfile PlayerProfileService::CreateFtuePlayerBotPublicProfile(const std::string& userId,
                                                                             AvatarGenderEnum gender) const {
  BotLottery lottery{userId};
  shared::PublicProfile bot;
  bot.IsHuman = false;
  bot.Avatar = PickAvatar(lottery, playerAvatars->GetAvatarIds(gender));
  bot.PlayerName =
      l10n->GetText(gender == AvatarGenderEnum::Female ? "CoreGame.Ftue.BotNameFemale" : "CoreGame.Ftue.BotNameMale");
  bot.Level = lottery.Draw(1, 42);
  bot.LeagueDivision[shared::LeagueIds::Permanent] = lottery.Draw(0, 7);
  return bot;
}

void PlayerProfileService::CheckPendingLevelUps(std::function<void()> onComplete, bool transparentBackground,
                                                const foundation::UiCanvasLayerDefinition& layer) {
  if (!levelUps.IsDone()) return;
  if (onComplete) celebratedLevels.clear();
  levelUps = CelebrateLevels(transparentBackground, layer);
  if (onComplete) base::CallAfter(*this, levelUps, std::move(onComplete)).Forget();
}

// Goes on with levels that are gained while a screen is open.
base::Task<> PlayerProfileService::CelebrateLevels(bool transparentBackground,
                                                   const foundation::UiCanvasLayerDefinition& layer) {
  // Others were shown already, but their reward could not be claimed.
  const auto isNew = [this](int level) { return !base::Contains(celebratedLevels, level); };
  while (privateProfile) {
    const auto& pending = privateProfile->PendingLevelUpRewards;
    const auto level = std::ranges::find_if(pending, isNew);
    if (level == pending.end()) co_return;
    celebratedLevels.push_back(*level);
    co_await foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->LevelUpScreen, layer,
                                    {LevelUpScreenUiData{{}, *level, transparentBackground}});
  }
}

void PlayerProfileService::CheckPendingVipRankUps(std::function<void()> onComplete, bool transparentBackground,
                                                  const foundation::UiCanvasLayerDefinition& layer) {
  if (!vipRankService->IsVipSystemEnabled()) {
    if (onComplete) onComplete();
    return;
  }
  // Purchases and the lobby may both ask before the player has seen his new rank.
  if (vipRankUps.IsDone()) {
    auto screens = std::exchange(pendingVipRankUps, {});
    for (auto& screen : screens) screen.As<VipRankUpScreenUiData>()->TransparentBackground = transparentBackground;
    vipRankUps =
        foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->VipRankUpScreen, layer, std::move(screens));
  }
  if (onComplete) base::CallAfter(*this, vipRankUps, std::move(onComplete)).Forget();
}

void PlayerProfileService::OpenMyPlayerInfoPopup() {
  uiSystem->Open(uiCatalog->PlayerProfilePopup, interfaces::UiCanvasList::Popups,
                 interfaces::PlayerProfilePopupUiData{{}, firebaseService->GetCurrentUserId()});
}

shared::LevelDefinition PlayerProfileService::GetLevelDefinition(int level) const {
  const auto& levels = configService->Values().Levels.Value;
  return level >= 1 && level <= static_cast<int>(levels.size()) ? levels[static_cast<std::size_t>(level - 1)]
                                                                : shared::LevelDefinition{};
}

int PlayerProfileService::GetXpToNextLevel() const {
  return publicProfile ? GetXpToNextLevel(publicProfile->Level) : 0;
}

bool PlayerProfileService::IsMaxLevel(int level) const {
  return level >= static_cast<int>(configService->Values().Levels.Value.size());
}

base::Task<> PlayerProfileService::ClaimLevelUpReward(int level) {
  const auto reply = co_await metaGameFunctions->ClaimLevelUpReward({.Level = level});
  if (reply && reply->ErrorCode == shared::RequestErrorCode::Success) adjustService->TrackLevelUp(level);
}

bool PlayerProfileService::IsMyFirstGame() const {
  return !publicProfile ||
         (publicProfile->GetStatistic("GamesFinished") == 0 && publicProfile->GetStatistic("GamesAbandoned") == 0);
}

}  // namespace meta
