#include "shared/wire/app_engine_info.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/error.h"

namespace shared {
namespace {

using enum EnvironmentId;

constexpr std::string_view VersionSeparator = "-dot-";

// Developers and testers share one machine, players get as many as they need.
const PerEnvironment<ManualScalingInfo> OneBeforeRelease{{Development, ManualScalingInfo::SingleInstance},
                                                         {Staging, ManualScalingInfo::SingleInstance}};

PerEnvironment<AutomaticScalingInfo> ForPlayers(const AutomaticScalingInfo& production) {
  return {{Production, production}};
}

PerEnvironment<ResourcesInfo> Everywhere(const ResourcesInfo& resources) {
  return InEachEnvironment(resources, resources, resources);
}

AppEngineInfo MetaGameService(std::string name, GameId game, int port, const AutomaticScalingInfo& production,
                              std::vector<std::string> tests = {"metagame"}) {
  return {.ServiceName = std::move(name),
          .DefaultService = true,
          .AllowUnauthenticated = true,
          .SupportedGames = {game},
          .LocalPort = port,
          .ManualScaling = OneBeforeRelease,
          .AutomaticScaling = ForPlayers(production),
          .BackendIntegrationTests = std::move(tests)};
}

AppEngineInfo MatchmakingService(GameId game, int port) {
  return {.ServiceName = "matchmaking",
          .SupportedGames = {game},
          .LocalPort = port,
          .RolloutMode = RolloutMode::SplitIp,
          .StartTimeout = std::chrono::minutes{15}};
}

AppEngineInfo CoreGameService(GameId game, int port, PerEnvironment<ResourcesInfo> resources,
                              PerEnvironment<AutomaticScalingInfo> scaling, bool sessionAffinity = true) {
  return {.ServiceName = "coregame",
          .SupportedGames = {game},
          .LocalPort = port,
          .Resources = std::move(resources),
          .ManualScaling = {},
          .AutomaticScaling = std::move(scaling),
          .RolloutMode = RolloutMode::SplitIp,
          .Network = {.SessionAffinity = sessionAffinity}};
}

GameAppEngineInfo SkatServices() {
  using Scaling = AutomaticScalingInfo;
  return {
      MetaGameService("skat", GameId::Skat, 8085, Scaling::HeavyProfile), MatchmakingService(GameId::Skat, 8082),
      CoreGameService(GameId::Skat, 8083, AppEngineInfo{}.Resources,
                      InEachEnvironment(Scaling::LiteProfile, Scaling::MediumProfile, Scaling::HeavyProfile), false)};
}

GameAppEngineInfo MauMauServices() {
  using Scaling = AutomaticScalingInfo;
  return {MetaGameService("maumau", GameId::MauMau, 8092, Scaling::MediumProfile),
          MatchmakingService(GameId::MauMau, 8089),
          CoreGameService(GameId::MauMau, 8088, Everywhere(ResourcesInfo::LiteProfile),
                          InEachEnvironment(Scaling::LiteProfile, Scaling::MediumProfile, Scaling::MediumProfile))};
}

GameAppEngineInfo RommeServices() {
  GameAppEngineInfo services{
      MetaGameService("romme", GameId::Romme, 8100, AutomaticScalingInfo::MediumProfile),
      MatchmakingService(GameId::Romme, 8101),
      CoreGameService(
          GameId::Romme, 8102,
          InEachEnvironment(ResourcesInfo::LiteProfile, ResourcesInfo::LiteProfile, ResourcesInfo::HeavyProfile), {})};
  services.CoreGameServiceInfo.ManualScaling = InEachEnvironment(
      ManualScalingInfo::SingleInstance, ManualScalingInfo::SingleInstance, ManualScalingInfo::SixInstances);
  return services;
}

GameAppEngineInfo TarotServices() {
  using Scaling = AutomaticScalingInfo;
  return {MetaGameService("tarot", GameId::Tarot, 8093, Scaling::MediumProfile, {}),
          MatchmakingService(GameId::Tarot, 8094),
          CoreGameService(
              GameId::Tarot, 8095,
              InEachEnvironment(ResourcesInfo::LiteProfile, ResourcesInfo::LiteProfile, ResourcesInfo::LiteProfilePlus),
              InEachEnvironment(Scaling::LiteProfile, Scaling::MediumProfile, Scaling::HeavyProfile))};
}

}  // namespace

void AppEngineInfo::Validate() const {
  if (DefaultService) return;
  if (ServiceName.empty()) throw base::Error(fmt::format("Invalid service name '{}'", ServiceName));
  if (ServiceName.size() > MaxServiceName) {
    throw base::Error(fmt::format("Invalid service name '{}' (max length is {} letters)", ServiceName, MaxServiceName));
  }
  if (ServiceName.find(VersionSeparator) != std::string::npos) {
    throw base::Error(
        fmt::format("Invalid service name '{}' (it should not contain '{}')", ServiceName, VersionSeparator));
  }
  const auto isAllowed = [](char letter) { return (letter >= 'a' && letter <= 'z') || letter == '-'; };
  if (!std::all_of(ServiceName.begin(), ServiceName.end(), isAllowed)) {
    throw base::Error(
        fmt::format("Invalid service name '{}' (service name can only contain letters and hyphens)", ServiceName));
  }
}

const GameAppEngineInfo& GameAppEngineInfo::Of(GameId gameId) {
  static const GameAppEngineInfo skat = SkatServices();
  static const GameAppEngineInfo mauMau = MauMauServices();
  static const GameAppEngineInfo romme = RommeServices();
  static const GameAppEngineInfo tarot = TarotServices();
  switch (gameId) {
    case GameId::Blankard:
    case GameId::Skat:
      return skat;
    case GameId::MauMau:
      return mauMau;
    case GameId::Romme:
      return romme;
    case GameId::Tarot:
      return tarot;
  }
  throw base::Error("No services for this game");
}

const AppEngineInfo& ApisAppEngineInfo() {
  static const AppEngineInfo info{.ServiceName = "apis",
                                  .SupportedEnvironments = {},
                                  .SupportedGames = {},
                                  .InternalTrafficOnly = true,
                                  .LocalPort = 8098,
                                  .RolloutMode = RolloutMode::SplitRandom};
  return info;
}

const AppEngineInfo& BackOfficeAppEngineInfo() {
  static const AppEngineInfo info{.ServiceName = "back-office",
                                  .LocalPort = 8096,
                                  .ManualScaling = OneBeforeRelease,
                                  .AutomaticScaling = ForPlayers(AutomaticScalingInfo::MediumProfile),
                                  .UseVpcNetwork = true,
                                  .RolloutMode = RolloutMode::FullRollout};
  return info;
}

const AppEngineInfo& HolloAppEngineInfo() {
  static const AppEngineInfo info{.ServiceName = "hollo",
                                  .AllowUnauthenticated = true,
                                  .SupportedGames = {GameId::Skat, GameId::MauMau, GameId::Romme, GameId::Tarot},
                                  .InternalTrafficOnly = true,
                                  .LocalPort = 8099,
                                  .Resources = Everywhere(ResourcesInfo::LiteProfile),
                                  .RolloutMode = RolloutMode::FullRollout,
                                  .BackendIntegrationTests = {"hollo"}};
  return info;
}

const AppEngineInfo& TestAppEngineInfo() {
  static const AppEngineInfo info{.ServiceName = "test",
                                  .AllowUnauthenticated = true,
                                  .SupportedEnvironments = {Development, Staging},
                                  .SupportedGames = {GameId::Skat, GameId::Romme},
                                  .LocalPort = 8084,
                                  .Resources = Everywhere(ResourcesInfo::LiteProfile),
                                  .RolloutMode = RolloutMode::FullRollout,
                                  .DeployStopped = true};
  return info;
}

}  // namespace shared
