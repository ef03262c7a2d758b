#pragma once

#include "engine/views/view_loader.h"

namespace romme {

// The cards and piles of Romme, by the names that view files use.
void AddRommeTableWidgets(engine::WidgetRegistry& registry);

}  // namespace romme
