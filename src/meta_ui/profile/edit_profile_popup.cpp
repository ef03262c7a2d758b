#include "meta_ui/profile/edit_profile_popup.h"

#include "backend/firebase/firebase_service.h"
#include "base/codec.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/player_names.h"
#include "shell/screens/popups.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {
namespace {

using interfaces::NotificationBadgeId;
using interfaces::UiCanvasList;
using shared::AvatarGenderEnum;
using shared::PlayerNameConstants;

// The other tabs are numbered by gender.
constexpr int SocialTabId = 3;

}  // namespace

void EditPlayerProfilePopupAvatarListItem::Init(const std::string& avatarId, const std::string& avatarSource) {
  AvatarId = avatarId;
  AvatarSource = avatarSource;
  Image->SetSprite("");
  playerAvatarService->GetAvatarSprite(avatarId,
                                       [item = engine::Handle(*this)](engine::Sprite* sprite, const std::string&) {
                                         if (item && sprite) item->Image->SetSprite(sprite);
                                       });
  GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] { OnSelectAvatar.Raise(AvatarId, AvatarSource); });
}

void EditPlayerProfilePopupAvatarListItem::SetSelected(const std::string& selectedAvatarId) {
  const bool isSelected = AvatarId == selectedAvatarId;
  SelectedContainer->SetActive(isSelected);
  DeselectedContainer->SetActive(!isSelected);
}

void EditPlayerProfilePopupPresenter::OnLoaded() {
  SaveButton->Clicked.Subscribe(*this, [this] { Save().Forget(); });
  EditNameButton->Clicked.Subscribe(*this, [this] { NameInput->SetFocus(true); });
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  CancelButton->Clicked.Subscribe(*this, [this] { Close(); });
  EditRegionButton->Clicked.Subscribe(*this,
                                      [this] { uiSystem->Open(uiCatalog->EditRegionPopup, UiCanvasList::Popups); });
  SignInWithFacebookButton->Clicked.Subscribe(*this, [this] { accountLinkingService->LinkFacebook(); });
  GenderMaleTabButton->Init("Generic.Male", static_cast<int>(AvatarGenderEnum::Male));
  GenderFemaleTabButton->Init("Generic.Female", static_cast<int>(AvatarGenderEnum::Female));
  SocialTabButton->Init("EditPlayerProfilePopup.SocialAvatarTab", SocialTabId);
  GenderTabBar->RefreshButtonList();
  GenderTabBar->ActiveTabChanged.Subscribe(*this, [this](int tab) { ShowTab(tab); });
  NameInput->SetCharacterLimit(PlayerNameConstants::MaxChars);
  NameInput->SetFilter([](char32_t letter) {
    return PlayerNameConstants::MatchesPlayerNameRegex(base::FromLetters(std::u32string{letter}));
  });
  NameInput->ValueChanged.Subscribe(*this, [this](const auto&) { ShowNameRule(false); });
  NameInput->LetterRefused.Subscribe(*this, [this] { ShowNameRule(true); });
}

