#include "meta_ui/settings/settings_popup.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/device.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace meta_ui {

using interfaces::UiCanvasList;

void SettingsPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  ConditionsButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowTermsAndConditions(); });
  PrivacyButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowPrivacyPolicy(); });
  ImprintButton->Clicked.Subscribe(*this, [this] { helpshiftService->ShowImprint(); });
  DeleteAccountButton->Clicked.Subscribe(*this, [this] { AskToDeleteAccount(); });
  AdConsentButton->Clicked.Subscribe(*this, [this] { adMobIntegrationService->ShowPrivacyOptionsForm(); });
  CopyAccountIdButton->Clicked.Subscribe(*this, [this] { CopyAccountId(); });
  GooglePlayButton->Clicked.Subscribe(*this, [this] { accountLinkingService->LinkGooglePlay(); });
  SignInWithAppleButton->Clicked.Subscribe(*this, [this] { accountLinkingService->LinkApple(); });
  SignInWithFacebookButton->Clicked.Subscribe(*this, [this] { accountLinkingService->LinkFacebook(); });
}

void SettingsPopupPresenter::OnBeforeOpen() {
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
  UserIdText->SetText(playerProfileService->MyPrivateProfile()->PlatformUserId);
  VersionText->SetText(DescribeVersion());
  ShowPages();
  BalanceColumns();
  ShowLinkedAccounts();
  messageBus->Subscribe<backend::FirebaseMessages::AccountLinkStatusChanged>(
      WhileOpen(), [this](const auto&) { ShowLinkedAccounts(); });
}

// A row without any page takes no room.
void SettingsPopupPresenter::ShowPages() {
  ConditionsButton->GetNode().SetActive(!operatorPages->TermsAndConditions.empty());
  PrivacyButton->GetNode().SetActive(!operatorPages->PrivacyPolicy.empty());
  ImprintButton->GetNode().SetActive(!operatorPages->Imprint.empty());
  AdConsentButton->GetNode().SetActive(!adMobIntegrationSettings->RewardedAdUnitIds.empty());
  for (engine::Node* row : PageRow)
    row->SetActive(std::ranges::any_of(row->GetChildren(), [](const auto& page) { return page->IsActive(); }));
}

// Without pages and outside accounts the second column is short: the last settings move there, and the popup shrinks.
void SettingsPopupPresenter::BalanceColumns() {
  constexpr float RowHeight = 99;
  const auto count = [](const engine::Node& column) {
    return std::ranges::count_if(column.GetChildren(), [](const auto& row) { return row->IsActive(); });
  };
  while (count(*SettingRows) > count(*AccountRows) + count(*SecondColumn)) {
    engine::Node& row = *SettingRows->GetChildren().back();
    row.SetParent(*SecondColumn);
    row.SetSiblingIndex(0);
    Panel->SetSize(Panel->GetSize() - engine::Vec2{0, RowHeight});
  }
}

void SettingsPopupPresenter::ShowLinkedAccounts() {
  GooglePlayLinked->SetActive(firebaseService->IsSignedInWithGooglePlay());
  AppleLinked->SetActive(firebaseService->IsSignedInWithApple());
  FacebookLinked->SetActive(firebaseService->IsSignedInWithFacebook());
}

std::string SettingsPopupPresenter::DescribeVersion() const {
  std::string text = fmt::format("Version: {} / {} GameId: {} Env: {} GCP: {} ", appService->GetAppVersion(),
                                 backendService->CurrentBackendVersion(), shared::ShortIdOf(gameConfig->GameId),
                                 gameConfig->EnvironmentId ? shared::ShortIdOf(*gameConfig->EnvironmentId) : "",
                                 firebaseSettings->ProjectId);
  const auto expiration = backendService->BackendExpiration();
  if (!expiration) return text;
  const base::Duration left = *expiration - GetStage().GetClock().UtcNow();
  if (left <= base::Duration::zero()) return text + " EXPIRED";
  const auto minutes = std::chrono::floor<std::chrono::minutes>(left).count();
  return text + fmt::format(" Exp: {:02}:{:02}", minutes / 60 % 24, minutes % 60);
}

void SettingsPopupPresenter::AskToDeleteAccount() {
  shell::ConfirmPopupUiData question;
  question.HeaderText = l10n->GetText("Generic.Warning");
  question.MessageText = l10n->GetText("Settings.DeleteAccountConfirm");
  question.ConfirmAction = [this] { appService->DeleteAccountAndReloadApp().Forget(); };
  question.CloseOnBackButton = true;
  question.IsDangerous = true;
  uiSystem->Open(uiCatalog->ConfirmPopup, UiCanvasList::Popups, std::move(question));
}

void SettingsPopupPresenter::CopyAccountId() {
  engine::CopyToClipboard(playerProfileService->MyPrivateProfile()->PlatformUserId);
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Settings.CopyPlayerIdToClipboard")});
}

bool SettingsPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
