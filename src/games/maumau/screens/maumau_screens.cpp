#include "games/maumau/screens/maumau_screens.h"

#include "games/maumau/screens/game_popups.h"
#include "games/maumau/screens/maumau_core_game_screen.h"
#include "games/maumau/screens/rules_popup.h"
#include "games/maumau/screens/table_signs.h"

namespace maumau {

void AddMauMauScreenWidgets(engine::WidgetRegistry& registry) {
  registry.Add<MauMauCardLocationContainer>("MauMauCardLocationContainer");
  registry.Add<MauMauLocalPlayerLocation>("MauMauLocalPlayerLocation");
  registry.Add<MauMauRemotePlayerLocation>("MauMauRemotePlayerLocation");
  registry.Add<MauMauDrawLocation>("MauMauDrawLocation");
  registry.Add<MauMauDiscardCardLocation>("MauMauDiscardCardLocation");
  registry.Add<MauMauDeckView>("MauMauDeckView");
  registry.Add<MauMauCenterCardsPresenter>("MauMauCenterCardsPresenter");

  registry.Add<MauMauCoreGameScreenPresenter>("MauMauCoreGameScreenPresenter");
  registry.Add<MauMauCoreGameContainer>("MauMauCoreGameContainer");
  registry.Add<MauMauCoreGamePlayerPanels>("MauMauCoreGamePlayerPanels");
  registry.Add<MauMauCoreGamePlayerPresenter>("MauMauCoreGamePlayerPresenter");
  registry.Add<MauMauCoreGameSpeechBubblePresenter>("MauMauCoreGameSpeechBubblePresenter");
  registry.Add<GameActionSign>("GameActionSign");
  registry.Add<GamePhaseIndicatorWidget>("GamePhaseIndicatorWidget");
  registry.Add<NominateSuitIndicatorWidget>("NominateSuitIndicatorWidget");
  registry.Add<LastCardIndicatorWidget>("LastCardIndicatorWidget");
  registry.Add<PenaltyPointsIndicatorWidget>("PenaltyPointsIndicatorWidget");
  registry.Add<DirectionIndicatorWidget>("DirectionIndicatorWidget");
  registry.Add<MauMauCoreGameActionIndicatorPresenter>("MauMauCoreGameActionIndicatorPresenter");
  registry.Add<MauMauCoreGameAlertTextWidget>("MauMauCoreGameAlertTextWidget");
  registry.Add<MauMauRoundResultButtonPresenter>("MauMauRoundResultButtonPresenter");

  registry.Add<NominateSuitPopupPresenter>("NominateSuitPopupPresenter");
  registry.Add<MauMauCoreGameActionPopupPresenter>("MauMauCoreGameActionPopupPresenter");
  registry.Add<MauMauCoreGameOptionsMenuPresenter>("MauMauCoreGameOptionsMenuPresenter");
  registry.Add<MauMauGameRulesPopupPresenter>("MauMauGameRulesPopupPresenter");
  registry.Add<MauMauRulesPopupCardView>("MauMauRulesPopupCardView");
}

}  // namespace maumau