void EditPlayerProfilePopupPresenter::OnBeforeOpen() {
  notificationBadgeService->MarkBadgeSeen(NotificationBadgeId::VisitedPlayerEditProfile);
  const shared::PublicProfile& profile = *playerProfileService->MyPublicProfile();
  const bool hasPhotos =
      accountLinkingService->OffersFacebook() || !playerAvatarService->GetAvailableSocialAvatars().empty();
  SocialTabButton->GetNode().SetActive(hasPhotos);
  selectedAvatarId = profile.Avatar;
  selectedAvatarSourceId = profile.AvatarSource;
  Preview->SetAvatar(selectedAvatarId, profile.Level, profile.Region);
  NameInput->SetText(profile.PlayerName);
  ShowNameRule(false);
  // The face of players who have never chosen one belongs to no gender.
  const auto gender = playerAvatars->GetAvatarGender(selectedAvatarId);
  GenderTabBar->Select(hasPhotos && playerAvatarService->IsAvatarExternal(selectedAvatarId) ? SocialTabId
                       : gender == AvatarGenderEnum::None ? static_cast<int>(AvatarGenderEnum::Male)
                                                          : static_cast<int>(gender));
  RefreshRegion();
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(
      WhileOpen(), [this](const auto&) { RefreshRegion(); });
  messageBus->Subscribe<backend::FirebaseMessages::AccountLinkStatusChanged>(WhileOpen(), [this](const auto&) {
    RefreshRegion();
    ShowTab(GenderTabBar->GetActiveTabId());
  });
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void EditPlayerProfilePopupPresenter::ShowTab(int tab) {
  NoSocialConnectionContainer->SetActive(false);
  AvatarList->GetContent().DestroyChildren();
  AvatarList->SetNormalizedPosition({0, 1});
  if (tab != SocialTabId) {
    for (const std::string& id : playerAvatars->GetAvatarIds(static_cast<AvatarGenderEnum>(tab))) AddAvatar(id, "");
    return;
  }
  const auto photos = playerAvatarService->GetAvailableSocialAvatars();
  for (const auto& [provider, link] : photos) AddAvatar(link, provider);
  NoSocialConnectionContainer->SetActive(photos.empty());
}

void EditPlayerProfilePopupPresenter::AddAvatar(const std::string& avatarId, const std::string& avatarSource) {
  auto& item =
      *viewLoader->Build("profile/AvatarChoice", AvatarList->GetContent()).Get<EditPlayerProfilePopupAvatarListItem>();
  item.Init(avatarId, avatarSource);
  item.SetSelected(selectedAvatarId);
  item.OnSelectAvatar.Subscribe(*this,
                                [this](const std::string& id, const std::string& source) { SelectAvatar(id, source); });
}

void EditPlayerProfilePopupPresenter::SelectAvatar(const std::string& avatarId, const std::string& avatarSource) {
  selectedAvatarId = avatarId;
  selectedAvatarSourceId = avatarSource;
  for (auto* item : AvatarList->GetNode().GetAllInChildren<EditPlayerProfilePopupAvatarListItem>()) {
    item->SetSelected(avatarId);
  }
  const shared::PublicProfile& profile = *playerProfileService->MyPublicProfile();
  Preview->SetAvatar(avatarId, profile.Level, profile.Region);
}

void EditPlayerProfilePopupPresenter::ShowNameRule(bool show) {
  NameTitle->SetActive(!show);
  NameRule->SetActive(show);
}

void EditPlayerProfilePopupPresenter::RefreshRegion() {
  const std::string& region = playerProfileService->MyPublicProfile()->Region;
  RegionIndicatorWidget->Init(region);
  l10n->SetText(SelectedRegionText.Get(), shell::LocaKeyHelper::GetPlayerRegionFull(region));
}

base::Task<> EditPlayerProfilePopupPresenter::Save() {
  if (selectedAvatarId != playerProfileService->MyPublicProfile()->Avatar) {
    co_await metaGameFunctions->SetAvatar({.Avatar = selectedAvatarId,
                                           .AvatarSource = selectedAvatarSourceId,
                                           .Trigger = GetUiViewDefinition()->UiViewName});
  }
  const std::string& name = NameInput->GetText();
  if (name == playerProfileService->MyPublicProfile()->PlayerName) {
    Close();
  } else if (base::ToLetters(name).size() < PlayerNameConstants::MinChars) {
    Tell("EditPlayerProfilePopup.PlayerNameToShort");
  } else if (!PlayerNameConstants::MatchesPlayerNameRegex(name)) {
    Tell("EditPlayerProfilePopup.InvalidPlayerName");
  } else {
    co_await SaveName();
  }
}

base::Task<> EditPlayerProfilePopupPresenter::SaveName() {
  const auto reply = co_await metaGameFunctions->SetPlayerName(
      {.PlayerName = NameInput->GetText(), .Trigger = GetUiViewDefinition()->UiViewName});
  if (!reply || reply->ErrorCode != shared::RequestErrorCode::InvalidData) {
    Close();
    co_return;
  }
  NameInput->SetText(playerProfileService->MyPublicProfile()->PlayerName);
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::ForegroundPopups,
                 shell::AlertPopupUiData{.HeaderText = l10n->GetText("Generic.Warning"),
                                         .MessageText = l10n->GetText("EditPlayerProfilePopup.InvalidPlayerName")});
}

void EditPlayerProfilePopupPresenter::Tell(const std::string& textKey) {
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText(textKey)});
}

bool EditPlayerProfilePopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

void ForceEditProfilePopupPresenter::OnLoaded() {
  EditProfileButton->Clicked.Subscribe(*this, [this] {
    wantsToEdit = true;
    Close();
  });
}

void ForceEditProfilePopupPresenter::OnClosed() {
  if (std::exchange(wantsToEdit, false)) uiSystem->Open(uiCatalog->EditPlayerProfilePopup, UiCanvasList::Popups);
}

void ForceEditProfilePopupPresenter::OnBeforeOpen() {
  l10n->SetText(CopyText.Get(), "OnboardingPopup.EditProfile.Copy",
                {playerProfileService->MyPublicProfile()->PlayerName});
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

}  // namespace meta_ui
