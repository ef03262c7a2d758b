#include "games/romme/screens/romme_screens.h"

#include "games/romme/lesson/tutorial_popups.h"
#include "games/romme/lesson/tutorial_presenter.h"
#include "games/romme/screens/going_out_banner.h"
#include "games/romme/screens/hide_container.h"
#include "games/romme/screens/how_to_meld_popup.h"
#include "games/romme/screens/romme_core_game_screen.h"
#include "games/romme/screens/romme_seat.h"
#include "games/romme/screens/table_buttons.h"
#include "games/romme/screens/user_feedback.h"
#include "match/screen/game_rules.h"

namespace romme {

void AddRommeScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<RommeCoreGameScreenPresenter>("RommeCoreGameScreenPresenter");
  registry.Add<RommeCoreGamePlayerPresenter>("RommeCoreGamePlayerPresenter");
  registry.Add<UserFeedbackController>("UserFeedbackController");
  registry.Add<RommeRevokeButtonPresenter>("RommeRevokeButtonPresenter");
  registry.Add<RommeRoundResultButtonPresenter>("RommeRoundResultButtonPresenter");
  registry.Add<RommeSortButtonPresenter>("RommeSortButtonPresenter");
  registry.Add<HideContainerPresenter>("HideContainerPresenter");
  registry.Add<LayoffSequencePresenter>("LayoffSequencePresenter");
  registry.Add<LayoffLosersWidget>("LayoffLosersWidget");
  registry.Add<LayoffLoserWidget>("LayoffLoserWidget");
  registry.Add<GoingOutBannerPresenter>("GoingOutBannerPresenter");
  registry.Add<match::GameRulesPopupPresenter>("RommeGameRulesPopupPresenter");
  registry.Add<HowToMeldPopupPresenter>("HowToMeldPopupPresenter");

  registry.Add<InteractiveTutorialPresenter>("InteractiveTutorialPresenter");
  registry.Add<ClickableTutorialStepPopupPresenter>("ClickableTutorialStepPopupPresenter");
  registry.Add<CardSourcePopupPresenter>("CardSourcePopupPresenter");
  registry.Add<DrawACardPopupPresenter>("DrawACardPopupPresenter");
  registry.Add<SortingPopupPresenter>("SortingPopupPresenter");
  registry.Add<MeldingSetPopupPresenter>("MeldingSetPopupPresenter");
  registry.Add<DiscardCardTargetPopupPresenter>("DiscardCardTargetPopupPresenter");
  registry.Add<ExchangeJokerTargetPopupPresenter>("ExchangeJokerTargetPopupPresenter");
  registry.Add<SortJokerPopupPresenter>("SortJokerPopupPresenter");
  registry.Add<InteractiveTutorialSkipTutorialPopupPresenter>("InteractiveTutorialSkipTutorialPopupPresenter");
}

}  // namespace romme
