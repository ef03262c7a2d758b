#pragma once

#include "engine/views/view_loader.h"

namespace maumau {

// All that a match of Mau Mau shows, by the names that view files use.
void AddMauMauScreenWidgets(engine::WidgetRegistry& registry);

}  // namespace maumau
