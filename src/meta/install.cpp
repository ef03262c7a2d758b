#include "meta/install.h"

#include "meta/eco_scaling_service.h"
#include "meta/flying_rewards_service.h"
#include "meta/inventory_service.h"
#include "meta/leagues_service.h"
#include "meta/market_service.h"
#include "meta/notification_badges.h"
#include "meta/player_avatar_service.h"
#include "meta/player_profile_service.h"
#include "meta/tables_service.h"
#include "meta/vip_rank_service.h"

namespace meta {

void InstallMeta(base::Container& container, const std::string& deviceCulture) {
  container.Single<InventoryService, interfaces::IInventoryService>();
  container.Single<PlayerProfileService, interfaces::IPlayerProfileService>();
  container.Single<PlayerAvatarService, interfaces::IPlayerAvatarService>();
  container.Single<TablesService, interfaces::ITablesService>();
  container.Single<EcoScalingService, interfaces::IEcoScalingService>();
  container.Single<VipRankService, interfaces::IVipRankService>();
  container.Single<FlyingRewardsService, interfaces::IFlyingRewardsService>();
  container.Single<NotificationBadgeService, interfaces::INotificationBadgeService>();
  container.Single<NotificationBadgeHandler, interfaces::INotificationBadgeHandler>();
  container.Single<LeaguesService, interfaces::ILeaguesService>();
  container.Single<MarketService, interfaces::IMarketService>(deviceCulture);
}

}  // namespace meta
