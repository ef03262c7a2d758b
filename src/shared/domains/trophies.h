#pragma once

#include "shared/design/item.h"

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

struct TrophyCollectionIds {
  static constexpr const char* Tournaments = "tournaments";
};

struct TrophyCollectionConstants {
  static std::string GetTrophyCollectionPath(const std::string& root, const std::string& userId) {
    return root + "/TrophyCollection/" + userId;
  }
};

}  // namespace shared
