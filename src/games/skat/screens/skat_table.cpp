#include "games/skat/screens/skat_table.h"

namespace skat {

void SkatCoreGamePlayerPanels::Init(const SkatLocalModel& model, const match::MatchModel& matchModel) {
  const auto seat = [&](int behind) { return (model.LocalPlayerIndex + behind) % model.NumberOfPlayers; };
  LocalPlayerPresenter->Init(seat(0), model, matchModel);
  LeftPlayerPresenter->Init(seat(1), model, matchModel);
  RightPlayerPresenter->Init(seat(2), model, matchModel);
  LocalPlayerSpeechBubblePresenter->Init(seat(0), true);
  LeftSpeechBubblePresenter->Init(seat(1), false);
  RightSpeechBubblePresenter->Init(seat(2), false);
}

void SkatCoreGamePlayerPanels::Reset() {
  LocalPlayerPresenter->Reset(playerProfileService->MyPublicProfile());
  LeftPlayerPresenter->Reset(nullptr);
  RightPlayerPresenter->Reset(nullptr);
  LocalPlayerSpeechBubblePresenter->Reset();
  LeftSpeechBubblePresenter->Reset();
  RightSpeechBubblePresenter->Reset();
}

void SkatCoreGameContainer::Init(const SkatLocalModel& model, const match::MatchModel& matchModel) {
  CardLocationContainer->Init();
  CoreGamePlayerPanels->Init(model, matchModel);
}

void SkatCoreGameContainer::Reset() {
  CoreGamePlayerPanels->Reset();
  CardLocationContainer->Reset();
}

}  // namespace skat
