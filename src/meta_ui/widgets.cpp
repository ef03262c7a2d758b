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
#include "meta_ui/wheel/spin_screen.h"
#include "meta_ui/wheel/spin_tiles.h"
#include "meta_ui/widgets/language_button.h"
#include "meta_ui/widgets/player_widgets.h"
#include "meta_ui/widgets/suit_icon_widget.h"

namespace meta_ui {

void AddMetaUiWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SuitIconWidget>("SuitIconWidget");
  registry.Add<ItemIconImage>("ItemIconImage");
  registry.Add<ItemWidget>("ItemWidget");
  registry.Add<ItemTextWidget>("ItemTextWidget");
  registry.Add<ItemBoxWidget>("ItemBoxWidget");
  registry.Add<ItemListWidget>("ItemListWidget");
  registry.Add<InventoryItemWidget>("InventoryItemWidget");
  registry.Add<CurrencyBoxWidget>("CurrencyBoxWidget");
  registry.Add<HeaderBarPresenter>("HeaderBarPresenter");

  registry.Add<AvatarWidget>("AvatarWidget");
  registry.Add<MyAvatarWidget>("MyAvatarWidget");
  registry.Add<RegionIndicatorWidget>("RegionIndicatorWidget");
  registry.Add<PlacementIconWidget>("PlacementIconWidget");
  registry.Add<NotificationBadgeWidget>("NotificationBadgeWidget");
  registry.Add<ChangeLanguageWidget>("ChangeLanguageWidget");
  registry.Add<RuleSetSelectionButtonWidget>("RuleSetSelectionButtonWidget");
  registry.Add<VipRankWidget>("VipRankWidget");
  registry.Add<VipRankProgressWidget>("VipRankProgressWidget");
  registry.Add<VipRankProgressWidgetPassive>("VipRankProgressWidgetPassive");
  registry.Add<VipInfoScreenPresenter>("VipInfoScreenPresenter");
  registry.Add<VipInfoScreenHowItWorksPresenter>("VipInfoScreenHowItWorksPresenter");
  registry.Add<VipInfoScreenRewardsPresenter>("VipInfoScreenRewardsPresenter");
  registry.Add<VipRankUpScreenPresenter>("VipRankUpScreenPresenter");
  registry.Add<EconomyScalingWidget>("EconomyScalingWidget");
  registry.Add<EconomyScalingWidgetHeaderSlot>("EconomyScalingWidgetHeaderSlot");
  registry.Add<EconomyScalingWidgetListRow>("EconomyScalingWidgetListRow");
  registry.Add<EconomyScalingWidgetListSlot>("EconomyScalingWidgetListSlot");
  registry.Add<EcoScaleBenefitListWidget>("EcoScaleBenefitListWidget");
  registry.Add<EcoScaleBenefitListItem>("EcoScaleBenefitListItem");
  registry.Add<EcoScaleBenefitWidget>("EcoScaleBenefitWidget");
  registry.Add<EcoScaleGroupIconWidget>("EcoScaleGroupIconWidget");
  registry.Add<FeatureFlagVisibilityVip>("FeatureFlagVisibilityVip");

  registry.Add<InfoScreenPresenter>("InfoScreenPresenter");
  registry.Add<GenericPagesInfoScreenPresenter>("GenericPagesInfoScreenPresenter");
  registry.Add<UnlockItemWidget>("UnlockItemWidget");
  registry.Add<LevelUpScreenPresenter>("LevelUpScreenPresenter");

