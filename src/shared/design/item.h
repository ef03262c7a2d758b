#pragma once

#include <boost/describe.hpp>
#include <string>

namespace shared {

// An amount of something countable: a currency, points, tickets, packs.
struct Item {
  std::string Id;
  int Amount = 0;

  bool operator==(const Item&) const = default;
};
BOOST_DESCRIBE_STRUCT(Item, (), (Id, Amount))

}  // namespace shared
