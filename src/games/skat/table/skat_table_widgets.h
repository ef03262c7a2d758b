#pragma once

#include "engine/views/view_loader.h"

namespace skat {

// The places for cards and the buttons around them, by the names that view files use.
void AddSkatTableWidgets(engine::WidgetRegistry& registry);

}  // namespace skat
