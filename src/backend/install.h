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
  // In the player's folder; also the chosen language stands there.
  static constexpr const char* PreferencesFile = "preferences.json";

  shared::GameId GameId{};
  // Of the service that answers a game without addresses of its own.
  shared::ServiceInfo Service;
  shared::FirebaseProjectSettings Project;
  // "assets/design"
  std::filesystem::path DesignFolder;
  // The player's own; several players fit on one machine.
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

// Of these the functions alone.
void InstallFunctions(base::Container& container);

}  // namespace backend
