#include "meta_ui/vip/vip_widgets.h"

#include <algorithm>

#include "engine/views/attributes.h"
#include "interfaces/info_pages.h"
#include "interfaces/player_profile.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::VipRankMessages;

void VipRankWidget::OnLoaded() {
  if (!Button) return;
  Button->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->VipInfoScreen, interfaces::UiCanvasList::Popups,
                   interfaces::VipInfoScreenUiData{{}, interfaces::InfoPage::Rewards});
  });
}

void VipRankWidget::OnBeforeOpen() {
  messageBus->Subscribe<VipRankMessages::VipRankUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

void VipRankProgressBar::ShowRank(int rank) {
  ItemIconImage->SetItem(IconHelper::GetVipRankIcon(rank));
  const bool isMaxRank = vipRankService->IsMaxRank(rank);
  ContainerMaxRank->SetActive(isMaxRank);
  ContainerProgress->SetActive(!isMaxRank);
}

void VipRankProgressBar::ShowPoints(int points, int needed) {
  // If the design has made a rank cheaper, the player may have more points than it needs. He rises with his next ones.
  const int missing = std::max(needed - points, 0);
  NextRankValueText->SetText(shell::LocaKeyHelper::GetItemIconAmountText(shared::ItemConstants::VipPoint, missing));
  Progressbar->InitText(points, needed, shell::GetFormattedNumber(points));
}

// VipRankUpdated is only sent for a new rank; new points come with the profile.
void VipRankProgressWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(WhileOpen(),
                                                                           [this](const auto&) { Refresh(); });
  messageBus->Subscribe<VipRankMessages::VipRankUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(),
                                                                                   [this](const auto&) { Refresh(); });
  Refresh();
}

void VipRankProgressWidget::Refresh() {
  const shared::VipRankInfo& info = vipRankService->GetVipRankInfo();
  ShowRank(info.VipRank);
  if (vipRankService->IsMaxRank(info.VipRank)) return;
  ShowPoints(info.VipPoints, vipRankService->GetVipRankDefinition(info.VipRank).VipPointsToNextLevel);
}

float VipRankProgressWidgetPassive::Init(const shared::VipRankInfo& vipRankInfoBefore,
                                         const shared::VipRankInfo& vipRankInfoAfter) {
  fill.Kill();
  const auto neededFor = [this](int rank) { return vipRankService->GetVipRankDefinition(rank).VipPointsToNextLevel; };
  ShowRank(vipRankInfoBefore.VipRank);
  ShowPoints(vipRankInfoBefore.VipPoints, neededFor(vipRankInfoBefore.VipRank));

  engine::Sequence steps{WhileOpen()};
  steps.Pause();
  fill = steps;
  totalDuration = 0;
  for (int rank = vipRankInfoBefore.VipRank; rank <= vipRankInfoAfter.VipRank; ++rank) {
    const int needed = neededFor(rank);
    const int from = rank == vipRankInfoBefore.VipRank ? vipRankInfoBefore.VipPoints : 0;
    const int to = rank == vipRankInfoAfter.VipRank ? vipRankInfoAfter.VipPoints : needed;
    steps.Append([this, rank] { ShowRank(rank); });
    steps.Append(engine::Tween(WhileOpen(), SecondsForRank, [this, from, to, needed]() -> engine::Tween::Show {
      return [this, from, to, needed](float share) { ShowPoints(engine::Between(from, to, share), needed); };
    }));
    totalDuration += SecondsForRank;
  }
  return totalDuration;
}

float VipRankProgressWidgetPassive::Play() {
  fill.Play();
  return totalDuration;
}

void FeatureFlagVisibilityVip::Configure(engine::Attributes& attributes) {
  showIfEnabled = attributes.Flag("show-if-enabled", showIfEnabled);
}

void FeatureFlagVisibilityVip::OnBeforeOpen() {
  messageBus->Subscribe<VipRankMessages::VipRankUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

}  // namespace meta_ui
