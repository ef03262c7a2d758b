#pragma once

#include "engine/views/view_loader.h"

namespace skat {

// The screen of a match and its popups, by the names that view files use.
void AddSkatScreenWidgets(engine::WidgetRegistry& registry);

}  // namespace skat