  registry.Add<HomeScreenPresenter>("HomeScreenPresenter");
  registry.Add<HomeSideColumn>("HomeSideColumn");
  registry.Add<FreeChipsWidget>("FreeChipsWidget");
  registry.Add<FreeChipsTimerWidget>("FreeChipsTimerWidget");
  registry.Add<StandInVideoPresenter>("StandInVideoPresenter");
  registry.Add<WelcomeGiftPopupPresenter>("WelcomeGiftPopupPresenter");
  registry.Add<DailyGoldenSpinSwitchWidget>("DailyGoldenSpinSwitchWidget");
  registry.Add<DailySpinButtonWidget>("DailySpinButtonWidget");
  registry.Add<GoldenSpinButtonWidget>("GoldenSpinButtonWidget");
  registry.Add<SpinScreenPresenter>("SpinScreenPresenter");
  registry.Add<RewardWheelView>("RewardWheelView");
  registry.Add<RewardWheelFieldView>("RewardWheelFieldView");
  registry.Add<RewardChancePopupPresenter>("RewardChancePopupPresenter");
  registry.Add<RewardChancePopupItemView>("RewardChancePopupItemView");
  registry.Add<HomeHeaderBarPresenter>("HomeHeaderBarPresenter");
  registry.Add<MainShopButtonWidget>("MainShopButtonWidget");
  registry.Add<BottomBarPresenter>("BottomBarPresenter");
  registry.Add<SupportButtonWidget>("SupportButtonWidget");
  registry.Add<TableSelectionWidget>("TableSelectionWidget");
  registry.Add<TableSelectionPageView>("TableSelectionPageView");
  registry.Add<HomeScreenTableItemView>("HomeScreenTableItemView");
  registry.Add<GrowWithTile>("GrowWithTile");
  registry.Add<HomeCarouselWidget>("HomeCarouselWidget");
  registry.Add<HomeScreenTileLeague>("HomeScreenTileLeague");
  registry.Add<HomeScreenTileTournament>("HomeScreenTileTournament");

  registry.Add<PlayerProfilePopupPresenter>("PlayerProfilePopupPresenter");
  registry.Add<EditPlayerProfilePopupPresenter>("EditPlayerProfilePopupPresenter");
  registry.Add<EditPlayerProfilePopupAvatarListItem>("EditPlayerProfilePopupAvatarListItem");
  registry.Add<EditRegionPopupPresenter>("EditRegionPopupPresenter");
  registry.Add<EditRegionPopupListItem>("EditRegionPopupListItem");
  registry.Add<ForceEditProfilePopupPresenter>("ForceEditProfilePopupPresenter");
  registry.Add<PlayerProfilePopupStatItemView>("PlayerProfilePopupStatItemView");
  registry.Add<PlayerProfileLeagueFeatureTile>("PlayerProfileLeagueFeatureTile");
  registry.Add<PlayerProfileVipFeatureTile>("PlayerProfileVipFeatureTile");
  registry.Add<PlayerProfileClubsFeatureTile>("PlayerProfileClubsFeatureTile");
  registry.Add<LeagueRankWidget>("LeagueRankWidget");
  registry.Add<LeagueRankItemView>("LeagueRankItemView");
  registry.Add<LeagueLeaderboardWidget>("LeagueLeaderboardWidget");
  registry.Add<LeagueDivisionInfoPresenter>("LeagueDivisionInfoPresenter");
  registry.Add<LeagueLockedPresenter>("LeagueLockedPresenter");
  registry.Add<LeagueNotQualifiedPresenter>("LeagueNotQualifiedPresenter");
  registry.Add<LeagueRankingPresenter>("LeagueRankingPresenter");
  registry.Add<LeagueScreenPresenter>("LeagueScreenPresenter");
  registry.Add<LeagueInfoPopupPresenter>("LeagueInfoPopupPresenter");
  registry.Add<LeagueSeasonEndPopupPresenter>("LeagueSeasonEndPopupPresenter");
  registry.Add<LeagueSeasonEndPopupResultPresenter>("LeagueSeasonEndPopupResultPresenter");
  registry.Add<LeagueSeasonEndPopupPromotionPresenter>("LeagueSeasonEndPopupPromotionPresenter");
  registry.Add<LeagueSeasonEndPopupStandingPresenter>("LeagueSeasonEndPopupStandingPresenter");
  registry.Add<LeagueSeasonEndPopupDemotionPresenter>("LeagueSeasonEndPopupDemotionPresenter");
  registry.Add<LeagueSeasonEndPopupLeaderboardPresenter>("LeagueSeasonEndPopupLeaderboardPresenter");

  registry.Add<TrophyWidget>("TrophyWidget");
  registry.Add<TrophyCollectionTileView>("TrophyCollectionTileView");
  registry.Add<TrophyCollectionWidget>("TrophyCollectionWidget");
  registry.Add<TournamentTrophyRankUpPopupPresenter>("TournamentTrophyRankUpPopupPresenter");
  registry.Add<TournamentRankItemView>("TournamentRankItemView");
  registry.Add<TournamentLeaderboardWidget>("TournamentLeaderboardWidget");
  registry.Add<TournamentGameView>("TournamentGameView");
  registry.Add<TournamentActivePresenter>("TournamentActivePresenter");
  registry.Add<TournamentJoinTileView>("TournamentJoinTileView");
  registry.Add<TournamentJoinPresenter>("TournamentJoinPresenter");
  registry.Add<TournamentLeaderboardPresenter>("TournamentLeaderboardPresenter");
  registry.Add<TournamentRewardItemView>("TournamentRewardItemView");
  registry.Add<TournamentRewardsPresenter>("TournamentRewardsPresenter");
  registry.Add<TournamentScreenPresenter>("TournamentScreenPresenter");
  registry.Add<TournamentEndPopupResultPresenter>("TournamentEndPopupResultPresenter");
  registry.Add<TournamentEndPopupLeaderboardPresenter>("TournamentEndPopupLeaderboardPresenter");
  registry.Add<TournamentEndPopupPresenter>("TournamentEndPopupPresenter");
  registry.Add<TournamentResultPopupPresenter>("TournamentResultPopupPresenter");
  registry.Add<TournamentRestartPopupPresenter>("TournamentRestartPopupPresenter");

