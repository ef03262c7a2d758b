#include "meta_ui/widgets.h"

#include "engine/views/view_loader.h"
#include "meta_ui/account/account_linking_popup.h"
#include "meta_ui/album/album_overview.h"
#include "meta_ui/album/chapter_overview.h"
#include "meta_ui/album/pack_granting_popup.h"
#include "meta_ui/album/short_albums.h"
#include "meta_ui/album/sticker_overview.h"
#include "meta_ui/gifts/free_chips.h"
#include "meta_ui/gifts/stand_in_video.h"
#include "meta_ui/gifts/welcome_gift_popup.h"
#include "meta_ui/home/carousel_tiles.h"
#include "meta_ui/home/home_screen.h"
#include "meta_ui/home/player_count.h"
#include "meta_ui/home/rule_set_button.h"
#include "meta_ui/inbox/inbox_screen.h"
#include "meta_ui/info_screen.h"
#include "meta_ui/league/league_popups.h"
#include "meta_ui/league/league_screen.h"
#include "meta_ui/level_up_screen.h"
#include "meta_ui/onboarding/lobby_popups.h"
#include "meta_ui/profile/edit_profile_popup.h"
#include "meta_ui/profile/edit_region_popup.h"
#include "meta_ui/profile/player_profile_popup.h"
#include "meta_ui/profile/profile_statistics.h"
#include "meta_ui/rewards/flying_rewards_screen.h"
#include "meta_ui/settings/hamburger_menu.h"
#include "meta_ui/settings/settings_popup.h"
#include "meta_ui/settings/toggles.h"
#include "meta_ui/shop/content_views.h"
#include "meta_ui/shop/market_logo.h"
#include "meta_ui/shop/offer_popups.h"
#include "meta_ui/shop/purchase_popups.h"
#include "meta_ui/shop/shop_screen.h"
#include "meta_ui/stickers/collection_badges.h"
#include "meta_ui/stickers/collection_bars.h"
#include "meta_ui/stickers/complete_screen.h"
#include "meta_ui/stickers/duplicates_screen.h"
#include "meta_ui/stickers/finished_albums.h"
#include "meta_ui/stickers/pack_opening_screen.h"
#include "meta_ui/stickers/table_drops.h"
#include "meta_ui/tournament/tournament_popups.h"
#include "meta_ui/tournament/tournament_screen.h"
#include "meta_ui/trophies/trophy_rank_up_popup.h"
#include "meta_ui/vip/vip_screens.h"
#include "meta_ui/vip/vip_widgets.h"
#include "meta_ui/wheel/reward_chance_popup.h"
#include "meta_ui/wheel/rim_light.h"
#include "meta_ui/wheel/spin_screen.h"
#include "meta_ui/wheel/spin_tiles.h"
#include "meta_ui/widgets/language_button.h"
#include "meta_ui/widgets/player_widgets.h"
#include "meta_ui/widgets/suit_icon_widget.h"

namespace meta_ui {

void AddMetaUiWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SuitIconWidget>();
  registry.Add<ItemIconImage>();
  registry.Add<ItemWidget>();
  registry.Add<ItemTextWidget>();
  registry.Add<ItemBoxWidget>();
  registry.Add<ItemListWidget>();
  registry.Add<InventoryItemWidget>();
  registry.Add<CurrencyBoxWidget>();
  registry.Add<HeaderBarPresenter>();

  registry.Add<AvatarWidget>();
  registry.Add<MyAvatarWidget>();
  registry.Add<RegionIndicatorWidget>();
  registry.Add<PlacementIconWidget>();
  registry.Add<NotificationBadgeWidget>();
  registry.Add<ChangeLanguageWidget>();
  registry.Add<RuleSetSelectionButtonWidget>();
  registry.Add<SelectPlayerCountWidget>();
  registry.Add<VipRankWidget>();
  registry.Add<VipRankProgressWidget>();
  registry.Add<VipRankProgressWidgetPassive>();
  registry.Add<VipInfoScreenPresenter>();
  registry.Add<VipInfoScreenHowItWorksPresenter>();
  registry.Add<VipInfoScreenRewardsPresenter>();
  registry.Add<VipRankUpScreenPresenter>();
  registry.Add<EconomyScalingWidget>();
  registry.Add<EconomyScalingWidgetHeaderSlot>();
  registry.Add<EconomyScalingWidgetListRow>();
  registry.Add<EconomyScalingWidgetListSlot>();
  registry.Add<EcoScaleBenefitListWidget>();
  registry.Add<EcoScaleBenefitListItem>();
  registry.Add<EcoScaleBenefitWidget>();
  registry.Add<EcoScaleGroupIconWidget>();
  registry.Add<FeatureFlagVisibilityVip>();

