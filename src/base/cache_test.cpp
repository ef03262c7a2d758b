#include "base/cache.h"

#include <gtest/gtest.h>
#include <string>

namespace base {
namespace {

TEST(CacheTest, KeepsOneObjectForEachExactType) {
  Cache cache{std::string{"seed"}};
  const auto fail = []() -> int { throw Error("no number"); };
  EXPECT_THROW(cache.Get<int>(fail), Error);
  EXPECT_EQ(cache.Get<int>([] { return 5; }), 5);
  EXPECT_EQ(cache.Get<int>(fail), 5);
  EXPECT_EQ(cache.Get<std::string>([] { return "other"; }), "seed");
  EXPECT_EQ(cache.GetAsync<double>([] { return Task<double>::FromResult(0.5); }).Result(), 0.5);
  EXPECT_EQ(cache.Get<double>([] { return 1.5; }), 0.5);
  EXPECT_THROW((Cache{1, 2}), Error);
}

}  // namespace
}  // namespace base
