#pragma once

#include <boost/describe.hpp>
#include <filesystem>
#include <string>
#include <vector>

#include "shared/config/identities.h"

// Where the games run and how they are sold: settings of the backend's operator, kept in a data file.
namespace shared {

// The project of one game in one environment.
struct FirebaseProjectSettings {
  shared::GameId GameId{};
  shared::EnvironmentId EnvironmentId{};
  std::string ProjectId;
  std::string ProjectNumber;
  std::string FirestoreRegion;
  // "https://{serviceName}host/{urlRequest}"; empty: the service on this machine answers.
  std::string AppEngineRouteTemplate;
  std::string StorageBucket;
  std::string MessageSenderId;
  std::string BundleId;
  std::string PackageName;
  std::string AndroidAppId;
  std::string IosAppId;
  std::string WebAppId;
  std::string AndroidApiKey;
  std::string IosApiKey;
  std::string WebApiKey;
  // In production only.
  std::string AndroidClientId;
  // For the build that is distributed outside the store.
  std::string AndroidClientIdForAppCenter;
  std::string WebClientId;
  std::string IOSClientId;

  const std::string& GetAndroidClientId(shared::EnvironmentId environmentId) const {
    return environmentId == shared::EnvironmentId::Production ? AndroidClientId : AndroidClientIdForAppCenter;
  }
};
BOOST_DESCRIBE_STRUCT(FirebaseProjectSettings, (),
                      (GameId, EnvironmentId, ProjectId, ProjectNumber, FirestoreRegion, AppEngineRouteTemplate,
                       StorageBucket, MessageSenderId, BundleId, PackageName, AndroidAppId, IosAppId, WebAppId,
                       AndroidApiKey, IosApiKey, WebApiKey, AndroidClientId, AndroidClientIdForAppCenter, WebClientId,
                       IOSClientId))

// An app in the store for Android.
struct GooglePlayAppInfo {
  static constexpr const char* TrackInternalTesting = "internal";
  static constexpr const char* TrackClosedTesting = "alpha";
  static constexpr const char* TrackOpenTesting = "beta";

  shared::GameId GameId{};
  shared::EnvironmentId EnvironmentId{};
  std::string ProjectTag = "001";
  std::string TrackName;
  bool Release = false;
  bool SendForReview = false;
  std::string PackageName;
  std::string AppPublicKey;
};
BOOST_DESCRIBE_STRUCT(GooglePlayAppInfo, (),
                      (GameId, EnvironmentId, ProjectTag, TrackName, Release, SendForReview, PackageName, AppPublicKey))

enum class iOSCapabilityType { IN_APP_PURCHASE, PUSH_NOTIFICATIONS, APPLE_ID_AUTH };
BOOST_DESCRIBE_ENUM(iOSCapabilityType, IN_APP_PURCHASE, PUSH_NOTIFICATIONS, APPLE_ID_AUTH)

// An app in the store for iOS.
struct AppstoreConnectAppInfo {
  shared::GameId GameId{};
  shared::EnvironmentId EnvironmentId{};
  std::string BundleId;
  bool Release = false;
  std::vector<iOSCapabilityType> CapabilityTypes{
      iOSCapabilityType::IN_APP_PURCHASE, iOSCapabilityType::PUSH_NOTIFICATIONS, iOSCapabilityType::APPLE_ID_AUTH};
};
BOOST_DESCRIBE_STRUCT(AppstoreConnectAppInfo, (), (GameId, EnvironmentId, BundleId, Release, CapabilityTypes))

// The subject of the request for a signing certificate.
struct iOSCertificateData {
  std::string CommonName;
  std::string CountryCode;
  std::string EmailAddress;
  std::string StateOrProvince;
  std::string LocalityOrCity;
  std::string CompanyName;
  std::string Unit;
};
BOOST_DESCRIBE_STRUCT(iOSCertificateData, (),
                      (CommonName, CountryCode, EmailAddress, StateOrProvince, LocalityOrCity, CompanyName, Unit))

struct Deployment {
  std::vector<FirebaseProjectSettings> Projects;
  std::vector<GooglePlayAppInfo> GooglePlayApps;
  std::vector<AppstoreConnectAppInfo> AppstoreConnectApps;
  iOSCertificateData Certificate;

  // Takes each project's PackageName and BundleId from the store records.
  static Deployment Load(const std::filesystem::path& file);

  // Blankard, the app that lets developers choose a game, uses Skat's projects. Throws when there is no such project.
  const FirebaseProjectSettings& GetSettings(GameId gameId, EnvironmentId environmentId) const;
};
BOOST_DESCRIBE_STRUCT(Deployment, (), (Projects, GooglePlayApps, AppstoreConnectApps, Certificate))

}  // namespace shared
