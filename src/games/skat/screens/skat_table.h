#pragma once

#include "games/skat/screens/skat_seat.h"
#include "games/skat/screens/skat_speech_bubble.h"
#include "games/skat/table/skat_card_location_container.h"

namespace skat {

// The three players around a table of Skat, the local one at the bottom.
class SkatCoreGamePlayerPanels final : public engine::Component {
 public:
  void Init(const SkatLocalModel& model, const match::MatchModel& matchModel);
  // Shows the local player at his seat, and that the others are still being searched for.
  void Reset();

 private:
  engine::Child<SkatCoreGamePlayerPresenter> LocalPlayerPresenter, LeftPlayerPresenter, RightPlayerPresenter;
  engine::Child<SkatCoreGameSpeechBubblePresenter> LocalPlayerSpeechBubblePresenter, LeftSpeechBubblePresenter,
      RightSpeechBubblePresenter;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(SkatCoreGamePlayerPanels, (), (), (),
                       (LocalPlayerPresenter, LeftPlayerPresenter, RightPlayerPresenter,
                        LocalPlayerSpeechBubblePresenter, LeftSpeechBubblePresenter, RightSpeechBubblePresenter))
};

// The players and the cards of a match of Skat.
class SkatCoreGameContainer final : public engine::Component {
 public:
  void Init(const SkatLocalModel& model, const match::MatchModel& matchModel);
  void Reset();
  void Stop() { CardLocationContainer->Stop(); }

 private:
  engine::Child<SkatCardLocationContainer> CardLocationContainer;
  engine::Child<SkatCoreGamePlayerPanels> CoreGamePlayerPanels;
  BOOST_DESCRIBE_CLASS(SkatCoreGameContainer, (), (), (), (CardLocationContainer, CoreGamePlayerPanels))
};

}  // namespace skat
