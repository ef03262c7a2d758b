#include "meta/missions_service.h"

#include <algorithm>

#include "base/log.h"
#include "shared/firebase/document_record.h"

namespace meta {

using interfaces::MissionsMessages;
using shared::MissionsExtensions;
using shared::MissionsProgress;

namespace {

// The new missions need a moment to arrive.
constexpr double PauseAfterRefresh = 2;

}  // namespace

base::Task<> MissionsService::StartService() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::MissionsEnabled)) co_return;
  const auto document = firebaseService->Firestore().Document(shared::MissionsConstants::GetMissionsProgressPath(
      firebaseSettings->RootDocumentPath, firebaseService->GetCurrentUserId()));
  co_await listener.StartListenAsync(document, [this](const auto& snapshot) { OnSnapshot(snapshot); });
  if (!myMissionsProgress || IsExpired()) co_await Refresh();
  messageBus->Subscribe(*this, &MissionsService::OnEverySecond);
}

void MissionsService::OnSnapshot(const platform::DocumentSnapshot& document) {
  if (!document.Exists()) return;
  try {
    auto changed = shared::FromDocument<MissionsProgress>(document.ToDictionary());
    if (myMissionsProgress) NoteTaskUpdates(changed);
    myMissionsProgress = std::move(changed);
  } catch (const base::Error& error) {
    // The start of the app waits for the first snapshot: missions that can't be read must not lock the player out.
    return base::LogError("The missions can't be read: {}", error.what());
  }
  messageBus->PublishOnMainThread(MissionsMessages::ProgressUpdated{});
}

void MissionsService::NoteTaskUpdates(const MissionsProgress& changed) {
  const MissionsProgress& before = *myMissionsProgress;
  if (before.DailyMissionsCounter != changed.DailyMissionsCounter)
    return base::LogInfo("dailyMissionsCounterChanged{} -> {}", before.DailyMissionsCounter,
                         changed.DailyMissionsCounter);
  if (!before.CurrentSeasonProgress || !changed.CurrentSeasonProgress) return;
  const auto& oldTasks = before.CurrentSeasonProgress->DailyTasks;
  const auto& newTasks = changed.CurrentSeasonProgress->DailyTasks;
  const std::size_t known = missionTaskUpdates.size();
  for (std::size_t task = 0; task < std::min(oldTasks.size(), newTasks.size()); ++task)
    if (oldTasks[task].ObjectiveCounter != newTasks[task].ObjectiveCounter)
      missionTaskUpdates.push_back({changed.DailyMissionsCounter, oldTasks[task], newTasks[task]});
  if (missionTaskUpdates.size() == known) return;
  base::LogInfo("Mission task updated. Pending taskUpdates:{}", missionTaskUpdates.size());
  messageBus->PublishOnMainThread(MissionsMessages::TaskUpdated{});
}

bool MissionsService::IsExpired() const {
  const auto* missions = myMissionsProgress ? &*myMissionsProgress : nullptr;
  const base::TimePoint now = base::MainLoop::Current().GetClock().UtcNow();
  return MissionsExtensions::IsBarExpired(missions, now) || MissionsExtensions::IsDailyMissionsExpired(missions, now);
}

void MissionsService::OnEverySecond(const interfaces::TickMessages::EverySecond&) {
  if (IsExpired()) RollOver().Forget();
}

base::Task<> MissionsService::RollOver() {
  messageBus->Unsubscribe(*this, &MissionsService::OnEverySecond);
  try {
    co_await Refresh();
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "New missions");
  }
  base::CallAfter(*this, PauseAfterRefresh, [this] {
    messageBus->Subscribe(*this, &MissionsService::OnEverySecond);
  }).Forget();
}

base::Task<bool> MissionsService::RefreshAfter(base::Task<bool> earlier) {
  try {
    co_await earlier;
  } catch (const std::exception&) {
    // The caller of that request has already received the error.
  }
  const auto reply = co_await missionsFunctions->RefreshMissions();
  const bool isNew = reply && reply->ErrorCode == shared::RequestErrorCode::Success;
  if (isNew) messageBus->PublishOnMainThread(MissionsMessages::ProgressUpdated{});
  co_return isNew;
}

}  // namespace meta
