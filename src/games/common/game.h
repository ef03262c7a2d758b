#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "base/container.h"
#include "engine/views/view_loader.h"
#include "shared/config/identities.h"

namespace games {

// What tells one app from the others.
struct Game {
  shared::GameId Id{};
  // The folder of the views that only this game has.
  std::string ViewFolder;
  // The deck of players who have none yet; empty where they choose one in their first steps.
  std::string DefaultDeck;
  // Tips to read while the player waits for a match: the keys of their texts, without "GameTips.".
  std::vector<std::string> Tips;
  // Binds the game's rules, tables and players, from the folder with the design of all games.
  std::function<void(base::Container& container, const std::filesystem::path& designFolder)> Install;
  // Lists the presenters of the views that only this game has, if there are any.
  std::function<void(engine::WidgetRegistry& registry)> AddWidgets;
  // Builds for performance tests don't start: there is nothing that they could play.
  bool RefusesPerformanceTests = false;
};

}  // namespace games
