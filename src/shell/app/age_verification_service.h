#pragma once

#include "backend/config/feature_flags_service.h"
#include "foundation/coroutine_provider.h"
#include "foundation/ui_system.h"
#include "interfaces/age_verification.h"
#include "interfaces/player_profile.h"
#include "interfaces/user_prefs.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// Asks for the player's age, and stores in his account that he has passed.
class AgeVerificationService final : public interfaces::IAgeVerificationService, public base::Owner {
 public:
  bool AgeCheckRequired() const override;
  base::Task<bool> ShowAgeVerificationScreen() override;
  int GetMinAge() const override { return 18; }
  int GetMaxWrongTries() const override { return 2; }
  base::Duration GetWrongAnswerTimeout() const override { return std::chrono::hours{4}; }

 private:
  static constexpr int HighestLevelAsked = 5;

  void Complete();

  std::shared_ptr<base::TaskSource<bool>> passed;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace shell
