#include "games/common/install_players.h"

namespace games {

void InstallPlayers(base::Container& container, const shared::DesignFolder& design, GamePlayers players) {
  container.Single<PlayerAvatars, shared::IPlayerAvatars>(players.DefaultAvatars);
  container.Single<PlayerRegionProvider, shared::IPlayerRegionProvider>(std::move(players.Regions),
                                                                        std::move(players.RegionsByMarket));
  // Nobody is made up as a guest.
  container.Single<meta::FakePlayerNameProvider, interfaces::IFakePlayerNameProvider>(
      design.Read<std::vector<meta::FakePlayerNameCollection>>("PlayerNames"), players.FemaleRate, 0);
}

}  // namespace games
