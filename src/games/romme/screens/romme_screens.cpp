#include "games/romme/screens/romme_screens.h"

#include "games/romme/lesson/tutorial_popups.h"
#include "games/romme/lesson/tutorial_presenter.h"
#include "games/romme/screens/going_out_banner.h"
#include "games/romme/screens/hide_container.h"
#include "games/romme/screens/how_to_meld_popup.h"
#include "games/romme/screens/romme_core_game_screen.h"
#include "games/romme/screens/romme_seat.h"
#include "games/romme/screens/rules_popup.h"
#include "games/romme/screens/table_buttons.h"
#include "games/romme/screens/user_feedback.h"

namespace romme {

void AddRommeScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<RommeCoreGameScreenPresenter>();
  registry.Add<RommeCoreGamePlayerPresenter>();
  registry.Add<UserFeedbackController>();
  registry.Add<RommeRevokeButtonPresenter>();
  registry.Add<RommeRoundResultButtonPresenter>();
  registry.Add<RommeSortButtonPresenter>();
  registry.Add<HideContainerPresenter>();
  registry.Add<LayoffSequencePresenter>();
  registry.Add<LayoffLosersWidget>();
  registry.Add<LayoffLoserWidget>();
  registry.Add<GoingOutBannerPresenter>();
  registry.Add<RommeGameRulesPopupPresenter>();
  registry.Add<HowToMeldPopupPresenter>();

  registry.Add<InteractiveTutorialPresenter>();
  registry.Add<ClickableTutorialStepPopupPresenter>();
  registry.Add<CardSourcePopupPresenter>();
  registry.Add<DrawACardPopupPresenter>();
  registry.Add<SortingPopupPresenter>("SortingPopupPresenter");
  registry.Add<MeldingSetPopupPresenter>("MeldingSetPopupPresenter");
  registry.Add<DiscardCardTargetPopupPresenter>("DiscardCardTargetPopupPresenter");
  registry.Add<ExchangeJokerTargetPopupPresenter>("ExchangeJokerTargetPopupPresenter");
  registry.Add<SortJokerPopupPresenter>();
  registry.Add<InteractiveTutorialSkipTutorialPopupPresenter>();
}

}  // namespace romme
