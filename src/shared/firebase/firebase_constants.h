#pragma once

#include <chrono>
#include <string>

namespace shared {

// The documents of a game all lie below one root document.
struct FirestoreDbConstants {
  // Shared by all players of the environment.
  static std::string GetDefaultRootDocumentPath() { return "Default/v1"; }
  // A developer's own.
  static std::string GetLocalRootDocumentPath(const std::string& localUsername) {
    return "Local-" + localUsername + "/v1";
  }
};

struct FirebaseAuthConstants {
  // Under which the date of an account's deletion is stored.
  static constexpr const char* DeletedDateKey = "deletedDate";
  // How long a deleted account can come back. The client stops a day earlier, so that it never offers it in vain.
  static constexpr std::chrono::days AccountRestoreTimeoutServer{30};
  static constexpr std::chrono::days AccountRestoreTimeoutClient{29};
};

// The outside accounts that can open an account of this system.
struct AuthProviderIds {
  static constexpr const char* PlayGames = "playgames.google.com";
  static constexpr const char* Apple = "apple.com";
  static constexpr const char* Facebook = "facebook.com";
};

struct FirebaseRegions {
  static constexpr const char* EuropeWest3 = "europe-west3";
};

}  // namespace shared
