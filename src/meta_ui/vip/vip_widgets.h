#pragma once

#include "interfaces/vip_rank_service.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// The player's rank and the way to the next one.
class VipRankProgressWidget final : public foundation::UiChildPresenter {
  void OnBeforeOpen() override;
  void Refresh();

  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  engine::Child<engine::Text> NextRankValueText;
  engine::Child<shell::ProgressBarWidget> Progressbar;
  engine::Child<engine::Node> ContainerProgress, ContainerMaxRank;
  base::Inject<interfaces::IVipRankService> vipRankService;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(VipRankProgressWidget, (foundation::UiChildPresenter), (), (),
                       (ItemIconImage, NextRankValueText, Progressbar, ContainerProgress, ContainerMaxRank))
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
