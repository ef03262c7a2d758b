#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "base/clock.h"

namespace base {

// Makes keys of 20 letters that sort by the server's time, even within one millisecond: 8 for the time, 12 random ones.
class FirebaseKeyGenerator {
 public:
  // `draw` returns numbers from 0 to 63.
  explicit FirebaseKeyGenerator(const ServerClock& serverClock);
  FirebaseKeyGenerator(const ServerClock& serverClock, std::function<int()> draw);

  std::string Next();

 private:
  void DrawAnew();
  bool CountUp();

  const ServerClock& clock;
  std::function<int()> draw;
  std::array<std::uint8_t, 12> lastRandChars{};
  std::int64_t lastPushTime = -1;
  // A millisecond ran out of keys, so `lastPushTime` is ahead of the clock.
  bool isAheadOfClock = false;
};

}  // namespace base
