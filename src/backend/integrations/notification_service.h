#pragma once

#include <string>

#include "base/task.h"
#include "base/time.h"

namespace backend {

// Reminders that the device shows while the app is closed.
class INotificationService {
 public:
  virtual ~INotificationService() = default;
  virtual bool IsRunning() const = 0;
  virtual base::Task<> RequestPushNotificationConsent() = 0;
  virtual bool PushNotificationsEnabled() const = 0;
  virtual void Start() = 0;
  // Takes the place of the notification with the same id that still waits.
  virtual void ScheduleLocalNotification(int id, const std::string& title, const std::string& message,
                                         base::Duration delay) = 0;
  virtual void CancelNotification(int id) = 0;
  virtual void CancelAllNotifications() = 0;
};

}  // namespace backend
