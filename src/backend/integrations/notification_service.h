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
  // Replaces a notification with the same id. If that was already shown, it is removed, and the new one is dropped.
  virtual void ScheduleLocalNotification(int id, const std::string& title, const std::string& message,
                                         base::Duration delay) = 0;
  virtual void CancelNotification(int id) = 0;
  virtual void CancelAllNotifications() = 0;
};

class NotificationService final : public INotificationService, public base::Owner {
 public:
  static constexpr const char* DefaultChannelId = "default_channel_id";

  // Also cancels what an earlier run has left behind: it is out of date.
  void Initialize();
  bool IsRunning() const override { return isRunning; }
  // Current devices don't ask for it.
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
