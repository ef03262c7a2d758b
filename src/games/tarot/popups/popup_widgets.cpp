#include "games/tarot/popups/popup_widgets.h"

#include "games/tarot/popups/bidding_popup.h"
#include "games/tarot/popups/call_king_popup.h"
#include "games/tarot/popups/round_end_strip.h"
#include "match/screen/game_rules.h"

namespace tarot {

void AddTarotPopupWidgets(engine::WidgetRegistry& registry) {
  registry.Add<BiddingPopupPresenter>();
  registry.Add<CallKingPopupPresenter>();
  registry.Add<RoundEndStripPresenter>();
  registry.Add<match::GameRulesPopupPresenter>("TarotGameRulesPopupPresenter");
}

}  // namespace tarot
