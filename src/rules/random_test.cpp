#include "rules/random.h"

#include <gtest/gtest.h>
#include <numeric>

#include "base/error.h"
#include "base/json.h"

namespace rules {
namespace {

TEST(RandomTest, GivesTheSequenceThatEveryPeerExpects) {
  EXPECT_EQ(base::ToJson(CoreGameRandom{0}.GetInternalState()),
            R"({"SerializedSeed0":7070836379803831727,"SerializedSeed1":-1263085514660420108})");
  CoreGameRandom random{42};
  for (const int expected : {46, 39, 11, 25, 35}) EXPECT_EQ(random.Next(0, 52), expected);

  std::vector<int> list(10);
  std::iota(list.begin(), list.end(), 0);
  CoreGameRandom{42}.Shuffle(list);
  EXPECT_EQ(list, (std::vector{2, 8, 0, 5, 7, 4, 3, 1, 6, 9}));
  EXPECT_EQ(CoreGameRandom{-1}.Peek(), CoreGameRandom{~std::uint64_t{0}}.Peek());
}

TEST(RandomTest, GoesOnFromASavedState) {
  CoreGameRandom first{7};
  std::vector<int> one{1};
  first.Shuffle(one);
  CoreGameRandom second{0};
  second.SetInternalState(first.GetInternalState());
  EXPECT_EQ(first.Next(), second.Peek());
  EXPECT_THROW(second.SetInternalState({}), base::Error);
  CoreGameRandom fresh{7};
  fresh.AdvanceRng();
  EXPECT_EQ(fresh.GetInternalState(), second.GetInternalState());
}

// An output that rounds up to 2^64 would otherwise address one past the end.
TEST(RandomTest, TheHighestOutputStaysInsideTheRange) {
  RandomState highest;
  highest.SetSeed0(~std::uint64_t{0});
  highest.SetSeed1(0);
  CoreGameRandom random{0};
  const auto draw = [&](auto lower, auto upper) {
    random.SetInternalState(highest);
    return random.Next(lower, upper);
  };
  EXPECT_EQ(draw(0, 52), 51);
  EXPECT_EQ(draw(-3, 2), 1);
  EXPECT_EQ(draw(5, 5), 5);
  EXPECT_EQ(draw(std::uint64_t{0}, ~std::uint64_t{0}), ~std::uint64_t{0} - 1);
}

}  // namespace
}  // namespace rules
