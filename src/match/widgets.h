#pragma once

namespace engine {
class WidgetRegistry;
}

namespace match {

// The widgets and presenters of this room, by the names that view files use.
void AddMatchWidgets(engine::WidgetRegistry& registry);

}  // namespace match
