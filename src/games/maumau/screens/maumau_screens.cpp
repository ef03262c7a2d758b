#include "games/maumau/screens/maumau_screens.h"

#include "games/maumau/screens/game_popups.h"
#include "games/maumau/screens/maumau_core_game_screen.h"
#include "games/maumau/screens/rules_popup.h"
#include "games/maumau/screens/table_signs.h"

namespace maumau {

void AddMauMauScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<MauMauCardLocationContainer>();
  registry.Add<MauMauLocalPlayerLocation>();
  registry.Add<MauMauRemotePlayerLocation>();
  registry.Add<MauMauDrawLocation>();
  registry.Add<MauMauDiscardCardLocation>();
  registry.Add<MauMauDeckView>();
  registry.Add<MauMauCenterCardsPresenter>();

  registry.Add<MauMauCoreGameScreenPresenter>();
  registry.Add<MauMauCoreGameContainer>();
  registry.Add<MauMauCoreGamePlayerPanels>();
  registry.Add<MauMauCoreGamePlayerPresenter>();
  registry.Add<MauMauCoreGameSpeechBubblePresenter>();
  registry.Add<GameActionSign>();
  registry.Add<GamePhaseIndicatorWidget>();
  registry.Add<NominateSuitIndicatorWidget>();
  registry.Add<LastCardIndicatorWidget>();
  registry.Add<PenaltyPointsIndicatorWidget>();
  registry.Add<DirectionIndicatorWidget>();
  registry.Add<MauMauCoreGameActionIndicatorPresenter>();
  registry.Add<MauMauCoreGameAlertTextWidget>();
  registry.Add<MauMauRoundResultButtonPresenter>();

  registry.Add<NominateSuitPopupPresenter>();
  registry.Add<MauMauCoreGameActionPopupPresenter>();
  registry.Add<MauMauGameRulesPopupPresenter>();
  registry.Add<MauMauRulesPopupCardView>();
}

}  // namespace maumau
