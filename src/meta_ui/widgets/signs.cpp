#include "meta_ui/widgets/signs.h"

#include <algorithm>

#include "interfaces/ui_canvas_list.h"
#include "meta_ui/onboarding/lobby_popups.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::TableGroupCategoryIds;
using shell::LocaKeyHelper;

void NotificationBadgeWidget::InitWithNotificationId(const std::string& id) {
  notificationId = id;
  timerId.clear();
  Refresh();
}

void NotificationBadgeWidget::InitWithTimerId(const std::string& id, bool showWhileRunning) {
  notificationId.clear();
  timerId = id;
  showWhenRunning = showWhileRunning;
  Refresh();
}

void NotificationBadgeWidget::InitWithAmount(int amount) {
  Text->SetText(shell::GetFormattedNumber(amount));
}

void NotificationBadgeWidget::InitWithExclamationMark() {
  Text->SetText(ExclamationMark);
}

void NotificationBadgeWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::NotificationBadgeMessage::BadgeStateUpdated>(
      WhileOpen(), [this](const auto& message) {
        if (message.Badge.Id == notificationId) Refresh();
      });
  messageBus->Subscribe<interfaces::TimerMessages::Updated>(WhileOpen(), [this](const auto&) {
    if (!timerId.empty()) Refresh();
  });
  Refresh();
}

void NotificationBadgeWidget::Refresh() {
  if (!notificationId.empty()) {
    GetNode().SetActive(notificationBadgeService->IsBadgeActive(notificationId));
    const int counter = notificationBadgeService->GetBadgeCounter(notificationId);
    Text->SetText(counter < 1 ? ExclamationMark : shell::GetFormattedNumber(counter));
  } else if (!timerId.empty()) {
    GetNode().SetActive(timerService->IsTimerRunning(timerId) == showWhenRunning);
    InitWithExclamationMark();
  }
}

void ChangeLanguageWidget::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { SwitchToNextLanguage().Forget(); });
}

void ChangeLanguageWidget::Refresh() {
  const auto language = localizationService->CurrentLanguage();
  if (!language) return;
  ItemIconImage->SetItem(IconHelper::GetLanguageIcon(*language));
  LanguageText->SetText(localizationService->GetText("Settings.Language") + ": <Style=Settings_SelectedOption>" +
                        localizationService->GetText(LocaKeyHelper::GetLanguageKey(*language)) + "</Style>");
}

base::Task<> ChangeLanguageWidget::SwitchToNextLanguage() {
  const auto& languages = localizationService->AvailableLanguages();
  if (languages.empty()) co_return;
  const auto current = std::find(languages.begin(), languages.end(), localizationService->CurrentLanguage());
  const auto next = static_cast<std::size_t>(current - languages.begin() + 1) % languages.size();
  co_await localizationService->SwitchLanguage(languages[next]);
  Refresh();
}

void RuleSetSelectionButtonWidget::OnLoaded() {
  RuleSelectionButton->Clicked.Subscribe(*this, [this] {
    RuleSetSelectionPopupUiData data;
    data.SelectedRuleSetAction = [this](const std::string& ruleSetId, const std::string&,
                                        std::optional<interfaces::DeckColorType>) {
      ruleSetService->SetRuleSet(TableGroupCategoryIds::FixedEntry, ruleSetId);
      Refresh();
    };
    openView(uiCatalog->RuleSelectionPopup, interfaces::UiCanvasList::Popups, std::move(data));
  });
}

void RuleSetSelectionButtonWidget::Refresh() {
  const std::string category = TableGroupCategoryIds::FixedEntry;
  const std::string ruleSet =
      ruleSetService->GetCurrentRuleSet(category, ruleSetService->GetDefaultRuleSetForTableGroupCategory(category));
  l10n->SetText(RuleSelectionButtonText.Get(), LocaKeyHelper::GetRuleSetNameKey(ruleSet));
}

}  // namespace meta_ui
