#pragma once

#include "foundation/error_reload_popup.h"
#include "interfaces/ui_catalog_view.h"

namespace interfaces {

// The screens and popups that all games share. Only files that open one include this, since it grows with every popup.
struct UiCatalog {
  using View = UiCatalogView;

  View DEBUG_PlayerCountPopup{"DEBUG_PlayerCountPopup"};
  View AlertPopup{"AlertPopup"};
  View ConfirmPopup{"ConfirmPopup"};
  foundation::UiViewDefinition& ErrorReloadPopup = foundation::ErrorReloadPopup;
  View PlayerProfilePopup{"PlayerProfilePopup"};
  View EditPlayerProfilePopup{"EditPlayerProfilePopup"};
  View EditRegionPopup{"EditRegionPopup"};
  View SettingsPopup{"SettingsPopup"};
  View MatchmakingPopup{"MatchmakingPopup"};
  View MatchEndPopup{"MatchEndPopup", foundation::FillType::Opaque};
  View PurchaseSuccessPopup{"PurchaseSuccessPopup"};
  View NotEnoughCurrencyPopup{"NotEnoughCurrencyPopup"};
  View NotEnoughCurrencyWithOfferPopup{"NotEnoughCurrencyWithOfferPopup"};
  View ForceEditProfilePopup{"ForceEditProfilePopup"};
  View FtueRuleSelectionPopup{"FtueRuleSelectionPopup"};
  View RuleSelectionPopup{"RuleSelectionPopup"};
  View LeagueInfoPopup{"LeagueInfoPopup"};
  View LeagueSeasonEndPopup{"LeagueSeasonEndPopup"};
  View ShopInfoPopup{"ShopInfoPopup"};
  View WelcomeGiftPopup{"WelcomeGiftPopup"};
  View AppRatingPopup{"AppRatingPopup"};
  View TableSelectionInfoPopup{"TableSelectionInfoPopup"};
  View OutdatedClientPopup{"OutdatedClientPopup"};
  View CoreGameConnectionPopup{"CoreGameConnectionPopup"};
  View CoreGameInactivePopup{"CoreGameInactivePopup"};
  View CoreGameKickedOutPopup{"CoreGameKickedOutPopup"};
  View AccountBannedPopup{"AccountBannedPopup"};
  View AccountDeletedPopup{"AccountDeletedPopup"};
  View AccountLikingPopup{"AccountLikingPopup"};
  View TournamentRestartPopup{"TournamentRestartPopup"};
  View TournamentResultPopup{"TournamentResultPopup"};
  View TournamentInfoPopup{"TournamentInfoPopup"};
  View TournamentEndPopup{"TournamentEndPopup"};
  View TournamentTrophyRankUpPopup{"TournamentTrophyRankUpPopup"};
  View QuitGamePopup{"QuitGamePopup"};
  View CoreGameOptionsMenu{"CoreGameOptionsMenu"};
  View SkillSelectionPopup{"SkillSelectionPopup"};
  View RewardChancePopup{"RewardChancePopup"};
  View GameRulesPopup{"GameRulesPopup"};
  View LeagueUnlockOnboardingPopup{"LeagueUnlockOnboardingPopup"};
  View TableUnlockOnboardingPopup{"TableUnlockOnboardingPopup"};
  View TournamentsUnlockOnboardingPopup{"TournamentsUnlockOnboardingPopup"};
  View CollectionsUnlockOnboardingPopup{"CollectionsUnlockOnboardingPopup"};
  View CollectionsShortAlbumTeaserPopup{"CollectionsShortAlbumTeaserPopup"};
  View CollectionsPackGrantingPopup{"CollectionsPackGrantingPopup"};
  View HamburgerMenu{"HamburgerMenu"};
  View ChatMenu{"ChatMenu"};
  View LoadingScreen{"LoadingScreen", foundation::FillType::Opaque};
  View AuthenticationScreen{"AuthenticationScreen", foundation::FillType::Opaque};
  View WaitForServerBlockScreen{"WaitForServerBlockScreen"};
  View InteractionBlockScreen{"InteractionBlockScreen"};
  View FadeTransitionScreen{"FadeTransitionScreen"};
  View BlimpScreen{"BlimpScreen"};
  View FlyingRewardsScreen{"FlyingRewardsScreen"};
  View BlackScreen{"BlackScreen"};
  View CoreGameScreen{"CoreGameScreen", foundation::FillType::Opaque};
  View HomeScreen{"HomeScreen", foundation::FillType::Opaque};
  View LeagueScreen{"LeagueScreen"};
  View ShopScreen{"ShopScreen"};
  View LevelUpScreen{"LevelUpScreen"};
  View VipInfoScreen{"VipInfoScreen"};
  View VipRankUpScreen{"VipRankUpScreen"};
  View InboxScreen{"InboxScreen"};
  View TournamentScreen{"TournamentScreen"};
  View AgeVerificationScreen{"AgeVerificationScreen", foundation::FillType::Opaque};
  View FreeSpinScreen{"FreeSpinScreen"};
  View GoldenSpinScreen{"GoldenSpinScreen"};
  View CollectionsAlbumOverviewScreen{"CollectionsAlbumOverviewScreen"};
  View CollectionsChapterOverviewScreen{"CollectionsChapterOverviewScreen"};
  View CollectionsDuplicatesScreen{"CollectionsDuplicatesScreen"};
  View CollectionsPackOpeningScreen{"CollectionsPackOpeningScreen"};
  View CollectionsStickerOverviewScreen{"CollectionsStickerOverviewScreen"};
  View CollectionsStickerZoomScreen{"CollectionsStickerZoomScreen"};
  View CollectionsCompleteScreen{"CollectionsCompleteScreen"};
  View CollectionsShortAlbumSelectionScreen{"CollectionsShortAlbumSelectionScreen"};
  View CollectionsInfoScreen{"CollectionsInfoScreen"};
  View CollectionsJokerInfoScreen{"CollectionsJokerInfoScreen"};
  View CollectionsDuplicatesInfoScreen{"CollectionsDuplicatesInfoScreen"};
};

}  // namespace interfaces
