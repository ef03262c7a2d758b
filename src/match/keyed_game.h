#pragma once

#include <string>

#include "match/gameplay/gameplay_state_chart.h"
#include "match/piles/piles_manager.h"

// Bindings for all games that look up the service's messages by key (see MessageMapper) and whose cards lie in piles.
namespace match {

// What the app keeps from match to match. `cardView` is the view that cards are made from.
template <class ClientModel, class CardFactory, class Piles, class LatencyKeys>
void InstallKeyedTable(base::Container& app, std::string cardView) {
  app.Single<ClientModel, IClientModel>();
  app.Single<PileLayouterSettings>();
  app.Single<CardFactory, CardViewFactory>(std::move(cardView));
  app.Single<Piles, PilesManager>();
  app.Single<LatencyKeys, BaseLatencyIndicationMessageKeyProvider>();
}

// What each match needs, apart from the game's own commands, which `Config` binds to the keys of messages.
template <class Config, class Chart>
void InstallKeyedMatch(base::Container& match, const base::JsonProfile& json) {
  match.Single<base::JsonProfile>(json);
  match.Single<Config, IServerMessageConfig>();
  match.Single<MessageMapper>();
  match.Single<MessageHandler>();
  match.Single<StickerPackReveal>();
  match.Single<TableLeaving>();
  match.Single<Chart, IGameplayStateChart>();
}

}  // namespace match
