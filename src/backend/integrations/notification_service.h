#pragma once

#include <string>

#include "base/container.h"
#include "base/task.h"
#include "interfaces/game_config.h"
#include "platform/notifications/notification_center.h"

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

class NotificationService final : public INotificationService, public base::Owner {
 public:
  static constexpr const char* DefaultChannelId = "default_channel_id";

  // What an earlier run has left behind is out of date.
  void Initialize();
  bool IsRunning() const override { return isRunning; }
  // The devices of today don't ask.
  base::Task<> RequestPushNotificationConsent() override { return base::Task<>::Done(); }
  bool PushNotificationsEnabled() const override { return true; }
  void Start() override { isRunning = true; }
  void ScheduleLocalNotification(int id, const std::string& title, const std::string& message,
                                 base::Duration delay) override;
  void CancelNotification(int id) override { notificationCenter->Cancel(id); }
  void CancelAllNotifications() override { notificationCenter->CancelAll(); }

 private:
  bool isRunning = false;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<platform::INotificationCenter> notificationCenter;
};

}  // namespace backend
