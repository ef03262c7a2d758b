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

TEST(ScreenTest, AWindowCanBeSeenAlsoIfTheDesktopFindsNoRoomForIt) {
  const SDL_Rect screen{0, 1080, 1920, 1080};
  EXPECT_EQ(FitIntoScreen(1600, 900, screen, {0, 0, 0, 0}), std::pair(1600, 900));
  EXPECT_EQ(FitIntoScreen(1600, 900, screen, {0, 1080, 1920, 490}), std::pair(1600, 900));
  EXPECT_EQ(FitIntoScreen(1600, 900, {0, 0, 1024, 600}, {0, 30, 1024, 490}), std::pair(800, 450));
}

}  // namespace
}  // namespace engine