  registry.Add<InboxScreenPresenter>("InboxScreenPresenter");
  registry.Add<InboxScreenMessageView>("InboxScreenMessageView");
  registry.Add<InboxScreenListItemView>("InboxScreenListItemView");
  registry.Add<InboxScreenListItemContentView>("InboxScreenListItemContentView");

  registry.Add<HamburgerMenuPresenter>("HamburgerMenuPresenter");
  registry.Add<SettingsPopupPresenter>("SettingsPopupPresenter");
  registry.Add<BatterySaverToggleWidget>("BatterySaverToggleWidget");
  registry.Add<VibrationToggleWidget>("VibrationToggleWidget");
  registry.Add<MuteMusicChannelWidget>("MuteMusicChannelWidget");
  registry.Add<MuteSfxChannelWidget>("MuteSfxChannelWidget");
  registry.Add<NotificationToggleWidget>("NotificationToggleWidget");
  registry.Add<CardSuitColorsToggleWidget>("CardSuitColorsToggleWidget");
  registry.Add<ShopScreenPresenter>("ShopScreenPresenter");
  registry.Add<ShopCategoryView>("ShopCategoryView");
  registry.Add<PriceLabelWidget>("PriceLabelWidget");
  registry.Add<ShopPackageView>("ShopPackageView");
  registry.Add<GenericShopPackageView>("GenericShopPackageView");
  registry.Add<NotEnoughCurrencyWithOfferPopupShopPackageView>("NotEnoughCurrencyWithOfferPopupShopPackageView");
  registry.Add<ShopItemContainer>("ShopItemContainer");
  registry.Add<SingleChipsShopContentView>("SingleChipsShopContentView");
  registry.Add<SingleItemShopContentView>("SingleItemShopContentView");
  registry.Add<SpecialOfferTileLayout1View>("SpecialOfferTileLayout1View");
  registry.Add<SpecialOfferTileLayout2View>("SpecialOfferTileLayout2View");
  registry.Add<NotEnoughCurrencyPopupPresenter>("NotEnoughCurrencyPopupPresenter");
  registry.Add<NotEnoughCurrencyWithOfferPopupPresenter>("NotEnoughCurrencyWithOfferPopupPresenter");
  registry.Add<PurchaseSuccessPopupPresenter>("PurchaseSuccessPopupPresenter");
  registry.Add<OfferInterstitialPopupPresenter>("OfferInterstitialPopupPresenter");
  registry.Add<SingleOfferInterstitialStyleContainer>("SingleOfferInterstitialStyleContainer");
  registry.Add<MultiOfferInterstitialStyleContainer>("MultiOfferInterstitialStyleContainer");
  registry.Add<FixedSingleOfferInterstitialStyleContainer>("FixedSingleOfferInterstitialStyleContainer");
  registry.Add<CollectionsOfferInterstitialStyleContainer>("CollectionsOfferInterstitialStyleContainer");
  registry.Add<ShopLinkOfferInterstitialStyleContainer>("ShopLinkOfferInterstitialStyleContainer");
  registry.Add<MarketLogoSwitcher>("MarketLogoSwitcher");
  registry.Add<HomeScreenTileGenericOffer>("HomeScreenTileGenericOffer");

