#include "meta_ui/home/table_selection.h"

#include <algorithm>

#include "base/log.h"
#include "engine/views/view_loader.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::PlayerProfileMessages;
using interfaces::RuleSetMessages;

void TableSelectionPageView::ActivatePlayerCountSelection(bool activate) {
  if (activate) titlePlace = PlayerCountSelection->GetAnchoredPosition();
}

void TableSelectionPageView::ShowTitle(float distance) {
  engine::Node& title = HeaderText->GetNode();
  if (!titlePlace) titlePlace = title.GetAnchoredPosition();
  title.SetAnchoredPosition(*titlePlace - engine::Vec2{distance * GetNode().GetSize().x, 0});
  title.Get<engine::CanvasGroup>()->Alpha = std::max(0.0f, 1 - 2 * std::abs(distance));
}

void TableSelectionWidget::OnLoaded() {
  Pages->ValueChanged.Subscribe(*this, [this](engine::Vec2) { ShowTitles(); });
  Pages->PageChanged.Subscribe(*this, [this](int page) {
    initialPage = page;
    PageIndicator->SelectPage(page);
  });
}

void TableSelectionWidget::OnOpened() {
  messageBus->Subscribe<PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(),
                                                                       [this](const auto&) { RefreshLockedState(); });
  messageBus->Subscribe<RuleSetMessages::RuleSetUpdated>(WhileOpen(), [this](const auto& message) {
    if (message.RuleSet != selectedRuleSet) Refresh(true);
  });
  messageBus->Subscribe<RuleSetMessages::PlayerCountUpdated>(WhileOpen(), [this](const auto&) { Refresh(true); });
}

void TableSelectionWidget::Init(const std::string& categoryId, const std::string& origin) {
  tableGroupCategoryId = categoryId;
  startedFrom = origin;
  Refresh(false);
}

const shared::ITableGroupDefinition& TableSelectionWidget::GetTableGroup() const {
  const int playerCount = ruleSetService->GetCurrentPlayerCount(tableGroupCategoryId);
  return tableGroupProvider->GetTableGroupDefinition(
      tableGroupProvider->GetTableGroupIdByCategoryId(tableGroupCategoryId, playerCount));
}

std::vector<shared::TableDefinition> TableSelectionWidget::GetSortedTables(
    const shared::ITableGroupDefinition& tableGroup) const {
  auto tables = tableGroup.GetTables();
  std::erase_if(tables, [&](const shared::TableDefinition& table) {
    if (CanShowTable(table, *l10n)) return false;
    base::LogWarning("This version of the app can't show the table {} of tier {}", table.TableId, table.TableTier);
    return true;
  });
  std::stable_sort(tables.begin(), tables.end(),
                   [](const auto& left, const auto& right) { return left.UnlockLevel < right.UnlockLevel; });
  return tables;
}

void TableSelectionWidget::Refresh(bool withFlipAnimation) {
  const auto& tableGroup = GetTableGroup();
  selectedRuleSet = ruleSetService->GetCurrentRuleSet(tableGroup.GetTableGroupCategoryId(), "");
  const auto tables = GetSortedTables(tableGroup);
  const int page = ChooseInitialPage(tables);
  SetupPages((static_cast<int>(tables.size()) + TablesPerPage - 1) / TablesPerPage);
  itemViews.clear();
  for (std::size_t index = 0; index < tables.size(); ++index) {
    AddTable(tableGroup, tables[index], static_cast<int>(index) / TablesPerPage);
    if (withFlipAnimation) itemViews.back()->PlayFlipAnimation();
  }
  Pages->ShowPage(page, false);
  PageIndicator->SelectPage(Pages->GetCurrentPage());
  ShowTitles();
}

void TableSelectionWidget::ShowTitles() {
  const float shown = Pages->GetNormalizedPosition().x * static_cast<float>(pageViews.size() - 1);
  for (std::size_t page = 0; page < pageViews.size(); ++page) {
    pageViews[page]->ShowTitle(static_cast<float>(page) - shown);
  }
}

// At first the page of the highest open table, later the page that was shown last.
int TableSelectionWidget::ChooseInitialPage(const std::vector<shared::TableDefinition>& tables) {
  const auto* profile = playerProfileService->MyPublicProfile();
  if (initialPage != -1 || !profile) return initialPage;
  const auto firstLocked =
      std::find_if(tables.begin(), tables.end(), [&](const auto& table) { return profile->Level < table.UnlockLevel; });
  const int open = static_cast<int>(firstLocked - tables.begin());
  if (open > 0) initialPage = (open - 1) / TablesPerPage;
  return initialPage;
}

void TableSelectionWidget::SetupPages(int count) {
  PageIndicator->SetupPages(count);
  PageIndicator->GetNode().SetActive(count > 1);
  pageViews.clear();
  Pages->RemoveAllPages();
  for (int page = 0; page < count; ++page) {
    engine::Node& view = viewLoader->Build("home/TablePage", Pages->GetContent());
    Pages->AddPage(view);
    pageViews.push_back(view.Get<TableSelectionPageView>());
  }
}

void TableSelectionWidget::AddTable(const shared::ITableGroupDefinition& tableGroup,
                                    const shared::TableDefinition& table, int page) {
  TableSelectionPageView& pageView = *pageViews[static_cast<std::size_t>(page)];
  pageView.ActivatePlayerCountSelection(
      featureFlagsService->IsOn(backend::BaseFeatureFlags::PlayerCountTableSelectionEnabled));
  l10n->SetText(pageView.HeaderText.Get(), shell::LocaKeyHelper::GetTableGroupTierNameKey(table.TableTier));
  engine::Node& view =
      viewLoader->Build("home/TableItem" + std::to_string(table.TableTier + 1), *pageView.ListContainer);
  itemViews.push_back(view.GetInChildren<HomeScreenTableItemView>(true));
  itemViews.back()->Init(tableGroup, table);
  itemViews.back()->OnPressPlay.Subscribe(
      *this, [this](const std::string& groupId, const auto& pressed) { Play(groupId, pressed); });
}

void TableSelectionWidget::RefreshLockedState() {
  for (HomeScreenTableItemView* item : itemViews) item->RefreshLockedState();
}

void TableSelectionWidget::Play(const std::string& tableGroupId, const shared::TableDefinition& table) {
  tablesService->PlayTable(tableGroupProvider->GetTableGroupDefinition(tableGroupId), table, startedFrom);
}

}  // namespace meta_ui
