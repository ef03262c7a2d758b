#pragma once

#include <filesystem>
#include <string>

#include "base/container.h"
#include "interfaces/build_time_settings.h"
#include "platform/social/local_social.h"
#include "shared/config/identities.h"
#include "shared/firebase/deployment.h"
#include "shared/wire/service_info.h"

namespace backend {

// Where an app finds its service, its design and the data of its player.
struct BackendPlaces {
  // In the player's folder. It also holds the chosen language.
  static constexpr const char* PreferencesFile = "preferences.json";

  shared::GameId GameId{};
  // The service for a game that has no addresses of its own.
  shared::ServiceInfo Service;
  shared::FirebaseProjectSettings Project;
  // "assets/design"
  std::filesystem::path DesignFolder;
  // The player's own, so that several players can share a machine.
  std::filesystem::path PlayerFolder;
  // How the stand-ins of outside accounts answer.
  platform::LocalSocialSettings OutsideAccounts;
};

// Binds the whole way to the backend: accounts, documents, functions, configuration, preferences and statistics, with
// stand-ins for what only phones have. Left to the app: the network, GameConfig, BuildTimeSettings, base::ServerClock,
// the message bus, DefaultFeatureFlags, FacebookIntegrationSettings, interfaces::IVipRankService, and
// IBlockingCallView.
void InstallBackend(base::Container& container, const BackendPlaces& places,
                    const interfaces::BuildTimeSettings& settings);

// Binds only the functions.
void InstallFunctions(base::Container& container);

}  // namespace backend
