#pragma once

#include "backend/config/feature_flags_service.h"
#include "engine/widgets/scroll_view.h"
#include "meta_ui/home/table_item.h"
#include "shell/widgets/carousel.h"

namespace meta_ui {

// Three tables of one class.
class TableSelectionPageView final : public engine::Component {
 public:
  engine::Child<engine::Text> HeaderText;
  engine::Child<engine::Node> ListContainer;
  // The tabs for the number of players cover the middle, so the title moves to the side.
  void ActivatePlayerCountSelection(bool activate);
  // The title stays in place while the page slides, and fades out for the next one. `distance` is in pages.
  void ShowTitle(float distance);

 private:
  std::optional<engine::Vec2> titlePlace;
  engine::Child<engine::Node> PlayerCountSelection;
  BOOST_DESCRIBE_CLASS(TableSelectionPageView, (), (HeaderText, ListContainer), (), (PlayerCountSelection))
};

// The tables of one category, for the rules and the number of players that are chosen now.
class TableSelectionWidget final : public foundation::UiChildPresenter {
 public:
  static constexpr int TablesPerPage = 3;

  void Init(const std::string& categoryId, const std::string& origin);
  void Refresh(bool withFlipAnimation);
  void RefreshLockedState();

 private:
  void OnLoaded() override;
  void OnOpened() override;

  const shared::ITableGroupDefinition& GetTableGroup() const;
  // Without those that only newer apps can show.
  std::vector<shared::TableDefinition> GetSortedTables(const shared::ITableGroupDefinition& tableGroup) const;
  int ChooseInitialPage(const std::vector<shared::TableDefinition>& tables);
  void SetupPages(int count);
  void ShowTitles();
  void AddTable(const shared::ITableGroupDefinition& tableGroup, const shared::TableDefinition& table, int page);
  void Play(const std::string& tableGroupId, const shared::TableDefinition& table);

  std::string tableGroupCategoryId;
  std::string startedFrom;
  // What the tables were built for.
  std::string selectedRuleSet;
  // The page that the player looked at last; -1 until there is one.
  int initialPage = -1;
  std::vector<TableSelectionPageView*> pageViews;
  std::vector<HomeScreenTableItemView*> itemViews;

  engine::Child<engine::PagedScroll> Pages;
  engine::Child<shell::PaginationWidget> PageIndicator;

  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<interfaces::ITablesService> tablesService;
  BOOST_DESCRIBE_CLASS(TableSelectionWidget, (foundation::UiChildPresenter), (), (), (Pages, PageIndicator))
};

}  // namespace meta_ui
