#pragma once

#include <map>

#include "base/container.h"
#include "interfaces/inbox.h"
#include "interfaces/notification_badges.h"
#include "interfaces/user_prefs.h"

namespace meta {

class NotificationBadgeService final : public interfaces::INotificationBadgeService {
 public:
  void RegisterNotification(const std::string& id, bool initialActiveValue) override;
  void RegisterUserPrefsPersistedNotification(const std::string& id, bool initialActiveValue) override;
  void UnRegisterNotification(const std::string& id) override { badges.erase(id); }
  void MarkBadgeSeen(const std::string& id) override { UpdateBadge(id, false, 0); }
  void UpdateBadge(const std::string& id, bool isActive, int counter) override;
  bool IsBadgeActive(const std::string& id) const override;
  int GetBadgeCounter(const std::string& id) const override;
  const interfaces::NotificationBadge* GetNotificationBadge(const std::string& id) const override;

 private:
  void Register(interfaces::NotificationBadge badge);

  std::map<std::string, interfaces::NotificationBadge> badges;
  base::Inject<interfaces::IUserPrefsService> userPrefsService;
  base::Inject<foundation::IMessageBus> messageBus;
};

// Registers the badges of the app, and shows the number of unread letters on the inbox badge.
class NotificationBadgeHandler final : public interfaces::INotificationBadgeHandler, public base::Owner {
 public:
  void Initialize();
  void InitWithUserPrefs() override;

 private:
  void CountLetters();

  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<interfaces::IInboxService> inboxService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta
