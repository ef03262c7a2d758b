#include "match/widgets.h"

#include "engine/views/view_loader.h"
#include "match/cards/hand_location.h"
#include "match/widgets/card_widget.h"
#include "match/widgets/gameplay_timer_widget.h"

namespace match {

void AddMatchWidgets(engine::WidgetRegistry& registry) {
  registry.Add<CardView>("CardView");
  registry.Add<DropZone>("DropZone");
  registry.Add<HandPositionSetting>("HandPositionSetting");
  registry.Add<CardWidget>("CardWidget");
  registry.Add<GameplayTimerWidget>("GameplayTimerWidget");
}

}  // namespace match
