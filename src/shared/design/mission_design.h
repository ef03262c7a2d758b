#pragma once

#include <boost/describe/enum.hpp>
#include <map>
#include <optional>

#include "base/json.h"
#include "shared/design/item.h"

// The design of the missions, which only the service reads.
namespace shared {

enum class PayUserClass { None, Minnow, Dolphin, Whale, SuperWhale };
BOOST_DESCRIBE_ENUM(PayUserClass, None, Minnow, Dolphin, Whale, SuperWhale)

struct BarId {
  int Id = 0;
  bool operator==(const BarId&) const = default;
};
BOOST_DESCRIBE_STRUCT(BarId, (), (Id))

struct MissionsSeasonsDefinition {
  int Id = 0;
  PayUserClass MinPayUserClass = PayUserClass::None;
  PayUserClass MaxPayUserClass = PayUserClass::None;
  std::vector<BarId> BarIds;
  int RepeatFromIndex = 0;
  int RuntimeInSeconds = 0;
  bool operator==(const MissionsSeasonsDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsSeasonsDefinition, (),
                      (Id, MinPayUserClass, MaxPayUserClass, BarIds, RepeatFromIndex, RuntimeInSeconds))

struct MissionsReward {
  int PointsRewardGoal = 0;
  std::vector<Item> RewardItems;
  bool operator==(const MissionsReward&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsReward, (), (PointsRewardGoal, RewardItems))

struct MissionsRewardBarsDefinition {
  int Id = 0;
  std::vector<MissionsReward> Rewards;
  bool operator==(const MissionsRewardBarsDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsRewardBarsDefinition, (), (Id, Rewards))

struct MissionsTask {
  bool ActiveInSlot = false;
  std::string MissionType;
  std::map<std::string, base::FreeValue> MissionParameters;
  int Objective = 0;
  std::vector<Item> Reward;
  bool operator==(const MissionsTask&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsTask, (), (ActiveInSlot, MissionType, MissionParameters, Objective, Reward))

struct MissionsTasksDailyDefinition {
  int DayNr = 0;
  std::vector<MissionsTask> Tasks;
  bool operator==(const MissionsTasksDailyDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsTasksDailyDefinition, (), (DayNr, Tasks))

struct MissionsTaskDefinition {
  bool IsOnboarding = false;
  std::optional<int> MinLevel;
  std::optional<int> MaxLevel;
  PayUserClass MinPayUserClass = PayUserClass::None;
  PayUserClass MaxPayUserClass = PayUserClass::None;
  std::vector<MissionsTasksDailyDefinition> Days;
  bool operator==(const MissionsTaskDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsTaskDefinition, (),
                      (IsOnboarding, MinLevel, MaxLevel, MinPayUserClass, MaxPayUserClass, Days))

}  // namespace shared
