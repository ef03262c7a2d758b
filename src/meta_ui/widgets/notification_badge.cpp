#include "meta_ui/widgets/notification_badge.h"

#include "shell/texts/text_format.h"

namespace meta_ui {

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

}  // namespace meta_ui
