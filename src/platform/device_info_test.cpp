#include "platform/device_info.h"

#include <gtest/gtest.h>

#include "base/record.h"

namespace platform {
namespace {

TEST(DeviceInfoTest, KnowsTheLanguageOfALocale) {
  const std::pair<const char*, const char*> cases[] = {
      {"de_AT.UTF-8", "German"}, {"en_GB", "English"},         {"fr_FR", "French"}, {"nl_BE@euro", "Dutch"},
      {"vi_VN", "Vietnamese"},   {"nn_NO.UTF-8", "Norwegian"}, {"", "Unknown"},     {"C", "Unknown"}};
  for (const auto& [locale, language] : cases) EXPECT_EQ(base::NameOf(LanguageOfLocale(locale)), language) << locale;
}

}  // namespace
}  // namespace platform