  registry.Add<InfoScreenPresenter>();
  registry.Add<GenericPagesInfoScreenPresenter>();
  registry.Add<UnlockItemWidget>();
  registry.Add<LevelUpScreenPresenter>();

  registry.Add<HomeScreenPresenter>();
  registry.Add<HomeSideColumn>();
  registry.Add<FreeChipsWidget>();
  registry.Add<FreeChipsTimerWidget>();
  registry.Add<StandInVideoPresenter>();
  registry.Add<WelcomeGiftPopupPresenter>();
  registry.Add<DailyGoldenSpinSwitchWidget>();
  registry.Add<DailySpinButtonWidget>();
  registry.Add<GoldenSpinButtonWidget>();
  registry.Add<SpinScreenPresenter>();
  registry.Add<RewardWheelView>();
  registry.Add<RewardWheelFieldView>();
  registry.Add<RimLight>();
  registry.Add<RewardChancePopupPresenter>();
  registry.Add<RewardChancePopupItemView>();
  registry.Add<HomeHeaderBarPresenter>();
  registry.Add<MainShopButtonWidget>();
  registry.Add<BottomBarPresenter>();
  registry.Add<SupportButtonWidget>();
  registry.Add<TableSelectionWidget>();
  registry.Add<TableSelectionPageView>();
  registry.Add<HomeScreenTableItemView>();
  registry.Add<GrowWithTile>();
  registry.Add<HomeCarouselWidget>();
  registry.Add<HomeScreenTileLeague>();
  registry.Add<HomeScreenTileTournament>();

  registry.Add<PlayerProfilePopupPresenter>();
  registry.Add<EditPlayerProfilePopupPresenter>();
  registry.Add<EditPlayerProfilePopupAvatarListItem>();
  registry.Add<EditRegionPopupPresenter>();
  registry.Add<EditRegionPopupListItem>();
  registry.Add<ForceEditProfilePopupPresenter>();
  registry.Add<PlayerProfilePopupStatItemView>();
  registry.Add<ProfileStatistics>();
  registry.Add<PlayerProfileLeagueFeatureTile>();
  registry.Add<PlayerProfileVipFeatureTile>();
  registry.Add<PlayerProfileClubsFeatureTile>();
  registry.Add<LeagueRankWidget>();
  registry.Add<LeagueRankItemView>();
  registry.Add<LeagueLeaderboardWidget>();
  registry.Add<LeagueDivisionInfoPresenter>();
  registry.Add<LeagueLockedPresenter>();
  registry.Add<LeagueNotQualifiedPresenter>();
  registry.Add<LeagueRankingPresenter>();
  registry.Add<LeagueScreenPresenter>();
  registry.Add<LeagueInfoPopupPresenter>();
  registry.Add<LeagueSeasonEndPopupPresenter>();
  registry.Add<LeagueSeasonEndPopupResultPresenter>();
  registry.Add<LeagueSeasonEndPopupPromotionPresenter>();
  registry.Add<LeagueSeasonEndPopupStandingPresenter>();
  registry.Add<LeagueSeasonEndPopupDemotionPresenter>();
  registry.Add<LeagueSeasonEndPopupLeaderboardPresenter>();

  registry.Add<TrophyWidget>();
  registry.Add<TrophyCollectionTileView>();
  registry.Add<TrophyCollectionWidget>();
  registry.Add<TournamentTrophyRankUpPopupPresenter>();
  registry.Add<TournamentRankItemView>();
  registry.Add<TournamentLeaderboardWidget>();
  registry.Add<TournamentGameView>();
  registry.Add<TournamentActivePresenter>();
  registry.Add<TournamentJoinTileView>();
  registry.Add<TournamentJoinPresenter>();
  registry.Add<TournamentLeaderboardPresenter>();
  registry.Add<TournamentRewardItemView>();
  registry.Add<TournamentRewardsPresenter>();
  registry.Add<TournamentScreenPresenter>();
  registry.Add<TournamentEndPopupResultPresenter>();
  registry.Add<TournamentEndPopupLeaderboardPresenter>();
  registry.Add<TournamentEndPopupPresenter>();
  registry.Add<TournamentResultPopupPresenter>();
  registry.Add<TournamentRestartPopupPresenter>();

  registry.Add<InboxScreenPresenter>();
  registry.Add<InboxScreenMessageView>();
  registry.Add<InboxScreenListItemView>();
  registry.Add<InboxScreenListItemContentView>();

