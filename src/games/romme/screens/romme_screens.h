#pragma once

#include "engine/views/view_loader.h"

namespace romme {

// All that a match of Romme shows besides its cards and piles, by the names that view files use.
void AddRommeScreenWidgets(engine::WidgetRegistry& registry);

}  // namespace romme
