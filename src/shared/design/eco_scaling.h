#pragma once

#include <optional>

#include "shared/design/packs.h"

namespace shared {

struct AffectedItem {
  std::string Id;
  bool operator==(const AffectedItem&) const = default;
};
BOOST_DESCRIBE_STRUCT(AffectedItem, (), (Id))

// A rule for one pack: a factor, or the pack that takes its place.
struct EcoScalingPack {
  std::string PackId;
  std::optional<float> ScaleFactor;
  std::string ReplacementPackId;
  bool operator==(const EcoScalingPack&) const = default;
};
BOOST_DESCRIBE_STRUCT(EcoScalingPack, (), (PackId, ScaleFactor, ReplacementPackId))

struct EcoScalingFeature {
  std::string FeatureId;
  float FeatureScaleFactor = 1;
  std::vector<EcoScalingPack> Packs;
  bool operator==(const EcoScalingFeature&) const = default;
};
BOOST_DESCRIBE_STRUCT(EcoScalingFeature, (), (FeatureId, FeatureScaleFactor, Packs))

struct EcoScalingTier {
  std::vector<EcoScalingFeature> Features;
  bool operator==(const EcoScalingTier&) const = default;
};
BOOST_DESCRIBE_STRUCT(EcoScalingTier, (), (Features))

// Makes packs and rewards grow with a player's standing, such as his league or VIP rank.
struct EcoScalingGroup {
  std::string EcoScalingGroupId;
  // By the player's tier in this group.
  std::vector<EcoScalingTier> Tiers;
  // The items that scaling may change.
  std::vector<AffectedItem> AffectedItems;
  bool operator==(const EcoScalingGroup&) const = default;
};
BOOST_DESCRIBE_STRUCT(EcoScalingGroup, (), (EcoScalingGroupId, Tiers, AffectedItems))

struct EcoScalingIds {
  static constexpr const char* LeagueScalingGroupId = "LeagueScaling";
  static constexpr const char* VipScalingGroupId = "VipScaling";
};

struct EcoScalingFeatureIds {
  static constexpr const char* FreeChips = "FreeChips";
  static constexpr const char* DailySpin = "DailySpin";
  static constexpr const char* ChipsPackages = "ChipsPackages";
  static constexpr const char* GoldenSpin = "GoldenSpin";
  static constexpr const char* CollectionRewards = "CollectionRewards";
};

}  // namespace shared
