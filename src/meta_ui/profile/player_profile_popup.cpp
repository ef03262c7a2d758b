#include "meta_ui/profile/player_profile_popup.h"

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

enum Tab { Summary, FullStats, Trophies, Albums };

}  // namespace

using interfaces::NotificationBadgeId;
using interfaces::UiCanvasList;

void PlayerProfilePopupPresenter::OnLoaded() {
  const auto edit = [this] { uiSystem->Open(uiCatalog->EditPlayerProfilePopup, UiCanvasList::Popups); };
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  MyPlayer_AvatarButton->Clicked.Subscribe(*this, edit);
  MyPlayer_EditProfileButton->Clicked.Subscribe(*this, edit);
  ProfilePageTabButton->Init("PlayerProfilePopup.TabSummary", Summary);
  FullStatsTabButton->Init("PlayerProfilePopup.TabFullStats", FullStats);
  TrophiesTabButton->Init("PlayerProfilePopup.TabTrophies", Trophies);
  AlbumsTabButton->Init("PlayerProfilePopup.TabAlbums", Albums);
  ProfileInfoTabBar->RefreshButtonList();
  ProfileInfoTabBar->ActiveTabChanged.Subscribe(*this, [this](int tab) { ShowTab(tab); });
}

void PlayerProfilePopupPresenter::OnBeforeOpen() {
  EditPlayerProfileNotificationBadge->InitWithNotificationId(NotificationBadgeId::VisitedPlayerEditProfile);
  notificationBadgeService->MarkBadgeSeen(NotificationBadgeId::VisitedPlayerProfile);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(),
                                                                                   [this](const auto& message) {
                                                                                     if (isOwnProfile)
                                                                                       ShowOwn(message.MyPublicProfile);
                                                                                   });
}

void PlayerProfilePopupPresenter::OnSetUiData() {
  if (!UiData) return;
  trophiesLoaded = false;
  // Starts on the first tab, also when the open popup changes to another player.
  ProfileInfoTabBar->Select(Summary);
  using Flags = backend::BaseFeatureFlags;
  LeftColumn_MyPlayer->SetActive(false);
  LeftColumn_OtherPlayer->SetActive(false);
  TrophiesTabButton->GetNode().SetActive(featureFlagsService->IsOn(Flags::TournamentsEnabled));
  AlbumsTabButton->GetNode().SetActive(featureFlagsService->IsOn(Flags::StickerCollectionEnabled));
  isOwnProfile = UiData->Uid == firebaseService->GetCurrentUserId();
  const auto* own = playerProfileService->MyPublicProfile();
  if (isOwnProfile && own) {
    ShowOwn(*own);
  } else {
    Panel->SetActive(false);
    FetchOther(UiData->Uid).Forget();
  }
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName + (isOwnProfile ? "_OwnProfile" : "_OtherProfile"), "");
}

base::Task<> PlayerProfilePopupPresenter::FetchOther(std::string uid) {
  Waiting->SetActive(true);
  std::optional<shared::PublicProfile> profile;
  try {
    profile = co_await playerProfileService->FetchPublicProfile(uid);
  } catch (const base::Error& error) {
    base::LogWarning("This profile can't be had: {}", error.what());
  }
  // The popup may show somebody else by now.
  if (UiData->Uid != uid) co_return;
  Waiting->SetActive(false);
  if (profile) ShowOther(*profile);
}

void PlayerProfilePopupPresenter::ShowOwn(const shared::PublicProfile& profile) {
  Waiting->SetActive(false);
  Panel->SetActive(true);
  LeftColumn_MyPlayer->SetActive(true);
  const bool canEdit = !UiData->OpenInViewMode;
  MyPlayer_AvatarButton->SetInteractable(canEdit);
  MyPlayer_EditProfileButton->GetNode().SetActive(canEdit);
  MyPlayer_Avatar->SetAvatar(profile.Avatar, profile.Level, profile.Region);
  MyPlayer_PlayerNameText->SetText(profile.PlayerName);
  l10n->SetText(MyPlayer_JoinedDateText.Get(), "PlayerProfilePopup.PlayingSince",
                {shell::GetFormattedDate(profile.JoinDate)});
  MyPlayer_XpProgressBar->InitTextTemplate(profile.Xp, playerProfileService->GetXpToNextLevel(), "{0}/{1}");
  ShowReached(profile);
}

void PlayerProfilePopupPresenter::ShowOther(const shared::PublicProfile& profile) {
  Panel->SetActive(true);
  LeftColumn_OtherPlayer->SetActive(true);
  OtherPlayer_Avatar->SetAvatar(profile.Avatar, profile.Level, profile.Region);
  OtherPlayer_PlayerNameText->SetText(profile.PlayerName);
  l10n->SetText(OtherPlayer_JoinedDateText.Get(), "PlayerProfilePopup.PlayingSince",
                {shell::GetFormattedDate(profile.JoinDate)});
  ShowReached(profile);
}

void PlayerProfilePopupPresenter::ShowReached(const shared::PublicProfile& profile) {
  ClubsFeatureTile->Init(UiData->OpenInViewMode);
  LeagueFeatureTile->Init(UiData->OpenInViewMode, profile, isOwnProfile);
  VipFeatureTile->Init(UiData->OpenInViewMode, profile, isOwnProfile);
  VipFeatureTile->GetNode().SetActive(vipRankService->IsVipSystemEnabled());
  Content_Albums->Init(profile.Albums);
  const auto* own = playerProfileService->MyPublicProfile();
  PlayerProfilePopupStats->FillStats(isOwnProfile, profile, own ? *own : profile);
}

void PlayerProfilePopupPresenter::ShowTab(int tab) {
  Content_Summary->SetActive(tab == Summary);
  Content_FullStats->SetActive(tab == FullStats);
  Content_Trophies->GetNode().SetActive(tab == Trophies);
  Content_Albums->GetNode().SetActive(tab == Albums);
  if (tab == Trophies && !trophiesLoaded) FillTrophies();
}

void PlayerProfilePopupPresenter::FillTrophies() {
  const auto* own = playerProfileService->MyPublicProfile();
  const bool hasTournaments = own && own->Level >= tournamentsService->GetFeatureUnlockLevel();
  Content_Trophies->Init(shared::TrophyCollectionIds::Tournaments, UiData->Uid, isOwnProfile && hasTournaments);
  trophiesLoaded = true;
}

bool PlayerProfilePopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
