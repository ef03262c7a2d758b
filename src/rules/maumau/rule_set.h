#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "rules/maumau/values.h"

namespace maumau {

// Everything in which the rule sets differ.
struct MauMauRules {
  const char* Name;
  // The deck goes from this rank to the ace, and has this style until the player chooses another.
  SimMauMauRankValue LowestRank;
  const char* DeckStyle;
  // The ranks that have an effect.
  SimMauMauRankValue Draw2Cards, SkipNextPlayer, ReverseDirection, NominateSuit;
  // Whether a wish card can be played on another one.
  bool WishFitsOnWish;
  // What each rank from two to ace costs a player who still holds it.
  std::array<int, 13> CardValues;
  // Two players may get more than the usual hand.
  int HandOfTwoPlayers;
};

// The names of the rule sets, which are sent with the match, and their numbers.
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
