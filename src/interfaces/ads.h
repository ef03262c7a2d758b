#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"

namespace interfaces {

struct RewardedAdVideoIds {
  static constexpr const char* FreeChips = "free_chips";
  static constexpr const char* DailyBonus = "daily_bonus";
};

// The ad units that the operator has set up with the ad network. Without any there are no videos.
struct AdMobIntegrationSettings {
  // By video id.
  std::map<std::string, std::string> RewardedAdUnitIds;
};

struct RewardedAdMessages {
  // A video is ready to be watched.
  struct RewardedAdLoaded : foundation::IBusMessage {
    std::string VideoId;
  };
};

// The picture in place of a video.
struct StandInVideoUiData : foundation::IUiData {
  std::function<void()> RewardAction;
  std::function<void()> ClosedAction;
};

enum class RewardedAdViewResult { Success, Failed, Canceled };

// Videos that players watch for a reward.
class IAdMobIntegrationService {
 public:
  virtual ~IAdMobIntegrationService() = default;
  virtual void Init() = 0;
  virtual base::Task<RewardedAdViewResult> ShowRewardedAd(std::string videoId) = 0;
  virtual bool IsAdAvailable(const std::string& videoId) const = 0;
  // Within the last 24 hours.
  virtual int GetDailyAdViewCount(const std::string& videoId) const = 0;
  // Calls back once, whether there was anything to ask or not.
  virtual void TryShowConsentFlow(std::function<void()> completeAction) = 0;
  virtual void ShowPrivacyOptionsForm() = 0;
};

}  // namespace interfaces
