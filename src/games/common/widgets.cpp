#include "games/common/widgets.h"

#include "games/common/player_count.h"
#include "games/common/profile_statistics.h"
#include "match/widgets.h"
#include "meta_ui/widgets.h"
#include "shell/widgets.h"

namespace games {

void AddCommonWidgets(engine::WidgetRegistry& registry) {
  shell::AddShellWidgets(registry);
  meta_ui::AddMetaUiWidgets(registry);
  match::AddMatchWidgets(registry);
  registry.Add<SelectPlayerCountWidget>();
  registry.Add<ProfileStatistics>();
}

}  // namespace games
