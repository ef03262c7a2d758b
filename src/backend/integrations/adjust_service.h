#pragma once

#include <string>

#include "base/task.h"

namespace backend {

// Reports to the outside service that tells which advert brought a player.
class IAdjustService {
 public:
  virtual ~IAdjustService() = default;
  virtual void Start() = 0;
  virtual base::Task<> RequestTrackingConsent() = 0;
  virtual void SetDeviceToken(const std::string& deviceToken) = 0;
  virtual void TrackAppOpen() = 0;
  // The price as the store shows it, in the currency of the store.
  virtual void TrackPurchase(double price, const std::string& currencyCode, const std::string& transactionId) = 0;
  virtual std::string GetIdfaStatus() const = 0;
  virtual void TrackGameStart(int gameCount) = 0;
  virtual void TrackGameFinish(int gameCount) = 0;
  virtual void TrackLevelUp(int level) = 0;
  virtual void TrackHasGameExperience() = 0;
};

}  // namespace backend
