#include "shell/screens/popups.h"

#include <map>

#include "base/task.h"
#include "engine/widgets/image.h"
#include "shared/wire/troubles.h"

namespace shell {
namespace {

using shared::RequestErrorCode;

// In seconds. Nobody has read a question sooner.
constexpr double ReadingTime = 1.5;

ReloadReason ReasonOf(const foundation::ErrorReloadPopupUiData& data) {
  if (data.ErrorText == shared::ProgressDamaged) return ReloadReason::DamagedProgress;
  const bool isDiskFull = data.ErrorText.find(shared::DiskFull) != std::string::npos;
  if (isDiskFull || data.ErrorText == ServiceCantStart) return ReloadReason::NoService;
  return data.RequestErrorCode == RequestErrorCode::ConnectionError ? ReloadReason::NoConnection
                                                                    : ReloadReason::Failure;
}

struct ReloadTexts {
  const char *header, *copy;
};

const ReloadTexts& TextsOf(ReloadReason reason) {
  static const std::map<ReloadReason, ReloadTexts> texts{
      {ReloadReason::Failure, {"ErrorReloadPopup.Header", "ErrorReloadPopup.Copy"}},
      {ReloadReason::NoConnection, {"ErrorReloadPopup.NoConnectionHeader", "ErrorReloadPopup.NoConnectionCopy"}},
      {ReloadReason::NoService, {"ErrorReloadPopup.NoServiceHeader", "ErrorReloadPopup.NoServiceCopy"}},
      {ReloadReason::DamagedProgress,
       {"ErrorReloadPopup.DamagedProgressHeader", "ErrorReloadPopup.DamagedProgressCopy"}}};
  return texts.at(reason);
}

}  // namespace

void AlertPopupPresenter::OnLoaded() {
  OkButton->Clicked.Subscribe(*this, [this] { Finish(); });
}

void AlertPopupPresenter::OnSetUiData() {
  HeaderText->SetText(UiData->HeaderText);
  MessageText->SetText(UiData->MessageText);
  if (UiData->ButtonText.empty()) {
    OkButton->SetLabel("Generic.Ok");
  } else {
    OkButton->SetLabelPlain(UiData->ButtonText);
  }
}

bool AlertPopupPresenter::BackButtonPressed() {
  Finish();
  return true;
}

void AlertPopupPresenter::Finish() {
  const auto action = UiData ? UiData->OkAction : nullptr;
  Close();
  if (action) action();
}

void ConfirmPopupPresenter::OnLoaded() {
  ConfirmButton->Clicked.Subscribe(*this, [this] { Confirm(); });
  CancelButton->Clicked.Subscribe(*this, [this] { Cancel(); });
}

void ConfirmPopupPresenter::OnSetUiData() {
  if (HeaderText) HeaderText->SetText(UiData->HeaderText);
  if (MessageText) MessageText->SetText(UiData->MessageText);
  const auto label = [](GenericButton& button, const std::string& text, const char* usualKey) {
    if (text.empty()) {
      button.SetLabel(usualKey);
    } else {
      button.SetLabelPlain(text);
    }
  };
  label(*ConfirmButton, UiData->ConfirmButtonText, "Generic.Yes");
  label(*CancelButton, UiData->CancelButtonText, "Generic.No");
  WarnOfDanger(UiData->IsDangerous);
  askingPress = pointer->GetPressPosition();
  isUnread = true;
  base::CallAfter(WhileOpen(), ReadingTime, [this] { isUnread = false; }).Forget();
}

void ConfirmPopupPresenter::WarnOfDanger(bool isDangerous) {
  constexpr engine::Color OnRed{0xFF, 0xFF, 0xFF};
  constexpr engine::Color OnAmber{0x4A, 0x2B, 0x1F};
  auto* const face = ConfirmButton->GetNode().FindBelow("Face")->Get<engine::Image>();
  face->SetSprite(isDangerous ? "button_danger" : "button_primary");
  ConfirmButton->GetLabel()->SetColor(isDangerous ? OnRed : OnAmber);
}

bool ConfirmPopupPresenter::BackButtonPressed() {
  if (UiData && UiData->CloseOnBackButton) Cancel();
  return true;
}

void ConfirmPopupPresenter::Confirm() {
  const bool isFinal = UiData && (UiData->IsDangerous || UiData->CostsMoney);
  const bool comesTwice = engine::Length(pointer->GetPressPosition() - askingPress) < engine::Pointer::LongestTremble;
  if (isFinal && isUnread && comesTwice) return;
  Finish(&ConfirmPopupUiData::ConfirmAction);
}

void ConfirmPopupPresenter::Cancel() {
  const bool isFinal = UiData && UiData->IsNoFinal;
  if (isFinal && isUnread) return;
  Finish(&ConfirmPopupUiData::CancelAction);
}

void ConfirmPopupPresenter::Finish(std::function<void()> ConfirmPopupUiData::* answer) {
  const auto action = UiData ? (*UiData).*answer : nullptr;
  Close();
  if (action) action();
}

void ErrorReloadPopupPresenter::OnLoaded() {
  ReloadButton->Clicked.Subscribe(*this, [this] {
    ReloadButton->SetInteractable(false);
    appService->ReloadApp();
  });
}

void ErrorReloadPopupPresenter::OnSetUiData() {
  if (UiData) reason = std::max(reason, ReasonOf(*UiData));
  ReloadButton->SetInteractable(true);
  const auto& [header, copy] = TextsOf(reason);
  l10n->SetText(HeaderText.Get(), header);
  l10n->SetText(ErrorText.Get(), copy);
  const bool isOffline = reason == ReloadReason::NoConnection;
  if (NoConnectionPicture) NoConnectionPicture->SetActive(isOffline);
  if (ErrorPicture) ErrorPicture->SetActive(!isOffline);
}

void OutdatedClientPopupPresenter::OnLoaded() {
  OkButton->Clicked.Subscribe(*this, [this] { appService->OpenStorePage(); });
  if (!gameConfig->StorePageLinkUrl.empty()) return;
  // Without a store page the button is hidden, and the panel ends above it.
  OkButton->GetNode().SetActive(false);
  Panel->SetSize(Panel->GetSize() - engine::Vec2{0, OkButton->GetNode().GetSize().y});
}

void QuitGamePopupPresenter::OnLoaded() {
  ConfirmButton->Clicked.Subscribe(*this, [this] {
    Close();
    appService->QuitGame();
  });
  CancelButton->Clicked.Subscribe(*this, [this] { Close(); });
}

bool QuitGamePopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace shell
