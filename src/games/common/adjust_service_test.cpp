#include "games/common/adjust_service.h"

#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "match/gameplay/match_messages.h"

namespace games {
namespace {

class NotedAttribution final : public platform::IAttributionSdk {
 public:
  void Start(const platform::AttributionConfig& config) override {
    notes += config.LogLevel == platform::AttributionLogLevel::Suppress ? "start:quiet " : "start ";
  }
  void SetDeviceToken(const std::string&) override {}
  void Track(const platform::AttributionEvent& event) override { notes += event.Token + " "; }
  void TrackAdRevenue(const platform::AttributionAdRevenue& revenue) override { notes += revenue.Source + " "; }
  std::string notes;
};

class AdjustServiceTest : public LobbyTest {
 protected:
  AdjustServiceTest() {
    settings.AdjustEventKeys = {.GameStart = "start", .GameStart3 = "third", .Level10Reached = "ten"};
    own.Instance<NotedAttribution, platform::IAttributionSdk>(attribution);
    own.Instance(settings);
  }

  void Play() { scene.GetBus().Publish(match::CoreGameMessages::GameStarted{}); }

  NotedAttribution attribution;
  AdjustIntegrationSettings settings;
  base::Container own{&scene.container};
};

TEST_F(AdjustServiceTest, ReportsEachMatchAndTheFirstMilestones) {
  settings.AppToken = "token";
  Start({.Statistics = {{"GamesStarted", 2}}}, {});
  const auto service = own.Create<AdjustService>();
  service->Start();
  Play();
  SetProfile({.Statistics = {{"GamesStarted", 3}}});
  Play();
  service->TrackLevelUp(4);
  service->TrackLevelUp(10);
  EXPECT_EQ(attribution.notes, "start:quiet start third start ten ");
}

TEST_F(AdjustServiceTest, IsSilentWithoutAToken) {
  Start({}, {});
  const auto service = own.Create<AdjustService>();
  service->Start();
  Play();
  service->TrackAppOpen();
  EXPECT_EQ(attribution.notes, "");
}

}  // namespace
}  // namespace games
