#pragma once

namespace engine {
class WidgetRegistry;
}

namespace meta_ui {

// Adds the widgets and presenters of this library, under the names that view files use.
void AddMetaUiWidgets(engine::WidgetRegistry& registry);

}  // namespace meta_ui
