#pragma once

#include "backend/integrations/adjust_service.h"
#include "backend/integrations/notification_service.h"
#include "base/container.h"

// Services of phones and of outside companies that this build does without.
namespace shell::absent {

class AdjustService final : public backend::IAdjustService {
 public:
  void Start() override {}
  base::Task<> RequestTrackingConsent() override { return base::Task<>::Done(); }
  void SetDeviceToken(const std::string&) override {}
  void TrackAppOpen() override {}
  void TrackPurchase(double, const std::string&, const std::string&) override {}
  std::string GetIdfaStatus() const override { return "unavailable"; }
  void TrackGameStart(int) override {}
  void TrackGameFinish(int) override {}
  void TrackLevelUp(int) override {}
  void TrackHasGameExperience() override {}
};

inline void InstallAbsentOutsideServices(base::Container& container) {
  container.Single<AdjustService, backend::IAdjustService>();
}

}  // namespace shell::absent
