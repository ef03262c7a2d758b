#pragma once

#include "backend/config/feature_flags_service.h"
#include "foundation/ui_system.h"
#include "interfaces/ads.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/offers.h"
#include "interfaces/shop.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// Free chips that the player can take from time to time; in between it shows how long he has to wait.
class FreeChipsTimerWidget final : public foundation::UiChildPresenter {
 public:
  void Show(const std::string& newPackageId, const std::string& newReadyTextKey, const std::string& newOfferSpot);
  void Hide();
  // Never without a pack.
  void SetVisible(bool visible) { GetNode().SetActive(visible && scaledPackDefinition); }

 private:
  void OnLoaded() override;
  void Refresh();
  // `areThere` is false while the coins are on their way to the player.
  void ShowCoins(bool areThere);
  void Press();
  base::Task<> Collect(shared::PackDefinition pack);
  void ShowFailure(const shared::PackDefinition& pack, bool isCanceled);

  std::string offerSpot;
  std::string readyTextKey;
  std::optional<shared::PackDefinition> scaledPackDefinition;
  // An update that arrives meanwhile must not offer the same chips again.
  bool isCollecting = false;

  engine::Child<engine::Button> CollectButton;
  engine::Children<engine::Text> StatusTexts;
  engine::Child<meta_ui::ItemTextWidget> ItemTextWidget;
  engine::Child<shell::TimerServiceTextWidget> TimerServiceTextWidget;
  engine::Child<engine::Node> CollectableContainer, WaitingContainer, CoinsContainer, RewardSpawn;
  engine::OptionalChild<engine::Node> Pulse;

  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::IShopService> shopService;
  base::Inject<interfaces::IFlyingRewardsService> flyingRewardsService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(FreeChipsTimerWidget, (foundation::UiChildPresenter), (), (),
                       (CollectButton, StatusTexts, ItemTextWidget, TimerServiceTextWidget, CollectableContainer,
                        WaitingContainer, CoinsContainer, RewardSpawn, Pulse))
};

// Free chips by the clock, and in between some more for watching a video.
class FreeChipsWidget final : public foundation::UiChildPresenter {
  static constexpr int MostVideosADay = 5;

  void OnBeforeOpen() override;
  void Refresh();
  void ShowTopPack(meta_ui::FreeChipsTimerWidget& widget, const char* spot, const char* readyTextKey);
  bool IsVideoReady() const;
  bool IsFreeClaimWaiting() const;

  engine::Child<meta_ui::FreeChipsTimerWidget> FreeChipsTimerWidget, FreeChipsVideoTimerWidget;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(FreeChipsWidget, (foundation::UiChildPresenter), (), (),
                       (FreeChipsTimerWidget, FreeChipsVideoTimerWidget))
};

}  // namespace meta_ui
