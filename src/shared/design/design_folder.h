#pragma once

#include <filesystem>
#include <string>

#include "base/json_file.h"
#include "shared/config/identities.h"

namespace shared {

// The design data that the apps ship with and the service plays by, one file for each value of a game's configuration:
// "assets/design/skat/Levels.json", or "assets/design/common/Levels.json" for all games that have none of their own.
class DesignFolder {
 public:
  // `designFolder` is "assets/design".
  DesignFolder(std::filesystem::path designFolder, GameId gameId) : folder(std::move(designFolder)), game(gameId) {}

  GameId Game() const { return game; }

  // The file of a value; the common one when the game has none.
  std::filesystem::path FileOf(const std::string& valueName) const;

  // Empty when there is no file.
  template <class T>
  T Read(const std::string& valueName) const {
    const auto file = FileOf(valueName);
    return std::filesystem::exists(file) ? base::ReadJsonFile<T>(file) : T{};
  }

 private:
  std::filesystem::path folder;
  GameId game;
};

}  // namespace shared
