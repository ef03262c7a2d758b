#include "foundation/clip_ui_presenter_animation.h"

#include <fstream>
#include <gtest/gtest.h>

#include "engine/widgets/button.h"
#include "foundation/test_scene.h"

namespace foundation {
namespace {

int dealt = 0;

class DealPresenter final : public UiPresenter {
  void OnLoaded() override {
    DealButton->Clicked.Subscribe(*this, [this] {
      ++dealt;
      Close();
    });
  }
  engine::Child<engine::Button> DealButton;
  BOOST_DESCRIBE_CLASS(DealPresenter, (UiPresenter), (), (), (DealButton))
};

TEST(ClipUiPresenterAnimationTest, APopupTakesClicksOnlyWhileItIsFullyOpen) {
  const auto folder = std::filesystem::path{testing::TempDir()} / "clip_ui_presenter_animation_test";
  std::filesystem::create_directories(folder);
  std::ofstream{folder / "Deal.xml"} << R"(<View presenter="DealPresenter">
  <ClipUiPresenterAnimation file="Popup">
    <Image id="Dim"/>
    <Node id="Panel"><Button id="DealButton" box="800 500 200 100"><PointerArea/></Button></Node>
  </ClipUiPresenterAnimation>
</View>)";
  const UiViewDefinition deal{"Deal"};
  const UiCanvasLayerDefinition layer{"Popups", 9};
  TestScene scene{folder};
  scene.widgets.Add<DealPresenter>();
  scene.Start();

  scene.GetUi().Open(deal, layer);
  const auto tap = [&scene] { scene.finger.Tap(scene.Find("DealButton")); };
  scene.Wait(0.1);
  tap();
  EXPECT_EQ(dealt, 0) << "still opening";
  scene.Wait(0.4);
  tap();
  tap();
  EXPECT_EQ(dealt, 1) << "already closing";
  scene.Wait(0.4);
  EXPECT_THROW(scene.Find("Deal"), base::Error);
}

}  // namespace
}  // namespace foundation
