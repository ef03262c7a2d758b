#pragma once

#include "backend/appengine/tracker.h"
#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "interfaces/info_pages.h"
#include "interfaces/player_profile.h"
#include "meta_ui/scaling/benefits.h"
#include "meta_ui/scaling/scaling_table.h"
#include "shell/widgets/header_bars.h"

namespace meta_ui {

// How players reach the next rank.
class VipInfoScreenHowItWorksPresenter final : public engine::Component {
 public:
  void Show(bool isShown);

 private:
  base::Inject<backend::ITracker> tracker;
};

// What each rank brings.
class VipInfoScreenRewardsPresenter final : public engine::Component {
 public:
  void Show(bool isShown);

 private:
  static constexpr int TiersPerPage = 3;
  engine::Child<meta_ui::EconomyScalingWidget> EconomyScalingWidget;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(VipInfoScreenRewardsPresenter, (), (), (), (EconomyScalingWidget))
};

// Explains the VIP ranks, on two pages.
class VipInfoScreenPresenter final : public foundation::UiPresenterWith<interfaces::VipInfoScreenUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;
  void ShowPage(interfaces::InfoPage page);

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<shell::TabBar> PageTabBar;
  engine::Child<shell::ActivatableButton> PageOneButton, PageTwoButton;
  engine::Child<VipInfoScreenHowItWorksPresenter> HowItWorksPresenter;
  engine::Child<VipInfoScreenRewardsPresenter> RewardsPresenter;
  BOOST_DESCRIBE_CLASS(VipInfoScreenPresenter, (foundation::UiPresenterWith<interfaces::VipInfoScreenUiData>), (), (),
                       (InfoHeaderBarPresenter, PageTabBar, PageOneButton, PageTwoButton, HowItWorksPresenter,
                        RewardsPresenter))
};

// Celebrates a new rank, with what it brings.
class VipRankUpScreenPresenter final : public foundation::UiPresenterWith<interfaces::VipRankUpScreenUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;

  engine::Child<engine::Node> BackgroundTransparent, BackgroundOpaque;
  engine::Child<engine::Button> CloseButton;
  engine::Child<ItemIconImage> OldRankIcon, NewRankIcon;
  engine::Child<engine::Text> OldRankText, NewRankText;
  engine::Child<meta_ui::EcoScaleBenefitListWidget> EcoScaleBenefitListWidget;
  engine::Child<engine::Animator> Celebration;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(VipRankUpScreenPresenter, (foundation::UiPresenterWith<interfaces::VipRankUpScreenUiData>), (),
                       (),
                       (BackgroundTransparent, BackgroundOpaque, CloseButton, OldRankIcon, NewRankIcon, OldRankText,
                        NewRankText, EcoScaleBenefitListWidget, Celebration))
};

}  // namespace meta_ui
