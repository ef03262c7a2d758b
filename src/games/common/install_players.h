#pragma once

#include "base/container.h"
#include "games/common/players.h"
#include "shared/design/design_folder.h"

namespace games {

// The regions of a game's players, and the share of women among made-up ones.
struct GamePlayers {
  std::vector<std::string> Regions;
  std::map<std::string, std::vector<std::string>> RegionsByMarket;
  // In per cent, among made-up players.
  int FemaleRate = 50;
};

void InstallPlayers(base::Container& container, const shared::DesignFolder& design, GamePlayers players);

}  // namespace games
