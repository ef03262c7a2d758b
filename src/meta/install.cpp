#include "meta/install.h"

#include "meta/account_linking_service.h"
#include "meta/eco_scaling_service.h"
#include "meta/flying_rewards_service.h"
#include "meta/inbox_service.h"
#include "meta/inventory_service.h"
#include "meta/leagues_service.h"
#include "meta/market_service.h"
#include "meta/missions_service.h"
#include "meta/notification_badges.h"
#include "meta/player_avatar_service.h"
#include "meta/player_profile_service.h"
#include "meta/sharing_service.h"
#include "meta/shop/in_app_purchase_service.h"
#include "meta/shop/offers_interstitial_service.h"
#include "meta/shop/offers_service.h"
#include "meta/shop/shop_service.h"
#include "meta/shop/stand_in_store.h"
#include "meta/sticker_assets.h"
#include "meta/sticker_collection_service.h"
#include "meta/support/helpshift_service.h"
#include "meta/support/local_support_desk.h"
#include "meta/tables_service.h"
#include "meta/tournaments_service.h"
#include "meta/trophy_collection_service.h"
#include "meta/vip_rank_service.h"

namespace meta {

void InstallMeta(base::Container& container, const std::string& deviceCulture,
                 const std::filesystem::path& playerFolder) {
  container.Single<AccountLinkingService, interfaces::IAccountLinkingService>();
  container.Single<InventoryService, interfaces::IInventoryService>();
  container.Single<PlayerProfileService, interfaces::IPlayerProfileService>(deviceCulture);
  container.Single<PlayerAvatarService, interfaces::IPlayerAvatarService>();
  container.Single<TablesService, interfaces::ITablesService>();
  container.Single<EcoScalingService, interfaces::IEcoScalingService>();
  container.Single<VipRankService, interfaces::IVipRankService>();
  container.Single<FlyingRewardsService, interfaces::IFlyingRewardsService>();
  container.Single<InboxService, interfaces::IInboxService>();
  container.Single<NotificationBadgeService, interfaces::INotificationBadgeService>();
  container.Single<NotificationBadgeHandler, interfaces::INotificationBadgeHandler>();
  container.Single<LeaguesService, interfaces::ILeaguesService>();
  container.Single<StickerCollectionService, interfaces::IStickerCollectionService>();
  container.Single<StickerAssets, interfaces::IStickerAssets>();
  container.Single<TrophyCollectionService, interfaces::ITrophyCollectionService>();
  container.Single<MissionsService, interfaces::IMissionsService>();
  container.Single<TournamentsService, interfaces::ITournamentsService>();
  container.Single<MarketService, interfaces::IMarketService>(deviceCulture);
  container.Single<LocalSupportDesk, platform::ISupportDesk>();
  container.Single<HelpshiftService, interfaces::IHelpshiftService>();
  container.Single<ClipboardShareSheet, platform::IShareSheet>();
  container.Single<NativeSharingService, interfaces::INativeSharingService>();
  container.Single<AppRatingService, interfaces::IAppRatingService>();
  container.Single<UxrSurveyService>();

  container.Single<interfaces::UiOfferCatalog>();
  container.Single<StandInStore, platform::IDeviceStore>(playerFolder);
  container.Single<InAppPurchaseService>();
  container.Single<ShopService, interfaces::IShopService>();
  container.Single<OffersService, interfaces::IOffersService>();
  container.Single<OffersInterstitialService, interfaces::IOfferInterstitialService>();
}

}  // namespace meta
