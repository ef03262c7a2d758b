#include "meta_ui/home/player_count.h"

#include "shared/design/tables.h"

namespace meta_ui {

using shared::TableGroupCategoryIds;

void SelectPlayerCountWidget::OnLoaded() {
  PlayerCountTabBar->ActiveTabChanged.Subscribe(*this, [this](int playerCount) {
    ruleSetService->SetPlayerCount(TableGroupCategoryIds::FixedEntry, playerCount);
  });
}

void SelectPlayerCountWidget::OnOpened() {
  // The lobby is loaded before the login, which may turn the flag.
  PlayerCountTabBar->GetNode().SetActive(
      featureFlagsService->IsOn(backend::BaseFeatureFlags::PlayerCountTableSelectionEnabled));
  PlayerCountTabBar->RefreshButtonList();
  PlayerCountTabBar->Select(ruleSetService->GetCurrentPlayerCount(TableGroupCategoryIds::FixedEntry), true);
}

}  // namespace meta_ui
