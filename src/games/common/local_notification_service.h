#pragma once

#include "backend/integrations/notification_service.h"
#include "foundation/message_bus.h"
#include "interfaces/offers.h"
#include "interfaces/timers.h"
#include "interfaces/user_prefs.h"
#include "shell/texts/localization.h"

namespace games {

// Schedules reminders when the player turns to something else, and cancels them when he returns.
class LocalNotificationService final : public base::Owner {
 public:
  // The numbers must not change: a reminder replaces an older one with the same number.
  enum class NotificationTypes {
    DailySpin = 1,
    FreeChips = 2,
    ThreeDayReminder = 3,
    SevenDayReminder = 4,
    ThirtyDayReminder = 5,
    LeagueReminder = 6
  };

  void Initialize();
  void ScheduleNotifications();
  // Never immediately, and never while most people sleep.
  static base::Duration GetTimeWithCorrections(base::Duration delay);

 private:
  bool MayRemind() const;
  // `name` is part of the keys of its texts.
  void Schedule(NotificationTypes type, const char* name, base::Duration delay);
  void ScheduleAt(NotificationTypes type, const char* name, base::TimePoint time);
  std::optional<shared::TimerVO> FindTimer(const char* offerSpot) const;
  std::optional<shared::TimerVO> FindFreeChipsTimer() const;

  base::Inject<backend::INotificationService> notificationService;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace games
