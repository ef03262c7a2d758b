#include "base/push_key.h"

#include <algorithm>

#include "base/error.h"
#include "base/random.h"

namespace base {
namespace {

// In ASCII order, so that texts sort like the numbers that they encode.
constexpr std::string_view PushChars = "-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz";

std::string WriteTime(std::int64_t time) {
  std::string letters(8, PushChars.front());
  for (auto letter = letters.rbegin(); letter != letters.rend(); ++letter) {
    *letter = PushChars[static_cast<std::size_t>(time % 64)];
    time /= 64;
  }
  if (time != 0) throw Error("We should have converted the entire timestamp.");
  return letters;
}

}  // namespace

FirebaseKeyGenerator::FirebaseKeyGenerator(const ServerClock& serverClock)
    : FirebaseKeyGenerator(serverClock, [random = Random{}]() mutable { return random.Next(64); }) {}

FirebaseKeyGenerator::FirebaseKeyGenerator(const ServerClock& serverClock, std::function<int()> drawNumber)
    : clock(serverClock), draw(std::move(drawNumber)) {}

std::string FirebaseKeyGenerator::Next() {
  const std::int64_t now = std::max<std::int64_t>(0, ToUnixMilliseconds(clock.UtcServer()));
  const bool isDuplicate = now == lastPushTime || (isAheadOfClock && now < lastPushTime);
  if (!isDuplicate) {
    lastPushTime = now;
    isAheadOfClock = false;
    DrawAnew();
  } else if (!CountUp()) {
    ++lastPushTime;
    isAheadOfClock = true;
    DrawAnew();
  }
  std::string key = WriteTime(lastPushTime);
  for (const std::uint8_t index : lastRandChars) key += PushChars[index];
  return key;
}

void FirebaseKeyGenerator::DrawAnew() {
  for (std::uint8_t& index : lastRandChars) index = static_cast<std::uint8_t>(draw());
}

// The next greater number; false when there is none.
bool FirebaseKeyGenerator::CountUp() {
  for (auto index = lastRandChars.rbegin(); index != lastRandChars.rend(); ++index) {
    if (*index < 63) {
      ++*index;
      return true;
    }
    *index = 0;
  }
  return false;
}

}  // namespace base
