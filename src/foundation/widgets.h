#pragma once

namespace engine {
class WidgetRegistry;
}

namespace foundation {

// Adds the widgets of this library, under the names that view files use.
void AddFoundationWidgets(engine::WidgetRegistry& registry);

}  // namespace foundation
