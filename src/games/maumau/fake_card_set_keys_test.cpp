#include "games/maumau/fake_card_set_keys.h"

#include <gtest/gtest.h>

namespace maumau {
namespace {

TEST(MauMauFakeCardSetKeysTest, EveryKeyIsADeal) {
  const auto keys = MauMauFakeCardSetKeys{}.GetKeys();
  ASSERT_EQ(keys.size(), 3u);
  for (const std::string& key : keys) EXPECT_FALSE(MauMauFakeCardSetFactory(key).GetFakeCardSet().empty()) << key;
}

}  // namespace
}  // namespace maumau
