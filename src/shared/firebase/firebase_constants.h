#pragma once

#include <chrono>
#include <string>

namespace shared {

// All documents of a game are below one root document.
struct FirestoreDbConstants {
  // Shared by all players of the environment.
  static std::string GetDefaultRootDocumentPath() { return "Default/v1"; }
  // A developer's own.
  static std::string GetLocalRootDocumentPath(const std::string& localUsername) {
    return "Local-" + localUsername + "/v1";
  }
};

struct FirebaseAuthConstants {
  // The key of the date on which an account was deleted, where an outside backend keeps it. The service has its own.
  static constexpr const char* DeletedDateKey = "deletedDate";
  // How long a deleted account can be restored; a day less for the client, so that its offer never fails.
  static constexpr std::chrono::days AccountRestoreTimeoutServer{30};
  static constexpr std::chrono::days AccountRestoreTimeoutClient{29};
};

// The outside accounts that players can sign in with.
struct AuthProviderIds {
  static constexpr const char* PlayGames = "playgames.google.com";
  static constexpr const char* Apple = "apple.com";
  static constexpr const char* Facebook = "facebook.com";
};

struct FirebaseRegions {
  static constexpr const char* EuropeWest3 = "europe-west3";
};

}  // namespace shared
