#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/task.h"

namespace platform {

enum class AdConsentStatus { Unknown, Required, NotRequired, Obtained };
BOOST_DESCRIBE_ENUM(AdConsentStatus, Unknown, Required, NotRequired, Obtained)

struct AdError {
  int Code = 0;
  std::string Message;
};

// Asks players for consent to personalised adverts. Each task returns the error, if there was one.
class IAdConsent {
 public:
  virtual ~IAdConsent() = default;
  virtual AdConsentStatus GetStatus() const = 0;
  virtual base::Task<std::optional<AdError>> Update() = 0;
  virtual base::Task<std::optional<AdError>> LoadAndShowFormIfRequired() = 0;
  virtual base::Task<std::optional<AdError>> ShowPrivacyOptionsForm() = 0;
};

// A loaded video, which can be shown only once.
class IRewardedAd {
 public:
  virtual ~IRewardedAd() = default;

  base::Event<> Closed;
  base::Event<> FailedToShow;
  // In millionths of the currency.
  base::Event<std::int64_t /* value */, const std::string& /* currencyCode */> Paid;

  virtual bool CanShowAd() const = 0;
  // The reward may come up to a second after the video has closed.
  virtual void Show(std::function<void()> onReward) = 0;
};

// One of the networks that videos come from.
struct AdAdapter {
  std::string Name;
  std::string Description;
  std::string State;
  int Latency = 0;
};

class IRewardedAdSdk {
 public:
  virtual ~IRewardedAdSdk() = default;
  virtual base::Task<std::vector<AdAdapter>> Start() = 0;
  // Null when there is none.
  virtual base::Task<std::shared_ptr<IRewardedAd>> Load(std::string adUnitId, bool isPersonalized) = 0;
};

}  // namespace platform
