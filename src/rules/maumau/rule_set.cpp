#include "rules/maumau/rule_set.h"

namespace maumau {

const std::map<std::string, int, std::less<>>& MauMauRuleSet::RulesetLookup() {
  static const std::map<std::string, int, std::less<>> lookup{{German32, 0}, {German52, 1}, {CrazyEights, 2}};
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
