#pragma once

namespace engine {
class WidgetRegistry;
}

namespace meta_ui {

// The widgets and presenters of this room, by the names that view files use.
void AddMetaUiWidgets(engine::WidgetRegistry& registry);

}  // namespace meta_ui
