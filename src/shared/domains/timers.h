#pragma once

#include <boost/describe.hpp>
#include <string>

#include "base/time.h"

namespace shared {

// The document of a player's timers: one field for each, by its id, with a map of these two values.
struct TimerConstants {
  static constexpr const char* Timer_Value_StartTime = "startTime";
  // Seconds.
  static constexpr const char* Timer_Value_Duration = "duration";

  static std::string GetTimerDocumentPath(const std::string& root, const std::string& userId) {
    return root + "/Timer/" + userId;
  }
};

struct TimerType {
  static constexpr const char* Timer = "item_timer";
  static constexpr const char* TimerDay = "item_timer_day";
};

struct TimerVO {
  std::string TimerId;
  base::TimePoint StartTime;
  // Seconds.
  int Duration = 0;

  // Negative once it has run out.
  base::Duration GetRemainingTime(base::TimePoint utcServer) const {
    return StartTime + std::chrono::seconds{Duration} - utcServer;
  }
  bool operator==(const TimerVO&) const = default;
};
BOOST_DESCRIBE_STRUCT(TimerVO, (), (TimerId, StartTime, Duration))

}  // namespace shared
