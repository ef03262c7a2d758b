#pragma once

#include "match/piles/player_panels.h"
#include "match/screen/core_game_screen.h"

namespace match {

// The screen of a match whose cards lie in piles. It has a set of seats for each number of players, and a button for
// the rules.
class PilesCoreGameScreenPresenter : public CoreGameScreenPresenter {
 protected:
  void OnLoaded() override;
  void OnBeforeOpen() override;

 private:
  void ResetTable() override;
  void UseSeatsFor(int players);

  engine::Children<match::PlayerPanelsContainer> PlayerPanels;
  engine::Child<shell::GenericButton> OpenRulesButton;
  BOOST_DESCRIBE_CLASS(PilesCoreGameScreenPresenter, (CoreGameScreenPresenter), (), (), (PlayerPanels, OpenRulesButton))

  PlayerPanelsContainer* seats = nullptr;
  base::Inject<PilesManager> pilesManager;
};

}  // namespace match
