#include "backend/integrations/notification_service.h"

#include <fmt/format.h>

#include "base/log.h"

namespace backend {

using platform::NotificationStatus;

void NotificationService::Initialize() {
  notificationCenter->RegisterChannel(
      {.Id = DefaultChannelId, .Name = "Default Channel", .Description = "Generic notifications"});
  notificationCenter->CancelAll();
  notificationCenter->NotificationReceived.Subscribe(
      *this, [](int id) { base::LogWarning("OnNotificationReceived: id: {}", id); });
}

void NotificationService::ScheduleLocalNotification(int id, const std::string& title, const std::string& message,
                                                    base::Duration delay) {
  const platform::DeviceNotification notification{
      .Title = title,
      .Text = message,
      .FireTime = base::MainLoop::Current().GetClock().UtcNow() + delay,
      .SmallIcon = fmt::format("{}_icon_small", shared::ShortIdOf(gameConfig->GameId))};
  const NotificationStatus status = notificationCenter->CheckStatus(id);
  if (status == NotificationStatus::Unknown) {
    notificationCenter->Send(id, DefaultChannelId, notification);
  } else if (status == NotificationStatus::Scheduled) {
    notificationCenter->UpdateScheduled(id, DefaultChannelId, notification);
  } else if (status == NotificationStatus::Delivered) {
    notificationCenter->Cancel(id);
  }
}

}  // namespace backend
