#pragma once

#include <string>

#include "foundation/message_bus.h"

namespace interfaces {

// A marker on a button that leads to something new.
struct NotificationBadge {
  std::string Id;
  // Once seen, it stays away on all devices.
  bool IsUserPrefsPersisted = false;
  bool IsActive = false;
  // 0: an exclamation mark instead of a number.
  int Counter = 0;
};

struct NotificationBadgeMessage {
  struct BadgeStateUpdated : foundation::IBusMessage {
    NotificationBadge Badge;
  };
};

struct NotificationBadgeId {
  static constexpr const char* GoldenSpin = "GoldenSpin";
  static constexpr const char* InboxUnreadMessages = "InboxUnreadMessages";
  static constexpr const char* VisitedPlayerProfile = "VisitedPlayerProfile";
  static constexpr const char* VisitedPlayerEditProfile = "VisitedPlayerEditProfile";
};

class INotificationBadgeService {
 public:
  virtual ~INotificationBadgeService() = default;
  virtual void RegisterNotification(const std::string& id, bool initialActiveValue) = 0;
  virtual void RegisterUserPrefsPersistedNotification(const std::string& id, bool initialActiveValue) = 0;
  virtual void UnRegisterNotification(const std::string& id) = 0;
  virtual void MarkBadgeSeen(const std::string& id) = 0;
  // An id that nobody has registered is ignored, here and below.
  virtual void UpdateBadge(const std::string& id, bool isActive, int counter) = 0;
  virtual bool IsBadgeActive(const std::string& id) const = 0;
  virtual int GetBadgeCounter(const std::string& id) const = 0;
  virtual const NotificationBadge* GetNotificationBadge(const std::string& id) const = 0;
};

class INotificationBadgeHandler {
 public:
  virtual ~INotificationBadgeHandler() = default;
  // Call it when the player's preferences are loaded.
  virtual void InitWithUserPrefs() = 0;
};

}  // namespace interfaces
