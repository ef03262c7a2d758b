#include "base/identity.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "base/codec.h"
#include "base/error.h"

namespace base {
namespace {

TEST(IdentityTest, HashesTextsIntoTheSameBucketsEverywhere) {
  using Hash = UniformHashingAlgorithm;
  EXPECT_EQ(Hash::GetHash(""), 0);
  EXPECT_EQ(Hash::GetHash("abc"), 96354);
  EXPECT_EQ(Hash::GetHash("abc", 10000), 6354);
  EXPECT_EQ(Hash::GetHash("aaaaaa", 1000), 584);
  EXPECT_EQ(Hash::GetHashLegacy("aaaaaa", 1000), 232);
  EXPECT_EQ(Hash::GetHash("ü", 1000), 252) << "one unit, not two bytes";
  EXPECT_EQ(Hash::GetHash("abc", 0), 0);
  // SHA-256 of "abc" begins with ba 78 16 bf 8f 01 cf ea.
  EXPECT_EQ(Hash::GetSha256("abc", 1000), static_cast<int>(0xeacf018fbf1678baull % 1000));
  EXPECT_EQ(Hash::GetSha256("ä"), Hash::GetSha256("?"));
}

TEST(IdentityTest, NoncesHaveNoZeroByte) {
  EXPECT_EQ(Nonce::Generate(0), "");
  EXPECT_EQ(Nonce::Generate().size(), 24u);
  EXPECT_NE(Nonce::Generate(), Nonce::Generate());
  const Bytes bytes = *FromBase64(Nonce::Generate(5000));
  EXPECT_EQ(std::count(bytes.begin(), bytes.end(), 0), 0);
  EXPECT_THROW(Nonce::Generate(-1), Error);
}

}  // namespace
}  // namespace base
