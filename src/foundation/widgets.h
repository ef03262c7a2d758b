#pragma once

namespace engine {
class WidgetRegistry;
}

namespace foundation {

// The widgets of this room, by the names that view files use.
void AddFoundationWidgets(engine::WidgetRegistry& registry);

}  // namespace foundation
