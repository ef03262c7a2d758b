#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>

#include "engine/app_loop.h"
#include "engine/nodes/layout.h"
#include "engine/robot.h"
#include "engine/test_stage.h"
#include "engine/views/view_loader.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/layer_composition.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"

namespace engine {
namespace {

class WidgetsTest : public testing::Test, public base::Owner, public Robot {
 protected:
  WidgetsTest() { AddEngineWidgets(registry); }

  Node& Load(const std::string& text) {
    const auto folder = std::filesystem::path{testing::TempDir()} / "widgets_test";
    std::filesystem::create_directories(folder);
    std::ofstream{folder / "View.xml"} << "<View>" << text << "</View>";
    Node& view = ViewLoader{folder, registry}.Load("View", stage.GetRoot());
    stage.RunFrame();
    return view;
  }
  template <class T>
  T& Find(Node& view, const char* name) {
    return *view.FindBelow(name)->Get<T>();
  }
  Finger GetFinger() override { return {stage, pointer}; }
  void Step() override { stage.Step(0.016); }
  void RunFrames(AppLoop& loop, int count, double seconds = 0.016) {
    for (int frame = 0; frame < count; ++frame) {
      stage.clock.Step(base::FromSeconds(seconds));
      loop.RunFrame();
    }
  }
  void Click(AppLoop& loop, Vec2 place) {
    for (const SDL_EventType type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      SDL_Event event{.type = type};
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = static_cast<int>(place.x);
      event.button.y = static_cast<int>(place.y);
      SDL_PushEvent(&event);
      RunFrames(loop, 1);
    }
  }

