#include "platform/notifications/notification_center.h"

#include "base/log.h"

namespace platform {

void LocalNotificationCenter::Send(int id, const std::string&, const DeviceNotification& notification) {
  base::LogInfo("Notification {} at {}: {} - {}", id, base::FormatIsoTime(notification.FireTime), notification.Title,
                notification.Text);
  const base::Duration delay = notification.FireTime - base::MainLoop::Current().GetClock().UtcNow();
  waiting[id] = base::CallAfter(*this, base::ToSeconds(delay), [this, id] { NotificationReceived.Raise(id); });
}

void LocalNotificationCenter::UpdateScheduled(int id, const std::string& channelId,
                                              const DeviceNotification& notification) {
  Cancel(id);
  Send(id, channelId, notification);
}

NotificationStatus LocalNotificationCenter::CheckStatus(int id) const {
  const auto found = waiting.find(id);
  if (found == waiting.end()) return NotificationStatus::Unknown;
  return found->second.IsDone() ? NotificationStatus::Delivered : NotificationStatus::Scheduled;
}

void LocalNotificationCenter::Cancel(int id) {
  const auto found = waiting.find(id);
  if (found == waiting.end()) return;
  found->second.Stop();
  waiting.erase(found);
}

void LocalNotificationCenter::CancelAll() {
  while (!waiting.empty()) Cancel(waiting.begin()->first);
}

}  // namespace platform
