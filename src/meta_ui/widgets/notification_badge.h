#pragma once

#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "interfaces/notification_badges.h"
#include "interfaces/timers.h"

namespace meta_ui {

// A red sign on a button: something new is behind it, or a count-down has ended.
class NotificationBadgeWidget final : public foundation::UiChildPresenter {
 public:
  static constexpr const char* ExclamationMark = "!";

  void InitWithNotificationId(const std::string& id);
  void InitWithTimerId(const std::string& id, bool showWhileRunning);
  void InitWithAmount(int amount);
  void InitWithExclamationMark();

 private:
  void OnBeforeOpen() override;
  void Refresh();

  std::string notificationId;
  std::string timerId;
  bool showWhenRunning = false;
  engine::Child<engine::Text> Text;
  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(NotificationBadgeWidget, (foundation::UiChildPresenter), (), (), (Text))
};

}  // namespace meta_ui
