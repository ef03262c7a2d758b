#include "automation/run_time_tester.h"

#include "base/log.h"
#include "engine/pointer.h"

namespace automation {
namespace {

// Empty when nothing has been awaited yet.
std::string ToText(const std::source_location& location) {
  if (location.line() == 0) return "";
  return fmt::format("{}:{} ({})", location.file_name(), location.line(), location.function_name());
}

// As "1,234.5".
std::string ToText(base::Duration time) {
  std::string text = fmt::format("{:.1f}", base::ToSeconds(time));
  for (std::size_t digits = text.size() - 2; digits > 3;) text.insert(digits -= 3, ",");
  return text;
}

}  // namespace

RunTimeTester::RunTimeTester(const base::Container& app, std::string playedScene)
    : stage(app.Get<engine::Stage>()),
      pointer(app.Get<engine::Pointer>()),
      scene(std::move(playedScene)),
      timeoutManager(stage.GetClock()) {
  AddLogger([](const LogEntry& entry) {
    const std::string category{entry.Message.starts_with(LogCategory) ? "" : LogCategory};
    base::Log(base::LogLevel::Info, category + entry.Message);
  });
  WatchTimeouts().Forget();
}

base::Routine RunTimeTester::WatchTimeouts() {
  while (true) {
    co_await base::NextFrame();
    timeoutManager.Tick();
  }
}

void RunTimeTester::Log(std::string_view text) const {
  const LogEntry entry{GetClock().UtcNow(), std::string{text}};
  for (const auto& logger : loggers) logger(entry);
}

automation::Timeout RunTimeTester::Timeout(base::Duration timeSpan, Location startedAt) {
  lastTimeout = timeoutManager.Add(timeSpan, [this, timeSpan, startedAt] { OnTimeout(timeSpan, startedAt); });
  return automation::Timeout{lastTimeout};
}

void RunTimeTester::ExtendTimeout(base::Duration time) {
  if (lastTimeout) lastTimeout->expiration += time;
}

void RunTimeTester::OnTimeout(base::Duration timeSpan, Location startedAt) {
  timeoutException.emplace(fmt::format(
      "{}Test timeout of {}s has elapsed\n- The timeout was started {}\n- The timeout elapsed while awaiting {}{}",
      LogCategory, ToText(timeSpan), ToText(startedAt), ToText(lastAsyncUsage),
      hindrance.empty() ? "" : "\n- " + hindrance));
}

void RunTimeTester::ThrowIfTimedOut() const {
  if (timeoutException) throw *timeoutException;
}

base::Task<> RunTimeTester::DelayAsync(base::Duration timeSpan, bool pauseTimeouts) {
  timeoutManager.SetPaused(pauseTimeouts);
  co_await base::RealSeconds(base::ToSeconds(timeSpan));
  timeoutManager.SetPaused(false);
}

base::Task<> RunTimeTester::WaitUntilTrueAsync(std::function<bool()> predicate, bool pauseTimeouts) {
  timeoutManager.SetPaused(pauseTimeouts);
  while (!predicate()) {
    co_await base::NextFrame();
    ThrowIfTimedOut();
  }
  timeoutManager.SetPaused(false);
}

base::Task<> RunTimeTester::WaitUntilTrueAsync(std::function<base::Task<bool>()> predicate, bool pauseTimeouts) {
  timeoutManager.SetPaused(pauseTimeouts);
  while (!co_await predicate()) {
    co_await base::NextFrame();
    ThrowIfTimedOut();
  }
  timeoutManager.SetPaused(false);
}

void RunTimeTester::SetMockFeatureFlags(std::map<std::string, bool> flags) {
  if (mockFeatureFlags) throw base::Error("[TEST] MockFeatureFlags can be set only once");
  if (mockFeatureFlagsSealed) throw base::Error("[TEST] MockFeatureFlags are sealed");
  mockFeatureFlags = std::move(flags);
}

}  // namespace automation
