#pragma once

#include "engine/views/view_loader.h"

namespace tarot {

void AddTarotPopupWidgets(engine::WidgetRegistry& registry);

}  // namespace tarot
