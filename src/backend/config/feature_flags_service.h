#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/container.h"
#include "base/json.h"
#include "interfaces/demo_loop_runner.h"
#include "shared/config/markets.h"

namespace backend {

struct BaseFeatureFlags {
  static constexpr const char* PlayerCountTableSelectionEnabled = "ff_PlayerCountTableSelectionEnabled";
  static constexpr const char* EnableRateMeFlow = "ff_EnableRateMeFlow";
  static constexpr const char* VideoAdsDailyWheel = "ff_EnableVideoAdsDailyWheel";
  static constexpr const char* VideoAdsFreeChips = "ff_EnableVideoAdsFreeChips";
  static constexpr const char* TournamentsEnabled = "ff_TournamentsEnabled";
  static constexpr const char* AgeCheckEnabled = "ff_AgeCheckEnabled";
  static constexpr const char* VipSystemEnabled = "ff_VipSystemEnabled";
  static constexpr const char* HideVipSystemNonPayers = "ff_HideVipSystemNonPayers";
  static constexpr const char* FacebookEnabled = "ff_FacebookEnabled";
  static constexpr const char* StickerCollectionEnabled = "ff_StickerCollectionEnabled";
  static constexpr const char* ClubsEnabled = "ff_ClubsEnabled";
  static constexpr const char* AppThemeEnabled = "ff_AppThemeEnabled";
  static constexpr const char* MissionsEnabled = "ff_MissionsEnabled";
};

struct SkatFeatureFlags {
  static constexpr const char* RoundEndDisplayFullCalculation = "ff_RoundEndDisplayFullCalculation";
};

struct RommeFeatureFlags {
  static constexpr const char* CasualRuleset = "ff_CasualRuleset";
  static constexpr const char* ClassicRuleset = "ff_ClassicRuleset";
  static constexpr const char* Ftue = "ff_Ftue";
  static constexpr const char* ExtendedFtue = "ff_ExtendedFtue";
  static constexpr const char* LowCommissionTableGroup = "ff_LowCommissionTableGroup";
};

enum class FeatureFlagValueSource { Default, RemoteConfig, DeveloperConsole, TestMock, Missing };

struct FeatureFlagValue {
  bool Value = false;
  FeatureFlagValueSource Source = FeatureFlagValueSource::Missing;

  bool operator==(const FeatureFlagValue&) const = default;
};

// The flags that a game knows, and their values unless the backend says otherwise.
struct DefaultFeatureFlags {
  std::map<std::string, bool> Values;
};

// Lets developers force a flag. The console for it belongs to the shell.
class IFeatureFlagOverrides {
 public:
  virtual ~IFeatureFlagOverrides() = default;
  // None: the flag is left alone.
  virtual std::optional<bool> Find(const std::string& flagId) const = 0;
};

// Switches parts of the app on and off without a new build.
class IFeatureFlagsService {
 public:
  virtual ~IFeatureFlagsService() = default;
  virtual FeatureFlagValue GetFlag(const std::string& flagId) = 0;
  bool IsOn(const std::string& flagId) { return GetFlag(flagId).Value; }
  // Takes the flags that came with the login; throws when called again. Skips unknown flags and non-boolean values.
  virtual void Update(const std::map<std::string, base::FreeValue>& config) = 0;
};

class FeatureFlagsService final : public IFeatureFlagsService {
 public:
  FeatureFlagValue GetFlag(const std::string& flagId) override;
  void Update(const std::map<std::string, base::FreeValue>& config) override;

 private:
  FeatureFlagValue GetFlagForTest(interfaces::ITester& tester, const std::string& flagId) const;
  std::optional<FeatureFlagValue> FindDefault(const std::string& flagId) const;

  base::Inject<DefaultFeatureFlags> defaults;
  base::OptionalInject<IFeatureFlagOverrides> developerConsole;
  base::OptionalInject<interfaces::IDemoLoopRunner> demoLoopRunner;
  // None before the login.
  std::optional<std::map<std::string, bool>> remoteValues;
};

}  // namespace backend
