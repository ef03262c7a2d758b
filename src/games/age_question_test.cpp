#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "shell/app/age_verification_service.h"

namespace games {
namespace {

TEST_F(LobbyTest, WhoHasReachedLevelSixIsNotAskedForHisAge) {
  scene.container.Single<shell::AgeVerificationService>();
  Start({.Level = 5}, {});
  Get<backend::DefaultFeatureFlags>().Values[backend::BaseFeatureFlags::AgeCheckEnabled] = true;
  EXPECT_TRUE(Get<shell::AgeVerificationService>().AgeCheckRequired());
  SetProfile({.Level = 6});
  EXPECT_FALSE(Get<shell::AgeVerificationService>().AgeCheckRequired());
}

}  // namespace
}  // namespace games
