#include "shell/test_player.h"

#include "backend/functions/meta_game_functions.h"

namespace shell {

SignedInTest::SignedInTest() {
  backend.Install(scene.container);
  scene.container.Instance(flags);
  scene.container.Instance<interfaces::IPlayerProfileService>(player);
  scene.container.Single<backend::FeatureFlagsService, backend::IFeatureFlagsService>();
  scene.container.Single<NoRanks, interfaces::IVipRankService>();
  scene.container.Single<platform::LocalDeviceInfo, platform::IDeviceInfo>();
  scene.container.Single<backend::MetaGameFunctions>();
}

}  // namespace shell
