#include "shared/design/item_list.h"

#include <algorithm>

#include "base/collections.h"
#include "base/error.h"
#include "shared/design/amounts.h"

namespace shared {
namespace {

auto Find(auto& held, std::string_view id) {
  return std::find_if(held.begin(), held.end(), [&](const Item& item) { return item.Id == id; });
}

}  // namespace

const Item* ItemListExtensions::GetItem(const Items& held, std::string_view id) {
  return base::FindBy(held, &Item::Id, id);
}

int ItemListExtensions::GetAmount(const Items& held, std::string_view id) {
  const Item* item = GetItem(held, id);
  return item ? item->Amount : 0;
}

const Item* ItemListExtensions::FindMissing(const Items& held, const Items& costs) {
  return base::TryGetFirst(costs, [&](const Item& cost) { return GetAmount(held, cost.Id) < cost.Amount; });
}

bool ItemListExtensions::CanAfford(const Items& held, const Items& costs) {
  return !FindMissing(held, costs);
}

void ItemListExtensions::GrantItem(Items& held, const Item& item) {
  const auto found = Find(held, item.Id);
  if (found == held.end()) {
    held.push_back(item);
  } else {
    found->Amount = AddAmounts(found->Amount, item.Amount);
  }
}

void ItemListExtensions::GrantItems(Items& held, const Items& items) {
  for (const Item& item : items) GrantItem(held, item);
}

void ItemListExtensions::DeductItem(Items& held, const Item& item) {
  const auto found = Find(held, item.Id);
  if (found == held.end()) return;
  found->Amount = SubtractAmounts(found->Amount, item.Amount);
  if (found->Amount < 1) held.erase(found);
}

void ItemListExtensions::DeductItems(Items& held, const Items& items) {
  for (const Item& item : items) DeductItem(held, item);
}

std::map<std::string, int> ItemListExtensions::ToBalanceDictionary(const Items& held) {
  std::map<std::string, int> balance;
  for (const Item& item : held) balance[item.Id] = AddAmounts(balance[item.Id], item.Amount);
  return balance;
}

Item ItemHelper::GetMostValuableItem(const std::vector<Item>& items) {
  if (items.empty()) throw base::Error("There is no most valuable item of none");
  return *std::max_element(items.begin(), items.end(),
                           [](const Item& left, const Item& right) { return left.Amount < right.Amount; });
}

}  // namespace shared
