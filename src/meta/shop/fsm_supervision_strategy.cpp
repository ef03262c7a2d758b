#include "meta/shop/fsm_supervision_strategy.h"

#include <optional>

#include "base/log.h"
#include "base/main_loop.h"

namespace meta {
namespace {

bool IsNotImplemented(const std::exception_ptr& exception) try {
  if (exception) std::rethrow_exception(exception);
  return false;
} catch (const NotImplemented&) {
  return true;
} catch (...) {
  return false;
}

struct Budget {
  int full;
  base::Duration cooldown;
  int left = full;
  std::optional<base::Duration> lastFailure;

  bool Take(base::Duration now) {
    if (!lastFailure || *lastFailure + cooldown <= now) left = full;
    lastFailure = now;
    return left-- > 0;
  }
};

}  // namespace

void FsmSupervisionStrategy::Setup(const base::Owner& owner, statechart::IFsm& fsm, int restartBudget,
                                   base::Duration restartCooldown, std::function<void()> onGivenUp) {
  auto budget = std::make_shared<Budget>(Budget{restartBudget, restartCooldown});
  fsm.TerminateEvent.Subscribe(owner, [budget, giveUp = std::move(onGivenUp)](const auto& args) {
    base::LogException(args.Exception, "FSM");
    if (IsNotImplemented(args.Exception)) return giveUp();
    if (!budget->Take(base::MainLoop::Current().GetClock().SinceStart())) {
      base::LogError("FSM is terminated, no more restarts");
      return giveUp();
    }
    base::LogWarning("FSM is terminated, restarting...");
    args.Fsm.Start();
  });
}

}  // namespace meta
