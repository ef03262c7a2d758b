#pragma once

#include <boost/describe/enum.hpp>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace shared {

// Every app of the code base is one game in one environment of the backend.
enum class GameId { Blankard, Skat, MauMau, Tarot, Romme };
BOOST_DESCRIBE_ENUM(GameId, Blankard, Skat, MauMau, Tarot, Romme)

enum class EnvironmentId { Development, Staging, Production };
BOOST_DESCRIBE_ENUM(EnvironmentId, Development, Staging, Production)

// The short text that stands for the identity in addresses, project names and settings: "skt", "dev".
std::string_view ShortIdOf(GameId gameId);
std::string_view ShortIdOf(EnvironmentId environmentId);

// Case-sensitive. Throws for anything but a listed short id.
GameId ParseGameId(std::string_view shortId);
EnvironmentId ParseEnvironmentId(std::string_view shortId);

// What the client's build knows of a game.
struct FrontendGameInfo {
  // The title of the app.
  std::string_view Name;
  shared::GameId GameId;
  // The prefix of the game's own assets; empty for the app that lets developers choose a game.
  std::string_view AssetPrefix;
  std::string_view StartScenePath;
  // The build switch that selects the game.
  std::string_view ScriptingDefineSymbol;

  static const FrontendGameInfo& GetByGameId(shared::GameId gameId);
  static std::span<const FrontendGameInfo> GetAllGames();
};

// The build switches of an environment.
struct FrontendEnvironmentInfo {
  std::vector<std::string_view> ScriptingDefineSymbols;

  static const FrontendEnvironmentInfo& GetById(EnvironmentId environmentId);
};

// The names of the cloud projects: "skt-dev", and "skt-dev-001" with a tag.
struct Gcp {
  static std::string GetProjectName(GameId gameId, EnvironmentId environmentId);
  static std::string GetProjectName(GameId gameId, EnvironmentId environmentId, std::string_view projectTag);
  static GameId GetGameId(std::string_view projectName);
  static EnvironmentId GetEnvironmentId(std::string_view projectName);
  static std::vector<std::string> DecomposeProjectName(std::string_view projectName);
};

struct GoogleAppRegions {
  static constexpr const char* EuropeWest = "europe-west";
  static constexpr const char* EuropeWest3 = "europe-west3";
};

}  // namespace shared
