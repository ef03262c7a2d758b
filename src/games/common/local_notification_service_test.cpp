#include "games/common/local_notification_service.h"

#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "interfaces/app_messages.h"

namespace games {
namespace {

using namespace std::chrono_literals;

// Takes the focus from the app at a given time, and looks at the reminders.
class RemindersTest : public LobbyTest {
 protected:
  void LeaveAt(const char* time) {
    scene.stage.clock.SetUtcNow(*base::ParseIsoTime(time));
    Tell(false);
  }
  void Tell(bool hasFocus) { scene.GetBus().Publish(interfaces::AppMessages::OnApplicationFocus{{}, hasFocus}); }
  // When the reminder comes, to the hour.
  std::string TimeOf(LocalNotificationService::NotificationTypes type) {
    const base::TimePoint time = scene.stage.GetClock().UtcNow() + reminders.scheduled.at(static_cast<int>(type)).Delay;
    return base::FormatIsoTime(std::chrono::floor<std::chrono::hours>(time)).substr(0, 13);
  }
};

TEST_F(RemindersTest, ComeWhenPeopleAreAwake) {
  using enum LocalNotificationService::NotificationTypes;
  Start({}, {});
  // A Wednesday. The device's time zone is far behind, which must not bring any reminder immediately.
  scene.stage.clock.SetUtcOffset(-9h);
  LeaveAt("2026-09-23T03:00:00Z");
  ASSERT_EQ(reminders.scheduled.size(), 6u);
  EXPECT_EQ(reminders.scheduled.at(2).Title, "Neue Gratis-Chips!");
  EXPECT_EQ(TimeOf(FreeChips), "2026-09-23T08") << "6 o'clock is too early";
  EXPECT_EQ(TimeOf(DailySpin), "2026-09-23T08");
  EXPECT_EQ(TimeOf(LeagueReminder), "2026-09-27T18");
  EXPECT_EQ(TimeOf(ThreeDayReminder), "2026-09-26T10");
  EXPECT_EQ(TimeOf(SevenDayReminder), "2026-09-30T10");
  EXPECT_EQ(TimeOf(ThirtyDayReminder), "2026-10-23T10");

  Tell(true);
  EXPECT_TRUE(reminders.scheduled.empty());
  LeaveAt("2026-09-27T21:30:00Z");
  EXPECT_EQ(TimeOf(FreeChips), "2026-09-28T00") << "midnight is not too late";
  EXPECT_EQ(TimeOf(DailySpin), "2026-09-28T08");
  EXPECT_EQ(TimeOf(LeagueReminder), "2026-10-04T18") << "it is Sunday already";
}

TEST_F(RemindersTest, StayAwayFromWhoDoesNotWantThem) {
  Start({}, {});
  Get<interfaces::IUserPrefsService>().Local()->SetBool(interfaces::UserPrefsKeys::NotificationsEnabled, false);
  Tell(false);
  EXPECT_TRUE(reminders.scheduled.empty());
}

}  // namespace
}  // namespace games
