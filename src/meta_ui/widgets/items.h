#pragma once

#include <string>
#include <vector>

#include "base/record.h"
#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "foundation/view_loader.h"
#include "interfaces/localization.h"
#include "interfaces/tables.h"
#include "shared/design/item.h"
#include "shell/texts/localization.h"

namespace meta_ui {

// The names of the game's icons.
struct IconHelper {
  static constexpr const char* TableTicketIconName = "item_ticket_tables";

  static std::string GetItemIcon(const std::string& itemId, bool detailed);
  static std::string GetTrophyIcon(const std::string& trophyId) { return "Trophy_" + trophyId; }
  // Divisions count from 0, their icons from 1.
  static std::string GetDivisionIcon(const std::string& leagueId, int division) {
    return "LeagueDivision_" + leagueId + "_" + std::to_string(division + 1);
  }
  static std::string GetClubIcon() { return "Club_Dummy"; }
  static std::string GetLanguageIcon(interfaces::SystemLanguage language) {
    return "language_" + base::NameOf(language);
  }
  static std::string GetVipRankIcon(int rank) { return "VipRank_" + std::to_string(rank); }
  static std::string GetTableFlavorIcon(const std::string& tableId) { return "TableFlavor_" + tableId; }
  static std::string GetStickerAlbumIcon(const std::string& album) { return "AlbumCover_" + album; }
  // Counted from 1.
  static std::string GetShortAlbumIcon(int number) { return "ShortAlbumCover_" + std::to_string(number); }
};

// All that has to be paid, such as 25 gold and 100 chips, or that it is free.
std::string GetPriceText(const std::vector<shared::Item>& price, const shell::L10N& l10n);

// An icon by the id of an item, or by one of the names above. Shows a question mark if there is no such icon.
class ItemIconImage final : public engine::Component {
 public:
  void SetItem(const std::string& itemId, bool useDetailedIcon = false);
  void SetItem(const shared::Item& item, bool useDetailedIcon = false) { SetItem(item.Id, useDetailedIcon); }
  void Clear() { image->SetSprite(""); }
  engine::Image& GetImage() const { return *image; }
  void Configure(engine::Attributes& attributes);

 private:
  engine::Image* image = nullptr;
};

// One item with its amount.
class ItemWidget : public engine::Component {
 public:
  static constexpr float CountTime = 0.6f;

  // A label replaces the amount.
  void SetItem(const shared::Item& item, const std::string& label = {}, bool detailedIcon = false) {
    SetItem(item.Id, item.Amount, label, detailedIcon);
  }
  virtual void SetItem(const std::string& itemId, int amount, const std::string& label, bool detailedIcon);
  // Counts to the new amount; another item changes nothing.
  void UpdateItem(const shared::Item& item);
  void SetLabelText(const std::string& text);
  shared::Item GetItem() const { return {itemId, actualAmount}; }
  // Where an icon that flies to this widget lands.
  engine::Node& GetIconNode() const;

 protected:
  engine::OptionalChild<meta_ui::ItemIconImage> ItemIconImage;
  engine::OptionalChild<engine::Text> LabelText;

  std::string itemId;
  int actualAmount = 0;

 private:
  int visibleAmount = 0;
  engine::Tween count;
  BOOST_DESCRIBE_CLASS(ItemWidget, (), (), (ItemIconImage, LabelText), ())
};

// Shows the icon and the amount in the text of its node.
class ItemTextWidget final : public ItemWidget {
 public:
  using ItemWidget::SetItem;
  void SetItem(const std::string& itemId, int amount, const std::string& label, bool detailedIcon) override;

 private:
  BOOST_DESCRIBE_CLASS(ItemTextWidget, (ItemWidget), (), (), ())
};

// A place that shows whatever item it is given, each kind with its own view.
class ItemBoxWidget final : public engine::Component {
 public:
  // With `packDefinitionAssetId`, chips are shown with the picture of their pack.
  void SetItem(const shared::Item& newItem, const std::string& label = {}, bool detailedIcon = false,
               const std::string& packDefinitionAssetId = {});
  const shared::Item& GetItem() const { return item; }

 private:
  shared::Item item;
  engine::Child<engine::Node> ItemContainer;
  engine::OptionalChild<ItemWidget> ItemBoxItemWidget;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::ITablesService> tablesService;
  BOOST_DESCRIBE_CLASS(ItemBoxWidget, (), (), (), (ItemContainer, ItemBoxItemWidget))
};

// Boxes for a list of items, sorted by kind.
class ItemListWidget final : public engine::Component {
 public:
  void FillList(std::vector<shared::Item> items);
  void ClearList();
  // Adds something other than an item, after the last one.
  void AddItem(engine::Node& node);
  const std::vector<ItemBoxWidget*>& ListItems() const { return listItems; }
  engine::Node& GetContainer() const { return *RewardsContainer; }
  void Configure(engine::Attributes& attributes);

 private:
  std::string boxView = "items/RewardItemBox";
  bool hasDetailedIcons = false;
  std::vector<ItemBoxWidget*> listItems;
  engine::Child<engine::Node> RewardsContainer;
  engine::OptionalChild<engine::Node> NoItemsContainer;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(ItemListWidget, (), (), (), (RewardsContainer, NoItemsContainer))
};

}  // namespace meta_ui
