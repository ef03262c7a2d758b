#pragma once

#include <string>

#include "interfaces/build_time_settings.h"

namespace backend {

// Where the game's service is, and where its documents start.
struct FirebaseSettings {
  std::string ProjectId;
  // With placeholders for the service and the function.
  std::string AppEngineRouteTemplate;
  std::string RootDocumentPath;
  // The secret salt of the checksum that opens a device's guest account. When it is empty, guests sign in anonymously.
  std::string GuestSalt;
};

// A developer's own root, else that of the build, else the one that all players share.
std::string ChooseRootDocumentPath(const interfaces::BuildTimeSettings& settings);

}  // namespace backend
