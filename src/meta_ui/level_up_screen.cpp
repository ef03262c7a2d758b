#include "meta_ui/level_up_screen.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/flying_rewards.h"
#include "meta_ui/home/table_item.h"
#include "meta_ui/info_screen.h"
#include "shared/domains/leagues.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;

void LevelUpScreenPresenter::OnLoaded() {
  TapToCloseInfo->SetActive(false);
  CloseButton->Clicked.Subscribe(*this, [this] { Collect(); });
}

void LevelUpScreenPresenter::OnSetUiData() {
  if (!UiData) return;
  BackgroundTransparent->SetActive(UiData->TransparentBackground);
  BackgroundOpaque->SetActive(!UiData->TransparentBackground);
  SetInteractable(true);
  TapToCloseInfo->SetActive(true);
  NewLevelText->SetText(std::to_string(UiData->NewLevel));
  FillRewardList(UiData->NewLevel);
  audioService->PlaySfx(audioCatalog->LevelUp);
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  Celebration->SetTrigger("Start");
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void LevelUpScreenPresenter::FillRewardList(int level) {
  ItemListWidget->FillList(playerProfileService->GetLevelDefinition(level).Rewards);
  AddFeatures(level);
  AddTables(level);
  engine::Node& row = ItemListWidget->GetContainer();
  const auto boxes = std::count_if(row.GetChildren().begin(), row.GetChildren().end(),
                                   [](const auto& box) { return !box->IsDestroyed(); });
  row.SetScale(std::min(1.0f, BoxesInRow / static_cast<float>(std::max<std::ptrdiff_t>(boxes, 1))));
}

void LevelUpScreenPresenter::AddFeatures(int level) {
  using Flags = backend::BaseFeatureFlags;
  const auto league = leaguesService->GetLeague(shared::LeagueIds::Permanent);
  if (league && league->LeagueDefinition.MinLevel == level) AddUnlockItem("LeagueUnlock", "League.UnlockItemText");
  if (featureFlagsService->IsOn(Flags::StickerCollectionEnabled) &&
      stickerCollectionService->GetFeatureUnlockLevel() == level) {
    AddUnlockItem("CollectionsUnlock", "Collections.UnlockItemText");
  }
  if (featureFlagsService->IsOn(Flags::TournamentsEnabled) && tournamentsService->GetFeatureUnlockLevel() == level) {
    AddUnlockItem("TournamentsUnlock", "Tournaments.UnlockItemText");
  }
}

void LevelUpScreenPresenter::AddTables(int level) {
  const auto groups = tableGroupProvider->GetAllTableGroupDefinitions();
  std::vector<std::string> categories;
  for (const auto* group : groups) {
    const std::string& category = group->GetTableGroupCategoryId();
    if (tableGroupProvider->GetTableGroupUnlockLevel(group->GetTableGroupId()) != level) continue;
    if (base::Contains(categories, category)) continue;
    categories.push_back(category);
    AddUnlockItem(category + "Unlock", "TableGroupCategory.Unlock." + category);
  }

  const std::string shown =
      tableGroupProvider->GetTableGroupIdByCategoryId(tableGroupProvider->GetDefaultTableGroupCategoryId());
  for (const auto* group : groups) {
    if (group->GetTableGroupId() != shown) continue;
    for (const shared::TableDefinition& table : group->GetTables()) {
      if (table.UnlockLevel != level || !CanShowTable(table, *l10n)) continue;
      AddUnlockItem("TableUnlock_" + std::to_string(table.TableTier + 1), GetTableNameKey(shown, table, *l10n));
    }
  }
}

void LevelUpScreenPresenter::AddUnlockItem(const std::string& iconName, const std::string& textKey) {
  engine::Node& item = viewLoader->Build("items/UnlockItem", GetNode());
  item.Get<UnlockItemWidget>()->Init(iconName, l10n->GetText(textKey));
  ItemListWidget->AddItem(item);
}

bool LevelUpScreenPresenter::BackButtonPressed() {
  Collect();
  return true;
}

void LevelUpScreenPresenter::Collect() {
  if (!TapToCloseInfo->IsActive()) return;
  TapToCloseInfo->SetActive(false);
  SetInteractable(false);
  Celebration->SetTrigger("Collect");
  ClaimAndClose(UiData->NewLevel).Forget();
}

base::Task<> LevelUpScreenPresenter::ClaimAndClose(int level) {
  try {
    co_await playerProfileService->ClaimLevelUpReward(level);
  } catch (const base::Error& error) {
    base::LogWarning("The reward of level {} is still to be claimed: {}", level, error.what());
  }
  for (const ItemBoxWidget* box : ItemListWidget->ListItems()) {
    messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
        {}, box->GetItem(), &box->GetNode(), interfaces::FlyingRewardsStyle::MultipleFew});
  }
  engine::Sequence flight{WhileOpen()};
  flight.AppendInterval(FlightTime).Append([this] { Close(); });
}

}  // namespace meta_ui
