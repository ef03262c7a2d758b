#include "meta/notification_badges.h"

namespace meta {
namespace {

using interfaces::NotificationBadge;
using interfaces::NotificationBadgeId;

std::string PrefsKeyOf(const std::string& id) {
  return "nb-" + id;
}

}  // namespace

void NotificationBadgeService::Register(NotificationBadge badge) {
  const auto [place, isNew] = badges.emplace(badge.Id, badge);
  if (!isNew) throw base::Error("The badge " + badge.Id + " is registered twice");
  messageBus->Publish(interfaces::NotificationBadgeMessage::BadgeStateUpdated{{}, place->second});
}

void NotificationBadgeService::RegisterNotification(const std::string& id, bool initialActiveValue) {
  Register({.Id = id, .IsActive = initialActiveValue});
}

void NotificationBadgeService::RegisterUserPrefsPersistedNotification(const std::string& id, bool initialActiveValue) {
  const auto* preferences = userPrefsService->Remote();
  const bool isActive = preferences ? preferences->GetBool(PrefsKeyOf(id), initialActiveValue) : initialActiveValue;
  Register({.Id = id, .IsUserPrefsPersisted = true, .IsActive = isActive});
}

void NotificationBadgeService::UpdateBadge(const std::string& id, bool isActive, int counter) {
  const auto place = badges.find(id);
  if (place == badges.end()) return;
  NotificationBadge& badge = place->second;
  if (badge.IsActive == isActive && badge.Counter == counter) return;
  if (badge.IsActive != isActive && badge.IsUserPrefsPersisted) {
    // Such a badge only ever goes from new to seen.
    if (auto* preferences = userPrefsService->Remote()) preferences->SetBool(PrefsKeyOf(id), false);
  }
  badge.IsActive = isActive;
  badge.Counter = counter;
  messageBus->Publish(interfaces::NotificationBadgeMessage::BadgeStateUpdated{{}, badge});
}

bool NotificationBadgeService::IsBadgeActive(const std::string& id) const {
  const auto* badge = GetNotificationBadge(id);
  return badge && badge->IsActive;
}

int NotificationBadgeService::GetBadgeCounter(const std::string& id) const {
  const auto* badge = GetNotificationBadge(id);
  return badge ? badge->Counter : 0;
}

const NotificationBadge* NotificationBadgeService::GetNotificationBadge(const std::string& id) const {
  const auto place = badges.find(id);
  return place == badges.end() ? nullptr : &place->second;
}

void NotificationBadgeHandler::Initialize() {
  notificationBadgeService->RegisterNotification(NotificationBadgeId::GoldenSpin, true);
  notificationBadgeService->RegisterNotification(NotificationBadgeId::InboxUnreadMessages, true);
  messageBus->Subscribe<interfaces::InboxMessages::Updated>(*this, [this](const auto&) { CountLetters(); });
  CountLetters();
}

void NotificationBadgeHandler::CountLetters() {
  const int unread = inboxService->GetUnreadMessageCount();
  notificationBadgeService->UpdateBadge(NotificationBadgeId::InboxUnreadMessages, unread > 0, unread);
}

void NotificationBadgeHandler::InitWithUserPrefs() {
  notificationBadgeService->RegisterUserPrefsPersistedNotification(NotificationBadgeId::VisitedPlayerProfile, true);
  notificationBadgeService->RegisterUserPrefsPersistedNotification(NotificationBadgeId::VisitedPlayerEditProfile, true);
}

}  // namespace meta
