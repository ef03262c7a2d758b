#include "shared/config/identities.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

#include "base/error.h"

namespace shared {
namespace {

// In the order of the enumerations.
constexpr std::array<std::string_view, 5> GameShortIds{"blankard", "skt", "maum", "tarm", "romm"};
constexpr std::array<std::string_view, 3> EnvironmentShortIds{"dev", "stage", "prod"};

constexpr std::array<FrontendGameInfo, 5> Games{{
    {"Blankard", GameId::Blankard, "", "Assets/Content/Blankard/Blankard", "GAME_BLANKARD"},
    {"Skat Vardo", GameId::Skat, "Skat", "Assets/Content/Skat/Scenes/Skat", "GAME_SKAT"},
    {"Mau Mau Vardo", GameId::MauMau, "MauMau", "Assets/Content/MauMau/Scenes/MauMau", "GAME_MAUMAU"},
    {"Tarot", GameId::Tarot, "Tarot", "Assets/Content/Tarot/Scenes/Tarot", "GAME_TAROT"},
    {"Romme Vardo", GameId::Romme, "Romme", "Assets/Content/Romme/Scenes/Romme", "GAME_ROMME"},
}};

template <class Identity, std::size_t Count>
Identity Parse(const std::array<std::string_view, Count>& shortIds, std::string_view text, std::string_view kind) {
  const auto found = std::find(shortIds.begin(), shortIds.end(), text);
  if (found == shortIds.end()) throw base::Error(fmt::format("Unsupported {} {}", kind, text));
  return static_cast<Identity>(found - shortIds.begin());
}

}  // namespace

std::string_view ShortIdOf(GameId gameId) {
  return GameShortIds.at(static_cast<std::size_t>(gameId));
}

std::string_view ShortIdOf(EnvironmentId environmentId) {
  return EnvironmentShortIds.at(static_cast<std::size_t>(environmentId));
}

GameId ParseGameId(std::string_view shortId) {
  return Parse<GameId>(GameShortIds, shortId, "game");
}

EnvironmentId ParseEnvironmentId(std::string_view shortId) {
  return Parse<EnvironmentId>(EnvironmentShortIds, shortId, "environment");
}

const FrontendGameInfo& FrontendGameInfo::GetByGameId(shared::GameId gameId) {
  return Games.at(static_cast<std::size_t>(gameId));
}

std::span<const FrontendGameInfo> FrontendGameInfo::GetAllGames() {
  return Games;
}

const FrontendEnvironmentInfo& FrontendEnvironmentInfo::GetById(EnvironmentId environmentId) {
  static const std::array<FrontendEnvironmentInfo, 3> infos{{
      {{"ENABLE_DEV_TOOLS", "ENABLE_TEST_PURCHASES", "GAME_ENVIRONMENT_DEVELOPMENT"}},
      {{"ENABLE_DEV_TOOLS", "ENABLE_TEST_PURCHASES", "GAME_ENVIRONMENT_STAGING"}},
      {},
  }};
  return infos.at(static_cast<std::size_t>(environmentId));
}

std::string Gcp::GetProjectName(GameId gameId, EnvironmentId environmentId) {
  return fmt::format("{}-{}", ShortIdOf(gameId), ShortIdOf(environmentId));
}

std::string Gcp::GetProjectName(GameId gameId, EnvironmentId environmentId, std::string_view projectTag) {
  return fmt::format("{}-{}", GetProjectName(gameId, environmentId), projectTag);
}

GameId Gcp::GetGameId(std::string_view projectName) {
  return ParseGameId(DecomposeProjectName(projectName)[0]);
}

EnvironmentId Gcp::GetEnvironmentId(std::string_view projectName) {
  return ParseEnvironmentId(DecomposeProjectName(projectName)[1]);
}

std::vector<std::string> Gcp::DecomposeProjectName(std::string_view projectName) {
  std::vector<std::string> parts;
  for (std::string_view rest = projectName;;) {
    const auto hyphen = rest.find('-');
    parts.emplace_back(rest.substr(0, hyphen));
    if (hyphen == std::string_view::npos) break;
    rest.remove_prefix(hyphen + 1);
  }
  const bool hasEmptyPart = std::any_of(parts.begin(), parts.end(), [](const auto& part) { return part.empty(); });
  if (parts.size() < 2 || hasEmptyPart) throw base::Error(fmt::format("Unsupported project name {}", projectName));
  return parts;
}

}  // namespace shared
