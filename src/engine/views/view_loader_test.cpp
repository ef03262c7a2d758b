#include "engine/views/view_loader.h"

#include <fstream>
#include <gtest/gtest.h>

#include "engine/pointer.h"
#include "engine/test_stage.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

struct Greeter {
  std::string word = "hello";
};

class TestPresenter final : public Component {
 public:
  Child<Text> Title;
  Child<Button> OkButton;
  Children<Image> Star;
  OptionalChild<Node> Hint;
  base::Inject<Greeter> greeter;
  int clicks = 0;

 private:
  void OnEnabled() override {
    OkButton->Clicked.Subscribe(*this, [this] { ++clicks; });
  }
  BOOST_DESCRIBE_CLASS(TestPresenter, (), (Title, OkButton, Star, Hint), (), ())
};

class ForgetfulPresenter final : public Component {
  Child<Text> Title;
  Child<Button> OkButton;
  BOOST_DESCRIBE_CLASS(ForgetfulPresenter, (), (), (), (Title))
};

class ViewLoaderTest : public testing::Test {
 protected:
  ViewLoaderTest() {
    std::filesystem::create_directories(folder / "kit");
    AddEngineWidgets(registry);
    registry.Add<TestPresenter>();
    registry.Add<ForgetfulPresenter>();
    container.Instance(greeter);
    Write("kit/Frame", R"(<View box="0 0 400 200">
  <Image id="Ground" sprite="panel"/>
  <Text id="Title" box="20 10 360 50" style="popup-title" content="{title|No title}"/>
  <Node id="Content" box="0 60 400 140"/>
</View>)");
  }

  void Write(const std::string& name, const std::string& text) { std::ofstream{folder / (name + ".xml")} << text; }
  std::string ErrorOf(const std::string& view) {
    try {
      loader.Load(view, stage.GetRoot(), &container);
    } catch (const base::Error& error) {
      return error.what();
    }
    return "";
  }

  const std::filesystem::path folder = std::filesystem::path{testing::TempDir()} / "view_loader_test";
  TestStage stage;
  WidgetRegistry registry;
  Greeter greeter;
  base::Container container;
  ViewLoader loader{folder, registry};
};

TEST_F(ViewLoaderTest, JoinsFilesPartsAndServices) {
  Write("Popup", R"(<View presenter="TestPresenter">
  <Use view="kit/Frame" box="760 440 400 200" title="Well done">
    <Text id="Title" color="#FF0000"/>
    <Button id="OkButton" box="100 20 200 100"><Image sprite="button_primary" pointer="true"/></Button>
    <Image id="Star1" box="0 0 10 10"/>
    <Image id="Star2" box="0 0 10 10"/>
  </Use>
</View>)");
  Node& view = loader.Load("Popup", stage.GetRoot(), &container);
  auto& presenter = *view.Get<TestPresenter>();
  EXPECT_EQ(presenter.Title->GetText(), "Well done");
  EXPECT_EQ(presenter.Title->GetColor(), (Color{255, 0, 0, 255}));
  EXPECT_EQ(presenter.Title->GetStyle().size, 54);
  EXPECT_EQ(presenter.Star.size(), 2u);
  EXPECT_FALSE(presenter.Hint);
  EXPECT_EQ(presenter.greeter->word, "hello");

  // The button lies 20 below the content, which lies 60 below the frame's top at 440.
  EXPECT_EQ(presenter.OkButton->GetNode().GetPosition(), (Vec2{0, 540 - 440 - 60 - 20 - 50}));
  stage.RunFrame();
  Pointer pointer{stage};
  const Vec2 middle = presenter.OkButton->GetNode().GetPosition();
  pointer.Press(middle);
  pointer.Release(middle + Vec2{5, 5});
  pointer.Press(middle);
  pointer.Release(middle + Vec2{500, 0});
  EXPECT_EQ(presenter.clicks, 1);
}

// A view is loaded below a parent of another size, and moved to its place on the screen afterwards.
TEST_F(ViewLoaderTest, WhatStretchesIsFilledAsItWasDrawn) {
  Write("Frame", R"(<View><Node id="Content" anchor="stretch" box="100 0 1720 1080"/></View>)");
  Write("Screen", R"(<View><Use view="Frame">
      <Use view="Tile" box="0 0 400 800"/>
      <Node id="Wide" anchor="stretch" box="20 30 1680 1000"/><Node id="Right" anchor="right" box="1620 490 100 100"/>
    </Use></View>)");
  Write("Tile",
        R"(<View anchor="stretch" box="0 0 200 100"><Node id="Face" anchor="stretch" box="0 0 200 100"/></View>)");
  Node& nursery = stage.GetRoot().AddChild("Nursery");
  Node& screen = loader.Load("Screen", nursery);
  screen.SetParent(stage.GetRoot());
  EXPECT_EQ(screen.FindBelow("Wide")->GetSize(), (Vec2{1680, 1000}));
  EXPECT_EQ(screen.FindBelow("Face")->GetSize(), (Vec2{400, 800}));
  EXPECT_EQ(screen.FindBelow("Right")->GetPosition(), (Vec2{810, 0}));
}

TEST_F(ViewLoaderTest, ErrorsNameViewLineAndReason) {
  Write("NoPart", "<View presenter=\"TestPresenter\">\n  <Text id=\"Title\"/>\n</View>");
  Write("Unlisted", R"(<View presenter="ForgetfulPresenter"><Text id="Title"/><Button id="OkButton"/></View>)");
  Write("Typo", "<View>\n\n  <Image sprit=\"panel\"/>\n</View>");
  Write("Unknown", "<View>\n  <Image/>\n  <Imag/>\n</View>");
  Write("Broken", "<View>\n  <Image>\n</View>");
  Write("Loop", "<View><Use view=\"Loop\"/></View>");
  const std::pair<const char*, const char*> cases[] = {
      {"NoPart", "View NoPart, line 1, <View>: the part \"OkButton\" is missing or of another kind"},
      {"Unlisted",
       "View Unlisted, line 1, <View>: engine::(anonymous namespace)::ForgetfulPresenter doesn't list the part behind "
       "\"Title\" (engine::Button) in BOOST_DESCRIBE_CLASS"},
      {"Typo", "View Typo, line 3, <Image>: unknown attribute \"sprit\""},
      {"Unknown", "View Unknown, line 3, <Imag>: nobody registers \"Imag\""},
      {"Broken", "View Broken, line 3"},
      {"Loop", "View Loop, line 1, <Use>: a view uses itself"},
      {"Nowhere", "View Nowhere: there is no such file"}};
  for (const auto& [view, message] : cases) EXPECT_EQ(ErrorOf(view).substr(0, std::strlen(message)), message);
  stage.RunFrame();
  EXPECT_TRUE(stage.GetRoot().GetChildren().empty());
}

}  // namespace
}  // namespace engine
