// Prints the addresses of a game's backend, and the headers that every call sends:
//   backend_info skat dev [--data DIR]
// DIR is the folder of a service that runs on this machine.

#include <cstdio>
#include <fmt/format.h>

#include "backend/appengine/backend_settings.h"
#include "backend/appengine/backend_version_affinity_service.h"
#include "backend/appengine/client_identity.h"
#include "backend/firebase/firebase_settings.h"
#include "platform/device_info.h"
#include "service/service.h"
#include "shared/firebase/deployment.h"
#include "shared/wire/backend_response.h"
#include "shared/wire/route_template.h"

namespace {

// By its short id or its name.
shared::GameId FindGame(const std::string& text) {
  const auto named = base::ValueOf<shared::GameId>(text);
  return named ? *named : shared::ParseGameId(text);
}

std::string AddressOf(const std::string& routeTemplate, const std::string& serviceName) {
  return shared::RouteTemplate{routeTemplate}
      .Draft()
      .Populate(shared::Resources::RouteServiceName, serviceName)
      .Populate(shared::Resources::RouteUrlRequest, "Login")
      .Create();
}

// A game without addresses of its own is played with the service of this machine.
std::string FindRouteTemplate(const shared::FirebaseProjectSettings& project, shared::GameId game,
                              const std::string& serviceFolder) {
  if (!project.AppEngineRouteTemplate.empty()) return project.AppEngineRouteTemplate;
  const auto local = shared::ReadServiceInfo(serviceFolder);
  if (!local) throw base::Error("No service has run in " + serviceFolder + " yet; start one with cardservice");
  return shared::BackendRouteTemplate(*local, shared::ShortIdOf(game));
}

void Print(shared::GameId game, shared::EnvironmentId environment, const std::string& serviceFolder) {
  const auto deployment = shared::Deployment::Load("assets/deployment/deployment.json");
  const auto& project = deployment.GetSettings(game, environment);

  interfaces::BuildTimeSettings buildTimeSettings;
  interfaces::GameConfig gameConfig;
  gameConfig.PlatformVersion = platform::LocalDeviceInfo{}.GetOperatingSystem();
  base::Container container;
  container.Instance(buildTimeSettings);
  container.Instance(gameConfig);
  container.Single<platform::LocalDeviceIdentity, platform::IDeviceIdentity>(std::filesystem::temp_directory_path() /
                                                                             "backend_info");
  container.Single<backend::ClientIdentity>();
  container.Single<backend::BackendVersionAffinityService>();
  container.Start();

  const backend::BackendSettings services{game};
  auto& affinity = container.Get<backend::BackendVersionAffinityService>();
  const std::string routeTemplate = FindRouteTemplate(project, game, serviceFolder);
  fmt::print("game         {} ({})\n", shared::FrontendGameInfo::GetByGameId(game).Name, shared::ShortIdOf(game));
  fmt::print("project      {}\n", project.ProjectId);
  fmt::print("documents    {}\n", backend::ChooseRootDocumentPath(buildTimeSettings));
  fmt::print("functions    {}\n", AddressOf(routeTemplate, affinity.GetFullServiceName(services.MetaGameInfo)));
  fmt::print("matches      {}\n", AddressOf(routeTemplate, affinity.GetFullServiceName(services.CoreGameInfo)));
  for (const auto& [name, value] : container.Get<backend::ClientIdentity>().GetHeaders()) {
    fmt::print("header       {}: {}\n", name, value);
  }
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> given(arguments + 1, arguments + count);
  const bool hasFolder = given.size() == 4 && given[2] == "--data";
  if (given.size() != 2 && !hasFolder) {
    fmt::print(stderr, "Usage: backend_info GAME ENVIRONMENT [--data DIR], such as: backend_info skat dev\n");
    return 2;
  }
  try {
    Print(FindGame(given[0]), shared::ParseEnvironmentId(given[1]),
          hasFolder ? given[3] : shared::DefaultServiceFolder());
    return 0;
  } catch (const base::Error& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
