#include "meta_ui/widgets/items.h"

#include <algorithm>
#include <limits>

#include "engine/stage.h"
#include "engine/views/attributes.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

using shared::ItemConstants;

int RankOf(const std::string& itemId) {
  static constexpr std::array<std::pair<const char*, int>, 5> known{{{ItemConstants::XP, 0},
                                                                     {ItemConstants::VipPoint, 1},
                                                                     {ItemConstants::LeaguePoint, 2},
                                                                     {ItemConstants::SC, 3},
                                                                     {ItemConstants::HC, 3}}};
  for (const auto& [id, rank] : known) {
    if (itemId == id) return rank;
  }
  if (ItemConstants::IsTableTicketId(itemId)) return 4;
  return ItemConstants::IsStickerPackId(itemId) ? 5 : std::numeric_limits<int>::max();
}

}  // namespace

std::string IconHelper::GetItemIcon(const std::string& itemId, bool detailed) {
  if (ItemConstants::IsTableTicketId(itemId)) return TableTicketIconName;
  return detailed ? "big_" + itemId : itemId;
}

std::string GetPriceText(const std::vector<shared::Item>& price, const shell::L10N& l10n) {
  if (price.empty()) return l10n.GetText("Generic.Free");
  std::string text;
  for (const shared::Item& item : price)
    text += (text.empty() ? "" : "  ") + shell::LocaKeyHelper::GetItemIconAmountText(item);
  // Two amounts have to fit where there is usually one.
  return price.size() == 1 ? text : "<size=0.8em>" + text + "</size>";
}

void ItemIconImage::Configure(engine::Attributes& attributes) {
  image = GetNode().Get<engine::Image>();
  if (!image) image = &GetNode().Add<engine::Image>();
  image->SetKeepAspect(true);
  if (attributes.Has("item")) {
    SetItem(attributes.Text("item"));
  } else {
    Clear();
  }
}

void ItemIconImage::SetItem(const std::string& itemId, bool useDetailedIcon) {
  const std::string icon = "icons/" + IconHelper::GetItemIcon(itemId, useDetailedIcon);
  // The service may know items that are newer than this app.
  image->SetSprite(GetStage().GetSprites().Find(icon) ? icon : "icons/unknown");
}

void ItemWidget::SetItem(const std::string& newItemId, int amount, const std::string& label, bool detailedIcon) {
  count.Kill();
  itemId = newItemId;
  actualAmount = visibleAmount = amount;
  SetLabelText(label.empty() ? shell::GetFormattedNumber(amount) : label);
  if (ItemIconImage) ItemIconImage->SetItem(itemId, detailedIcon);
}

void ItemWidget::UpdateItem(const shared::Item& item) {
  if (item.Id != itemId) return;
  actualAmount = item.Amount;
  count.Kill();
  count = engine::TweenValue(
      *this, [this] { return visibleAmount; },
      [this](int amount) {
        visibleAmount = amount;
        SetLabelText(shell::GetFormattedNumber(amount));
      },
      item.Amount, CountTime);
}

void ItemWidget::SetLabelText(const std::string& text) {
  if (LabelText) LabelText->SetText(text);
}

engine::Node& ItemWidget::GetIconNode() const {
  return ItemIconImage ? ItemIconImage->GetNode() : GetNode();
}

void ItemTextWidget::SetItem(const std::string& newItemId, int amount, const std::string&, bool) {
  itemId = newItemId;
  actualAmount = amount;
  engine::Text* text = LabelText ? LabelText.Get() : GetNode().Get<engine::Text>();
  if (text) text->SetText(shell::LocaKeyHelper::GetItemIconAmountText(itemId, amount));
}

void ItemBoxWidget::SetItem(const shared::Item& newItem, const std::string& label, bool detailedIcon,
                            const std::string& packDefinitionAssetId) {
  ItemContainer->DestroyChildren();
  item = newItem;
  const bool isTicket = ItemConstants::IsTableTicketId(item.Id);
  auto& view = viewLoader->Build(isTicket ? "items/TableTicketItem" : "items/DefaultItem", *ItemContainer);
  const bool showsPack = !packDefinitionAssetId.empty() && item.Id == ItemConstants::SC;
  auto* widget = view.Get<ItemWidget>();
  widget->SetItem(showsPack ? packDefinitionAssetId : item.Id, item.Amount, label, detailedIcon);
  if (isTicket) widget->SetLabelText(tablesService->GetTableTicketValue(item));
  if (ItemBoxItemWidget) ItemBoxItemWidget->SetItem(item, label, detailedIcon);
}

void ItemListWidget::Configure(engine::Attributes& attributes) {
  boxView = attributes.Text("item-box", boxView);
  hasDetailedIcons = attributes.Flag("detailed-icons", hasDetailedIcons);
}

void ItemListWidget::FillList(std::vector<shared::Item> items) {
  ClearList();
  if (NoItemsContainer) NoItemsContainer->SetActive(items.empty());
  std::stable_sort(items.begin(), items.end(),
                   [](const auto& left, const auto& right) { return RankOf(left.Id) < RankOf(right.Id); });
  for (const shared::Item& item : items) {
    auto* box = viewLoader->Build(boxView, *RewardsContainer).Get<ItemBoxWidget>();
    box->SetItem(item, {}, hasDetailedIcons);
    listItems.push_back(box);
  }
}

void ItemListWidget::ClearList() {
  listItems.clear();
  RewardsContainer->DestroyChildren();
}

void ItemListWidget::AddItem(engine::Node& node) {
  node.SetScale(1);
  node.SetParent(*RewardsContainer);
}

}  // namespace meta_ui
