#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/missions.h"

namespace backend {

// New missions, and the rewards of old ones.
struct MissionsFunctions {
  Quiet<shared::MissionsRequests::RefreshMissions> RefreshMissions;
  Quiet<shared::MissionsRequests::CollectMissionTaskReward> CollectMissionTaskReward;
  Quiet<shared::MissionsRequests::CollectMissionsBarReward> CollectMissionsBarReward;
};

}  // namespace backend
