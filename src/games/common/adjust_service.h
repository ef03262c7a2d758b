#pragma once

#include "backend/integrations/adjust_service.h"
#include "foundation/message_bus.h"
#include "interfaces/game_config.h"
#include "interfaces/player_profile.h"
#include "platform/attribution_sdk.h"

namespace games {

// The name of each event at the outside service.
struct AdjustEventKeys {
  std::string Purchase, AppOpen, HasGameExperience, GameStart, GameStart3, GameStart5, GameStart10, GameStart15,
      GameFinish, GameFinish3, GameFinish5, GameFinish10, GameFinish15, Level3Reached, Level10Reached, Level30Reached,
      Level50Reached;
};
BOOST_DESCRIBE_STRUCT(AdjustEventKeys, (),
                      (Purchase, AppOpen, HasGameExperience, GameStart, GameStart3, GameStart5, GameStart10,
                       GameStart15, GameFinish, GameFinish3, GameFinish5, GameFinish10, GameFinish15, Level3Reached,
                       Level10Reached, Level30Reached, Level50Reached))

struct AdjustIntegrationSettings {
  games::AdjustEventKeys AdjustEventKeys;
  // If empty, nothing is reported.
  std::string AppToken;
  platform::AttributionSecret AdjustAppSecret;
};
BOOST_DESCRIBE_STRUCT(AdjustIntegrationSettings, (), (AdjustEventKeys, AppToken, AdjustAppSecret))

// Reports what a player does for the first, third or tenth time, and what he pays.
class AdjustService final : public backend::IAdjustService, public base::Owner {
 public:
  void Start() override;
  // The devices that the app runs on today don't ask.
  base::Task<> RequestTrackingConsent() override { return base::Task<>::Done(); }
  void SetDeviceToken(const std::string& deviceToken) override { sdk->SetDeviceToken(deviceToken); }
  void TrackAppOpen() override { Track(Keys().AppOpen); }
  void TrackPurchase(double price, const std::string& currencyCode, const std::string& transactionId) override;
  std::string GetIdfaStatus() const override { return "tracking_allowed"; }
  void TrackGameStart(int gameCount) override;
  void TrackGameFinish(int gameCount) override;
  void TrackLevelUp(int level) override;
  void TrackHasGameExperience() override { Track(Keys().HasGameExperience); }

 private:
  using Milestones = std::map<int, const std::string*>;
  const AdjustEventKeys& Keys() const { return settings->AdjustEventKeys; }
  void Track(const std::string& eventToken) const;
  void TrackMilestone(int count, const Milestones& milestones) const;

  bool isStarted = false;
  base::Inject<AdjustIntegrationSettings> settings;
  base::Inject<platform::IAttributionSdk> sdk;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace games
