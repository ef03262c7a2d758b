#pragma once

#include "games/maumau/screens/maumau_table.h"
#include "match/screen/core_game_screen.h"

namespace maumau {

// The screen of a match of Mau Mau, with the buttons for everything except playing a card.
class MauMauCoreGameScreenPresenter final : public match::CoreGameScreenPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnClosed() override;

  void ResetTable() override;
  void OnModelUpdated(const MauMauClientDataModel& model);
  void ValidateActionButtons(const MauMauClientDataModel& model);
  void ShowCardsToDraw(const MauMauClientDataModel& model);
  void AnnounceLastCard();
  void OpenRules();

  engine::Child<MauMauCoreGameContainer> GameContainer;
  engine::Child<shell::ActivatableButton> LastCardUiButton, DrawCardUiButton;
  engine::Child<shell::GenericButton> DrawCardFromPileButton, OpenRulesButton;
  // Lights up when no card fits.
  engine::Child<engine::Node> DrawCardCall;
  engine::Child<engine::Animator> ActionButtonsAnimator;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameScreenPresenter, (match::CoreGameScreenPresenter), (), (),
                       (GameContainer, LastCardUiButton, DrawCardUiButton, DrawCardFromPileButton, OpenRulesButton,
                        DrawCardCall, ActionButtonsAnimator))

  MauMauCoreGameMessages::DataModel clientDataModel;
};

}  // namespace maumau
