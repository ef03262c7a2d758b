#pragma once

#include "base/clock.h"
#include "games/romme/screens/layoff_sequence.h"
#include "match/piles/player_panels.h"
#include "match/screen/core_game_screen.h"

namespace romme {

// The screen of a match of Romme. It also watches the clock in the player's own turn.
class RommeCoreGameScreenPresenter final : public match::CoreGameScreenPresenter {
 public:
  RommeCoreGameScreenPresenter() { UpdateEveryFrame(); }

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnBeforeClose() override;
  void OnClosed() override;
  void OnUpdate() override;

  void ResetTable() override;
  void ClearTable();
  void UseSeatsFor(int players);
  void OpenRules();

  engine::Child<romme::LayoffSequencePresenter> LayoffSequencePresenter;
  // Seats for two players, and for three.
  engine::Children<match::PlayerPanelsContainer> PlayerPanels;
  engine::Child<shell::GenericButton> OpenRulesButton;
  BOOST_DESCRIBE_CLASS(RommeCoreGameScreenPresenter, (match::CoreGameScreenPresenter), (), (),
                       (LayoffSequencePresenter, PlayerPanels, OpenRulesButton))

  match::PlayerPanelsContainer* seats = nullptr;
  std::optional<base::TimePoint> timeStampLocalPlayerTimeOut;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
};

}  // namespace romme
