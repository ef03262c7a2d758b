#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "engine/motion/animator.h"
#include "interfaces/ads.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/notification_badges.h"
#include "interfaces/offers.h"
#include "interfaces/player_profile.h"
#include "interfaces/shop.h"
#include "meta_ui/scaling/benefits.h"
#include "meta_ui/wheel/reward_wheel.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The wheel of fortune: the daily one is free, the golden one costs money. A spin is a purchase whose payout the
// service has drawn before the wheel turns. The animator leads through it and says when to count and when to go on.
class SpinScreenPresenter final : public foundation::UiPresenterWith<interfaces::SpinScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnClosed() override;

  std::optional<shared::RunningOfferPack> FindPack(const std::string& spot) const;
  void ResetScreen(const std::string& packageId);
  void RefreshForPack(const std::string& packageId);
  void RefreshUnlessSpinning();
  void InitWheel();
  void ShowPrice();
  void RefreshBonus(const std::string& packageId);
  void RefreshPreview();
  void RefreshVideoOffer();

  // These end when the screen closes or gets new data: a late reply must not turn the next wheel.
  static base::Routine AskForPrice(base::Owner& opening, SpinScreenPresenter& screen);
  static base::Task<> BuySpin(base::Owner& opening, SpinScreenPresenter& screen);
  static base::Task<> BuyDoubledSpin(base::Owner& opening, SpinScreenPresenter& screen);

  void BlockForSpin();
  void ShowPurchaseResult(const interfaces::ShopReceipt& receipt);
  void ShowFailure(const interfaces::ShopReceipt& receipt);
  void ShowDoubledPrizes();
  void CountUp();
  void GoOnAfterReset();
  void Finish();
  void Continue();
  void ShowOdds();

  bool isDailySpin = false;
  // From the purchase until the wheel is set up again.
  bool isSpinning = false;
  std::string currentPackageId;
  std::optional<shared::Item> rewardItem;
  std::optional<shared::RunningOfferPack> runningOfferPackDailySpinDoubleVideo;
  base::Routine priceRequest;

  engine::Child<engine::Button> CloseButton, ShowOddsButton, TapToContinueButton, DoubleRewardsButton;
  engine::Child<meta_ui::RewardWheelView> RewardWheelView;
  engine::Child<meta_ui::EcoScaleBenefitWidget> EcoScaleBenefitWidget;
  engine::Child<engine::Text> TitleText, PreviewText, BaseValueText, BonusValueText, BonusTypeText;
  engine::Child<ItemIconImage> RewardItemImage;
  engine::Child<shell::AnimateCountTextWidget> TotalValueText;
  engine::Child<engine::Node> VideoAdsContainer, BonusContainer;
  engine::Child<engine::Animator> Content;

  base::Inject<interfaces::IShopService> shopService;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::IOffersService> offersService;
  base::Inject<interfaces::IOfferInterstitialService> offerInterstitialService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::IAdMobIntegrationService> adMobIntegrationService;
  base::Inject<interfaces::INotificationBadgeService> notificationBadgeService;
  base::Inject<backend::ITracker> tracker;
  base::Inject<backend::ConfigService> configService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(SpinScreenPresenter, (foundation::UiPresenterWith<interfaces::SpinScreenUiData>), (), (),
                       (CloseButton, ShowOddsButton, TapToContinueButton, DoubleRewardsButton, RewardWheelView,
                        EcoScaleBenefitWidget, TitleText, PreviewText, BaseValueText, BonusValueText, BonusTypeText,
                        RewardItemImage, TotalValueText, VideoAdsContainer, BonusContainer, Content))
};

}  // namespace meta_ui
