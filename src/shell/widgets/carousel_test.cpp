#include "shell/widgets/carousel.h"

#include <fstream>
#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "shell/widgets.h"

namespace shell {
namespace {

class ThreeTiles final : public CarouselWidget {
 public:
  std::string Opened;

 private:
  void OnFirstFrame() override {
    for (const char* name : {"First", "Second", "Third"}) pages.push_back(&Container->AddChild(name));
    for (engine::Node* page : pages) {
      page->SetSize({400, 300});
      page->Add<engine::Button>().Clicked.Subscribe(*this, [this, page] { Opened += page->GetName(); });
    }
    RefreshPaginationWidget();
    SetPage(0);
  }
  BOOST_DESCRIBE_CLASS(ThreeTiles, (CarouselWidget), (), (), ())
};

class CarouselTest : public testing::Test {
 protected:
  CarouselTest() {
    std::filesystem::create_directories(folder);
    std::ofstream{folder / "Tiles.xml"} << R"(<View presenter="ThreeTiles" box="0 0 400 300">
      <Image color="#FFFFFF" pointer="true"/>
      <Node id="Container"/>
      <PaginationWidget id="Pagination" dot="Dot"><Layout id="PaginationContainer"/></PaginationWidget></View>)";
    std::ofstream{folder / "Dot.xml"} << R"(<View presenter="GenericToggle" box="0 0 20 20"/>)";
    AddShellWidgets(scene.widgets);
    scene.widgets.Add<ThreeTiles>();
    scene.Start();
    tiles = scene.views.Load("Tiles", scene.stage.GetRoot(), &scene.container).Get<ThreeTiles>();
    scene.Wait(0.1);
  }
  // Within one frame.
  void Swipe() {
    scene.pointer.Press({100, 0});
    scene.pointer.Move({-100, 0});
    scene.pointer.Release({-100, 0});
  }

  const std::filesystem::path folder = std::filesystem::path{testing::TempDir()} / "carousel_test";
  foundation::TestScene scene{folder};
  ThreeTiles* tiles = nullptr;
};

TEST_F(CarouselTest, ATouchDuringASlideLeavesEveryTileInItsPlace) {
  Swipe();
  scene.Wait(0.1);
  scene.Click("Tiles");
  Swipe();
  scene.Wait(0.5);
  EXPECT_EQ(tiles->GetCurrentIndex(), 1);
  const engine::Node& shown = scene.Find("Second");
  EXPECT_EQ(shown.GetAnchoredPosition(), engine::Vec2{});
  EXPECT_EQ(shown.GetScale(), (engine::Vec2{1, 1}));
  EXPECT_FALSE(scene.stage.GetRoot().FindBelow("First")->IsActive());
  Swipe();
  scene.Wait(0.5);
  EXPECT_EQ(tiles->GetCurrentIndex(), 2);
}

TEST_F(CarouselTest, EachTapOpensTheTileThatWasSeenWhenTheFingerCameDown) {
  const struct {
    double AfterTurn, Hold;
    float Tremble;
    const char* Seen;
  } taps[] = {{0.02, 0.08, 0, "First"},   {0.1, 0.25, 0, "First"},   {0.13, 0.25, 30, "First"},
              {0.18, 0.08, 30, "Second"}, {0.28, 0.25, 0, "Second"}, {0.4, 5, 0, "Second"}};
  for (const auto& tap : taps) {
    tiles->SetPage(0);
    tiles->MoveLeft();
    scene.Wait(tap.AfterTurn);
    tiles->Opened.clear();
    scene.pointer.Press({});
    scene.pointer.Move({tap.Tremble, 0});
    scene.Wait(tap.Hold);
    scene.pointer.Release({tap.Tremble, 0});
    EXPECT_EQ(tiles->Opened, tap.Seen) << tap.AfterTurn;
    scene.Wait(1);
    EXPECT_EQ(scene.Find(tap.Seen).GetScale(), (engine::Vec2{1, 1}));
  }
}

TEST_F(CarouselTest, WhoDragsAwayAndBackOpensNothing) {
  scene.pointer.Press({});
  scene.pointer.Move({0, 100});
  scene.pointer.Move({});
  scene.pointer.Release({});
  scene.Wait(0.5);
  EXPECT_EQ(tiles->Opened, "");
  EXPECT_EQ(tiles->GetCurrentIndex(), 0);
}

TEST_F(CarouselTest, ATileIsGoneBeforeTheNextOneShows) {
  engine::Node& old = *scene.stage.GetRoot().FindBelow("First");
  engine::Node& next = *scene.stage.GetRoot().FindBelow("Second");
  tiles->MoveLeft();
  EXPECT_TRUE(scene.WaitUntil([&] {
    EXPECT_EQ(std::min(engine::GroupOf(old).Alpha, engine::GroupOf(next).Alpha), 0);
    return !old.IsActive();
  }));
  EXPECT_EQ(engine::GroupOf(next).Alpha, 1);
}

}  // namespace
}  // namespace shell
