#include "meta_ui/scaling/benefits.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/scaling/bonus.h"
#include "shared/domains/leagues.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::EcoScalingMessages;
using interfaces::InfoPage;
using interfaces::UiCanvasList;
using shared::EcoScalingIds;
using shared::LeagueIds;

void EcoScaleBenefitListWidget::FillBenefits(const std::string& ecoScalingGroupId, int oldTierIndex, int newTierIndex) {
  BenefitContainer->DestroyChildren();
  const auto* group = ecoScalingService->GetEcoScalingGroup(ecoScalingGroupId);
  if (!group || newTierIndex < 0 || newTierIndex >= static_cast<int>(group->Tiers.size())) return;
  const int last = static_cast<int>(group->Tiers.size()) - 1;
  const auto& oldTier = group->Tiers[static_cast<std::size_t>(std::clamp(oldTierIndex, 0, last))];
  for (const auto& feature : group->Tiers[static_cast<std::size_t>(newTierIndex)].Features) {
    if (!ScalingBonus::IsShown(feature, *featureFlagsService)) continue;
    if (ScalingBonus::PercentOf(feature.FeatureScaleFactor) == 0) continue;
    const auto* before = ScalingBonus::FindFeature(oldTier, feature.FeatureId);
    const auto& item = *viewLoader->Build("scaling/Benefit", *BenefitContainer).Get<EcoScaleBenefitListItem>();
    item.FeatureNameText->SetKey(shell::LocaKeyHelper::GetEcoScaleFeatureNameKey(ecoScalingGroupId, feature.FeatureId));
    item.OldBonusText->SetText(ScalingBonus::TextOf(before ? before->FeatureScaleFactor : 1));
    item.NewBonusText->SetText(ScalingBonus::TextOf(feature.FeatureScaleFactor));
  }
}

void EcoScaleGroupIconWidget::Init(const std::string& ecoScalingGroupId) {
  const int tier = ecoScalingService->GetCurrentTierForEcoScalingGroup(ecoScalingGroupId);
  if (ecoScalingGroupId == EcoScalingIds::VipScalingGroupId) {
    ItemIconImage->SetItem(IconHelper::GetVipRankIcon(tier + 1));
  } else if (ecoScalingGroupId == EcoScalingIds::LeagueScalingGroupId) {
    ItemIconImage->SetItem(IconHelper::GetDivisionIcon(LeagueIds::Permanent, tier));
  }
}

void EcoScaleBenefitWidget::OnLoaded() {
  Button->Clicked.Subscribe(*this, [this] { OpenInfo(); });
}

void EcoScaleBenefitWidget::OpenInfo() const {
  if (ecoScalingGroupId == EcoScalingIds::VipScalingGroupId) {
    uiSystem->Open(uiCatalog->VipInfoScreen, UiCanvasList::Popups,
                   interfaces::VipInfoScreenUiData{{}, InfoPage::Rewards});
  } else if (ecoScalingGroupId == EcoScalingIds::LeagueScalingGroupId) {
    uiSystem->Open(uiCatalog->LeagueInfoPopup, UiCanvasList::Popups,
                   interfaces::LeagueInfoPopupUiData{{}, InfoPage::Rewards, LeagueIds::Permanent});
  }
}

void EcoScaleBenefitWidget::InitWithPackageId(const std::string& packageId, bool isBonusIncluded, bool autoUpdate) {
  const auto rule = ecoScalingService->GetEcoScalingPack(packageId);
  GetNode().SetActive(rule.has_value());
  if (rule) {
    InitWithEcoScalingId(rule->EcoScalingGroupId, rule->EcoScalingFeature.FeatureId, isBonusIncluded, autoUpdate);
  } else {
    base::LogWarning("no scaling info found for: {}", packageId);
  }
}

void EcoScaleBenefitWidget::InitWithEcoScalingId(const std::string& newEcoScalingGroupId,
                                                 const std::string& newFeatureId, bool isBonusIncluded,
                                                 bool autoUpdate) {
  ecoScalingGroupId = newEcoScalingGroupId;
  featureId = newFeatureId;
  bonusIncluded = isBonusIncluded;
  Refresh();
  messageBus->UnsubscribeAll(WhileOpen());
  if (autoUpdate)
    messageBus->Subscribe<EcoScalingMessages::TiersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
}

void EcoScaleBenefitWidget::Refresh() {
  if (ecoScalingGroupId.empty()) return;
  EcoScaleGroupIconWidget->Init(ecoScalingGroupId);
  const float factor = ecoScalingService->GetCurrentScaleFactor(ecoScalingGroupId, featureId);
  if (factor == 1) {
    l10n->SetText(BonusText.Get(), "EcoScaleBenefitWidget.NoBonus." + ecoScalingGroupId);
    return;
  }
  const std::string key =
      bonusIncluded ? "EcoScaleBenefitWidget.BonusIncluded." : "EcoScaleBenefitWidget.BonusExcluded.";
  l10n->SetText(BonusText.Get(), key + ecoScalingGroupId, {shell::GetFormattedNumber(ScalingBonus::PercentOf(factor))});
}

}  // namespace meta_ui
