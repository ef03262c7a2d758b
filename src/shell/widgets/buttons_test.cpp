#include "shell/widgets/buttons.h"

#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "shell/widgets.h"

namespace shell {
namespace {

TEST(GenericButtonTest, ShowsWhetherItCanBePressed) {
  foundation::TestScene scene;
  AddShellWidgets(scene.widgets);
  scene.Start();
  for (const char* view : {"kit/BuyButton", "kit/DangerButton", "kit/SmallButton"}) {
    engine::Node& node = scene.views.Load(view, scene.stage.GetRoot(), &scene.container);
    auto& button = *node.Get<GenericButton>();
    const engine::Node& grey = *node.FindBelow("DisabledFace");
    const auto look = [&] {
      const engine::TextStyle& style = button.GetLabel()->GetStyle();
      return std::tuple{grey.IsActive(), style.color, style.outline};
    };
    scene.Wait(0.1);
    const auto before = look();
    EXPECT_FALSE(grey.IsActive());
    button.SetInteractable(false);
    EXPECT_TRUE(grey.IsActive());
    EXPECT_NE(look(), before);
    // A view that opens again.
    node.SetActive(false);
    node.SetActive(true);
    button.SetInteractable(true);
    EXPECT_EQ(look(), before) << view;
  }
}

}  // namespace
}  // namespace shell
