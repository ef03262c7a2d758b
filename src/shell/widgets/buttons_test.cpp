#include "shell/widgets/buttons.h"

#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/test_sounds.h"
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
    // As when a view opens again.
    node.SetActive(false);
    node.SetActive(true);
    button.SetInteractable(true);
    EXPECT_EQ(look(), before) << view;
  }
}

TEST(ButtonsTest, GiveASignOfWhatIsPressedOnlyWhereSomethingFollows) {
  foundation::TestScene scene;
  AddShellWidgets(scene.widgets);
  scene.container.Single<interfaces::NotedSounds, interfaces::IAudioService>();
  scene.container.Single<interfaces::AudioCatalog>();
  scene.Start();
  int& sounds = scene.container.Get<interfaces::NotedSounds>().played["ButtonClick"];
  for (const char* view : {"kit/BuyButton", "kit/Switch", "kit/Tab"}) {
    engine::Node& node = scene.views.Load(view, scene.stage.GetRoot(), &scene.container);
    auto& button = *node.Get<engine::Button>();
    engine::CanvasGroup& group = engine::GroupOf(node);
    scene.Wait(0.1);
    const auto press = [&] {
      sounds = 0;
      scene.pointer.Press(node.ToWorld(node.GetRect().Center()));
      scene.Wait(0.2);
    };
    const auto release = [&] {
      scene.pointer.Release(scene.pointer.GetPosition());
      scene.Wait(1);
      EXPECT_EQ(node.GetScale(), (engine::Vec2{1, 1})) << view;
    };
    group.Interactable = false;
    press();
    EXPECT_EQ(sounds, 0) << view << " in a view that still opens";
    EXPECT_EQ(node.GetScale(), (engine::Vec2{1, 1})) << view;
    release();
    group.Interactable = true;
    press();
    EXPECT_EQ(sounds, 1) << view;
    // While the finger is on it.
    button.SetInteractable(false);
    release();
    press();
    EXPECT_EQ(sounds, 0) << view << " when it is switched off";
    release();
    node.Destroy();
  }
}

}  // namespace
}  // namespace shell