  registry.Add<HamburgerMenuPresenter>();
  registry.Add<SettingsPopupPresenter>();
  registry.Add<BatterySaverToggleWidget>();
  registry.Add<VibrationToggleWidget>();
  registry.Add<MuteMusicChannelWidget>();
  registry.Add<MuteSfxChannelWidget>();
  registry.Add<NotificationToggleWidget>();
  registry.Add<CardSuitColorsToggleWidget>();
  registry.Add<ShopScreenPresenter>();
  registry.Add<ShopCategoryView>();
  registry.Add<PriceLabelWidget>();
  registry.Add<ShopPackageView>();
  registry.Add<GenericShopPackageView>();
  registry.Add<NotEnoughCurrencyWithOfferPopupShopPackageView>();
  registry.Add<ShopItemContainer>();
  registry.Add<SingleChipsShopContentView>();
  registry.Add<SingleItemShopContentView>();
  registry.Add<SpecialOfferTileLayout1View>();
  registry.Add<SpecialOfferTileLayout2View>();
  registry.Add<NotEnoughCurrencyPopupPresenter>();
  registry.Add<NotEnoughCurrencyWithOfferPopupPresenter>();
  registry.Add<PurchaseSuccessPopupPresenter>();
  registry.Add<OfferInterstitialPopupPresenter>();
  registry.Add<SingleOfferInterstitialStyleContainer>();
  registry.Add<MultiOfferInterstitialStyleContainer>();
  registry.Add<FixedSingleOfferInterstitialStyleContainer>();
  registry.Add<CollectionsOfferInterstitialStyleContainer>();
  registry.Add<ShopLinkOfferInterstitialStyleContainer>();
  registry.Add<MarketLogoSwitcher>();
  registry.Add<HomeScreenTileGenericOffer>();

  registry.Add<CollectionsIconImage>();
  registry.Add<RunningAlbumCover>();
  registry.Add<StickerRarityLook>();
  registry.Add<CollectionsStickerItemWidget>();
  registry.Add<CollectionsHeaderBarPresenter>();
  registry.Add<CollectionsBottomBarPresenter>();
  registry.Add<CollectionsDuplicateButtonWidget>();
  registry.Add<CollectionPacksNotificationBadgeWidget>();
  registry.Add<CollectionsDuplicatesNotificationBadgeWidget>();
  registry.Add<CollectionsFeatureNotificationBadgeWidget>();
  registry.Add<CollectionsTableDropWidget>();
  registry.Add<CollectionsFinishedAlbumsWidget>();
  registry.Add<CollectionsFinishedAlbumTile>();
  registry.Add<CollectionsPackOpeningScreenPresenter>();
  registry.Add<CollectionsPackOpeningStickerPackItem>();
  registry.Add<StickerTargetView>();
  registry.Add<CollectionsCompleteScreenPresenter>();
  registry.Add<CollectionsCompleteScreenTargetView>();
  registry.Add<CollectionsCompleteScreenItemView>();
  registry.Add<CollectionsDuplicatesScreenPresenter>();
  registry.Add<CollectionsDuplicatesScreenInitialItem>();
  registry.Add<CollectionsDuplicatesScreenRewardItem>();
  registry.Add<CollectionsDuplicatesScreenHiddenRewardItem>();
  registry.Add<AlbumHeader>();
  registry.Add<CollectionsAlbumOverviewScreenPresenter>();
  registry.Add<CollectionsAlbumOverviewItem>();
  registry.Add<CollectionsAlbumOverviewTeaserItem>();
  registry.Add<CollectionsChapterOverviewScreenPresenter>();
  registry.Add<CollectionsChapterOverviewItem>();
  registry.Add<CollectionsStickerOverviewScreenPresenter>();
  registry.Add<CollectionsStickerZoomScreenPresenter>();
  registry.Add<CollectionsShortAlbumTeaserPopupPresenter>();
  registry.Add<CollectionsShortAlbumSelectionScreenPresenter>();
  registry.Add<CollectionsShortAlbumSelectionScreenItemView>();
  registry.Add<CollectionsPackGrantingPopupPresenter>();

  registry.Add<AccountLinkingPopupPresenter>();
  registry.Add<AccountLinkingPopupTile>();
  registry.Add<SkillSelectionPopupPresenter>();
  registry.Add<TableSelectionInfoPopupPresenter>();
  registry.Add<HelpPagePopupPresenter>();
  registry.Add<AppRatingPopupPresenter>();
  registry.Add<UnlockOnboardingPopupPresenter>();
  registry.Add<FlyingRewardsScreenPresenter>();
  registry.Add<FlyingRewardTargets>();
  registry.Add<FlyingRewardTarget>();
  registry.Add<FlyingRewardsItemView>();
}

}  // namespace meta_ui
