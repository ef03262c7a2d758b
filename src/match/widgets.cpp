#include "match/widgets.h"

#include "engine/views/view_loader.h"
#include "match/cards/hand_location.h"
#include "match/connection/popups.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/player_count_popup.h"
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
  registry.Add<CardView>();
  registry.Add<DropZone>();
  registry.Add<HandPositionSetting>();
  registry.Add<PileLayouterCardAmount>();
  registry.Add<PileLayouterDiscard>();
  registry.Add<PileLayouterDrag>();
  registry.Add<PileLayouterFan>();
  registry.Add<PileLayouterHorizontal>();
  registry.Add<PileLayouterLayoffHorizontal>();
  registry.Add<PileLayouterStack>();
  registry.Add<CardWidget>();
  registry.Add<CardLookCycleWidget>();
  registry.Add<TableMark>();
  registry.Add<GameplayTimerWidget>();
  registry.Add<ScoreNameListWidget>();
  registry.Add<TableBackground>();
  registry.Add<LatencyIndicatorPresenter>();
  registry.Add<CoreGameOptionsMenuPresenter>();
  registry.Add<PlayerResultWidget>();
  registry.Add<RoundScoresPopupPresenter>();
  registry.Add<ScoredPlayerWidget>();
  registry.Add<RoundScoresWidget>();
  registry.Add<PlayerPanelsContainer>();
  registry.Add<PlayerPanel>();
  registry.Add<CoreGameSpeechBubblePresenter>();
  registry.Add<MatchEndPopupPresenter>();
  registry.Add<MatchEndPopupXpInfoView>();
  registry.Add<MatchEndPopupLeagueInfoView>();
  registry.Add<ChatButtonWidget>();
  registry.Add<ChatLineView>();
  registry.Add<ChatMenuPresenter>();
  registry.Add<CoreGameConnectionPopupPresenter>();
  registry.Add<CoreGameInactivePopupPresenter>();
  registry.Add<CoreGameKickedOutPopupPresenter>();
  registry.Add<MatchmakingPopupPresenter>();
  registry.Add<MatchmakingPopupPlayerSlotView>();
  registry.Add<MatchmakingTipsWidget>();
  registry.Add<DEBUG_PlayerCountPopupPresenter>();
}

}  // namespace match
