#include "foundation/ui_safe_area.h"

#include <gtest/gtest.h>

#include "engine/test_stage.h"

namespace foundation {
namespace {

using engine::Rect;
using engine::Vec2;

TEST(UiSafeAreaTest, FollowsTheFreePartOfTheScreen) {
  engine::TestStage stage;  // 1920 x 1080 pixels
  engine::Screen& screen = stage.GetScreen();
  auto& area = stage.GetRoot().AddChild("Content").Add<UiSafeArea>();
  const struct {
    const char* what;
    std::optional<Rect> safeArea;
    bool horizontal, vertical;
    Vec2 low, high;
  } cases[] = {
      {"whole screen", {}, true, true, {0, 0}, {1, 1}},
      {"a notch at the left, a bar below", Rect{192, 108, 1728, 972}, true, true, {0.1f, 0.1f}, {1, 1}},
      {"only the height counts", Rect{192, 108, 1728, 972}, false, true, {0, 0.1f}, {1, 1}},
      {"only the width counts", Rect{192, 108, 1728, 972}, true, false, {0.1f, 0}, {1, 1}},
      {"an area beyond the screen", Rect{960, -50, 5000, 540}, true, true, {0.5f, 0}, {1, 0.5f}},
  };
  for (const auto& test : cases) {
    screen.SetSafeArea(test.safeArea);
    area.EnableHorizontal = test.horizontal;
    area.EnableVertical = test.vertical;
    stage.Step(0.1);
    EXPECT_EQ(area.GetNode().GetAnchorMin(), test.low) << test.what;
    EXPECT_EQ(area.GetNode().GetAnchorMax(), test.high) << test.what;
  }
  screen.SetSafeArea({});
}

}  // namespace
}  // namespace foundation
