#pragma once

#include <map>
#include <optional>
#include <ranges>
#include <string>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "shared/domains/timers.h"

namespace interfaces {

using TimerMap = std::map<std::string, shared::TimerVO>;

struct TimerMessages {
  // A timer was started, changed or ended.
  struct Updated : foundation::IBusMessage {
    TimerMap TimerDict;
  };
  struct Finished : foundation::IBusMessage {
    std::string TimerId;
  };
};

struct TickMessages {
  // For whatever counts down on the screen.
  struct EverySecond : foundation::IBusMessage {};
};

// The count-downs that the service keeps for the player: free chips, the daily wheel.
class ITimerService {
 public:
  virtual ~ITimerService() = default;
  // Ends with the first answer from the service.
  virtual base::Task<> TimerStartListen() = 0;
  virtual void TimerStopListen() = 0;
  virtual const TimerMap& TimerDict() const = 0;
  auto GetAllTimers() const { return std::views::values(TimerDict()); }
  virtual std::optional<shared::TimerVO> TryGetTimer(const std::string& timerId) const = 0;
  virtual bool IsTimerRunning(const std::string& timerId) const = 0;
};

}  // namespace interfaces
