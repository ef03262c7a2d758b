#include <gtest/gtest.h>

#include "backend/config/user_prefs_service.h"
#include "shell/app/age_verification_service.h"
#include "shell/test_player.h"

namespace shell {
namespace {

class AgeQuestionTest : public SignedInTest {};

TEST_F(AgeQuestionTest, WhoHasReachedLevelSixIsNotAskedForHisAge) {
  scene.container.Single<backend::UserPrefsService, interfaces::IUserPrefsService>();
  scene.container.Single<AgeVerificationService>();
  Start();
  Get<interfaces::IUserPrefsService>().InitializeUserPrefs(User).Result();
  player.profile = {.Level = 5};
  flags.Values[backend::BaseFeatureFlags::AgeCheckEnabled] = true;
  EXPECT_TRUE(Get<AgeVerificationService>().AgeCheckRequired());
  player.profile->Level = 6;
  EXPECT_FALSE(Get<AgeVerificationService>().AgeCheckRequired());
}

}  // namespace
}  // namespace shell
