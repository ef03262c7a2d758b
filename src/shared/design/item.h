#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace shared {

// Every countable thing of the game around the matches: currencies, points, tickets, sticker packs, vouchers.
struct Item {
  std::string Id;
  int Amount = 0;
  bool operator==(const Item&) const = default;
};
BOOST_DESCRIBE_STRUCT(Item, (), (Id, Amount))

// The document with all that a player owns.
struct ItemContainer {
  std::vector<Item> Items;
  bool operator==(const ItemContainer&) const = default;
};
BOOST_DESCRIBE_STRUCT(ItemContainer, (), (Items))

struct ItemConstants {
  // Chips.
  static constexpr const char* SC = "item_sc";
  static constexpr const char* HC = "item_hc";
  static constexpr const char* XP = "item_xp";
  static constexpr const char* LeaguePoint = "item_league_point";
  static constexpr const char* VipPoint = "item_vip";
  static constexpr const char* Timer = "item_timer";
  static constexpr const char* WelcomeGiftVoucher = "item_welcome_gift_voucher";
  static constexpr const char* TournamentTrophy = "item_tournament_trophy";
  static constexpr const char* StickerDuplicatePoint = "item_sticker_duplicate_point";
  static constexpr const char* MissionPoint = "item_mission_point";
  static constexpr const char* TableTicketPrefix = "item_tt_";
  static constexpr const char* StickerPackPrefix = "item_sticker_pack_";

  static std::string GetStickerPackId(int packNumber) { return StickerPackPrefix + std::to_string(packNumber); }
  static std::string GetTableTicketId(const std::string& tableCategoryId, const std::string& tableId) {
    return TableTicketPrefix + tableCategoryId + "_" + tableId;
  }
  static bool IsStickerPackId(std::string_view itemId) { return itemId.starts_with(StickerPackPrefix); }
  static bool IsTableTicketId(std::string_view itemId) {
    return itemId.find(TableTicketPrefix) != std::string_view::npos;
  }
};

struct InventoryConstants {
  static std::string GetInventoryDocumentPath(const std::string& root, const std::string& userId) {
    return root + "/Inventory/" + userId;
  }
};

struct InventoryItemDefinition {
  std::string Id;
  std::string Category;
  bool operator==(const InventoryItemDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(InventoryItemDefinition, (), (Id, Category))

}  // namespace shared