  TestStage stage;
  WidgetRegistry registry;
  Pointer pointer{stage};
};

TEST_F(WidgetsTest, LayoutsPlaceVisibleChildrenAndTakeTheirSize) {
  Node& view = Load(
      R"(<Layout id="Column" kind="vertical" box="0 0 400 10" padding="10 20 10 20" spacing="0 5" fit-height="true">
    <Image id="A" box="0 0 100 50"/><Image id="B" box="0 0 100 50" active="false"/><Image id="C" box="0 0 200 80"/>
  </Layout>
  <Layout id="Grid" kind="grid" box="0 500 250 400" spacing="10 10" align="0 0">
    <Image id="G1" box="0 0 100 40"/><Image id="G2" box="0 0 100 40"/><Image id="G3" box="0 0 100 40"/>
  </Layout>)");
  Node& column = *view.FindBelow("Column");
  EXPECT_EQ(column.GetSize(), (Vec2{400, 20 + 50 + 5 + 80 + 20}));
  const float top = column.GetWorldCorners()[1].y;
  EXPECT_EQ(view.FindBelow("A")->GetWorldCorners()[1].y, top - 20);
  EXPECT_EQ(view.FindBelow("C")->GetWorldCorners()[1].y, top - 75);
  EXPECT_EQ(view.FindBelow("G3")->GetPosition() - view.FindBelow("G1")->GetPosition(), (Vec2{0, -50}));

  Node& pressed = *view.FindBelow("G2");
  const Vec2 place = pressed.GetPosition();
  pressed.SetScale(1.5f);
  stage.RunFrame();
  EXPECT_EQ(pressed.GetPosition(), place);
}

TEST_F(WidgetsTest, NestedLayoutsSettleInOneFrame) {
  Node& view = Load(R"(<Layout id="Outer" kind="vertical" box="0 0 400 10" fit-height="true" fill="true" once="true">
    <Layout id="Inner" kind="vertical" box="0 0 10 10" fit-height="true" fill="true">
      <Text id="Note" with="TextFitter" fit-height="true" box="0 0 10 10" overflow="wrap"
        content="A note that needs more than one line of this width to be told in full"/>
      <Node box="0 0 10 50"/>
    </Layout>
    <Node id="Last" box="0 0 10 30"/>
  </Layout>)");
  Node& note = *view.FindBelow("Note");
  EXPECT_EQ(note.GetSize().x, 400);
  EXPECT_GT(note.Get<Text>()->CountLines(), 1u);
  EXPECT_EQ(view.FindBelow("Outer")->GetSize().y, note.GetSize().y + 50 + 30);
  EXPECT_EQ(view.FindBelow("Last")->GetWorldCorners()[0].y, view.FindBelow("Outer")->GetWorldCorners()[0].y);
}

TEST_F(WidgetsTest, AFittedTextKeepsItsPlaceWhenItIsCut) {
  Node& view = Load(R"(<Text id="Name" fit-width="200" box="0 0 10 40" content="Wolfgang Amadeus Theophilus"/>)");
  EXPECT_EQ(view.FindBelow("Name")->GetSize().x, 200);
  stage.GetScreen().SetDrawsEveryFrame(true);
  for (int frame = 0; frame < 5; ++frame) stage.RunFrame();
  EXPECT_EQ(view.FindBelow("Name")->GetSize().x, 200);
}

TEST_F(WidgetsTest, ALongWordBreaksBehindItsHyphenWhereTwoLinesFit) {
  Node& view = Load(R"(<Text id="Low" box="0 0 200 40" content="Mecklenburg-Vorpommern"/>
    <Text id="High" box="0 0 200 84" content="Mecklenburg-Vorpommern"/>
    <Text id="Wide" box="0 0 600 84" content="Mecklenburg-Vorpommern"/>)");
  EXPECT_EQ(Find<Text>(view, "Low").CountLines(), 1u);
  EXPECT_EQ(Find<Text>(view, "High").CountLines(), 2u);
  EXPECT_EQ(Find<Text>(view, "Wide").CountLines(), 1u);
}

TEST_F(WidgetsTest, TagsOfPlayersAreLettersAndThoseOfTextsHaveBounds) {
  Node& view = Load(R"(<Text id="Name" rich="false" content="&lt;size=9999&gt;X"/>
    <Text id="Message" content="&lt;size=9999&gt;X"/>)");
  EXPECT_GT(Find<Text>(view, "Name").GetPreferredSize().x, 4 * 32);
  EXPECT_LT(Find<Text>(view, "Name").GetPreferredSize().x, 12 * 32);
  EXPECT_LT(Find<Text>(view, "Message").GetPreferredSize().x, 500);
}

TEST_F(WidgetsTest, LettersWithDotsStandOnTheSameLine) {
  for (const int pixels : {20, 44, 92}) {
    Font& font = stage.GetFonts().Get(Face::Heavy, pixels);
    const auto& plain = font.Get(U'O');
    const auto& dotted = font.Get(U'\u00D6');
    EXPECT_EQ(dotted.height, plain.height) << pixels;
  }
}

TEST_F(WidgetsTest, ScrollsByDragWithinItsEndsAndLeavesClicksAlone) {
  Node& view = Load(R"(<ScrollView id="List" box="760 340 400 400"><Node id="Content" box="0 0 400 1000">
    <Button id="Row" box="0 0 400 100"><Image pointer="true"/></Button></Node></ScrollView>)");
  auto& list = Find<ScrollView>(view, "List");
  int clicks = 0;
  Find<Button>(view, "Row").Clicked.Subscribe(*this, [&] { ++clicks; });
  EXPECT_EQ(list.GetNormalizedPosition(), (Vec2{0, 1}));

  Drag({0, 150}, {0, -100});
  Wait(1);
  EXPECT_NEAR(list.GetNormalizedPosition().y, 1, 0.001) << "springs back to the upper end";
  pointer.Press({0, 150});
  pointer.Move({0, -100});
  pointer.Cancel();
  Wait(1);
  EXPECT_NEAR(list.GetNormalizedPosition().y, 1, 0.001) << "does not stick to the pointer";
  Drag({0, 150}, {0, 250});
  // The distance that turns a press into a drag does not count.
  EXPECT_NEAR(list.GetNormalizedPosition().y, 1 - 100.0 / 600, 0.03);
  EXPECT_EQ(clicks, 0);
  list.SetNormalizedPosition({0, 1});
  GetFinger().Tap({0, 150});
  EXPECT_EQ(clicks, 1);
  Drag({-100, 150}, {100, 150});
  EXPECT_EQ(clicks, 1) << "a swipe across means no row";
  list.OnWheel({0, -1});
  EXPECT_LT(list.GetNormalizedPosition().y, 1) << "turned towards the player, it shows what stands below";

  list.SetNormalizedPosition({0, 1});
  Drag({0, -100}, {0, 0});
  const float thrown = list.GetNormalizedPosition().y;
  Step();
  const float caught = list.GetNormalizedPosition().y;
  EXPECT_LT(caught, thrown) << "glides on";
  pointer.Press({0, 100});
  Wait(0.5);
  pointer.Release({0, 100});
  EXPECT_EQ(list.GetNormalizedPosition().y, caught) << "and stands when touched";
  EXPECT_EQ(clicks, 1);

  list.GetContent().SetSize({400, 300});
  list.SetNormalizedPosition({0, 0});
  EXPECT_EQ(list.GetNormalizedPosition(), (Vec2{0, 1}));
}

TEST_F(WidgetsTest, ADragIsMeantForWhatWasTouched) {
  Node& view = Load(R"(<ScrollView id="List" box="760 340 400 400"><Node id="Content" box="0 0 400 1000">
    <Image id="Rows" box="0 0 400 1000" pointer="true"/></Node></ScrollView>)");
  auto& list = Find<ScrollView>(view, "List");
  pointer.Press({0, 0});
  list.GetNode().SetPosition({500, 0});
  pointer.Move({0, 100});
  pointer.Move({0, 200});
  EXPECT_LT(list.GetNormalizedPosition().y, 1);
  pointer.Cancel();
}

TEST_F(WidgetsTest, AFingerThatRestsBeforeItLeavesThrowsNoList) {
  Node& view = Load(R"(<ScrollView id="List" box="760 340 400 400"><Node id="Content" box="0 0 400 4000">
    <Image id="Rows" box="0 0 400 4000" pointer="true"/></Node></ScrollView>)");
  auto& list = Find<ScrollView>(view, "List");
  const auto drag = [&](double rest) {
    list.SetNormalizedPosition({0, 1});
    pointer.Press({0, -150});
    for (const Vec2 place : WayBetween({0, -150}, {0, 100})) {
      pointer.Move(place);
      Step();
    }
    Wait(rest);
    pointer.Release({0, 100});
    const float place = list.GetNormalizedPosition().y;
    Wait(1);
    return place - list.GetNormalizedPosition().y;
  };
  EXPECT_GT(drag(0), 0.01);
  EXPECT_FLOAT_EQ(drag(0.3), 0);
}

TEST_F(WidgetsTest, AViewMayCenterWhatFits) {
  Node& view = Load(R"(<ScrollView id="List" horizontal="true" vertical="false" centered="true" box="760 340 400 400">
    <Node id="Content" box="100 0 200 400"/></ScrollView>)");
  auto& list = Find<ScrollView>(view, "List");
  const Vec2 middle = list.GetContent().GetLocalPosition();
  Drag({0, 0}, {90, 0});
  Wait(1);
  EXPECT_NEAR(list.GetContent().GetLocalPosition().x, middle.x, 0.5);
  list.OnWheel({1, 0});
  EXPECT_NEAR(list.GetContent().GetLocalPosition().x, middle.x, 0.5);

  list.GetContent().SetSize({600, 400});
  list.SetNormalizedPosition({0, 0});
  Drag({0, 0}, {90, 0});
  Wait(1);
  EXPECT_NEAR(list.GetNormalizedPosition().x, 0, 0.001) << "what doesn't fit starts at the edge";

  list.GetContent().SetSize({200, 400});
  Step();
  EXPECT_NEAR(list.GetContent().GetLocalPosition().x, middle.x, 0.5) << "nobody sees it move";
}

TEST_F(WidgetsTest, PagesComeToRestOnePageFurther) {
  Node& view =
      Load(R"(<PagedScroll id="Pages" box="660 340 600 400"><Node id="Content" box="0 0 600 400"/></PagedScroll>)");
  auto& pages = Find<PagedScroll>(view, "Pages");
  std::vector<int> shown;
  pages.PageChanged.Subscribe(*this, [&](int page) { shown.push_back(page); });
  pages.ShowPage(0);
  Drag({0, 0}, {-250, 0});
  Wait(1);
  for (int page = 0; page < 3; ++page) pages.AddPage(view.AddChild("Page"));
  Drag({100, 0}, {-250, 0});
  Wait(1);
  Drag({-100, 0}, {60, 0});
  Wait(1);
  pages.ShowPage(7);
  pages.ShowPage(2, false);
  EXPECT_EQ(shown, (std::vector{1, 0, 2}));
  EXPECT_NEAR(pages.GetNormalizedPosition().x, 1, 0.001);
  // Half a step of the wheel turns no page, and does not leave the view between two.
  pages.OnWheel({0, 0.5f});
  Wait(1);
  EXPECT_EQ(pages.GetCurrentPage(), 2);
  pages.OnWheel({0, 0.5f});
  // The rest of a swipe on a touchpad.
  for (int step = 0; step < 30; ++step) {
    Step();
    pages.OnWheel({0, 1});
  }
  Wait(1);
  EXPECT_EQ(pages.GetCurrentPage(), 1);
  EXPECT_NEAR(pages.GetNormalizedPosition().x, 0.5, 0.001);
}

TEST_F(WidgetsTest, TogglesSlidersAndFieldsTellOnlyOfChanges) {
  Node& view = Load(R"(<ToggleGroup id="Group">
      <Toggle id="First" on="true"><Image id="On"/></Toggle><Toggle id="Second"><Image id="On"/></Toggle>
    </ToggleGroup>
    <Slider id="Slider" box="0 0 100 10" maximum="10"><Node id="Knob" box="0 0 10 10"/></Slider>
    <InputField id="Name" limit="4"><Text id="Text"/></InputField>
    <Dropdown id="Choice"><Text id="Caption"/><Node id="List">
      <Button id="Option1"><Text/></Button><Button id="Option2"><Text/></Button></Node></Dropdown>)");
  auto& second = Find<Toggle>(view, "Second");
  second.Click();
  second.Click();
  EXPECT_TRUE(second.IsOn());
  EXPECT_FALSE(Find<Toggle>(view, "First").IsOn());
  EXPECT_TRUE(second.GetNode().Find("On")->IsActive());

  auto& slider = Find<Slider>(view, "Slider");
  int changes = 0;
  slider.ValueChanged.Subscribe(*this, [&](float) { ++changes; });
  slider.SetValue(20);
  slider.SetValue(10);
  EXPECT_EQ(slider.GetValue(), 10);
  EXPECT_EQ(changes, 1);

  auto& name = Find<InputField>(view, "Name");
  name.SetFilter([](char32_t letter) { return letter != U'|'; });
  int refusals = 0;
  name.LetterRefused.Subscribe(*this, [&] { ++refusals; });
  name.SetFocus(true);
  stage.GetTypingTarget()->OnTyped("Jö|rg😀!");
  EXPECT_EQ(name.GetText(), "Jörg");
  EXPECT_EQ(refusals, 1);
  stage.GetTypingTarget()->OnKey("Backspace");
  stage.GetTypingTarget()->OnTyped("😀");
  stage.GetTypingTarget()->OnKey("Return");
  EXPECT_EQ(name.GetText(), "Jör😀");
  EXPECT_EQ(refusals, 1);
  EXPECT_EQ(stage.GetTypingTarget(), nullptr);
  name.SetFocus(true);
  for (const char* key : {"Left", "Left", "Delete", "Home", "Right"}) stage.GetTypingTarget()->OnKey(key);
  stage.GetTypingTarget()->OnTyped("aber");
  EXPECT_EQ(name.GetText(), "Jaö😀") << "there is room for one";
  stage.GetTypingTarget()->OnKey("Ctrl+A");
  stage.GetTypingTarget()->OnTyped("|");
  EXPECT_EQ(name.GetText(), "Jaö😀") << "nothing has come in its place";
  stage.GetTypingTarget()->OnTyped("Ben");
  EXPECT_EQ(name.GetText(), "Ben");
  GetFinger().Tap({2000, 0});
  EXPECT_FALSE(name.HasFocus());

  auto& choice = Find<Dropdown>(view, "Choice");
  choice.SetOptions({"one", "two", "three"});
  choice.Click();
  Find<Button>(view, "Option2").Click();
  EXPECT_EQ(choice.GetValue(), 1);
  EXPECT_FALSE(view.FindBelow("List")->IsActive());
}

TEST_F(WidgetsTest, AGroupKeepsThePointerFromItsControls) {
  Node& view = Load(R"(<CanvasGroup id="Group">
      <Button id="Button" box="0 0 100 100"><PointerArea/></Button>
      <Slider id="Slider" box="200 0 100 100"><PointerArea/></Slider>
    </CanvasGroup>)");
  int clicks = 0;
  auto& button = Find<Button>(view, "Button");
  auto& slider = Find<Slider>(view, "Slider");
  button.Clicked.Subscribe(*this, [&] { ++clicks; });
  const auto tryBoth = [&] {
    GetFinger().Tap(button.GetNode());
    GetFinger().Tap(slider.GetNode());
  };
  Find<CanvasGroup>(view, "Group").Interactable = false;
  tryBoth();
  EXPECT_EQ(clicks, 0);
  EXPECT_EQ(slider.GetValue(), 0);
  Find<CanvasGroup>(view, "Group").Interactable = true;
  tryBoth();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(slider.GetValue(), 0.5f);
  slider.SetValue(1);
  slider.SetInteractable(false);
  tryBoth();
  EXPECT_EQ(slider.GetValue(), 1) << "it only shows something";
}

TEST_F(WidgetsTest, ADoubleClickMeansOnlyWhatItsFirstClickHits) {
  Node& view = Load(R"(<Button id="Play" box="0 0 100 100"><PointerArea/></Button>
    <Button id="Close" box="0 0 100 100"><PointerArea/></Button>)");
  Node& close = *view.FindBelow("Close");
  const Vec2 place = close.ToWorld(close.GetRect().Center());
  int matches = 0;
  Find<Button>(view, "Play").Clicked.Subscribe(*this, [&] { ++matches; });
  Find<Button>(view, "Close").Clicked.Subscribe(*this, [&] { close.SetActive(false); });
  const Vec2 trembled = place + Vec2{Pointer::DragThreshold, 0};
  const auto doubleClick = [&] {
    for (const bool isSecond : {false, true}) {
      pointer.Press(place, isSecond);
      pointer.Move(trembled);
      pointer.Release(trembled);
    }
  };
  doubleClick();
  EXPECT_EQ(matches, 0) << "it only closes what lay in front";
  doubleClick();
  EXPECT_EQ(matches, 2) << "what stays there takes both";
}

TEST_F(WidgetsTest, WhoWasTooEarlyForAQuestionAnswersItWithHisNextClick) {
  for (const bool isCostly : {false, true}) {
    Node& view = Load(fmt::format(R"(<Button id="Answer" costly="{}" box="0 0 100 100"><PointerArea/></Button>
      <PointerArea id="Block" box="0 0 100 100"/>)",
                                  isCostly));
    Node& block = *view.FindBelow("Block");
    const Vec2 place = block.ToWorld(block.GetRect().Center());
    int answers = 0;
    Find<Button>(view, "Answer").Clicked.Subscribe(*this, [&] { ++answers; });
    for (const bool isSecond : {false, true}) {
      pointer.Press(place, isSecond);
      pointer.Release(place);
      block.SetActive(false);
    }
    EXPECT_EQ(answers, isCostly ? 0 : 1);
    view.SetActive(false);
  }
}

TEST_F(WidgetsTest, ASlowDoubleClickMeansOnlyWhatItsFirstClickHits) {
  struct Case {
    const char* what;
    int frames;
    double secondsPerFrame;
    const char* costly;
    int matches;
  };
  constexpr Case cases[]{{"a machine that holds up its frames", 3, 0.3, "false", 0},
                         {"he has seen what lies there now", 50, 0.016, "false", 1},
                         {"also on a slow machine", 6, 0.08, "false", 1},
                         {"he pays for nothing so soon", 50, 0.016, "true", 0},
                         {"he has made up his mind", 100, 0.016, "true", 1}};
  AppLoop loop{stage};
  for (const Case& now : cases) {
    Node& view = Load(fmt::format(R"(<Button id="Play" costly="{}" box="0 0 100 100"><PointerArea/></Button>
      <Button id="Close" box="0 0 100 100"><PointerArea/></Button>)",
                                  now.costly));
    Node& close = *view.FindBelow("Close");
    const Vec2 place = stage.ToPixel(close.ToWorld(close.GetRect().Center()));
    int matches = 0;
    Find<Button>(view, "Play").Clicked.Subscribe(*this, [&] { ++matches; });
    Find<Button>(view, "Close").Clicked.Subscribe(*this, [&] { close.SetActive(false); });
    RunFrames(loop, 100);
    Click(loop, place);
    EXPECT_FALSE(close.IsActive());
    RunFrames(loop, now.frames, now.secondsPerFrame);
    Click(loop, place);
    EXPECT_EQ(matches, now.matches) << now.what;
    view.SetActive(false);
  }
}

