#pragma once

#include <functional>

#include "base/owner.h"
#include "base/time.h"
#include "statechart/fsm.h"

namespace meta {

// Work that this build lacks: trying it again helps nobody.
class NotImplemented : public base::Error {
 public:
  using Error::Error;
};

// Starts a chart anew when it has failed, but not for ever.
class FsmSupervisionStrategy {
 public:
  // The chart may fail `restartBudget` times; a failure later than `restartCooldown` after the one before has the whole
  // budget again. `onGivenUp` hears when the chart stays terminated.
  static void Setup(const base::Owner& owner, statechart::IFsm& fsm, int restartBudget, base::Duration restartCooldown,
                    std::function<void()> onGivenUp);
};

}  // namespace meta
