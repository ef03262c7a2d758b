#include "games/common/adjust_service.h"

#include "match/gameplay/match_messages.h"
#include "shared/design/player_statistics.h"

namespace games {

using platform::AttributionEnvironment;
using platform::AttributionLogLevel;
using shared::EnvironmentId;

void AdjustService::Start() {
  if (settings->AppToken.empty()) return base::LogWarning("[Adjust] AdjustSettings not configured");
  const EnvironmentId environment = gameConfig->EnvironmentId.value_or(EnvironmentId::Development);
  const bool isProduction = environment == EnvironmentId::Production;
  isStarted = true;
  sdk->Start({.AppToken = settings->AppToken,
              .Environment = isProduction ? AttributionEnvironment::Production : AttributionEnvironment::Sandbox,
              .LogLevel = isProduction                            ? AttributionLogLevel::Suppress
                          : environment == EnvironmentId::Staging ? AttributionLogLevel::Warn
                                                                  : AttributionLogLevel::Verbose,
              .Secret = settings->AdjustAppSecret});
  messageBus->Subscribe<match::CoreGameMessages::GameStarted>(*this, [this](const auto&) {
    const auto& profile = *playerProfileService->MyPublicProfile();
    TrackGameStart(profile.GetStatistic(shared::BasePlayerStatistics::GamesStarted) + 1);
  });
}

void AdjustService::Track(const std::string& eventToken) const {
  if (isStarted) sdk->Track({.Token = eventToken});
}

void AdjustService::TrackPurchase(double price, const std::string& currencyCode, const std::string& transactionId) {
  if (!isStarted) return;
  sdk->Track({.Token = Keys().Purchase, .Revenue = price, .Currency = currencyCode, .TransactionId = transactionId});
}

void AdjustService::TrackGameStart(int gameCount) {
  const AdjustEventKeys& keys = Keys();
  Track(keys.GameStart);
  TrackMilestone(gameCount,
                 {{3, &keys.GameStart3}, {5, &keys.GameStart5}, {10, &keys.GameStart10}, {15, &keys.GameStart15}});
}

void AdjustService::TrackGameFinish(int gameCount) {
  const AdjustEventKeys& keys = Keys();
  Track(keys.GameFinish);
  TrackMilestone(gameCount,
                 {{3, &keys.GameFinish3}, {5, &keys.GameFinish5}, {10, &keys.GameFinish10}, {15, &keys.GameFinish15}});
}

void AdjustService::TrackLevelUp(int level) {
  const AdjustEventKeys& keys = Keys();
  TrackMilestone(
      level,
      {{3, &keys.Level3Reached}, {10, &keys.Level10Reached}, {30, &keys.Level30Reached}, {50, &keys.Level50Reached}});
}

void AdjustService::TrackMilestone(int count, const Milestones& milestones) const {
  const auto reached = milestones.find(count);
  if (reached != milestones.end()) Track(*reached->second);
}

}  // namespace games
