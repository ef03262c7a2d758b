#pragma once

#include <string_view>

#include "base/collections.h"
#include "shared/design/item.h"

namespace shared {

// Entry i describes level i + 1.
struct LevelDefinition {
  int XpToNextLevel = 0;
  // For reaching this level.
  std::vector<Item> Rewards;
  bool operator==(const LevelDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(LevelDefinition, (), (XpToNextLevel, Rewards))

// Entry r - 1 describes VIP rank r.
struct VipRankDefinition {
  int VipPointsToNextLevel = 0;
  bool operator==(const VipRankDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(VipRankDefinition, (), (VipPointsToNextLevel))

struct FeatureUnlockDefinition {
  std::string FeatureId;
  int UnlockLevel = 0;
  bool operator==(const FeatureUnlockDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(FeatureUnlockDefinition, (), (FeatureId, UnlockLevel))

// The player level that unlocks the feature; 0 when it is always available.
inline int GetUnlockLevel(const std::vector<FeatureUnlockDefinition>& features, std::string_view featureId) {
  const auto* feature = base::FindBy(features, &FeatureUnlockDefinition::FeatureId, featureId);
  return feature ? feature->UnlockLevel : 0;
}

struct FeatureIds {
  static constexpr const char* Tournaments = "Tournaments";
  static constexpr const char* StickerCollection = "StickerCollection";
};

// A place on a ladder of rewards, and the points towards the next one.
struct LevelRankInfo {
  int Rank = 1;
  int Points = 0;
  bool operator==(const LevelRankInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(LevelRankInfo, (), (Rank, Points))

}  // namespace shared
