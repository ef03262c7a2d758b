#include "rules/maumau/rule_set.h"

#include "base/collections.h"

namespace maumau {
namespace {

using enum SimMauMauRankValue;

constexpr std::array GermanCardValues{2, 3, 4, 5, 6, 15, 15, 15, 10, 20, 10, 10, 11};
constexpr std::array CrazyEightsCardValues{2, 3, 4, 5, 6, 7, 50, 9, 10, 10, 10, 10, 1};

// In the order of their numbers.
constexpr std::array AllRules{
    MauMauRules{MauMauRuleSet::German32, Seven, "Modern", Seven, Eight, Nine, Jack, false, GermanCardValues, 5},
    MauMauRules{MauMauRuleSet::German52, Two, "Simplified", Seven, Eight, Nine, Jack, false, GermanCardValues, 7},
    MauMauRules{MauMauRuleSet::CrazyEights, Two, "Simplified_Crazy8", Two, Queen, Ace, Eight, true,
                CrazyEightsCardValues, 7}};

}  // namespace

const MauMauRules* MauMauRuleSet::Find(std::string_view name) {
  return base::FindBy(AllRules, &MauMauRules::Name, name);
}

const std::map<std::string, int, std::less<>>& MauMauRuleSet::RulesetLookup() {
  static const auto lookup = [] {
    std::map<std::string, int, std::less<>> numbers;
    for (const MauMauRules& rules : AllRules) numbers.emplace(rules.Name, static_cast<int>(numbers.size()));
    return numbers;
  }();
  return lookup;
}

int MauMauRuleSet::FromString(std::string_view name) {
  const auto found = RulesetLookup().find(name);
  return found == RulesetLookup().end() ? 0 : found->second;
}

std::string MauMauRuleSet::FromInt(int id) {
  for (const auto& [name, number] : RulesetLookup())
    if (number == id) return name;
  return {};
}

}  // namespace maumau
