#include "shell/app/timers.h"

#include "base/log.h"
#include "base/main_loop.h"

namespace shell {
namespace {

using interfaces::TimerMessages;
using shared::TimerConstants;

// A timer with missing fields counts as run out long ago, so that the service puts it right.
shared::TimerVO ParseTimer(const std::string& id, const shared::DocumentMap& fields) {
  shared::TimerVO timer{id, base::FromUnixMilliseconds(0), 0};
  if (const auto* duration = shared::FindField(fields, TimerConstants::Timer_Value_Duration)) {
    if (const auto* seconds = std::get_if<std::int64_t>(duration)) timer.Duration = static_cast<int>(*seconds);
  }
  if (const auto* start = shared::FindField(fields, TimerConstants::Timer_Value_StartTime)) {
    if (const auto* time = std::get_if<base::TimePoint>(start)) timer.StartTime = *time;
  }
  return timer;
}

}  // namespace

base::Task<> TimerService::TimerStartListen() {
  const std::string path =
      TimerConstants::GetTimerDocumentPath(firebaseSettings->RootDocumentPath, firebaseService->GetCurrentUserId());
  co_await timerListener.StartListenAsync(firebaseService->Firestore().Document(path),
                                          [this](const auto& document) { OnSnapshot(document); });
  isRunning = true;
}

void TimerService::TimerStopListen() {
  isRunning = false;
  timerListener.StopListen();
}

void TimerService::OnSnapshot(const platform::DocumentSnapshot& document) {
  timerDict.clear();
  if (!document.Exists()) return;
  for (const auto& [id, value] : document.ToDictionary()) {
    if (const auto* fields = std::get_if<shared::DocumentMap>(&value)) timerDict[id] = ParseTimer(id, *fields);
  }
  messageBus->Publish(TimerMessages::Updated{{}, timerDict});
}

std::optional<shared::TimerVO> TimerService::TryGetTimer(const std::string& timerId) const {
  const auto found = timerDict.find(timerId);
  return found == timerDict.end() ? std::nullopt : std::optional{found->second};
}

bool TimerService::IsTimerRunning(const std::string& timerId) const {
  const auto timer = TryGetTimer(timerId);
  return timer && timer->GetRemainingTime(serverClock->UtcServer()) > base::Duration::zero();
}

void TimerService::Tick() {
  if (!isRunning || timerDict.empty()) return;
  std::vector<std::string> over;
  for (const auto& [id, timer] : timerDict) {
    if (!IsTimerRunning(id)) over.push_back(id);
  }
  for (const std::string& id : over) {
    base::LogInfo("FinishTimer {}", id);
    timerDict.erase(id);
    // Before the messages, since a subscriber may throw.
    metaGameFunctions->FinishTimer({.TimerId = id}).Forget();
    messageBus->PublishOnMainThread(TimerMessages::Finished{{}, id});
    messageBus->PublishOnMainThread(TimerMessages::Updated{{}, timerDict});
  }
}

void TickService::StartTicking() {
  isRunning = true;
  nextUpdateEverySecond = base::MainLoop::Current().GetClock().UnscaledTime();
}

void TickService::Tick() {
  if (!isRunning) return;
  const base::Clock& clock = base::MainLoop::Current().GetClock();
  if (clock.UnscaledTime() <= nextUpdateEverySecond) return;
  // Set before the message: when a subscriber throws, the next try comes in a second, not in the next frame.
  nextUpdateEverySecond = clock.UnscaledTime() + 1;
  messageBus->Publish(interfaces::TickMessages::EverySecond{});
}

}  // namespace shell
