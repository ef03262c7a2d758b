#include "games/maumau/screens/maumau_table.h"

namespace maumau {

void MauMauCoreGamePlayerPanels::Init(const MauMauClientDataModel& model, const match::MatchModel& matchModel) {
  int seat = model.LocalPlayerIndex;
  LocalPlayerPresenter->Init(seat, model, matchModel);
  LocalPlayerSpeechBubblePresenter->Init(seat, true);
  for (const std::size_t place : GetOpponentPlaces(model.NumberOfPlayers)) {
    seat = (seat + 1) % model.NumberOfPlayers;
    OpponentPlayerPresenter[place].Init(seat, model, matchModel);
    OpponentSpeechBubblePresenter[place].Init(seat, false);
  }
}

void MauMauCoreGamePlayerPanels::Reset(int numberOfPlayers) {
  LocalPlayerPresenter->Reset(playerProfileService->MyPublicProfile());
  LocalPlayerSpeechBubblePresenter->Reset();
  for (auto* opponent : OpponentPlayerPresenter) opponent->GetNode().SetActive(false);
  for (const std::size_t place : GetOpponentPlaces(numberOfPlayers)) {
    OpponentPlayerPresenter[place].GetNode().SetActive(true);
    OpponentPlayerPresenter[place].Reset(nullptr);
    OpponentSpeechBubblePresenter[place].Reset();
  }
}

void MauMauCoreGameContainer::Init(const MauMauClientDataModel& model, const match::MatchModel& matchModel) {
  CardLocationContainer->Init();
  CoreGamePlayerPanels->Init(model, matchModel);
}

void MauMauCoreGameContainer::Reset(int numberOfPlayers) {
  CoreGamePlayerPanels->Reset(numberOfPlayers);
  CardLocationContainer->Reset();
}

}  // namespace maumau
