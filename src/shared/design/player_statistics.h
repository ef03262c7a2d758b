#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace shared {

// The counters of a public profile that all games have.
struct BasePlayerStatistics {
  static constexpr const char* RoundsPlayed = "RoundsPlayed";
  static constexpr const char* RoundsWon = "RoundsWon";
  static constexpr const char* GamesStarted = "GamesStarted";
  static constexpr const char* GamesAbandoned = "GamesAbandoned";
  static constexpr const char* GamesFinished = "GamesFinished";
  static constexpr const char* GamesWon = "GamesWon";
  static constexpr const char* CurrentWinStreak = "CurrentWinStreak";
  static constexpr const char* HighestWinStreak = "HighestWinStreak";
  static constexpr const char* ChipsWon = "ChipsWon";
  static constexpr const char* ListTournamentsStarted = "ListTournamentsStarted";
  static constexpr const char* ListTournamentsStartedUnique = "ListTournamentsStartedUnique";
  static constexpr const char* ListTournamentsWon = "ListTournamentsWon";

  // The same counters for one type of game.
  static std::string GetRoundsPlayedStatisticsKey(const std::string& type) { return "RoundsPlayed_" + type; }
  static std::string GetRoundsWonStatisticsKey(const std::string& type) { return "RoundsWon_" + type; }
  static std::string GetGamesStartedStatisticsKey(const std::string& type) { return "GamesStarted_" + type; }
  static std::string GetGamesAbandonedStatisticsKey(const std::string& type) { return "GamesAbandoned_" + type; }
  static std::string GetGamesFinishedStatisticsKey(const std::string& type) { return "GamesFinished_" + type; }
  static std::string GetGamesWonStatisticsKey(const std::string& type) { return "GamesWon_" + type; }

  // 0 for a counter that the player doesn't have yet.
  static int GetStatistic(const std::map<std::string, int>& statistics, const std::string& name) {
    const auto found = statistics.find(name);
    return found == statistics.end() ? 0 : found->second;
  }

  // The rule set with more rounds than any other; the default one when there is none.
  static std::string GetFavoriteRuleSet(const std::map<std::string, int>& statistics,
                                        const std::vector<std::string>& ruleSets, const std::string& defaultRuleSet) {
    const auto roundsOf = [&](const std::string& ruleSet) {
      return GetStatistic(statistics, GetRoundsPlayedStatisticsKey(ruleSet));
    };
    for (const std::string& ruleSet : ruleSets) {
      const bool leads = std::all_of(ruleSets.begin(), ruleSets.end(), [&](const std::string& other) {
        return other == ruleSet || roundsOf(other) < roundsOf(ruleSet);
      });
      if (leads) return ruleSet;
    }
    return defaultRuleSet;
  }
};

// The answers to the question how well a new player knows the game.
struct InitialSkillLevel {
  static constexpr const char* PlayedBefore = "PlayedBefore";
  static constexpr const char* NoExperience = "NoExperience";
  static constexpr const char* Amateur = "Amateur";
  static constexpr const char* Experienced = "Experienced";
  static constexpr const char* Pro = "Pro";
};

}  // namespace shared
