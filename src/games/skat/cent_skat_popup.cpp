#include "games/skat/cent_skat_popup.h"

#include <cmath>

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/home/table_item.h"
#include "meta_ui/onboarding/lobby_popups.h"
#include "shared/design/item_list.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace skat {

using shared::ItemConstants;
using shared::ItemListExtensions;
using shared::SkatTableDefinition;
using shared::TicketDataConstants;
using shell::LocaKeyHelper;

void CentSkatTableSelectionPopupRewardItem::Init(const std::string& rewardText, const std::string& labelText) {
  RewardText->SetText(rewardText);
  LabelText->SetText(labelText);
}

void CentSkatTableSelectionPopupSliderStep::SetLocked(bool isLocked) {
  ImageLocked->SetActive(isLocked);
  ImageUnlocked->SetActive(!isLocked);
}

void CentSkatTableSelectionPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  InfoButton->Clicked.Subscribe(*this, [this] {
    uiSystem->Open(uiCatalog->TableSelectionInfoPopup, interfaces::UiCanvasList::Popups,
                   meta_ui::TableSelectionInfoPopupUiData{{}, UiData->TableGroupId});
  });
  PlayButton->Clicked.Subscribe(*this, [this] { StartTable(); });
  PlusButton->Clicked.Subscribe(*this, [this] { Slider->SetValue(Slider->GetValue() + 1); });
  MinusTableButton->Clicked.Subscribe(*this, [this] { Slider->SetValue(Slider->GetValue() - 1); });
  Slider->ValueChanged.Subscribe(*this, [this](float value) { SelectTable(value); });
  SoftCurrencyInventoryItemWidget->Init(ItemConstants::SC);
}

bool CentSkatTableSelectionPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

void CentSkatTableSelectionPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(),
                                                                                   [this](const auto&) { Refresh(); });
}

void CentSkatTableSelectionPopupPresenter::OnSetUiData() {
  const std::string& groupId = UiData->TableGroupId;
  tableDefinitions.clear();
  for (const auto& table : tableGroupProvider->GetTableGroupDefinition(groupId).GetTables()) {
    if (meta_ui::CanShowTable(table, *l10n))
      tableDefinitions.push_back(tableGroupProvider->GetSkatTable(groupId, table.TableId));
  }
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName + "_" + groupId, UiData->Referrer);
  if (!currentTable) currentTable = FindHighestTable();
  Slider->SetValue(static_cast<float>(currentTable.value_or(0)));
  Refresh();
}

std::optional<std::size_t> CentSkatTableSelectionPopupPresenter::FindHighestTable() const {
  std::optional<std::size_t> highest;
  for (std::size_t index = 0; index < tableDefinitions.size(); ++index) {
    const int unlockLevel = tableDefinitions[index].UnlockLevel;
    if (unlockLevel <= GetLevel() && (!highest || unlockLevel >= tableDefinitions[*highest].UnlockLevel))
      highest = index;
  }
  return highest;
}

// Snaps the slider to the nearest table.
void CentSkatTableSelectionPopupPresenter::SelectTable(float sliderValue) {
  const float place = std::min(std::round(sliderValue), static_cast<float>(tableDefinitions.size()) - 1);
  if (place != sliderValue) return Slider->SetValue(place);
  currentTable = static_cast<std::size_t>(place);
  Refresh();
}

void CentSkatTableSelectionPopupPresenter::Refresh() {
  const auto shown = static_cast<std::size_t>(Slider->GetValue());
  if (shown < tableDefinitions.size()) FillTableInfo(tableDefinitions[shown]);
  for (std::size_t step = 0; step < SliderStep.size(); ++step)
    SliderStep[step].SetLocked(step >= tableDefinitions.size() || GetLevel() < tableDefinitions[step].UnlockLevel);
}

void CentSkatTableSelectionPopupPresenter::FillTableInfo(const SkatTableDefinition& table) {
  const bool isLocked = GetLevel() < table.UnlockLevel;
  LockedContainer->SetActive(isLocked);
  UnlockedContainer->SetActive(!isLocked);
  l10n->SetText(LockedText.Get(), "CentSkatTableSelectionPopup.LockedText", {std::to_string(table.UnlockLevel)});
  l10n->SetText(TableTierText.Get(), LocaKeyHelper::GetTableGroupTierNameKey(table.TableTier));

  MinBalanceText->GetNode().SetActive(!table.EntryCost.empty());
  if (!table.EntryCost.empty()) {
    l10n->SetText(MinBalanceText.Get(), "CentSkatTableSelectionPopup.MinBalance",
                  {meta_ui::GetPriceText(table.EntryCost, *l10n)});
  }
  ShowRewards(table);
  const std::string look = std::to_string(table.TableTier + 1);
  TitleBgImage->SetSprite("kit/window/ground_" + look);
  RewardsBgImage->SetSprite("kit/window/lamp_" + look);
}

void CentSkatTableSelectionPopupPresenter::ShowRewards(const SkatTableDefinition& table) {
  const auto textOf = [](const std::string& item, const std::string& amount) {
    return "<size=1.3em>" + LocaKeyHelper::GetIconFontText(item) + "</size>" + amount;
  };
  PointPerItemInfo->Init(textOf(table.CentSkat.PointItem, shell::GetFormattedDecimal(table.CentSkat.PointPerItem)),
                         l10n->GetText("CentSkatTableSelectionPopup.PointPerItemInfo"));
  LeaguePointInfo->Init(textOf(ItemConstants::LeaguePoint, "×" + shell::GetFormattedDecimal(table.LeaguePointFactor)),
                        l10n->GetText("CentSkatTableSelectionPopup.LeaguePointInfo"));
  CollectionsTableDropWidget->Init(UiData->TableGroupId, table.TableId);
  CollectionsTableDropWidget->GetNode().SetActive(CollectionsTableDropWidget->IsVisible());
  const shared::Item* vipPoints =
      table.Rewards.empty() ? nullptr : ItemListExtensions::GetItem(table.Rewards.front(), ItemConstants::VipPoint);
  VipRewardInfo->GetNode().SetActive(vipPoints != nullptr);
  if (!vipPoints) return;
  VipRewardInfo->Init(textOf(vipPoints->Id, shell::GetFormattedNumber(vipPoints->Amount)),
                      l10n->GetText("CentSkatTableSelectionPopup.VipPointInfo"));
}

void CentSkatTableSelectionPopupPresenter::StartTable() {
  if (!currentTable) return;
  tablesService->PlayTableWithTicketData(
      {.TableGroupId = UiData->TableGroupId,
       .TableId = tableDefinitions[*currentTable].TableId,
       .Data = {{TicketDataConstants::NumberOfPlayersKey, "3"},
                {TicketDataConstants::StartedFromKey, shared::StartedFromValue::TableSelection}}});
}

}  // namespace skat
