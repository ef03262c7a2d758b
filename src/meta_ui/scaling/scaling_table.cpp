#include "meta_ui/scaling/scaling_table.h"

#include <algorithm>

#include "meta_ui/scaling/bonus.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {
namespace {

void ShowGround(const engine::OptionalChild<engine::Node>& active, const engine::OptionalChild<engine::Node>& inactive,
                bool isActive) {
  if (active) active->SetActive(isActive);
  if (inactive) inactive->SetActive(!isActive);
}

}  // namespace

void EconomyScalingWidgetHeaderSlot::Init(const std::string& iconName, const std::string& nameKey, bool isActive) {
  ShowGround(BgActive, BgInactive, isActive);
  ItemIconImage->SetItem(iconName);
  Text->SetKey(nameKey);
}

void EconomyScalingWidgetListSlot::Init(const std::string& text, bool isActive) {
  ShowGround(BgActive, BgInactive, isActive);
  Text->SetText(text);
}

void EconomyScalingWidget::OnLoaded() {
  PaginationWidget->OnPageChanged.Subscribe(*this, [this](int) { Refresh(); });
}

void EconomyScalingWidget::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::EcoScalingMessages::TiersUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
}

void EconomyScalingWidget::Init(const std::string& newEcoScalingGroupId, int newTiersPerPage,
                                TierText newTierNameProvider, TierText newTierIconProvider) {
  ecoScalingGroupId = newEcoScalingGroupId;
  tiersPerPage = newTiersPerPage;
  tierNameProvider = std::move(newTierNameProvider);
  tierIconProvider = std::move(newTierIconProvider);
  const auto* group = ecoScalingService->GetEcoScalingGroup(ecoScalingGroupId);
  const int tiers = group ? static_cast<int>(group->Tiers.size()) : 0;
  PaginationWidget->SetupPages((tiers + tiersPerPage - 1) / tiersPerPage);
  PaginationWidget->SelectPage(ecoScalingService->GetCurrentTierForEcoScalingGroup(ecoScalingGroupId) / tiersPerPage);
}

void EconomyScalingWidget::Refresh() {
  HeaderContainer->DestroyChildren();
  RowContainer->DestroyChildren();
  const auto* group = ecoScalingService->GetEcoScalingGroup(ecoScalingGroupId);
  if (!group || group->Tiers.empty()) return;
  const int start = PaginationWidget->GetCurrentPage() * tiersPerPage;
  const Page page{*group, start, std::min(start + tiersPerPage, static_cast<int>(group->Tiers.size())),
                  ecoScalingService->GetCurrentTierForEcoScalingGroup(ecoScalingGroupId)};
  FillHeader(page);
  for (const auto& feature : group->Tiers.front().Features) {
    if (ScalingBonus::IsShown(feature, *featureFlagsService)) FillRow(page, feature.FeatureId);
  }
}

void EconomyScalingWidget::FillHeader(const Page& page) {
  for (int tier = page.start; tier < page.end; ++tier) {
    engine::Node& slot = viewLoader->Build("scaling/HeaderSlot", *HeaderContainer);
    slot.Get<EconomyScalingWidgetHeaderSlot>()->Init(tierIconProvider(tier), tierNameProvider(tier),
                                                     tier == page.current);
  }
}

void EconomyScalingWidget::FillRow(const Page& page, const std::string& featureId) {
  const auto& row = *viewLoader->Build("scaling/Row", *RowContainer).Get<EconomyScalingWidgetListRow>();
  row.FeatureText->SetKey(shell::LocaKeyHelper::GetEcoScaleFeatureNameKey(ecoScalingGroupId, featureId));
  for (int tier = page.start; tier < page.end; ++tier) {
    const auto* feature = ScalingBonus::FindFeature(page.group.Tiers[static_cast<std::size_t>(tier)], featureId);
    const bool isActive = tier == page.current;
    engine::Node& slot = viewLoader->Build(isActive ? "scaling/ActiveSlot" : "scaling/Slot", *row.SlotContainer);
    slot.Get<EconomyScalingWidgetListSlot>()->Init(feature ? ScalingBonus::TextOf(feature->FeatureScaleFactor) : "-",
                                                   isActive);
  }
}

}  // namespace meta_ui
