#pragma once

#include <map>
#include <optional>

#include "base/json.h"
#include "base/time.h"
#include "shared/design/levels.h"
#include "shared/design/mission_design.h"
#include "shared/wire/backend_response.h"

namespace shared {

struct MissionsTaskProgress {
  // One of MissionTypes.
  std::string MissionType;
  // By the keys of MissionTypeParameters.
  std::map<std::string, base::FreeValue> MissionParameters;
  int Objective = 0;
  int ObjectiveCounter = 0;
  std::vector<Item> Reward;
  bool IsCollected = false;
  bool operator==(const MissionsTaskProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsTaskProgress, (),
                      (MissionType, MissionParameters, Objective, ObjectiveCounter, Reward, IsCollected))

struct MissionsSeasonProgress {
  base::TimePoint StartDate = base::NoTime;
  base::TimePoint EndDate = base::NoTime;
  int BarId = 0;
  LevelRankInfo BarRank;
  // Ranks of the bar whose rewards are not collected yet.
  std::vector<int> PendingBarRewards;
  base::TimePoint DailyTasksReset = base::NoTime;
  std::vector<MissionsTaskProgress> DailyTasks;
  bool operator==(const MissionsSeasonProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsSeasonProgress, (),
                      (StartDate, EndDate, BarId, BarRank, PendingBarRewards, DailyTasksReset, DailyTasks))

struct MissionsProgress {
  // -1: none.
  int CurrentSeasonId = -1;
  int CurrentSeasonBarIndex = 0;
  // Counts the sets of daily tasks.
  int DailyMissionsCounter = 0;
  std::optional<MissionsSeasonProgress> CurrentSeasonProgress;
  bool operator==(const MissionsProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(MissionsProgress, (),
                      (CurrentSeasonId, CurrentSeasonBarIndex, DailyMissionsCounter, CurrentSeasonProgress))

// The rules of missions that app and service share.
struct MissionsExtensions {
  // False without a season: then nothing can expire.
  static bool IsBarExpired(const MissionsProgress* missions, base::TimePoint now);
  static bool IsDailyMissionsExpired(const MissionsProgress* missions, base::TimePoint now);
  static bool IsCompleted(const MissionsTaskProgress& task) { return task.ObjectiveCounter == task.Objective; }
  // Never beyond the objective.
  static void CountToObjective(MissionsTaskProgress& task, int amount);
  static bool HasPlayerLevelForThis(const MissionsTaskDefinition& definition, int playerLevel);

  static bool HasMissionParameter(const MissionsTaskProgress& task, const std::string& key) {
    return task.MissionParameters.contains(key);
  }
  // T{} when the task lacks the parameter. Throws for a value of another type.
  template <class T>
  static T GetMissionParameter(const MissionsTaskProgress& task, const std::string& key) {
    const auto found = task.MissionParameters.find(key);
    if (found == task.MissionParameters.end()) return {};
    if constexpr (std::is_same_v<T, int>) {
      return ToInt(found->second);
    } else {
      return base::FromJsonValue<T>(found->second);
    }
  }

 private:
  // Whole numbers arrive in several forms, also as text.
  static int ToInt(const base::FreeValue& value);
};

struct MissionTypes {
  static constexpr const char* finish_game = "finish_game";
  static constexpr const char* win_game = "win_game";
  static constexpr const char* win_streak = "win_streak";
  static constexpr const char* game_reward_item = "game_reward_item";
  static constexpr const char* get_item = "get_item";
  static constexpr const char* xp_level_up = "xp_level_up";
  static constexpr const char* collection_pack_with_rarity_or_higher = "collection_pack_with_rarity_or_higher";
  static constexpr const char* collection_sticker_with_rarity_or_higher = "collection_sticker_with_rarity_or_higher";
  static constexpr const char* fb_connect = "fb_connect";
  static constexpr const char* buy_pack = "buy_pack";
  static constexpr const char* win_with_points = "win_with_points";
  static constexpr const char* tricks_per_round = "tricks_per_round";
  static constexpr const char* win_with_grand = "win_with_grand";
  static constexpr const char* win_with_null = "win_with_null";
  static constexpr const char* win_with_hand = "win_with_hand";
};

struct MissionTypeParameters {
  static constexpr const char* amount = "amount";
  static constexpr const char* rule_set = "rule_set";
  static constexpr const char* accounting_mode = "accounting_mode";
  static constexpr const char* player_count = "player_count";
  static constexpr const char* entry_item_sc = "entry_item_sc";
  static constexpr const char* ordinal = "ordinal";
  static constexpr const char* table_id = "table_id";
  static constexpr const char* table_group_id = "table_group_id";
  static constexpr const char* item_id = "item_id";
  static constexpr const char* rarity = "rarity";
  static constexpr const char* package_id = "package_id";
};

struct MissionsConstants {
  static constexpr const char* FeatureUnlockName = "Missions";

  static std::string GetMissionsProgressPath(const std::string& root, const std::string& userId) {
    return root + "/Missions/" + userId;
  }
};

namespace MissionsRequests {

struct RefreshMissions {
  static constexpr const char* RequestType = "RefreshMissions";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct CollectMissionTaskReward {
  static constexpr const char* RequestType = "CollectMissionTaskReward";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct CollectMissionsBarReward {
  static constexpr const char* RequestType = "CollectMissionsBarReward";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

}  // namespace MissionsRequests
}  // namespace shared
