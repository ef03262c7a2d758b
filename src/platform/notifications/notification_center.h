#pragma once

#include <map>
#include <string>

#include "base/event.h"
#include "base/task.h"
#include "base/time.h"

namespace platform {

// A group of notifications that the player can switch off in the settings of his device.
struct NotificationChannel {
  enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };

  std::string Id;
  std::string Name;
  std::string Description;
  NotificationChannel::Importance Importance = Importance::Default;
};

struct DeviceNotification {
  std::string Title;
  std::string Text;
  base::TimePoint FireTime;
  std::string SmallIcon;
};

// Unknown: never scheduled, or already gone.
enum class NotificationStatus { Unavailable, Unknown, Scheduled, Delivered };

// Where a device keeps notifications until they are due, even while the app is closed.
class INotificationCenter {
 public:
  virtual ~INotificationCenter() = default;

  // Raised when a notification is shown while the app runs.
  base::Event<int> NotificationReceived;

  virtual void RegisterChannel(const NotificationChannel& channel) = 0;
  virtual void Send(int id, const std::string& channelId, const DeviceNotification& notification) = 0;
  virtual void UpdateScheduled(int id, const std::string& channelId, const DeviceNotification& notification) = 0;
  virtual NotificationStatus CheckStatus(int id) const = 0;
  virtual void Cancel(int id) = 0;
  virtual void CancelAll() = 0;
};

// A desktop computer shows none: this logs what a phone would show, and when.
class LocalNotificationCenter final : public INotificationCenter, public base::Owner {
 public:
  ~LocalNotificationCenter() override { EndWork(); }
  void RegisterChannel(const NotificationChannel&) override {}
  void Send(int id, const std::string& channelId, const DeviceNotification& notification) override;
  void UpdateScheduled(int id, const std::string& channelId, const DeviceNotification& notification) override;
  NotificationStatus CheckStatus(int id) const override;
  void Cancel(int id) override;
  void CancelAll() override;

 private:
  // Each routine ends when its notification is shown.
  std::map<int, base::Routine> waiting;
};

}  // namespace platform
