#include <gtest/gtest.h>

#include "base/container.h"
#include "shell/themes/app_theme_service.h"

namespace shell {
namespace {

class Flag final : public backend::IFeatureFlagsService {
 public:
  backend::FeatureFlagValue GetFlag(const std::string&) override { return {.Value = isOn}; }
  void Update(const std::map<std::string, base::FreeValue>&) override {}
  bool isOn = true;
};

TEST(AppThemeTest, TheFirstThemeOfTheDayStaysUntilItEnds) {
  base::SteppedClock clock;
  base::ServerClock serverClock{clock};
  const base::TimePoint now = clock.UtcNow();
  const auto day = [now](int days) { return now + std::chrono::hours{24 * days}; };
  Flag flag;
  AppThemeCatalog catalog{{{day(1), day(3), {"Snow", {{"Table", "themes/Snow"}}, {"", "", "", "themes/SnowTable"}}},
                           {day(-1), day(2), {"Leaves", {}, {}}}}};
  base::Container container;
  container.Instance(serverClock);
  container.Instance(catalog);
  container.Instance<backend::IFeatureFlagsService>(flag);
  container.Single<AppThemeService>();
  container.Start();
  auto& themes = container.Get<AppThemeService>();

  EXPECT_EQ(themes.GetCurrentThemeName(), "Leaves");
  EXPECT_EQ(themes.GetTemplate("Table"), "");
  clock.Step(std::chrono::hours{36});
  EXPECT_EQ(themes.GetCurrentThemeName(), "Leaves") << "a theme that has begun is not cut short";
  clock.Step(std::chrono::hours{24});
  EXPECT_EQ(themes.GetTemplate("Table"), "themes/Snow");
  EXPECT_EQ(themes.GetTableDecoReference(3), "themes/SnowTable");
  EXPECT_EQ(themes.GetTableDecoReference(4), "");
  flag.isOn = false;
  EXPECT_EQ(themes.GetCurrentThemeName(), "NoTheme");
}

}  // namespace
}  // namespace shell
