#pragma once

#include "shared/wire/app_engine_info.h"

namespace backend {

// The two services of the game that the client talks to.
struct BackendSettings {
  explicit BackendSettings(shared::GameId gameId)
      : MetaGameInfo(shared::GameAppEngineInfo::Of(gameId).Info),
        CoreGameInfo(shared::GameAppEngineInfo::Of(gameId).CoreGameServiceInfo) {}

  // Everything around the matches: accounts, shop, competitions.
  const shared::AppEngineInfo& MetaGameInfo;
  // The matches themselves.
  const shared::AppEngineInfo& CoreGameInfo;
};

}  // namespace backend
