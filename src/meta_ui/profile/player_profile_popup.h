#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_service.h"
#include "meta_ui/profile/feature_tiles.h"
#include "meta_ui/profile/statistics.h"
#include "meta_ui/stickers/finished_albums.h"
#include "meta_ui/trophies/trophy_widgets.h"
#include "meta_ui/widgets/notification_badge.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// A player: who he is, what he has reached, and his figures. The player's own profile leads to its editor. In view
// mode, at the table, nothing leads anywhere.
class PlayerProfilePopupPresenter final : public foundation::UiPresenterWith<interfaces::PlayerProfilePopupUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  void ShowTab(int tab);
  void FillTrophies();
  base::Task<> FetchOther(std::string uid);
  void ShowOwn(const shared::PublicProfile& profile);
  void ShowOther(const shared::PublicProfile& profile);
  void ShowReached(const shared::PublicProfile& profile);

  bool isOwnProfile = false;
  bool trophiesLoaded = false;

  engine::Child<engine::Node> Panel, Waiting, LeftColumn_MyPlayer, LeftColumn_OtherPlayer;
  engine::Child<shell::GenericButton> CloseButton, MyPlayer_AvatarButton, MyPlayer_EditProfileButton;
  engine::Child<shell::TabBar> ProfileInfoTabBar;
  engine::Child<shell::ActivatableButton> ProfilePageTabButton, FullStatsTabButton, TrophiesTabButton, AlbumsTabButton;
  engine::Child<engine::Node> Content_Summary, Content_FullStats;
  engine::Child<TrophyCollectionWidget> Content_Trophies;
  engine::Child<CollectionsFinishedAlbumsWidget> Content_Albums;
  engine::Child<AvatarWidget> MyPlayer_Avatar, OtherPlayer_Avatar;
  engine::Child<engine::Text> MyPlayer_PlayerNameText, MyPlayer_JoinedDateText, OtherPlayer_PlayerNameText,
      OtherPlayer_JoinedDateText;
  engine::Child<shell::ProgressBarWidget> MyPlayer_XpProgressBar;
  engine::Child<NotificationBadgeWidget> EditPlayerProfileNotificationBadge;
  engine::Child<PlayerProfileLeagueFeatureTile> LeagueFeatureTile;
  engine::Child<PlayerProfileVipFeatureTile> VipFeatureTile;
  engine::Child<PlayerProfileClubsFeatureTile> ClubsFeatureTile;
  engine::Child<meta_ui::PlayerProfilePopupStats> PlayerProfilePopupStats;

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(PlayerProfilePopupPresenter, (foundation::UiPresenterWith<interfaces::PlayerProfilePopupUiData>),
                       (), (),
                       (Panel, Waiting, LeftColumn_MyPlayer, LeftColumn_OtherPlayer, CloseButton, MyPlayer_AvatarButton,
                        MyPlayer_EditProfileButton, ProfileInfoTabBar, ProfilePageTabButton, FullStatsTabButton,
                        TrophiesTabButton, AlbumsTabButton, Content_Summary, Content_FullStats, Content_Trophies,
                        Content_Albums, MyPlayer_Avatar, OtherPlayer_Avatar, MyPlayer_PlayerNameText,
                        MyPlayer_JoinedDateText, OtherPlayer_PlayerNameText, OtherPlayer_JoinedDateText,
                        MyPlayer_XpProgressBar, EditPlayerProfileNotificationBadge, LeagueFeatureTile, VipFeatureTile,
                        ClubsFeatureTile, PlayerProfilePopupStats))
};

}  // namespace meta_ui
