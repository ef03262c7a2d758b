#include "match/widgets.h"

#include "engine/views/view_loader.h"
#include "match/cards/hand_location.h"
#include "match/connection/popups.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/player_count_popup.h"
#include "match/piles/card_shadow.h"
#include "match/piles/pile_layouters.h"
#include "match/piles/player_panels.h"
#include "match/screen/chat.h"
#include "match/screen/latency_indicator.h"
#include "match/screen/match_end_popup.h"
#include "match/screen/options_menu.h"
#include "match/screen/round_result_popup.h"
#include "match/screen/table_background.h"
#include "match/widgets/card_look_cycle_widget.h"
#include "match/widgets/card_widget.h"
#include "match/widgets/gameplay_timer_widget.h"
#include "match/widgets/score_name_list_widget.h"
#include "match/widgets/table_mark.h"

namespace match {

void AddMatchWidgets(engine::WidgetRegistry& registry) {
  registry.Add<CardView>("CardView");
  registry.Add<DropZone>("DropZone");
  registry.Add<HandPositionSetting>("HandPositionSetting");
  registry.Add<CardShadow>("CardShadow");
  registry.Add<ShadowItem>("ShadowItem");
  registry.Add<PileLayouterCardAmount>("PileLayouterCardAmount");
  registry.Add<PileLayouterDiscard>("PileLayouterDiscard");
  registry.Add<PileLayouterDrag>("PileLayouterDrag");
  registry.Add<PileLayouterFan>("PileLayouterFan");
  registry.Add<PileLayouterHorizontal>("PileLayouterHorizontal");
  registry.Add<PileLayouterLayoffHorizontal>("PileLayouterLayoffHorizontal");
  registry.Add<PileLayouterStack>("PileLayouterStack");
  registry.Add<CardWidget>("CardWidget");
  registry.Add<CardLookCycleWidget>("CardLookCycleWidget");
  registry.Add<TableMark>("TableMark");
  registry.Add<GameplayTimerWidget>("GameplayTimerWidget");
  registry.Add<ScoreNameListWidget>("ScoreNameListWidget");
  registry.Add<TableBackground>("TableBackground");
  registry.Add<LatencyIndicatorPresenter>("LatencyIndicatorPresenter");
  registry.Add<CoreGameOptionsMenuPresenter>("CoreGameOptionsMenuPresenter");
  registry.Add<PlayerResultWidget>("PlayerResultWidget");
  registry.Add<RoundScoresPopupPresenter>("RoundScoresPopupPresenter");
  registry.Add<ScoredPlayerWidget>("ScoredPlayerWidget");
  registry.Add<RoundScoresWidget>("RoundScoresWidget");
  registry.Add<PlayerPanelsContainer>("PlayerPanelsContainer");
  registry.Add<PlayerPanel>("PlayerPanel");
  registry.Add<CoreGameSpeechBubblePresenter>("CoreGameSpeechBubblePresenter");
  registry.Add<MatchEndPopupPresenter>("MatchEndPopupPresenter");
  registry.Add<MatchEndPopupXpInfoView>("MatchEndPopupXpInfoView");
  registry.Add<MatchEndPopupLeagueInfoView>("MatchEndPopupLeagueInfoView");
  registry.Add<ChatButtonWidget>("ChatButtonWidget");
  registry.Add<ChatLineView>("ChatLineView");
  registry.Add<ChatMenuPresenter>("ChatMenuPresenter");
  registry.Add<CoreGameConnectionPopupPresenter>("CoreGameConnectionPopupPresenter");
  registry.Add<CoreGameInactivePopupPresenter>("CoreGameInactivePopupPresenter");
  registry.Add<CoreGameKickedOutPopupPresenter>("CoreGameKickedOutPopupPresenter");
  registry.Add<MatchmakingPopupPresenter>("MatchmakingPopupPresenter");
  registry.Add<MatchmakingPopupPlayerSlotView>("MatchmakingPopupPlayerSlotView");
  registry.Add<MatchmakingTipsWidget>("MatchmakingTipsWidget");
  registry.Add<DEBUG_PlayerCountPopupPresenter>("DEBUG_PlayerCountPopupPresenter");
}

}  // namespace match
