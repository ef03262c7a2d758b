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

}  // namespace
}  // namespace engine
