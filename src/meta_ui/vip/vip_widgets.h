#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_system.h"
#include "interfaces/vip_rank_service.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/progress.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The player's rank; a press shows what it brings.
class VipRankWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh() { ItemIconImage->SetItem(IconHelper::GetVipRankIcon(vipRankService->GetVipRankInfo().VipRank)); }

  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::OptionalChild<engine::Button> Button;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(VipRankWidget, (foundation::UiChildPresenter), (), (), (ItemIconImage, Button))
};

// A rank and the way to the next one.
class VipRankProgressBar : public foundation::UiChildPresenter {
 public:
  // Points fly to this node.
  engine::Node& GetIconNode() const { return ItemIconImage->GetNode(); }

 protected:
  void ShowRank(int rank);
  void ShowPoints(int points, int needed);

  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> NextRankValueText;
  engine::Child<shell::ProgressBarWidget> Progressbar;
  engine::Child<engine::Node> ContainerProgress, ContainerMaxRank;
  base::Inject<interfaces::IVipRankService> vipRankService;
  BOOST_DESCRIBE_CLASS(VipRankProgressBar, (foundation::UiChildPresenter), (),
                       (ItemIconImage, NextRankValueText, Progressbar, ContainerProgress, ContainerMaxRank), ())
};

// The player's own rank, always up to date.
class VipRankProgressWidget final : public VipRankProgressBar {
  void OnBeforeOpen() override;
  void Refresh();

  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(VipRankProgressWidget, (VipRankProgressBar), (), (), ())
};

// Fills up from one state to a later one, a second for each rank.
class VipRankProgressWidgetPassive final : public VipRankProgressBar {
 public:
  // Returns how many seconds the filling will take. It starts with Play().
  float Init(const shared::VipRankInfo& vipRankInfoBefore, const shared::VipRankInfo& vipRankInfoAfter);
  float Play();

 private:
  static constexpr float SecondsForRank = 1;

  engine::Tween fill;
  float totalDuration = 0;
  BOOST_DESCRIBE_CLASS(VipRankProgressWidgetPassive, (VipRankProgressBar), (), (), ())
};

// Shows its node only to players who see the ranks, or with `show-if-enabled="true"` only to the others.
class FeatureFlagVisibilityVip final : public foundation::UiChildPresenter {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnBeforeOpen() override;
  void Refresh() { GetNode().SetActive(vipRankService->IsVipSystemEnabled() != showIfEnabled); }

  bool showIfEnabled = false;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta_ui
