#pragma once

#include "games/common/game.h"

namespace maumau {

// Binds what makes the app a Mau Mau app: rules to choose from, tables, decks, players, default feature flags.
void InstallMauMau(base::Container& container, const std::filesystem::path& designFolder);

void AddMauMauWidgets(engine::WidgetRegistry& registry);

games::Game MauMauGame();

}  // namespace maumau
