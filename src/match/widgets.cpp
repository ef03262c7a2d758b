#include "match/widgets.h"

#include "engine/views/view_loader.h"
#include "match/cards/hand_location.h"
#include "match/connection/popups.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/player_count_popup.h"
#include "match/widgets/card_widget.h"
#include "match/widgets/gameplay_timer_widget.h"

namespace match {

void AddMatchWidgets(engine::WidgetRegistry& registry) {
  registry.Add<CardView>("CardView");
  registry.Add<DropZone>("DropZone");
  registry.Add<HandPositionSetting>("HandPositionSetting");
  registry.Add<CardWidget>("CardWidget");
  registry.Add<GameplayTimerWidget>("GameplayTimerWidget");
  registry.Add<CoreGameConnectionPopupPresenter>("CoreGameConnectionPopupPresenter");
  registry.Add<CoreGameInactivePopupPresenter>("CoreGameInactivePopupPresenter");
  registry.Add<CoreGameKickedOutPopupPresenter>("CoreGameKickedOutPopupPresenter");
  registry.Add<MatchmakingPopupPresenter>("MatchmakingPopupPresenter");
  registry.Add<MatchmakingPopupPlayerSlotView>("MatchmakingPopupPlayerSlotView");
  registry.Add<MatchmakingTipsWidget>("MatchmakingTipsWidget");
  registry.Add<DEBUG_PlayerCountPopupPresenter>("DEBUG_PlayerCountPopupPresenter");
}

}  // namespace match
