#pragma once

#include <boost/describe/enum.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <optional>
#include <string_view>

#include "base/time.h"
#include "shared/design/item.h"

// The design of the sticker collection: seasons, albums, packs and what is drawn from them.
namespace shared {

enum class StickerRarity { Common, Uncommon, Rare, Epic, Legendary };
BOOST_DESCRIBE_ENUM(StickerRarity, Common, Uncommon, Rare, Epic, Legendary)

struct StickerRarityExtension {
  // Empty for a number that isn't a rarity.
  static constexpr std::string_view ToCachedString(StickerRarity rarity) {
    return boost::describe::enum_to_string(rarity, "");
  }
};

struct StickerSeasonDefinition {
  int SeasonId = 0;
  int TimeSlotId = 0;
  base::TimePoint StartDate = base::NoTime;
  base::TimePoint EndDate = base::NoTime;
  int ItemValueInterpolationStartHour = 0;
  int ItemValueInterpolationEndHour = 0;
  bool operator==(const StickerSeasonDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerSeasonDefinition, (),
                      (SeasonId, TimeSlotId, StartDate, EndDate, ItemValueInterpolationStartHour,
                       ItemValueInterpolationEndHour))

struct StickerPackDropChance {
  std::string StickerPackId;
  float Chance = 0;
  bool operator==(const StickerPackDropChance&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerPackDropChance, (), (StickerPackId, Chance))

struct StickerTableDrops {
  std::string TableGroupId;
  std::string TableId;
  std::vector<StickerPackDropChance> DropList;
  bool operator==(const StickerTableDrops&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerTableDrops, (), (TableGroupId, TableId, DropList))

struct StickerTableDropsDefinition {
  int StickerTableDropsId = 0;
  std::vector<shared::StickerTableDrops> StickerTableDrops;
  bool operator==(const StickerTableDropsDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerTableDropsDefinition, (), (StickerTableDropsId, StickerTableDrops))

struct StickerPackGroup {
  float Chance = 0;
  std::optional<StickerRarity> Rarity;
  std::optional<int> MinValue;
  std::optional<int> MaxValue;
  bool operator==(const StickerPackGroup&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerPackGroup, (), (Chance, Rarity, MinValue, MaxValue))

struct StickerPackSlot {
  std::vector<StickerPackGroup> Groups;
  bool operator==(const StickerPackSlot&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerPackSlot, (), (Groups))

struct StickerPackDefinition {
  std::string StickerPackId;
  StickerRarity Rarity = StickerRarity::Common;
  std::vector<StickerPackSlot> Slots;
  bool operator==(const StickerPackDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerPackDefinition, (), (StickerPackId, Rarity, Slots))

struct StickerAlbumTimeSlot {
  int TimeSlotId = 0;
  bool operator==(const StickerAlbumTimeSlot&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerAlbumTimeSlot, (), (TimeSlotId))

struct StickerChapter {
  int ChapterId = 0;
  std::vector<Item> CompletionReward;
  bool operator==(const StickerChapter&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerChapter, (), (ChapterId, CompletionReward))

struct StickerSubAlbumDefinition {
  int SubAlbumId = 0;
  std::vector<Item> CompletionReward;
  std::vector<StickerChapter> Chapters;
  bool operator==(const StickerSubAlbumDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerSubAlbumDefinition, (), (SubAlbumId, CompletionReward, Chapters))

struct StickerChapterDefinition {
  int ChapterId = 0;
  std::string ChapterName;
  bool operator==(const StickerChapterDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerChapterDefinition, (), (ChapterId, ChapterName))

struct StickerAlbumDefinition {
  int AlbumId = 0;
  std::vector<StickerAlbumTimeSlot> TimeSlots;
  int TimeSlotPriority = 0;
  std::string AlbumName;
  std::vector<Item> InitialPackInventoryItems;
  std::vector<StickerSubAlbumDefinition> Albums;
  std::vector<StickerChapterDefinition> Chapters;
  bool operator==(const StickerAlbumDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerAlbumDefinition, (),
                      (AlbumId, TimeSlots, TimeSlotPriority, AlbumName, InitialPackInventoryItems, Albums, Chapters))

struct StickerDefinition {
  int StickerId = 0;
  std::string StickerName;
  StickerRarity Rarity = StickerRarity::Common;
  int Value = 0;
  int ValueEndPoint = 0;
  int ChapterId = 0;
  bool operator==(const StickerDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerDefinition, (), (StickerId, StickerName, Rarity, Value, ValueEndPoint, ChapterId))

struct StickerListDefinition {
  int AlbumId = 0;
  std::vector<StickerDefinition> Sticker;
  bool operator==(const StickerListDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerListDefinition, (), (AlbumId, Sticker))

struct StickerDuplicateReward {
  int PointsRewardGoal = 0;
  std::vector<Item> RewardItems;
  bool operator==(const StickerDuplicateReward&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerDuplicateReward, (), (PointsRewardGoal, RewardItems))

struct RarityToDuplicatePoints {
  StickerRarity Rarity = StickerRarity::Common;
  int DuplicatePoints = 0;
  bool operator==(const RarityToDuplicatePoints&) const = default;
};
BOOST_DESCRIBE_STRUCT(RarityToDuplicatePoints, (), (Rarity, DuplicatePoints))

struct StickerDuplicatesDefinition {
  int StickerDuplicatesId = 0;
  std::vector<StickerDuplicateReward> Rewards;
  std::vector<RarityToDuplicatePoints> ItemRarityToDuplicatePoints;
  std::vector<RarityToDuplicatePoints> StickerPackToDuplicatePoints;
  bool operator==(const StickerDuplicatesDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerDuplicatesDefinition, (),
                      (StickerDuplicatesId, Rewards, ItemRarityToDuplicatePoints, StickerPackToDuplicatePoints))

}  // namespace shared
