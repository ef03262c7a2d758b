#include "meta_ui/home/table_item.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"
#include "shared/design/item_list.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::ItemConstants;
using shell::LocaKeyHelper;

namespace {

// The table's id or, if only newer apps know its name, the id of the tier's first table.
std::string FindKnownId(const std::string& tableGroupId, const shared::TableDefinition& table,
                        const shell::L10N& l10n) {
  const bool isKnown = l10n.HasKeyWithContent(LocaKeyHelper::GetTableNameKey(tableGroupId, table.TableId));
  return isKnown ? table.TableId : "table_" + std::to_string(table.TableTier + 1);
}

}  // namespace

void HomeScreenTableItemView::OnFirstFrame() {
  MainButton->Clicked.Subscribe(*this, [this] { Press(); });
}

void HomeScreenTableItemView::OnEnabled() {
  messageBus->Subscribe<interfaces::InventoryMessages::Updated>(*this, [this](const auto&) {
    if (!tableGroupId.empty()) ShowPrice();
  });
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(*this, [this](const auto&) {
    if (tableGroupId.empty()) return;
    ShowPrice();
    ShowRewards();
  });
}

bool CanShowTable(const shared::TableDefinition& table, const shell::L10N& l10n) {
  return l10n.HasKeyWithContent(LocaKeyHelper::GetTableGroupTierNameKey(table.TableTier));
}

std::string GetTableNameKey(const std::string& tableGroupId, const shared::TableDefinition& table,
                            const shell::L10N& l10n) {
  return LocaKeyHelper::GetTableNameKey(tableGroupId, FindKnownId(tableGroupId, table, l10n));
}

void HomeScreenTableItemView::Init(const shared::ITableGroupDefinition& tableGroup, shared::TableDefinition table) {
  tableGroupId = tableGroup.GetTableGroupId();
  ticketId = ItemConstants::GetTableTicketId(tableGroup.GetTableGroupCategoryId(), table.TableId);
  tableDefinition = std::move(table);
  l10n->SetText(TableNameText.Get(), GetTableNameKey(tableGroupId, tableDefinition, *l10n));
  if (TableFlavorIcon)
    TableFlavorIcon->SetItem(IconHelper::GetTableFlavorIcon(FindKnownId(tableGroupId, tableDefinition, *l10n)));
  ShowPrice();
  ShowRewards();
  StickerRow->SetActive(featureFlagsService->IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled));
  CollectionsTableDropWidget->Init(tableGroupId, tableDefinition.TableId);
  RefreshLockedState();
}

// A ticket for the table makes it free.
void HomeScreenTableItemView::ShowPrice() {
  const bool hasTicket = shared::ItemListExtensions::GetAmount(inventoryService->Inventory(), ticketId) > 0;
  EntryLayers->SetActiveLayer(hasTicket ? "TicketsEntry" : "DefaultEntry");
  Ticket->SetActive(hasTicket);
  l10n->SetText(PlayText.Get(), hasTicket ? "HomeScreen.Table.PlayFreeButton" : "HomeScreen.Table.PlayButton");
  const std::string cost = GetPriceText(tableDefinition.EntryCost, *l10n);
  EntryCostText->SetText(cost);
  if (EntryCostOldText) EntryCostOldText->SetText(cost);
  if (EntryCostTableTicketText) l10n->SetText(EntryCostTableTicketText.Get(), "Generic.Free");
}

void HomeScreenTableItemView::ShowRewards() {
  static const std::vector<shared::Item> none;
  const auto& rewards = tableDefinition.Rewards.empty() ? none : tableDefinition.Rewards.front();
  const auto show = [&](ItemTextWidget& widget, const char* itemId) {
    const shared::Item* reward = shared::ItemListExtensions::GetItem(rewards, itemId);
    widget.GetNode().SetActive(reward != nullptr);
    if (reward) widget.SetItem(*reward);
  };
  show(*VipPointsReward, ItemConstants::VipPoint);
  if (LeaguePointsReward) show(*LeaguePointsReward, ItemConstants::LeaguePoint);
  if (!LeaguePointsText) return;
  LeaguePointsText->SetText(fmt::format("{} ×{}", LocaKeyHelper::GetIconFontText(ItemConstants::LeaguePoint),
                                        shell::GetFormattedDecimal(tableDefinition.LeaguePointFactor)));
}

void HomeScreenTableItemView::RefreshLockedState() {
  const auto* profile = playerProfileService->MyPublicProfile();
  const bool wasLocked = isLocked.value_or(false);
  isLocked = !profile || profile->Level < tableDefinition.UnlockLevel;
  LockedContainer->SetActive(*isLocked);
  Details->Alpha = *isLocked ? LockedAlpha : 1;
  l10n->SetText(LockedText.Get(), "Generic.UnlockLevel", {std::to_string(tableDefinition.UnlockLevel)});
  if (wasLocked && !*isLocked) ShowUnlock();
}

void HomeScreenTableItemView::ShowUnlock() {
  if (IsActiveAndEnabled()) UnlockClips->Play("Unlock");
}

void HomeScreenTableItemView::PlayFlipAnimation() {
  GetNode().SetScale({0, 1});
  engine::ScaleTo(GetNode(), 1, FlipTime)
      .SetDelay(FlipStep * static_cast<float>(GetNode().GetSiblingIndex()))
      .SetEase(engine::Ease::OutBack);
}

void HomeScreenTableItemView::Press() {
  if (isLocked.value_or(true)) UnlockClips->Play("Shake");
  OnPressPlay.Raise(tableGroupId, tableDefinition);
}

void GrowWithTile::Configure(engine::Attributes& attributes) {
  room = attributes.Number("room");
  most = attributes.Number("most", most);
}

void GrowWithTile::Fit() {
  const float scale = std::clamp(GetNode().GetParent()->GetSize().y / room, 1.0f, most);
  if (GetNode().GetScale().x != scale) GetNode().SetScale(scale);
}

}  // namespace meta_ui
