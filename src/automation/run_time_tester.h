#pragma once

#include <algorithm>
#include <map>
#include <source_location>
#include <vector>

#include "automation/timeouts.h"
#include "base/container.h"
#include "base/task.h"
#include "engine/finger.h"
#include "engine/nodes/node.h"
#include "engine/stage.h"
#include "interfaces/demo_loop_runner.h"

namespace automation {

struct LogEntry {
  base::TimePoint Time;
  std::string Message;
};

// Thrown in a scenario when one of its time-outs has elapsed. Says which one, and what was awaited.
class TestTimeoutException final : public base::Error {
 public:
  using Error::Error;
};

// What a query has found; it may be gone by the time it is used.
template <class T>
using Found = engine::Handle<T>;
template <class T>
using Predicate = std::function<bool(T&)>;
// The line of a scenario, which tells where it waited in vain.
using Location = std::source_location;

// Everything a scenario needs to play the app: it logs, waits, limits its waits and finds what is on the screen.
// Scenarios wait in no other way, so that an elapsed time-out ends them wherever they are.
class RunTimeTester final : public interfaces::ITester, public base::Owner {
 public:
  // Plays on the stage of that app, which all its scenes share. `playedScene` is the name of the running game, as
  // scenarios use it in their queries.
  RunTimeTester(const base::Container& app, std::string playedScene);

  // Works on any thread once all loggers have been added.
  void Log(std::string_view text) const;
  void AddLogger(std::function<void(const LogEntry&)> logger) { loggers.push_back(std::move(logger)); }

  automation::Timeout Timeout(base::Duration timeSpan, Location startedAt = Location::current());
  // Lengthens the time-out that was made last, even if it was called off.
  void ExtendTimeout(base::Duration time);

  base::Task<> DelayAsync(base::Duration timeSpan, bool pauseTimeouts = false);
  base::Task<> WaitUntilTrueAsync(std::function<bool()> predicate, bool pauseTimeouts = false);
  base::Task<> WaitUntilTrueAsync(std::function<base::Task<bool>()> predicate, bool pauseTimeouts = false);

  // All active ones in the scene `query`, or in any scene when that is empty. Throws when there are none.
  template <class T>
  std::vector<Found<T>> GetAllComponents(const std::string& query = {}, const Predicate<T>& predicate = {}) const {
    auto found = Search<T>(query, predicate);
    if (!found.empty()) return found;
    const std::string type = base::ReadableName(typeid(T));
    if (query.empty()) throw base::Error(fmt::format("{}Object of type {} was not found", LogCategory, type));
    if (!IsLoaded(query)) throw base::Error(fmt::format("{}No result for query '{}'", LogCategory, query));
    throw base::Error(fmt::format("{}Object of type {} was not found for query '{}'", LogCategory, type, query));
  }
  template <class T>
  Found<T> GetComponent(const std::string& query = {}, const Predicate<T>& predicate = {}) const {
    return Only(GetAllComponents<T>(query, predicate), query);
  }

  // All, as soon as two frames in a row have shown the same ones; none when `maxWaitTime` has passed.
  template <class T>
  base::Task<std::vector<Found<T>>> GetAllComponentsAsync(std::string query, Predicate<T> predicate = {},
                                                          std::optional<base::Duration> maxWaitTime = {},
                                                          Location awaitedAt = Location::current()) {
    SetAwaited(awaitedAt);
    const base::Duration start = GetClock().SinceStart();
    std::vector<Found<T>> previous;
    while (true) {
      auto found = Search<T>(query, predicate);
      if (!found.empty() && std::ranges::is_permutation(found, previous)) co_return found;
      previous = std::move(found);
      co_await base::NextFrame();
      ThrowIfTimedOut();
      if (maxWaitTime && GetClock().SinceStart() - start > *maxWaitTime) co_return std::vector<Found<T>>{};
    }
  }
  // The only one. Throws when there are more; empty when `maxWaitTime` has passed.
  template <class T>
  base::Task<Found<T>> GetComponentAsync(std::string query = {}, Predicate<T> predicate = {},
                                         std::optional<base::Duration> maxWaitTime = {},
                                         Location awaitedAt = Location::current()) {
    const auto found = co_await GetAllComponentsAsync<T>(query, std::move(predicate), maxWaitTime, awaitedAt);
    co_return found.empty() ? Found<T>{} : Only(found, query);
  }

  // Where the scenario waits now, for the message of a time-out.
  void SetAwaited(Location awaitedAt) {
    lastAsyncUsage = awaitedAt;
    hindrance.clear();
  }
  // What keeps the awaited view from being used, for the message of a time-out.
  void SetHindrance(std::string text) { hindrance = std::move(text); }

  // Throws when called again, or after the app has read its first flag.
  void SetMockFeatureFlags(std::map<std::string, bool> flags);
  const std::optional<std::map<std::string, bool>>& MockFeatureFlags() const override { return mockFeatureFlags; }
  void SealFeatureFlags() override { mockFeatureFlagsSealed = true; }

  engine::Stage& GetStage() const { return stage; }
  engine::Pointer& GetPointer() const { return pointer; }
  engine::Finger GetFinger() const { return {stage, pointer}; }
  const base::Clock& GetClock() const { return stage.GetClock(); }

  static constexpr std::string_view LogCategory = "[TEST] ";

 private:
  template <class T>
  std::vector<Found<T>> Search(const std::string& query, const Predicate<T>& predicate) const {
    std::vector<Found<T>> found;
    if (!IsLoaded(query)) return found;
    for (T* component : stage.GetRoot().GetAllInChildren<T>()) {
      if (!predicate || predicate(*component)) found.emplace_back(component);
    }
    return found;
  }
  template <class T>
  static Found<T> Only(const std::vector<Found<T>>& found, const std::string& query) {
    if (found.size() == 1) return found.front();
    throw base::Error(fmt::format("{}Expected only 1 but found {} objects of type {} for query '{}'", LogCategory,
                                  found.size(), base::ReadableName(typeid(T)), query));
  }
  bool IsLoaded(const std::string& query) const { return query.empty() || query == scene; }
  void ThrowIfTimedOut() const;
  void OnTimeout(base::Duration timeSpan, Location startedAt);
  base::Routine WatchTimeouts();

  engine::Stage& stage;
  engine::Pointer& pointer;
  std::string scene;
  TimeoutManager timeoutManager;
  std::shared_ptr<Timeout::Limit> lastTimeout;
  Location lastAsyncUsage;
  std::string hindrance;
  std::optional<TestTimeoutException> timeoutException;
  std::optional<std::map<std::string, bool>> mockFeatureFlags;
  bool mockFeatureFlagsSealed = false;
  std::vector<std::function<void(const LogEntry&)>> loggers;
};

}  // namespace automation
