#pragma once

#include "backend/config/config_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/integrations/adjust_service.h"
#include "base/container.h"
#include "foundation/view_sequence.h"
#include "interfaces/market_service.h"
#include "interfaces/player_avatars.h"
#include "interfaces/player_profile.h"
#include "shared/design/player_regions.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

class PlayerProfileService final : public interfaces::IPlayerProfileService, public base::Owner {
 public:
  // "de_DE": its region decides what made-up guests are called, such as "Gast_6354".
  explicit PlayerProfileService(std::string culture) : deviceCulture(std::move(culture)) {}
  void Dispose();

  base::Task<> MyProfilesStartListen() override;
  const shared::PublicProfile* MyPublicProfile() const override { return publicProfile ? &*publicProfile : nullptr; }
  const shared::PrivateProfile* MyPrivateProfile() const override {
    return privateProfile ? &*privateProfile : nullptr;
  }
  base::Task<std::optional<shared::PublicProfile>> FetchPublicProfile(std::string userId) override;

  shared::PublicProfile CreateBotPublicProfile(const std::string& userId) const override;
  shared::PublicProfile CreateFakePlayerBotPublicProfile(const std::string& userId,
                                                         const std::vector<std::string>& blockedNames) const override;
  shared::PublicProfile CreateFtuePlayerBotPublicProfile(const std::string& userId,
                                                         shared::AvatarGenderEnum gender) const override;

  void CheckPendingLevelUps(std::function<void()> onComplete, bool transparentBackground,
                            const foundation::UiCanvasLayerDefinition& layer) override;
  void CheckPendingVipRankUps(std::function<void()> onComplete, bool transparentBackground,
                              const foundation::UiCanvasLayerDefinition& layer) override;
  void OpenMyPlayerInfoPopup() override;

  shared::LevelDefinition GetLevelDefinition(int level) const override;
  int GetXpToNextLevel() const override;
  int GetXpToNextLevel(int level) const override { return GetLevelDefinition(level).XpToNextLevel; }
  bool IsMaxLevel(int level) const override;
  base::Task<> ClaimLevelUpReward(int level) override;
  bool IsMyFirstGame() const override;

 private:
  base::Task<> CelebrateLevels(bool transparentBackground, const foundation::UiCanvasLayerDefinition& layer);
  void OnPublicSnapshot(const platform::DocumentSnapshot& document);
  void OnPrivateSnapshot(const platform::DocumentSnapshot& document);
  std::string PickFakeName(class BotLottery& lottery, shared::AvatarGenderEnum gender,
                           const std::vector<std::string>& blockedNames) const;

  const std::string deviceCulture;
  std::optional<shared::PublicProfile> publicProfile;
  std::optional<shared::PrivateProfile> privateProfile;
  std::vector<foundation::AnyUiData> pendingVipRankUps;
  base::Task<> levelUps = base::Task<>::Done();
  // Since the last check that had an `onComplete`.
  std::vector<int> celebratedLevels;
  base::Task<> vipRankUps = base::Task<>::Done();
  backend::DocumentListener publicListener;
  backend::DocumentListener privateListener;

  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<shared::IPlayerRegionProvider> playerRegionProvider;
  base::Inject<shared::IPlayerAvatars> playerAvatars;
  base::Inject<interfaces::IFakePlayerNameProvider> fakePlayerNameProvider;
  base::Inject<backend::IAdjustService> adjustService;
  base::Inject<interfaces::IMarketService> marketService;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<interfaces::ILocalizationService> localizationService;
  base::Inject<shell::L10N> l10n;
};

// A hash that is the same on all devices.
std::int32_t StableHash(std::string_view text);

}  // namespace meta
