#pragma once

#include <map>
#include <string>
#include <string_view>

namespace maumau {

// The names of the rules that a match can be played by. They travel with the match; statistics count them by number.
struct MauMauRuleSet {
  static constexpr const char* German32 = "maumau-german32";
  static constexpr const char* German52 = "maumau-german52";
  static constexpr const char* CrazyEights = "maumau-crazyeights";

  static const std::map<std::string, int, std::less<>>& RulesetLookup();
  // 0 for an unknown name.
  static int FromString(std::string_view name);
  // Empty for an unknown number.
  static std::string FromInt(int id);
};

struct MauMauAccountingMode {
  static constexpr const char* FixedEntry = "fixed-entry";
  static constexpr const char* ListTournament = "list-tournament";
};

}  // namespace maumau
