#include "meta_ui/home/home_screen.h"

#include <algorithm>

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/domains/leagues.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::UiCanvasList;

void HomeScreenPresenter::OnBeforeOpen() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void HomeScreenPresenter::OnOpened() {
  TableSelectionWidget->Init(shared::TableGroupCategoryIds::FixedEntry, shared::StartedFromValue::HomeScreen);
}

void HomeSideColumn::Share() {
  const auto& tiles = SmallTiles->GetChildren();
  const bool has = std::any_of(tiles.begin(), tiles.end(), [](const auto& tile) { return tile->IsActive(); });
  if (std::exchange(hasTiles, has) == has) return;
  CarouselWidget->Stretch({.bottom = has ? SmallTiles->GetSize().y + Gap : 0});
}

void HomeHeaderBarPresenter::OnLoaded() {
  HamburgerButton->Clicked.Subscribe(*this, [this] { uiSystem->Open(uiCatalog->HamburgerMenu, UiCanvasList::Popups); });
  AvatarButton->Clicked.Subscribe(*this, [this] { playerProfileService->OpenMyPlayerInfoPopup(); });
  SoftCurrencyInventoryItemWidget->Init(shared::ItemConstants::SC);
}

void HomeHeaderBarPresenter::OnBeforeOpen() {
  PlayerProfileNotificationBadge->InitWithNotificationId(interfaces::NotificationBadgeId::VisitedPlayerProfile);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      WhileOpen(), [this](const auto& message) { Refresh(message.MyPublicProfile); });
  if (const auto* profile = playerProfileService->MyPublicProfile()) Refresh(*profile);
}

void HomeHeaderBarPresenter::Refresh(const shared::PublicProfile& profile) {
  l10n->SetText(LevelText.Get(), "HomeHeaderBar.Level", {shell::GetFormattedNumber(profile.Level)});
  XpSliderProgressBarWidget->InitTextTemplate(profile.Xp, playerProfileService->GetXpToNextLevel(), "");
}

void MainShopButtonWidget::OnLoaded() {
  NormalButton->Clicked.Subscribe(*this, [this] { OpenShop("MoreChipsButton"); });
  OfferButton->Clicked.Subscribe(*this, [this] { OpenShop("HeaderOffersButton"); });
}

void MainShopButtonWidget::OnBeforeOpen() {
  Refresh();
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
}

void MainShopButtonWidget::Refresh() {
  const bool hasOffers = !offersService->GetRunningOfferPacksBySpot("shop_offers").empty();
  NormalButton->GetNode().SetActive(!hasOffers);
  OfferButton->GetNode().SetActive(hasOffers);
}

void MainShopButtonWidget::OpenShop(const char* referrer) {
  uiSystem->Open(uiCatalog->ShopScreen, UiCanvasList::Screens, interfaces::ShopScreenUiData{{}, referrer});
}

void BottomBarPresenter::OnLoaded() {
  InboxButton->Clicked.Subscribe(*this, [this] { uiSystem->Open(uiCatalog->InboxScreen, UiCanvasList::Screens); });
  ClubsButton->Clicked.Subscribe(*this, [this] { comingSoon.Tell(); });
  FeedbackButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowConversation(); });
  LeagueButton->Clicked.Subscribe(
      *this, [this] { leaguesService->OpenLeagueScreen(shared::LeagueIds::Permanent, UIReferrer); });
  TournamentsButton->Clicked.Subscribe(*this, [this] { tournamentsService->OpenTournamentScreen(false, UIReferrer); });
  StickerCollectionButton->Clicked.Subscribe(*this, [this] {
    stickerCollectionService->OpenStickerCollectionScreen(interfaces::PreferredAlbumViewState::ActiveSubAlbum, {},
                                                          UIReferrer);
  });
  InboxButtonNotificationBadge->InitWithNotificationId(interfaces::NotificationBadgeId::InboxUnreadMessages);
}

void BottomBarPresenter::OnBeforeOpen() {
  using Flags = backend::BaseFeatureFlags;
  StickerCollectionButton->GetNode().SetActive(featureFlagsService->IsOn(Flags::StickerCollectionEnabled));
  TournamentsButton->GetNode().SetActive(featureFlagsService->IsOn(Flags::TournamentsEnabled));
}

void SupportButtonWidget::OnLoaded() {
  SupportButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowConversation(); });
}

}  // namespace meta_ui
