#include "base/url.h"

#include <gtest/gtest.h>

namespace base {
namespace {

TEST(Url, KeepsOnlyWhatMeansNothingInAQuery) {
  EXPECT_EQ(ToUrlValue("Karl-Heinz & Co = ü?"), "Karl-Heinz%20%26%20Co%20%3d%20%c3%bc%3f");
}

TEST(Url, OriginIsTheWholeHost) {
  EXPECT_EQ(OriginOf("HTTPS://Survey.example.com:8080/s3/1?a=b"), "https://survey.example.com:8080");
  EXPECT_EQ(OriginOf("https://survey.example.com?a"), "https://survey.example.com");
  EXPECT_EQ(OriginOf("https://survey.example.com\\@elsewhere.com/"), "https://survey.example.com");
  EXPECT_NE(OriginOf("https://survey.example.com@elsewhere.com/"), "https://survey.example.com");
  for (const char* noAddress : {"", "CentSkat", "://host", "https://", "https:///path"}) {
    EXPECT_EQ(OriginOf(noAddress), "") << noAddress;
  }
}

}  // namespace
}  // namespace base
