#include "games/skat/screens/skat_screens.h"

#include "games/skat/screens/announce_popup.h"
#include "games/skat/screens/discard_popup.h"
#include "games/skat/screens/result_popups.h"
#include "games/skat/screens/skat_core_game_screen.h"

namespace skat {

void AddSkatScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SkatCoreGameScreenPresenter>("SkatCoreGameScreenPresenter");
  registry.Add<SkatCoreGameContainer>("SkatCoreGameContainer");
  registry.Add<SkatCoreGamePlayerPanels>("SkatCoreGamePlayerPanels");
  registry.Add<SkatCoreGamePlayerPresenter>("SkatCoreGamePlayerPresenter");
  registry.Add<SkatCoreGameSpeechBubblePresenter>("SkatCoreGameSpeechBubblePresenter");
  registry.Add<SkatCoreGameCentSkatPanelPresenter>("SkatCoreGameCentSkatPanelPresenter");
  registry.Add<SkatCoreGamePointsPanelPresenter>("SkatCoreGamePointsPanelPresenter");
  registry.Add<SkatCoreGameOwnScorePanelPresenter>("SkatCoreGameOwnScorePanelPresenter");
  registry.Add<ScoreListWidget>("ScoreListWidget");
  registry.Add<AnnouncementInfoListView>("AnnouncementInfoListView");
  registry.Add<AnnouncementInfoGameTypeItem>("AnnouncementInfoGameTypeItem");
  registry.Add<AnnouncementInfoMultiplierItem>("AnnouncementInfoMultiplierItem");
  registry.Add<AnnouncementInfoBiddingValueItem>("AnnouncementInfoBiddingValueItem");
  registry.Add<AnnouncePopupPresenter>("AnnouncePopupPresenter");
  registry.Add<DiscardSkatPopupPresenter>("DiscardSkatPopupPresenter");
  registry.Add<RoundResultPopupPresenter>("RoundResultPopupPresenter");
  registry.Add<RoundResultPopupListRowView>("RoundResultPopupListRowView");
  registry.Add<FinalScorePopupPresenter>("FinalScorePopupPresenter");
  registry.Add<FinalScorePopupListRowView>("FinalScorePopupListRowView");
  registry.Add<RamschStartPopupPresenter>("RamschStartPopupPresenter");
}

}  // namespace skat
