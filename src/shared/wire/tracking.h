#pragma once

#include <algorithm>
#include <boost/describe.hpp>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/time.h"
#include "shared/firebase/firebase_constants.h"
#include "shared/wire/accounts.h"
#include "shared/wire/backend_response.h"

namespace shared {

struct FrontendTrackingEventType {
  static constexpr const char* ActivateApp = "ActivateApp";
  static constexpr const char* EnterScreen = "EnterScreen";
  static constexpr const char* ScreenAction = "ScreenAction";
  static constexpr const char* LoadingStep = "LoadingStep";
  static constexpr const char* Ftue = "Ftue";
};

// What a new player chose during onboarding.
struct FtueValues {
  std::optional<std::string> GameExperience;
  std::optional<std::string> PreferredVariant;
  std::optional<std::string> PreferredCardStyle;
};
BOOST_DESCRIBE_STRUCT(FtueValues, (), (GameExperience, PreferredVariant, PreferredCardStyle))

// One event of the product's statistics. Each kind of event sets the members that it needs; the others are not sent.
struct FrontendTrackingEventData {
  std::optional<bool> FromBackground;
  std::optional<std::string> PlatformVersion;
  std::optional<std::string> DeviceModel;
  std::optional<std::string> DeviceType;
  std::optional<std::string> Language;
  std::optional<bool> PushEnabled;
  std::optional<std::string> Platform;
  std::optional<std::string> Ifv;
  std::optional<std::string> Ifa;
  std::optional<std::string> IfaTrackingStatus;
  // A JSON object as text.
  std::optional<std::string> DeviceInfo;
  std::optional<bool> HadUserInteraction;
  std::optional<base::Duration> TimeZoneOffset;
  // Counts the events of the installation.
  std::optional<int> EventId;
  std::optional<std::string> ScreenName;
  std::optional<std::string> ScreenAction;
  std::optional<std::string> Referrer;
  std::optional<std::string> CampaignId;
  std::optional<std::string> FbInstallReferrer;
  std::optional<std::string> LoadingStep;
  std::optional<base::Duration> TimeSinceStartup;
  std::optional<std::string> FtueStep;
  std::optional<shared::FtueValues> FtueValues;
  std::optional<bool> AuthGoogleConnect;
  std::optional<bool> AuthAppleConnect;
  std::optional<bool> AuthFacebookConnect;
  std::optional<std::string> Market;

  void EnrichWithTimezone(base::Duration utcOffset) { TimeZoneOffset = utcOffset; }
  void EnrichWithEventId(int eventId) { EventId = eventId; }
};
BOOST_DESCRIBE_STRUCT(FrontendTrackingEventData, (),
                      (FromBackground, PlatformVersion, DeviceModel, DeviceType, Language, PushEnabled, Platform, Ifv,
                       Ifa, IfaTrackingStatus, DeviceInfo, HadUserInteraction, TimeZoneOffset, EventId, ScreenName,
                       ScreenAction, Referrer, CampaignId, FbInstallReferrer, LoadingStep, TimeSinceStartup, FtueStep,
                       FtueValues, AuthGoogleConnect, AuthAppleConnect, AuthFacebookConnect, Market))

namespace FrontendTrackingRequests {

struct TrackEvent {
  static constexpr const char* RequestUrl = "TrackEvent/{eventType}";
  static constexpr const char* RequestUrlBase = "TrackEvent/";
  static constexpr const char* RequestType = RequestUrl;
  struct RequestPayload {
    FrontendTrackingEventData Data;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(TrackEvent::RequestPayload, (), (Data))

}  // namespace FrontendTrackingRequests

// The events that may come from someone who has not signed in.
struct AnonymousAllowList {
  static bool IsAllowed(std::string_view eventType) { return eventType == FrontendTrackingEventType::LoadingStep; }
};

// The outside accounts under the names that the statistics use.
struct TrackingAuthConnect {
  static constexpr const char* Google = "google";
  static constexpr const char* Apple = "apple";
  static constexpr const char* Facebook = "facebook";

  static std::optional<std::string_view> GetProviderIdFromConnectType(std::string_view connectType);
  static std::optional<std::string_view> GetConnectTypeFromProviderId(std::string_view providerId);
  static bool IsConnected(std::string_view connectType, std::span<const LinkedProvider> providers);
};

}  // namespace shared
