#include "base/text.h"

#include <gtest/gtest.h>

namespace base {
namespace {

TEST(TextTest, ReadsOnlyWholeNumbers) {
  EXPECT_EQ(ReadNumber<int>("-12"), -12);
  for (const char* text : {"", "12 ", " 12", "+12", "12a", "99999999999"})
    EXPECT_EQ(ReadNumber<int>(text), std::nullopt);
}

TEST(TextTest, LeavesOneSpaceOfMany) {
  EXPECT_EQ(RemoveDuplicateSpaces("a  b   c d\t\te "), "a b c d\t\te ");
}

}  // namespace
}  // namespace base
