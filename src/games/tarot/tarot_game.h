#pragma once

#include "games/common/game.h"

namespace tarot {

// Binds what makes the app a Tarot app: its rules and tables, cards, players, and default feature flags.
void InstallTarot(base::Container& container, const std::filesystem::path& designFolder);

void AddTarotWidgets(engine::WidgetRegistry& registry);

games::Game TarotGame();

}  // namespace tarot
