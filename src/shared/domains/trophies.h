#pragma once

#include "base/collections.h"
#include "shared/design/competitions.h"

namespace shared {

struct TrophyLevel {
  int Level = 1;
  // Towards the next level.
  int Points = 0;
  bool operator==(const TrophyLevel&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrophyLevel, (), (Level, Points))

struct TrophyProgress {
  std::string TrophyId;
  // The best rank in a tournament, from 0; -1 is none.
  int HighestRank = -1;
  shared::TrophyLevel TrophyLevel;
  bool operator==(const TrophyProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrophyProgress, (), (TrophyId, HighestRank, TrophyLevel))

struct TrophyCollectionProgress {
  std::vector<TrophyProgress> Trophies;
  bool operator==(const TrophyCollectionProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrophyCollectionProgress, (), (Trophies))

struct TrophyCollectionExtensions {
  // Null when there is none.
  static const TrophyProgress* GetTrophyProgress(const TrophyCollectionProgress* collection,
                                                 std::string_view trophyId) {
    return collection ? base::FindBy(collection->Trophies, &TrophyProgress::TrophyId, trophyId) : nullptr;
  }
  static int GetMaxLevel(const TrophyDefinition& definition) { return static_cast<int>(definition.Levels.size()); }
  // Levels count from 1; null for others.
  static const TrophyLevelDefinition* GetLevelDefinition(const TrophyDefinition& definition, int level) {
    if (level < 1 || level > GetMaxLevel(definition)) return nullptr;
    return &definition.Levels[static_cast<std::size_t>(level - 1)];
  }
};

struct TrophyCollectionIds {
  static constexpr const char* Tournaments = "tournaments";
};

struct TrophyCollectionConstants {
  static std::string GetTrophyCollectionPath(const std::string& root, const std::string& userId) {
    return root + "/TrophyCollection/" + userId;
  }
};

}  // namespace shared
