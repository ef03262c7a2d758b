#pragma once

#include <functional>

#include "backend/config/feature_flags_service.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/player_profile.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/carousel.h"

namespace meta_ui {

// The head of a column: a tier with its icon and name.
class EconomyScalingWidgetHeaderSlot final : public engine::Component {
 public:
  void Init(const std::string& iconName, const std::string& nameKey, bool isActive);

 private:
  engine::OptionalChild<engine::Node> BgActive, BgInactive;
  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> Text;
  BOOST_DESCRIBE_CLASS(EconomyScalingWidgetHeaderSlot, (), (), (), (BgActive, BgInactive, ItemIconImage, Text))
};

// What a feature brings in one tier.
class EconomyScalingWidgetListSlot final : public engine::Component {
 public:
  void Init(const std::string& text, bool isActive);

 private:
  engine::OptionalChild<engine::Node> BgActive, BgInactive;
  engine::Child<engine::Text> Text;
  BOOST_DESCRIBE_CLASS(EconomyScalingWidgetListSlot, (), (), (), (BgActive, BgInactive, Text))
};

// A feature with its bonus in each tier that is shown.
class EconomyScalingWidgetListRow final : public engine::Component {
 public:
  engine::Child<engine::Text> FeatureText;
  engine::Child<engine::Node> SlotContainer;

 private:
  BOOST_DESCRIBE_CLASS(EconomyScalingWidgetListRow, (), (FeatureText, SlotContainer), (), ())
};

// What the tiers of a scaling group bring, a few of them on each page. The player's own is marked.
class EconomyScalingWidget final : public foundation::UiChildPresenter {
 public:
  // Returns the key of a tier's name, or its icon. Tiers count from 0.
  using TierText = std::function<std::string(int tier)>;

  // Opens on the page of the player's tier.
  void Init(const std::string& newEcoScalingGroupId, int newTiersPerPage, TierText newTierNameProvider,
            TierText newTierIconProvider);

 private:
  struct Page {
    const shared::EcoScalingGroup& group;
    int start;
    int end;
    // The player's tier.
    int current;
  };

  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh();
  void FillHeader(const Page& page);
  void FillRow(const Page& page, const std::string& featureId);

  std::string ecoScalingGroupId;
  int tiersPerPage = 5;
  TierText tierNameProvider;
  TierText tierIconProvider;

  engine::Child<engine::Node> HeaderContainer, RowContainer;
  engine::Child<shell::PaginationWidget> PaginationWidget;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(EconomyScalingWidget, (foundation::UiChildPresenter), (), (),
                       (HeaderContainer, RowContainer, PaginationWidget))
};

}  // namespace meta_ui
