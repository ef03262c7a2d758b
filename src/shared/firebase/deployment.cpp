#include "shared/firebase/deployment.h"

#include <fmt/format.h>

#include "base/collections.h"
#include "base/json_file.h"

namespace shared {
namespace {

template <class Record>
const Record* FindFor(const std::vector<Record>& records, GameId gameId, EnvironmentId environmentId) {
  return base::TryGetFirst(
      records, [&](const Record& record) { return record.GameId == gameId && record.EnvironmentId == environmentId; });
}

}  // namespace

Deployment Deployment::Load(const std::filesystem::path& file) {
  auto deployment = base::ReadJsonFile<Deployment>(file);
  for (FirebaseProjectSettings& project : deployment.Projects) {
    const auto* android = FindFor(deployment.GooglePlayApps, project.GameId, project.EnvironmentId);
    const auto* ios = FindFor(deployment.AppstoreConnectApps, project.GameId, project.EnvironmentId);
    if (android) project.PackageName = android->PackageName;
    if (ios) project.BundleId = ios->BundleId;
  }
  return deployment;
}

const FirebaseProjectSettings& Deployment::GetSettings(GameId gameId, EnvironmentId environmentId) const {
  const GameId owner = gameId == GameId::Blankard ? GameId::Skat : gameId;
  if (const auto* found = FindFor(Projects, owner, environmentId)) return *found;
  throw base::Error(fmt::format("No project for {}", Gcp::GetProjectName(gameId, environmentId)));
}

}  // namespace shared
