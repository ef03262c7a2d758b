#include "games/common/widgets.h"

#include "match/widgets.h"
#include "meta_ui/widgets.h"
#include "shell/widgets.h"

namespace games {

void AddCommonWidgets(engine::WidgetRegistry& registry) {
  shell::AddShellWidgets(registry);
  meta_ui::AddMetaUiWidgets(registry);
  match::AddMatchWidgets(registry);
}

}  // namespace games
