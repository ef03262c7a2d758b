#pragma once

#include <chrono>
#include <map>
#include <string>
#include <vector>

#include "shared/config/identities.h"

namespace shared {

// How traffic moves to a new version of a service.
enum class RolloutMode {
  // By the number in the client's cookie, so that a device stays with one version.
  SplitCookie,
  SplitIp,
  SplitRandom,
  FullRollout,
  NoRollout
};

struct NetworkInfo {
  std::string Name = "default";
  std::vector<std::string> ForwardedPorts;
  bool SessionAffinity = false;
};

struct UrlDispatchRuleInfo {
  std::string Domain;
  std::string Path;
  std::string Service;
};

// The size of a machine.
struct ResourcesInfo {
  double Cpu = 0;
  double DiskGb = 0;
  double MemoryGb = 0;

  static const ResourcesInfo LiteProfile, LiteProfilePlus, MediumProfile, HeavyProfile;
};
inline constexpr ResourcesInfo ResourcesInfo::LiteProfile{1, 10, 2.4};
inline constexpr ResourcesInfo ResourcesInfo::LiteProfilePlus{2, 10, 4.4};
inline constexpr ResourcesInfo ResourcesInfo::MediumProfile{4, 10, 16.4};
inline constexpr ResourcesInfo ResourcesInfo::HeavyProfile{10, 10, 8.6};

struct ManualScalingInfo {
  int Instances = 1;

  static const ManualScalingInfo SingleInstance, TwoInstances, FourInstances, SixInstances, EightInstances,
      TwelveInstances;
};
inline constexpr ManualScalingInfo ManualScalingInfo::SingleInstance{1};
inline constexpr ManualScalingInfo ManualScalingInfo::TwoInstances{2};
inline constexpr ManualScalingInfo ManualScalingInfo::FourInstances{4};
inline constexpr ManualScalingInfo ManualScalingInfo::SixInstances{6};
inline constexpr ManualScalingInfo ManualScalingInfo::EightInstances{8};
inline constexpr ManualScalingInfo ManualScalingInfo::TwelveInstances{12};

struct AutomaticScalingInfo {
  int MinTotalInstances = 2;
  int MaxTotalInstances = 3;
  std::chrono::seconds CoolDownPeriod{180};
  double TargetCpuUtilization = 0.8;

  static const AutomaticScalingInfo LiteProfile, MediumProfile, HeavyProfile;
};
inline constexpr AutomaticScalingInfo AutomaticScalingInfo::LiteProfile{.MaxTotalInstances = 3};
inline constexpr AutomaticScalingInfo AutomaticScalingInfo::MediumProfile{.MaxTotalInstances = 6};
inline constexpr AutomaticScalingInfo AutomaticScalingInfo::HeavyProfile{.MaxTotalInstances = 12};

// One value for each environment that has one.
template <class T>
using PerEnvironment = std::map<EnvironmentId, T>;

template <class T>
PerEnvironment<T> InEachEnvironment(const T& development, const T& staging, const T& production) {
  return {{EnvironmentId::Development, development},
          {EnvironmentId::Staging, staging},
          {EnvironmentId::Production, production}};
}

// One deployable service of the backend. The client needs its name for addresses; the rest is for deployment.
struct AppEngineInfo {
  static constexpr std::size_t MaxServiceName = 17;

  std::string ServiceName;
  // The one that is addressed without its name.
  bool DefaultService = false;
  // Takes calls from people who have not signed in.
  bool AllowUnauthenticated = false;
  std::vector<EnvironmentId> SupportedEnvironments{EnvironmentId::Development, EnvironmentId::Staging,
                                                   EnvironmentId::Production};
  std::vector<GameId> SupportedGames{GameId::Skat, GameId::MauMau, GameId::Tarot, GameId::Romme};
  bool InternalTrafficOnly = false;
  // On a developer's machine.
  int LocalPort = 0;
  PerEnvironment<ResourcesInfo> Resources =
      InEachEnvironment(ResourcesInfo::LiteProfile, ResourcesInfo::LiteProfile, ResourcesInfo::MediumProfile);
  PerEnvironment<ManualScalingInfo> ManualScaling = InEachEnvironment(
      ManualScalingInfo::SingleInstance, ManualScalingInfo::SingleInstance, ManualScalingInfo::SingleInstance);
  PerEnvironment<AutomaticScalingInfo> AutomaticScaling;
  bool UseVpcNetwork = false;
  shared::RolloutMode RolloutMode = shared::RolloutMode::SplitCookie;
  std::vector<std::string> BackendIntegrationTests;
  std::chrono::seconds StartTimeout = std::chrono::minutes{5};
  std::chrono::seconds ReadinessCheckInterval{5};
  std::chrono::seconds ReadinessCheckTimeout{4};
  std::vector<UrlDispatchRuleInfo> UrlDispatchRules;
  NetworkInfo Network;
  bool DeployStopped = false;

  // Throws for a name that doesn't fit into an address. The default service needs none.
  void Validate() const;
};

// The services that one game has for itself.
struct GameAppEngineInfo {
  // The game's default service.
  AppEngineInfo Info;
  AppEngineInfo MatchmakingServiceInfo;
  AppEngineInfo CoreGameServiceInfo;

  // Blankard, the app that lets developers choose a game, uses Skat's.
  static const GameAppEngineInfo& Of(GameId gameId);
};

const AppEngineInfo& ApisAppEngineInfo();
const AppEngineInfo& BackOfficeAppEngineInfo();
const AppEngineInfo& HolloAppEngineInfo();
const AppEngineInfo& TestAppEngineInfo();

}  // namespace shared
