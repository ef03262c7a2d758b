#pragma once

namespace engine {
class WidgetRegistry;
}

namespace shell {

// The widgets and presenters of this room, by the names that view files use.
void AddShellWidgets(engine::WidgetRegistry& registry);

}  // namespace shell
