#pragma once

#include <map>
#include <string>

#include "rules/skat/state.h"
#include "shared/design/player_statistics.h"

namespace skat {

// The counters of a public profile that only Skat has.
struct SkatPlayerStatistics {
  static constexpr const char* GrandAnnounced = "GrandAnnounced";
  static constexpr const char* NullAnnounced = "NullAnnounced";
  static constexpr const char* ColorAnnounced = "ColorAnnounced";
  static constexpr const char* HandAnnounced = "HandAnnounced";
  static constexpr const char* SoloPlayerGamesPlayed = "SoloPlayerGamesPlayed";
  static constexpr const char* SoloPlayerGamesWon = "SoloPlayerGamesWon";

  // The rule set with more rounds; the given one if both have the same number.
  static std::string GetFavoriteRuleSet(const std::map<std::string, int>& statistics,
                                        const std::string& defaultRuleSet) {
    return shared::BasePlayerStatistics::GetFavoriteRuleSet(
        statistics, {SkatRuleSet::KneipenSkat, SkatRuleSet::TurnierSkat}, defaultRuleSet);
  }
};

}  // namespace skat
