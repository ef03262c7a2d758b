#pragma once

#include "base/clock.h"
#include "games/romme/screens/layoff_sequence.h"
#include "match/screen/piles_core_game_screen.h"

namespace romme {

// The screen of a match of Romme. It also watches the clock in the player's own turn.
class RommeCoreGameScreenPresenter final : public match::PilesCoreGameScreenPresenter {
 public:
  RommeCoreGameScreenPresenter() { UpdateEveryFrame(); }

 private:
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnBeforeClose() override;
  void OnClosed() override { timeStampLocalPlayerTimeOut.reset(); }
  void OnUpdate() override;

  engine::Child<romme::LayoffSequencePresenter> LayoffSequencePresenter;
  BOOST_DESCRIBE_CLASS(RommeCoreGameScreenPresenter, (match::PilesCoreGameScreenPresenter), (), (),
                       (LayoffSequencePresenter))

  std::optional<base::TimePoint> timeStampLocalPlayerTimeOut;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace romme
