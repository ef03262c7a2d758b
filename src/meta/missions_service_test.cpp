#include "meta/missions_service.h"

#include "meta/test_surroundings.h"

namespace meta {
namespace {

using namespace std::chrono_literals;
using interfaces::MissionsMessages;
using shared::MissionsProgress;

constexpr const char* Mine = "Default/v1/Missions/anna";

class MissionsTest : public PlayerTest {
 protected:
  MissionsTest() {
    flags.Values[backend::BaseFeatureFlags::MissionsEnabled] = true;
    container.Single<backend::MissionsFunctions>();
    container.Single<MissionsService, interfaces::IMissionsService>();
  }
  MissionsService& Service() { return container.Get<MissionsService>(); }

  // One day's tasks with their counters.
  MissionsProgress Tasks(int day, std::initializer_list<int> counters) {
    MissionsProgress missions{.CurrentSeasonId = 1, .DailyMissionsCounter = day};
    auto& season = missions.CurrentSeasonProgress.emplace();
    season.EndDate = clock.UtcNow() + 24h;
    season.DailyTasksReset = clock.UtcNow() + 1h;
    for (const int counter : counters) season.DailyTasks.push_back({.Objective = 9, .ObjectiveCounter = counter});
    return missions;
  }
  void Tick() { Bus().Publish(interfaces::TickMessages::EverySecond{}); }
};

TEST_F(MissionsTest, NotesTheTasksThatWentOn) {
  Start();
  const auto ready = Service().StartService();
  Deliver(Mine, Tasks(1, {0, 2, 5}));
  ASSERT_TRUE(ready.IsDone());
  int tasks = 0;
  int progress = 0;
  Bus().Subscribe<MissionsMessages::TaskUpdated>(*this, [&](const auto&) { ++tasks; });
  Bus().Subscribe<MissionsMessages::ProgressUpdated>(*this, [&](const auto&) { ++progress; });
  Deliver(Mine, Tasks(1, {1, 2, 6}));
  ASSERT_EQ(Service().MissionTaskUpdates().size(), 2u);
  EXPECT_EQ(Service().MissionTaskUpdates()[1].OldTaskProgress.ObjectiveCounter, 5);
  EXPECT_EQ(tasks, 1);
  Deliver(Mine, Tasks(2, {0, 0, 0}));
  EXPECT_EQ(Service().MissionTaskUpdates().size(), 2u) << "another day's tasks";
  EXPECT_EQ(progress, 2);
  EXPECT_EQ(Service().GetMissionsProgress().DailyMissionsCounter, 2);
}

TEST_F(MissionsTest, AsksForNewOnesUntilThereAreSome) {
  Start();
  const auto ready = Service().StartService();
  Deliver(Mine, Tasks(1, {0}));
  ASSERT_TRUE(ready.IsDone());
  const auto asked = http.requests.size();
  Tick();
  EXPECT_EQ(http.requests.size(), asked);
  clock.Step(2h);
  for (int attempt = 1; attempt <= 3; ++attempt) {
    http.Reply(500, "");
    for (int tick = 0; tick < 3; ++tick) Tick();
    EXPECT_EQ(http.requests.size(), asked + static_cast<std::size_t>(attempt)) << "not more often than every 2 s";
    Step(2.1);
  }
}

}  // namespace
}  // namespace meta
