#pragma once

#include "backend/config/feature_flags_service.h"
#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/player_profile.h"
#include "meta_ui/widgets/items.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

class EcoScaleBenefitListItem final : public engine::Component {
 public:
  engine::Child<engine::Text> FeatureNameText, OldBonusText, NewBonusText;

 private:
  BOOST_DESCRIBE_CLASS(EcoScaleBenefitListItem, (), (FeatureNameText, OldBonusText, NewBonusText), (), ())
};

// What a new tier brings, beside what the old one brought.
class EcoScaleBenefitListWidget final : public engine::Component {
 public:
  void FillBenefits(const std::string& ecoScalingGroupId, int oldTierIndex, int newTierIndex);

 private:
  engine::Child<engine::Node> BenefitContainer;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(EcoScaleBenefitListWidget, (), (), (), (BenefitContainer))
};

// The icon of the player's tier.
class EcoScaleGroupIconWidget final : public engine::Component {
 public:
  void Init(const std::string& ecoScalingGroupId);

 private:
  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  BOOST_DESCRIBE_CLASS(EcoScaleGroupIconWidget, (), (), (), (ItemIconImage))
};

// One line that says what the player's VIP rank or league adds to an offer. A press explains it.
class EcoScaleBenefitWidget final : public foundation::UiChildPresenter {
 public:
  // Hides itself when nothing scales the package.
  void InitWithPackageId(const std::string& packageId, bool isBonusIncluded, bool autoUpdate);
  void InitWithEcoScalingId(const std::string& newEcoScalingGroupId, const std::string& newFeatureId,
                            bool isBonusIncluded, bool autoUpdate);

 private:
  void OnLoaded() override;
  void Refresh();
  void OpenInfo() const;

  std::string ecoScalingGroupId;
  std::string featureId;
  bool bonusIncluded = false;

  engine::Child<engine::Button> Button;
  engine::Child<meta_ui::EcoScaleGroupIconWidget> EcoScaleGroupIconWidget;
  engine::Child<engine::Text> BonusText;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(EcoScaleBenefitWidget, (foundation::UiChildPresenter), (), (),
                       (Button, EcoScaleGroupIconWidget, BonusText))
};

}  // namespace meta_ui
