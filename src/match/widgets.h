#pragma once

namespace engine {
class WidgetRegistry;
}

namespace match {

// Adds the widgets and presenters of this library, under the names that view files use.
void AddMatchWidgets(engine::WidgetRegistry& registry);

}  // namespace match
