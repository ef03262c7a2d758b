#pragma once

#include "games/maumau/screens/maumau_seat.h"
#include "games/maumau/screens/maumau_speech_bubble.h"
#include "games/maumau/table/maumau_card_location_container.h"
#include "interfaces/player_profile.h"

namespace maumau {

// The players around a table of Mau Mau, the local one at the bottom.
class MauMauCoreGamePlayerPanels final : public engine::Component {
 public:
  void Init(const MauMauClientDataModel& model, const match::MatchModel& matchModel);
  // Shows the local player at his seat, and that the others are still being searched for.
  void Reset(int numberOfPlayers);

 private:
  engine::Child<MauMauCoreGamePlayerPresenter> LocalPlayerPresenter;
  engine::Children<MauMauCoreGamePlayerPresenter> OpponentPlayerPresenter;
  engine::Child<MauMauCoreGameSpeechBubblePresenter> LocalPlayerSpeechBubblePresenter;
  engine::Children<MauMauCoreGameSpeechBubblePresenter> OpponentSpeechBubblePresenter;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(MauMauCoreGamePlayerPanels, (), (), (),
                       (LocalPlayerPresenter, OpponentPlayerPresenter, LocalPlayerSpeechBubblePresenter,
                        OpponentSpeechBubblePresenter))
};

// The players and the cards of a match of Mau Mau.
class MauMauCoreGameContainer final : public engine::Component {
 public:
  void Init(const MauMauClientDataModel& model, const match::MatchModel& matchModel);
  void Reset(int numberOfPlayers);
  void Stop() { CardLocationContainer->Stop(); }

 private:
  engine::Child<MauMauCardLocationContainer> CardLocationContainer;
  engine::Child<MauMauCoreGamePlayerPanels> CoreGamePlayerPanels;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameContainer, (), (), (), (CardLocationContainer, CoreGamePlayerPanels))
};

}  // namespace maumau
