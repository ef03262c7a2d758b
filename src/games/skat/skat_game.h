#pragma once

#include "games/common/game.h"

namespace skat {

// Binds what makes the app a Skat app: rules to choose from, tables, players, default feature flags.
void InstallSkat(base::Container& container, const std::filesystem::path& designFolder);

void AddSkatWidgets(engine::WidgetRegistry& registry);

games::Game SkatGame();

}  // namespace skat
