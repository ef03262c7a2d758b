#include "games/common/local_notification_service.h"

#include "base/calendar.h"
#include "base/random.h"
#include "interfaces/app_messages.h"

namespace games {

using namespace std::chrono_literals;
using shared::OfferSpotNames;
using std::chrono::days;

namespace {

constexpr base::Duration UsualFreeChipsTime = 3h;
constexpr base::Duration ShortestDelay = 5min;

base::TimePoint UtcNow() {
  return base::MainLoop::Current().GetClock().UtcNow();
}

base::Duration TimeOfDay(base::TimePoint time) {
  return time - std::chrono::floor<days>(time);
}

}  // namespace

void LocalNotificationService::Initialize() {
  messageBus->Subscribe<interfaces::AppMessages::OnApplicationFocus>(*this, [this](const auto& message) {
    if (message.HasFocus) {
      notificationService->CancelAllNotifications();
    } else if (MayRemind()) {
      ScheduleNotifications();
    }
  });
}

bool LocalNotificationService::MayRemind() const {
  const auto* preferences = userPrefsService->Local();
  return notificationService->IsRunning() && preferences &&
         preferences->GetBool(interfaces::UserPrefsKeys::NotificationsEnabled, true);
}

void LocalNotificationService::ScheduleNotifications() {
  using enum NotificationTypes;
  const auto freeChips = FindFreeChipsTimer();
  Schedule(FreeChips, "FreeChips",
           freeChips ? freeChips->GetRemainingTime(serverClock->UtcServer()) : UsualFreeChipsTime);

  // Not all players at the same moment.
  const int spread = base::Random{}.Next(60);
  const base::TimePoint today = std::chrono::floor<days>(UtcNow());
  const bool isDueToday = TimeOfDay(UtcNow()) < 8h && !FindTimer(OfferSpotNames::DailySpin);
  ScheduleAt(DailySpin, "DailySpin", today + (isDueToday ? days{0} : days{1}) + 8h + std::chrono::seconds{spread});
  const std::chrono::minutes late{spread};
  ScheduleAt(LeagueReminder, "LeagueReminder", base::Next(today, std::chrono::Sunday) + 18h + late);
  ScheduleAt(ThreeDayReminder, "ThreeDayReminder", today + days{3} + 10h + late);
  ScheduleAt(SevenDayReminder, "SevenDayReminder", today + days{7} + 10h + late);
  ScheduleAt(ThirtyDayReminder, "ThirtyDayReminder", today + days{30} + 10h + late);
}

void LocalNotificationService::ScheduleAt(NotificationTypes type, const char* name, base::TimePoint time) {
  Schedule(type, name, time - UtcNow());
}

void LocalNotificationService::Schedule(NotificationTypes type, const char* name, base::Duration delay) {
  const std::string key = std::string{"Notification."} + name;
  notificationService->ScheduleLocalNotification(static_cast<int>(type), l10n->GetText(key + ".Title"),
                                                 l10n->GetText(key + ".Message"), GetTimeWithCorrections(delay));
}

base::Duration LocalNotificationService::GetTimeWithCorrections(base::Duration delay) {
  const base::TimePoint target = UtcNow() + std::max(delay, ShortestDelay);
  const base::Duration timeOfDay = TimeOfDay(target);
  const bool isAtNight = timeOfDay >= 1h && timeOfDay < 7h;
  return (isAtNight ? target - timeOfDay + 8h : target) - UtcNow();
}

std::optional<shared::TimerVO> LocalNotificationService::FindTimer(const char* offerSpot) const {
  const auto packs = offersService->GetRunningOfferPacksBySpot(offerSpot);
  return packs.empty() ? std::nullopt : timerService->TryGetTimer(packs.front().PackageId);
}

std::optional<shared::TimerVO> LocalNotificationService::FindFreeChipsTimer() const {
  const bool isThere = !offersService->GetRunningOfferPacksBySpot(OfferSpotNames::FreeChipsTimer).empty();
  return FindTimer(isThere ? OfferSpotNames::FreeChipsTimer : OfferSpotNames::FreeChipsTimerBeforeVideo);
}

}  // namespace games
