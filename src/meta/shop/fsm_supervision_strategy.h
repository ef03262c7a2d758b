#pragma once

#include <functional>

#include "base/owner.h"
#include "base/time.h"
#include "statechart/fsm.h"

namespace meta {

// Work that this build lacks: a restart wouldn't help.
class NotImplemented : public base::Error {
 public:
  using Error::Error;
};

// Restarts a chart that has failed, but not for ever.
class FsmSupervisionStrategy {
 public:
  // Restarts the chart up to `restartBudget` times. A failure at least `restartCooldown` after the one before has the
  // whole budget again. `onGivenUp` is called when the chart stays terminated.
  static void Setup(const base::Owner& owner, statechart::IFsm& fsm, int restartBudget, base::Duration restartCooldown,
                    std::function<void()> onGivenUp);
};

}  // namespace meta
