#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "rules/maumau/values.h"

namespace maumau {

// All in which a rule set differs from the others.
struct MauMauRules {
  const char* Name;
  // The deck goes from here to the ace. This is how it looks until the player prefers other cards.
  SimMauMauRankValue LowestRank;
  const char* DeckStyle;
  // What cards do.
  SimMauMauRankValue Draw2Cards, SkipNextPlayer, ReverseDirection, NominateSuit;
  // Whether a wish is answered by another one.
  bool WishFitsOnWish;
  // What they cost who still holds them, from two to ace.
  std::array<int, 13> CardValues;
  // Two players may get more than the usual hand.
  int HandOfTwoPlayers;
};

// The names of the rules that a match can be played by. They travel with the match; statistics count them by number.
struct MauMauRuleSet {
  static constexpr const char* German32 = "maumau-german32";
  static constexpr const char* German52 = "maumau-german52";
  static constexpr const char* CrazyEights = "maumau-crazyeights";

  // Null for an unknown name.
  static const MauMauRules* Find(std::string_view name);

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
