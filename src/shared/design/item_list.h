#pragma once

#include <map>
#include <vector>

#include "shared/design/item.h"

namespace shared {

// For lists of items, such as what a player holds. Only the first entry of an id counts; nothing is sorted or merged.
struct ItemListExtensions {
  using Items = std::vector<Item>;

  // Null when there is none.
  static const Item* GetItem(const Items& held, std::string_view id);
  static int GetAmount(const Items& held, std::string_view id);
  // The first of the costs that is more than what is held; null when all can be paid.
  static const Item* FindMissing(const Items& held, const Items& costs);
  static bool CanAfford(const Items& held, const Items& costs);

  static void GrantItem(Items& held, const Item& item);
  static void GrantItems(Items& held, const Items& items);
  // An entry that falls below 1 leaves the list.
  static void DeductItem(Items& held, const Item& item);
  static void DeductItems(Items& held, const Items& items);

  // The sums of all entries by id.
  static std::map<std::string, int> ToBalanceDictionary(const Items& held);
};

struct ItemHelper {
  // The item with the largest amount, the first of several. Throws for an empty list.
  static Item GetMostValuableItem(const std::vector<Item>& items);
};

}  // namespace shared
