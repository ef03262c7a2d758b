#include "games/common/install_players.h"

#include "shared/design/player_avatars.h"

namespace games {

void InstallPlayers(base::Container& container, const shared::DesignFolder& design, GamePlayers players) {
  container.Single<shared::PlayerAvatars, shared::IPlayerAvatars>(design.Game());
  container.Single<PlayerRegionProvider, shared::IPlayerRegionProvider>(std::move(players.Regions),
                                                                        std::move(players.RegionsByMarket));
  // None of the made-up players is a guest.
  container.Single<meta::FakePlayerNameProvider, interfaces::IFakePlayerNameProvider>(
      design.Read<std::vector<meta::FakePlayerNameCollection>>("PlayerNames"), players.FemaleRate, 0);
}

}  // namespace games
