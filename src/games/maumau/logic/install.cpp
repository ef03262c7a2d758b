#include "games/maumau/logic/install.h"

#include "games/maumau/logic/maumau_gameplay_state_chart.h"

namespace maumau {

void InstallMauMauMatch(base::Container& container) {
  container.Single<MauMauCoreGameModel>();
  container.Single<MauMauCardMoves>();
  container.Single<MauMauDeal>();
  container.Single<MauMauTableSign>();
  container.Single<match::DelayedPopup>();
  container.Single<match::TableLeaving>();
  container.Single<MauMauActionMessages>();
  container.Single<MauMauResultPopups>();
  container.Single<MauMauPlayerTurn>();
  container.Single<MauMauGameplayStateChart, match::IGameplayStateChart>();
}

}  // namespace maumau
