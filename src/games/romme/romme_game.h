#pragma once

#include "games/common/game.h"

namespace romme {

// Binds what makes the app a Romme app: rules to choose from, tables, cards, players, default feature flags.
void InstallRomme(base::Container& container, const std::filesystem::path& designFolder);

void AddRommeWidgets(engine::WidgetRegistry& registry);

games::Game RommeGame();

}  // namespace romme