  registry.Add<CollectionsIconImage>("CollectionsIconImage");
  registry.Add<RunningAlbumCover>("RunningAlbumCover");
  registry.Add<StickerRarityLook>("StickerRarityLook");
  registry.Add<CollectionsStickerItemWidget>("CollectionsStickerItemWidget");
  registry.Add<CollectionsHeaderBarPresenter>("CollectionsHeaderBarPresenter");
  registry.Add<CollectionsBottomBarPresenter>("CollectionsBottomBarPresenter");
  registry.Add<CollectionsDuplicateButtonWidget>("CollectionsDuplicateButtonWidget");
  registry.Add<CollectionPacksNotificationBadgeWidget>("CollectionPacksNotificationBadgeWidget");
  registry.Add<CollectionsDuplicatesNotificationBadgeWidget>("CollectionsDuplicatesNotificationBadgeWidget");
  registry.Add<CollectionsFeatureNotificationBadgeWidget>("CollectionsFeatureNotificationBadgeWidget");
  registry.Add<CollectionsTableDropWidget>("CollectionsTableDropWidget");
  registry.Add<CollectionsFinishedAlbumsWidget>("CollectionsFinishedAlbumsWidget");
  registry.Add<CollectionsFinishedAlbumTile>("CollectionsFinishedAlbumTile");
  registry.Add<CollectionsPackOpeningScreenPresenter>("CollectionsPackOpeningScreenPresenter");
  registry.Add<CollectionsPackOpeningStickerPackItem>("CollectionsPackOpeningStickerPackItem");
  registry.Add<StickerTargetView>("StickerTargetView");
  registry.Add<CollectionsCompleteScreenPresenter>("CollectionsCompleteScreenPresenter");
  registry.Add<CollectionsCompleteScreenTargetView>("CollectionsCompleteScreenTargetView");
  registry.Add<CollectionsCompleteScreenItemView>("CollectionsCompleteScreenItemView");
  registry.Add<CollectionsDuplicatesScreenPresenter>("CollectionsDuplicatesScreenPresenter");
  registry.Add<CollectionsDuplicatesScreenInitialItem>("CollectionsDuplicatesScreenInitialItem");
  registry.Add<CollectionsDuplicatesScreenRewardItem>("CollectionsDuplicatesScreenRewardItem");
  registry.Add<CollectionsDuplicatesScreenHiddenRewardItem>("CollectionsDuplicatesScreenHiddenRewardItem");
  registry.Add<AlbumHeader>("AlbumHeader");
  registry.Add<CollectionsAlbumOverviewScreenPresenter>("CollectionsAlbumOverviewScreenPresenter");
  registry.Add<CollectionsAlbumOverviewItem>("CollectionsAlbumOverviewItem");
  registry.Add<CollectionsAlbumOverviewTeaserItem>("CollectionsAlbumOverviewTeaserItem");
  registry.Add<CollectionsChapterOverviewScreenPresenter>("CollectionsChapterOverviewScreenPresenter");
  registry.Add<CollectionsChapterOverviewItem>("CollectionsChapterOverviewItem");
  registry.Add<CollectionsStickerOverviewScreenPresenter>("CollectionsStickerOverviewScreenPresenter");
  registry.Add<CollectionsStickerZoomScreenPresenter>("CollectionsStickerZoomScreenPresenter");
  registry.Add<CollectionsShortAlbumTeaserPopupPresenter>("CollectionsShortAlbumTeaserPopupPresenter");
  registry.Add<CollectionsShortAlbumSelectionScreenPresenter>("CollectionsShortAlbumSelectionScreenPresenter");
  registry.Add<CollectionsShortAlbumSelectionScreenItemView>("CollectionsShortAlbumSelectionScreenItemView");
  registry.Add<CollectionsPackGrantingPopupPresenter>("CollectionsPackGrantingPopupPresenter");

  registry.Add<AccountLinkingPopupPresenter>("AccountLinkingPopupPresenter");
  registry.Add<AccountLinkingPopupTile>("AccountLinkingPopupTile");
  registry.Add<SkillSelectionPopupPresenter>("SkillSelectionPopupPresenter");
  registry.Add<TableSelectionInfoPopupPresenter>("TableSelectionInfoPopupPresenter");
  registry.Add<HelpPagePopupPresenter>("HelpPagePopupPresenter");
  registry.Add<AppRatingPopupPresenter>("AppRatingPopupPresenter");
  registry.Add<UnlockOnboardingPopupPresenter>("UnlockOnboardingPopupPresenter");
  registry.Add<FlyingRewardsScreenPresenter>("FlyingRewardsScreenPresenter");
  registry.Add<FlyingRewardTargets>("FlyingRewardTargets");
  registry.Add<FlyingRewardTarget>("FlyingRewardTarget");
  registry.Add<FlyingRewardsItemView>("FlyingRewardsItemView");
}

}  // namespace meta_ui
