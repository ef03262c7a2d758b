#include "meta_ui/vip/vip_widgets.h"

#include "engine/views/attributes.h"
#include "interfaces/player_profile.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::VipRankMessages;

void VipRankProgressWidget::OnBeforeOpen() {
  messageBus->Subscribe<VipRankMessages::VipRankUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

void VipRankProgressWidget::Refresh() {
  const shared::VipRankInfo& info = vipRankService->GetVipRankInfo();
  ItemIconImage->SetItem(IconHelper::GetVipRankIcon(info.VipRank));
  const bool isMaxRank = vipRankService->IsMaxRank(info.VipRank);
  ContainerMaxRank->SetActive(isMaxRank);
  ContainerProgress->SetActive(!isMaxRank);
  if (isMaxRank) return;
  const int needed = vipRankService->GetVipRankDefinition(info.VipRank).VipPointsToNextLevel;
  NextRankValueText->SetText(
      shell::LocaKeyHelper::GetItemIconAmountText(shared::ItemConstants::VipPoint, needed - info.VipPoints));
  Progressbar->InitText(info.VipPoints, needed, shell::GetFormattedNumber(info.VipPoints));
}

void FeatureFlagVisibilityVip::Configure(engine::Attributes& attributes) {
  showIfEnabled = attributes.Flag("show-if-enabled", showIfEnabled);
}

void FeatureFlagVisibilityVip::OnBeforeOpen() {
  messageBus->Subscribe<VipRankMessages::VipRankUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

}  // namespace meta_ui
