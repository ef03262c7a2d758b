#pragma once

#include <boost/describe.hpp>
#include <functional>

#include "base/clock.h"
#include "base/task.h"

namespace match {

enum class CoolDownType { None, Basic, Growing };
BOOST_DESCRIBE_ENUM(CoolDownType, None, Basic, Growing)

// Keeps players from flooding the table with chat lines. A growing pause gets longer with each line that follows soon
// after the last pause. Owned by the chat menu; the timer ends with it.
class MatchChatCoolDown final : public base::Owner {
 public:
  MatchChatCoolDown(CoolDownType type, int seconds) : coolDownType(type), coolDownInSeconds(seconds) {}

  // The callback runs when a pause begins and when it ends.
  void Initialize(const base::ServerClock& serverClock, std::function<void()> callback);
  // Returns whether a line can be sent now. If so, the pause after it begins immediately.
  bool TryStartCoolDown();
  bool IsCoolingDown() const;

 private:
  int GetNextCoolDownPeriod();
  void OnCoolDownFinished();

  const CoolDownType coolDownType;
  const int coolDownInSeconds;
  const base::ServerClock* clock = nullptr;
  std::function<void()> coolDownStateChangedCallback;
  bool isCoolingDown = false;
  int coolDownFactor = 0;
  base::TimePoint lastFinishedTimestamp = base::NoTime;
};

}  // namespace match
