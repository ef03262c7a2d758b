#include "meta_ui/stickers/table_drops.h"

#include <algorithm>

namespace meta_ui {

void CollectionsTableDropWidget::Init(const std::string& newTableGroupId, const std::string& newTableId) {
  tableGroupId = newTableGroupId;
  tableId = newTableId;
  messageBus->UnsubscribeAll(*this);
  messageBus->Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(*this,
                                                                                [this](const auto&) { Refresh(); });
  Refresh();
}

void CollectionsTableDropWidget::Refresh() {
  const auto drops = FindDrops();
  isVisible = !drops.empty() && drops.size() <= Icon.size();
  if (InactiveBackground) InactiveBackground->SetActive(!isVisible);
  for (std::size_t index = 0; index < Icon.size(); ++index) {
    const bool isShown = isVisible && index < drops.size();
    Icon[index].GetNode().SetActive(isShown);
    if (isShown) Icon[index].SetItem(drops[index].StickerPackId);
  }
}

std::vector<shared::StickerPackDropChance> CollectionsTableDropWidget::FindDrops() const {
  const std::vector<shared::StickerTableDropsDefinition>& tables = *configService->Values().StickerTableDrops;
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled) || tables.empty() ||
      !stickerCollectionService->GetCurrentSeasonProgress()) {
    return {};
  }
  auto drops = shared::StickerCollectionExtensions::GetStickerPackDropChances(tables.front(), tableGroupId, tableId)
                   .value_or(std::vector<shared::StickerPackDropChance>{});
  std::stable_sort(drops.begin(), drops.end(),
                   [](const auto& left, const auto& right) { return left.Chance < right.Chance; });
  return drops;
}

}  // namespace meta_ui