TEST_F(WidgetsTest, WhoRaisesTheWindowWithAClickSpendsNothing) {
  AppLoop loop{stage};
  for (const bool isCostly : {false, true}) {
    Node& view = Load(fmt::format(R"(<Button id="Play" costly="{}" box="0 0 100 100"><PointerArea/></Button>
          <InputField id="Name" box="200 0 100 100"><PointerArea/><Text id="Text"/></InputField>)",
                                  isCostly));
    const Node& play = *view.FindBelow("Play");
    const Vec2 place = stage.ToPixel(play.ToWorld(play.GetRect().Center()));
    int clicks = 0;
    Find<Button>(view, "Play").Clicked.Subscribe(*this, [&] { ++clicks; });
    SDL_Event focus{.type = SDL_WINDOWEVENT};
    focus.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
    SDL_PushEvent(&focus);
    Click(loop, place);
    RunFrames(loop, 10);
    Click(loop, place);
    EXPECT_EQ(clicks, isCostly ? 0 : 2) << "a double click raises it too";
    RunFrames(loop, 100);
    Click(loop, place);
    EXPECT_EQ(clicks, isCostly ? 1 : 3);
    SDL_PushEvent(&focus);
    RunFrames(loop, 15);
    Click(loop, place);
    EXPECT_EQ(clicks, isCostly ? 2 : 4) << "the focus follows the mouse";
    SDL_PushEvent(&focus);
    const Node& name = *view.FindBelow("Name");
    Click(loop, stage.ToPixel(name.ToWorld(name.GetRect().Center())));
    EXPECT_EQ(stage.GetTypingTarget(), name.Get<InputField>());
    view.SetActive(false);
  }
}

