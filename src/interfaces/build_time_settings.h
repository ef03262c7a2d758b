#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace interfaces {

// Switches that are fixed when the app is built. The values here are those of a release.
struct BuildTimeSettings {
  std::string AppVersion = "2024.8.0";
  // Calls go to this version of the backend at first, instead of the current one.
  std::optional<std::string> BackendVersionAffinity;
  // A reply from any other version is an error.
  bool ForceBackendVersionAffinity = false;
  bool FirebaseAnalyticsEnabled = true;
  bool GooglePlayServicesEnabled = true;
  bool SignInWithAppleEnabled = false;
  bool FacebookLoginEnabled = true;
  // None: the root that all players share.
  std::optional<std::string> RootDocumentPath;
  // Uses a document root of the developer's own.
  bool EnableLocalFirestoreDb = false;
  bool PerformanceTest = false;
  // Overlay and console for developers.
  bool EnableDevTools = false;
  bool EnableTestPurchases = false;
  // The signers of builds for testers.
  std::vector<std::int32_t> DevelopmentSignatureHashes;
};

}  // namespace interfaces
