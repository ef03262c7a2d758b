#pragma once

#include "backend/config/feature_flags_service.h"
#include "backend/test_surroundings.h"
#include "interfaces/player_profile.h"
#include "interfaces/vip_rank_service.h"
#include "shell/screens/test_screens.h"

namespace shell {

// A player who has nothing to celebrate.
class PlainPlayer final : public interfaces::IPlayerProfileService {
 public:
  base::Task<> MyProfilesStartListen() override { return base::Task<>::Done(); }
  const shared::PublicProfile* MyPublicProfile() const override { return profile ? &*profile : nullptr; }
  const shared::PrivateProfile* MyPrivateProfile() const override { return nullptr; }
  base::Task<std::optional<shared::PublicProfile>> FetchPublicProfile(std::string) override {
    return base::Task<std::optional<shared::PublicProfile>>::FromResult({});
  }
  shared::PublicProfile CreateBotPublicProfile(const std::string&) const override { return {}; }
  shared::PublicProfile CreateFakePlayerBotPublicProfile(const std::string&,
                                                         const std::vector<std::string>&) const override {
    return {};
  }
  shared::PublicProfile CreateFtuePlayerBotPublicProfile(const std::string&, shared::AvatarGenderEnum) const override {
    return {};
  }
  void CheckPendingLevelUps(std::function<void()> onComplete, bool,
                            const foundation::UiCanvasLayerDefinition&) override {
    onComplete();
  }
  void CheckPendingVipRankUps(std::function<void()> onComplete, bool,
                              const foundation::UiCanvasLayerDefinition&) override {
    if (onComplete) onComplete();
  }
  void OpenMyPlayerInfoPopup() override {}
  shared::LevelDefinition GetLevelDefinition(int) const override { return {}; }
  int GetXpToNextLevel() const override { return 0; }
  int GetXpToNextLevel(int) const override { return 0; }
  bool IsMaxLevel(int) const override { return false; }
  base::Task<> ClaimLevelUpReward(int) override { return base::Task<>::Done(); }
  bool IsMyFirstGame() const override { return false; }

  std::optional<shared::PublicProfile> profile;
};

// MetaGameFunctions asks it only for purchases, and nothing is bought here.
class NoRanks final : public interfaces::IVipRankService {
 public:
  bool IsVipSystemEnabled() const override { return false; }
  std::string GetEcoScalingGroupId() const override { return {}; }
  const shared::VipRankInfo& GetVipRankInfo() const override { return info; }
  shared::VipRankInfo GetVipRankInfoBefore(const shared::VipRankInfo&, int) const override { return {}; }
  const shared::VipRankDefinition& GetVipRankDefinition(int) const override { return definition; }
  bool IsMaxRank(int) const override { return true; }

 private:
  shared::VipRankInfo info;
  shared::VipRankDefinition definition;
};

// The player is signed in, and the test answers for the service.
class SignedInTest : public ShellScreensTest {
 protected:
  SignedInTest();
  ~SignedInTest() override { scene.container.Stop(); }

  template <class T>
  T& Get() {
    return scene.container.Get<T>();
  }
  std::string TextOf(const std::string& name) { return scene.Find(name).Get<engine::Text>()->GetText(); }

  static constexpr const char* User = "anna";
  backend::ScriptedBackend backend{scene.stage.GetClock()};
  backend::DefaultFeatureFlags flags;
  PlainPlayer player;
};

}  // namespace shell
