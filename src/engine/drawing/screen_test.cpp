#include "engine/drawing/screen.h"

#include <cstdlib>
#include <gtest/gtest.h>

#include "base/error.h"
#include "engine/test_stage.h"

namespace engine {
namespace {

TEST(ScreenTest, IsUnseenOnlyOnPurpose) {
  // Starts SDL's offscreen driver, with which all tests run.
  TestStage::SharedScreen();
  const std::string driver = std::getenv("SDL_VIDEODRIVER");
  unsetenv("SDL_VIDEODRIVER");
  EXPECT_THROW(Screen("Test", 100, 100), base::Error);
  setenv("SDL_VIDEODRIVER", driver.c_str(), 1);
}

TEST(ScreenTest, AWindowOpensWhereTheDesktopHasRoomForIt) {
  const SDL_Rect upper{0, 0, 1920, 1080};
  const SDL_Rect lower{0, 1080, 1920, 1080};
  const SDL_Rect small{0, 0, 1024, 600};
  const SDL_Rect none{};
  const struct {
    std::vector<Display> displays;
    SDL_Rect window;
  } cases[] = {
      {{{upper, upper}}, {160, 70, 1600, 900}},
      // Below a panel.
      {{{small, {0, 30, 1024, 490}}}, {112, 30, 800, 450}},
      // Panels at the top of both screens.
      {{{upper, none}, {lower, {0, 1110, 1920, 1050}}}, {160, 1165, 1600, 900}},
      // A panel on each side of the edge where the screens meet.
      {{{upper, {910, 1030, 100, 50}}, {lower, none}}, {160, 70, 1600, 900}},
  };
  for (const auto& [displays, expected] : cases) {
    const SDL_Rect window = PlaceWindow(1600, 900, displays);
    EXPECT_TRUE(SDL_RectEquals(&window, &expected))
        << window.x << ' ' << window.y << ' ' << window.w << ' ' << window.h;
  }
}

}  // namespace
}  // namespace engine
