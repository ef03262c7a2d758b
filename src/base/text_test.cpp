#include "base/text.h"

#include <gtest/gtest.h>

namespace base {
namespace {

TEST(TextTest, LeavesOneSpaceOfMany) {
  EXPECT_EQ(RemoveDuplicateSpaces("a  b   c d\t\te "), "a b c d\t\te ");
}

}  // namespace
}  // namespace base
