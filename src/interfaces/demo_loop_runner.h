#pragma once

#include <map>
#include <optional>
#include <string>

namespace interfaces {

// What the app itself needs to know about the automation that drives it.
class ITester {
 public:
  virtual ~ITester() = default;
  // The feature flags that the running scenario has set, if any.
  virtual const std::optional<std::map<std::string, bool>>& MockFeatureFlags() const = 0;
  // Called when the app reads the flags; after that the scenario can't change them.
  virtual void SealFeatureFlags() = 0;
};

// Plays scenarios on the real screens. Only builds with automation have one.
class IDemoLoopRunner {
 public:
  virtual ~IDemoLoopRunner() = default;
  // Null in ordinary runs.
  virtual ITester* Tester() const = 0;
};

}  // namespace interfaces