TEST_F(WidgetsTest, WhoKeepsClickingIsHeardAfterAWhile) {
  Node& view = Load(R"(<Button id="Play" costly="true" box="0 0 100 100"><PointerArea/></Button>
    <Button id="Close" box="0 0 100 100"><PointerArea/></Button>)");
  Node& close = *view.FindBelow("Close");
  const Vec2 place = stage.ToPixel(close.ToWorld(close.GetRect().Center()));
  AppLoop loop{stage};
  int matches = 0;
  Find<Button>(view, "Play").Clicked.Subscribe(*this, [&] { ++matches; });
  Find<Button>(view, "Close").Clicked.Subscribe(*this, [&] { close.SetActive(false); });
  RunFrames(loop, 100);
  for (int count = 1; count <= 4; ++count) {
    Click(loop, place);
    RunFrames(loop, 16);
  }
  EXPECT_EQ(matches, 0) << "he has not seen yet what lies there now";
  for (int count = 5; count <= 6; ++count) {
    Click(loop, place);
    RunFrames(loop, 16);
  }
  EXPECT_EQ(matches, 1) << "he wants it";
}

TEST_F(WidgetsTest, WhoKeepsClickingClosesOneViewAfterTheOther) {
  Node& view = Load(R"(<Button id="Below" box="0 0 100 100"><PointerArea/></Button>
    <Button id="Above" box="0 0 100 100"><PointerArea/></Button>)");
  const Node& above = *view.FindBelow("Above");
  const Vec2 place = stage.ToPixel(above.ToWorld(above.GetRect().Center()));
  for (const char* name : {"Below", "Above"}) {
    Button& close = Find<Button>(view, name);
    close.Clicked.Subscribe(*this, [&close] { close.GetNode().SetActive(false); });
  }
  AppLoop loop{stage};
  RunFrames(loop, 100);
  for (int count = 1; count <= 3; ++count) {
    EXPECT_TRUE(view.FindBelow("Below")->IsActive()) << count;
    Click(loop, place);
    RunFrames(loop, 20);
  }
  EXPECT_FALSE(view.FindBelow("Below")->IsActive());
}

TEST_F(WidgetsTest, ALayerCompositionShowsOneLayerOrNone) {
  Node& view = Load(R"(<LayerComposition id="Layers"><Node id="A"/><Node id="B"/></LayerComposition>)");
  auto& layers = Find<LayerComposition>(view, "Layers");
  layers.SetActiveLayer("B");
  EXPECT_FALSE(view.FindBelow("A")->IsActive());
  EXPECT_TRUE(view.FindBelow("B")->IsActive());
  layers.SetActiveLayer("C");
  EXPECT_FALSE(view.FindBelow("B")->IsActive());
}

}  // namespace
}  // namespace engine
