#include "games/skat/screens/skat_screens.h"

#include "games/skat/screens/announce_popup.h"
#include "games/skat/screens/discard_popup.h"
#include "games/skat/screens/result_popups.h"
#include "games/skat/screens/skat_core_game_screen.h"

namespace skat {

void AddSkatScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SkatCoreGameScreenPresenter>();
  registry.Add<SkatCoreGameContainer>();
  registry.Add<SkatCoreGamePlayerPanels>();
  registry.Add<SkatCoreGamePlayerPresenter>();
  registry.Add<SkatCoreGameSpeechBubblePresenter>();
  registry.Add<SkatCoreGameCentSkatPanelPresenter>();
  registry.Add<SkatCoreGamePointsPanelPresenter>();
  registry.Add<SkatCoreGameOwnScorePanelPresenter>();
  registry.Add<ScoreListWidget>();
  registry.Add<AnnouncementInfoListView>();
  registry.Add<AnnouncementInfoGameTypeItem>();
  registry.Add<AnnouncementInfoMultiplierItem>();
  registry.Add<AnnouncementInfoBiddingValueItem>();
  registry.Add<AnnouncePopupPresenter>();
  registry.Add<DiscardSkatPopupPresenter>();
  registry.Add<RoundResultPopupPresenter>();
  registry.Add<RoundResultPopupListRowView>();
  registry.Add<FinalScorePopupPresenter>();
  registry.Add<FinalScorePopupListRowView>();
  registry.Add<RamschStartPopupPresenter>();
}

}  // namespace skat
