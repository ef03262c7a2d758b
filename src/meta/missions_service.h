#pragma once

#include <deque>

#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/missions_functions.h"
#include "base/container.h"
#include "interfaces/missions.h"
#include "interfaces/timers.h"

namespace meta {

struct MissionTaskUpdate {
  int DailyMissionsCounter = 0;
  shared::MissionsTaskProgress OldTaskProgress;
  shared::MissionsTaskProgress NewTaskProgress;
  bool operator==(const MissionTaskUpdate&) const = default;
};

class MissionsService final : public interfaces::IMissionsService, public base::Owner {
 public:
  void Dispose() { messageBus->UnsubscribeAll(*this); }

  base::Task<> StartService() override;
  shared::MissionsProgress GetMissionsProgress() const override {
    return myMissionsProgress.value_or(shared::MissionsProgress{});
  }
  bool TaskUpdateVisualizationEnabled() const override { return taskUpdateVisualizationEnabled; }
  void EnableTaskUpdateVisualization(bool value) override { taskUpdateVisualizationEnabled = value; }

  // What waits to be shown, the oldest first.
  const std::deque<MissionTaskUpdate>& MissionTaskUpdates() const { return missionTaskUpdates; }

 private:
  void OnSnapshot(const platform::DocumentSnapshot& document);
  void NoteTaskUpdates(const shared::MissionsProgress& changed);
  bool IsExpired() const;
  void OnEverySecond(const interfaces::TickMessages::EverySecond&);
  base::Task<> RollOver();
  // Asks for new missions when the previous request has ended.
  base::Task<bool> Refresh() { return lastRefresh = RefreshAfter(lastRefresh); }
  base::Task<bool> RefreshAfter(base::Task<bool> earlier);

  std::optional<shared::MissionsProgress> myMissionsProgress;
  std::deque<MissionTaskUpdate> missionTaskUpdates;
  bool taskUpdateVisualizationEnabled = false;
  base::Task<bool> lastRefresh = base::Task<bool>::FromResult(false);
  backend::DocumentListener listener;

  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::MissionsFunctions> missionsFunctions;
};

}  // namespace meta
