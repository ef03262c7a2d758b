#pragma once

namespace engine {
class WidgetRegistry;
}

namespace shell {

// Adds the widgets and presenters of this library, under the names that view files use.
void AddShellWidgets(engine::WidgetRegistry& registry);

}  // namespace shell
