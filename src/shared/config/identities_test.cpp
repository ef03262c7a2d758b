#include "shared/config/identities.h"

#include <gtest/gtest.h>

#include "base/error.h"
#include "shared/firebase/deployment.h"

namespace shared {
namespace {

TEST(IdentitiesTest, ProjectNamesReadBack) {
  for (const FrontendGameInfo& game : FrontendGameInfo::GetAllGames()) {
    EXPECT_EQ(ParseGameId(ShortIdOf(game.GameId)), game.GameId);
    EXPECT_EQ(&FrontendGameInfo::GetByGameId(game.GameId), &game);
    const std::string name = Gcp::GetProjectName(game.GameId, EnvironmentId::Staging, "a-b");
    EXPECT_EQ(Gcp::GetGameId(name), game.GameId);
    EXPECT_EQ(Gcp::GetEnvironmentId(name), EnvironmentId::Staging);
  }
  for (const char* wrong : {"skt", "-skt-dev", "skt-dev-", "skt--dev", "", "SKT-dev", "skt-Prod"}) {
    EXPECT_THROW((Gcp::GetGameId(wrong), Gcp::GetEnvironmentId(wrong)), base::Error) << wrong;
  }
}

TEST(DeploymentTest, EveryGameHasAProjectInEachEnvironment) {
  const Deployment deployment = Deployment::Load(ASSET_FOLDER "/deployment/deployment.json");
  for (const FrontendGameInfo& game : FrontendGameInfo::GetAllGames()) {
    for (const auto environment : {EnvironmentId::Development, EnvironmentId::Staging, EnvironmentId::Production}) {
      const auto& project = deployment.GetSettings(game.GameId, environment);
      EXPECT_FALSE(project.ProjectId.empty() || project.PackageName.empty() || project.BundleId.empty());
    }
  }
  EXPECT_EQ(&deployment.GetSettings(GameId::Blankard, EnvironmentId::Staging),
            &deployment.GetSettings(GameId::Skat, EnvironmentId::Staging));
}

}  // namespace
}  // namespace shared
