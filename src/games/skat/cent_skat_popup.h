#pragma once

#include "backend/appengine/tracker.h"
#include "engine/widgets/slider.h"
#include "games/skat/skat_tables.h"
#include "meta_ui/stickers/table_drops.h"
#include "meta_ui/widgets/inventory_widgets.h"

namespace interfaces {
struct UiCatalog;
}

namespace skat {

struct CentSkatTableSelectionPopupUiData : foundation::IUiData {
  std::string TableGroupId;
  // Where the player came from.
  std::string Referrer;
};

// A reward of the table, and the label that explains it.
class CentSkatTableSelectionPopupRewardItem final : public engine::Component {
 public:
  void Init(const std::string& rewardText, const std::string& labelText);

 private:
  engine::Child<engine::Text> RewardText, LabelText;
  BOOST_DESCRIBE_CLASS(CentSkatTableSelectionPopupRewardItem, (), (), (), (RewardText, LabelText))
};

// Marks the place of a table on the slider.
class CentSkatTableSelectionPopupSliderStep final : public engine::Component {
 public:
  void SetLocked(bool isLocked);

 private:
  engine::Child<engine::Node> ImageLocked, ImageUnlocked;
  BOOST_DESCRIBE_CLASS(CentSkatTableSelectionPopupSliderStep, (), (), (), (ImageLocked, ImageUnlocked))
};

// A slider to choose the table, from the smallest to the largest. It stays where the player left it.
class CentSkatTableSelectionPopupPresenter final
    : public foundation::UiPresenterWith<CentSkatTableSelectionPopupUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  // None if the player's level is too low for every table.
  std::optional<std::size_t> FindHighestTable() const;
  void SelectTable(float sliderValue);
  void Refresh();
  void FillTableInfo(const shared::SkatTableDefinition& table);
  void ShowRewards(const shared::SkatTableDefinition& table);
  void StartTable();
  int GetLevel() const { return playerProfileService->MyPublicProfile()->Level; }

  std::vector<shared::SkatTableDefinition> tableDefinitions;
  std::optional<std::size_t> currentTable;

  engine::Child<engine::Button> CloseButton, InfoButton, PlayButton, PlusButton, MinusTableButton;
  engine::Child<engine::Slider> Slider;
  engine::Children<CentSkatTableSelectionPopupSliderStep> SliderStep;
  engine::Child<engine::Text> LockedText, MinBalanceText, TableTierText;
  engine::Child<CentSkatTableSelectionPopupRewardItem> PointPerItemInfo, LeaguePointInfo, VipRewardInfo;
  engine::Child<meta_ui::CollectionsTableDropWidget> CollectionsTableDropWidget;
  engine::Child<engine::Node> LockedContainer, UnlockedContainer;
  // The felt and the lamp, which depend on the table's tier.
  engine::Child<engine::Image> TitleBgImage, RewardsBgImage;
  engine::Child<meta_ui::CurrencyBoxWidget> SoftCurrencyInventoryItemWidget;

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  base::Inject<interfaces::ITablesService> tablesService;
  base::Inject<SkatTableGroupProvider> tableGroupProvider;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(CentSkatTableSelectionPopupPresenter, (), (), (),
                       (CloseButton, InfoButton, PlayButton, PlusButton, MinusTableButton, Slider, SliderStep,
                        LockedText, MinBalanceText, TableTierText, PointPerItemInfo, LeaguePointInfo, VipRewardInfo,
                        CollectionsTableDropWidget, LockedContainer, UnlockedContainer, TitleBgImage, RewardsBgImage,
                        SoftCurrencyInventoryItemWidget))
};

}  // namespace skat
