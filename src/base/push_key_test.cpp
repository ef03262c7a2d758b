#include "base/push_key.h"

#include <gtest/gtest.h>
#include <string>

namespace base {
namespace {

class PushKeyTest : public testing::Test {
 protected:
  SteppedClock clock{FromUnixMilliseconds(64 * 64 + 2)};
  ServerClock server{clock};
  int drawn = 0;
  FirebaseKeyGenerator keys{server, [this] { return drawn; }};
};

TEST_F(PushKeyTest, CountsUpWithinAMillisecond) {
  EXPECT_EQ(keys.Next(), "-----0-1------------");
  EXPECT_EQ(keys.Next(), "-----0-1-----------0");
  clock.Step(std::chrono::milliseconds{1});
  drawn = 63;
  EXPECT_EQ(keys.Next(), "-----0-2zzzzzzzzzzzz");
}

TEST_F(PushKeyTest, GoesOnInOrderWhenAMillisecondHasNoKeysLeft) {
  drawn = 63;
  std::string last = keys.Next();
  drawn = 5;
  for (int step = 0; step < 4; ++step) {
    const std::string next = keys.Next();
    EXPECT_LT(last, next);
    last = next;
    if (step == 1) clock.Step(std::chrono::milliseconds{1});
  }
  clock.Step(std::chrono::milliseconds{1});
  EXPECT_EQ(keys.Next(), "-----0-3444444444444");
}

}  // namespace
}  // namespace base
