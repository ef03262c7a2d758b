#pragma once

#include <atomic>
#include <thread>

#include "automation/run_time_tester.h"
#include "base/log.h"

namespace automation {

// Listens to the log while a scenario runs. Nearly every fault of the app ends up there as an error: each fails the
// run, but the scenario still plays on to its end.
class ErrorWatch {
 public:
  explicit ErrorWatch(const RunTimeTester& watchedTester)
      : tester(watchedTester), hook([this](base::LogLevel level, std::string_view line) { OnLine(level, line); }) {}
  bool HasSeenError() const { return hasSeenError; }

 private:
  void OnLine(base::LogLevel level, std::string_view line);

  const RunTimeTester& tester;
  std::thread::id mainThread = std::this_thread::get_id();
  std::atomic<bool> hasSeenError = false;
  base::LogHook hook;
};

}  // namespace automation
