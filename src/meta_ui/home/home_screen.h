#pragma once

#include "backend/appengine/tracker.h"
#include "foundation/ui_system.h"
#include "interfaces/competitions.h"
#include "interfaces/leagues.h"
#include "interfaces/offers.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/support.h"
#include "meta_ui/home/table_selection.h"
#include "meta_ui/widgets/inventory_widgets.h"
#include "meta_ui/widgets/notification_badge.h"
#include "shell/screens/coming_soon.h"
#include "shell/widgets/progress.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The lobby. Every ordinary match begins here.
class HomeScreenPresenter final : public foundation::UiPresenter {
  void OnBeforeOpen() override;
  void OnOpened() override;

  engine::Child<meta_ui::TableSelectionWidget> TableSelectionWidget;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(HomeScreenPresenter, (), (), (), (TableSelectionWidget))
};

// The column beside the tables: the carousel, and below it the small tiles for what is free right now. Without such
// tiles the carousel has all the room.
class HomeSideColumn final : public engine::Component {
 public:
  HomeSideColumn() { UpdateEveryFrame(); }

 private:
  static constexpr float Gap = 24;

  void OnFirstFrame() override { Share(); }
  void OnUpdate() override { Share(); }
  void Share();

  bool hasTiles = false;
  engine::Child<engine::Node> CarouselWidget, SmallTiles;
  BOOST_DESCRIBE_CLASS(HomeSideColumn, (), (), (), (CarouselWidget, SmallTiles))
};

// The player himself: level, experience, chips, and the ways to his profile and the menu.
class HomeHeaderBarPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh(const shared::PublicProfile& profile);

  engine::Child<engine::Button> HamburgerButton, AvatarButton;
  engine::Child<CurrencyBoxWidget> SoftCurrencyInventoryItemWidget;
  engine::Child<NotificationBadgeWidget> PlayerProfileNotificationBadge;
  engine::Child<engine::Text> LevelText;
  engine::Child<shell::SliderProgressBarWidget> XpSliderProgressBarWidget;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(HomeHeaderBarPresenter, (foundation::UiChildPresenter), (), (),
                       (HamburgerButton, AvatarButton, SoftCurrencyInventoryItemWidget, PlayerProfileNotificationBadge,
                        LevelText, XpSliderProgressBarWidget))
};

// The way to the shop, with a label while something is on offer.
class MainShopButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh();
  void OpenShop(const char* referrer);

  engine::Child<engine::Button> NormalButton, OfferButton;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(MainShopButtonWidget, (foundation::UiChildPresenter), (), (), (NormalButton, OfferButton))
};

// The ways to the other places of the lobby.
class BottomBarPresenter final : public foundation::UiChildPresenter {
  static constexpr const char* UIReferrer = "BottomBar";

  void OnLoaded() override;
  void OnBeforeOpen() override;

  engine::Child<engine::Button> InboxButton, ClubsButton, FeedbackButton, LeagueButton, StickerCollectionButton,
      TournamentsButton;
  engine::Child<NotificationBadgeWidget> InboxButtonNotificationBadge;
  base::Inject<foundation::IUiSystem> uiSystem;
  shell::ComingSoon comingSoon;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  BOOST_DESCRIBE_CLASS(BottomBarPresenter, (foundation::UiChildPresenter), (), (),
                       (InboxButton, ClubsButton, FeedbackButton, LeagueButton, StickerCollectionButton,
                        TournamentsButton, InboxButtonNotificationBadge))
};

// Help, wherever a view has room for it.
class SupportButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { SupportButton->GetNode().SetActive(helpshiftService->IsLoggedIn()); }

  engine::Child<engine::Button> SupportButton;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  BOOST_DESCRIBE_CLASS(SupportButtonWidget, (foundation::UiChildPresenter), (), (), (SupportButton))
};

}  // namespace meta_ui
