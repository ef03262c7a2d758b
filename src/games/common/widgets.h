#pragma once

#include "engine/views/view_loader.h"

namespace games {

// Adds the widgets that the views of every game use. Each game adds its own.
void AddCommonWidgets(engine::WidgetRegistry& registry);

}  // namespace games
