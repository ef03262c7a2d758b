#include "meta_ui/info_screen.h"

#include <fstream>
#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "interfaces/ui_canvas_list.h"
#include "meta_ui/widgets.h"
#include "shell/widgets.h"

namespace meta_ui {
namespace {

class InfoScreenTest : public testing::Test {
 protected:
  void OpenWithPages(int count) {
    std::ofstream{folder / "Dot.xml"} << R"(<View presenter="GenericToggle" box="0 0 20 20"/>)";
    std::string pages;
    for (int page = 0; page < count; ++page) pages += R"(<Node box="0 0 400 300"/>)";
    std::ofstream{folder / "Infos.xml"} << R"(
      <View presenter="GenericPagesInfoScreenPresenter">
        <PagedScroll id="Pages" box="0 0 400 300"><Node id="Content" box="0 0 400 300">)" +
                                               pages + R"(</Node></PagedScroll>
        <InfoHeaderBarPresenter id="InfoHeaderBarPresenter">
          <GenericButton id="CloseButton"><Image color="#FFFFFF" pointer="true" box="0 400 40 40"/></GenericButton>
        </InfoHeaderBarPresenter>
        <GenericButton id="AlternativeCloseButton" box="0 500 40 40"/>
        <PaginationWidget id="PaginationWidget" dot="Dot"><Layout id="PaginationContainer"/></PaginationWidget>
      </View>)";
    shell::AddShellWidgets(scene.widgets);
    AddMetaUiWidgets(scene.widgets);
    scene.Start();
    scene.GetUi().Open(infos, interfaces::UiCanvasList::Screens);
    scene.Wait(0.5);
  }
  bool Sees(const std::string& name) {
    try {
      return scene.Find(name).IsActiveInHierarchy();
    } catch (const base::Error&) {
      return false;
    }
  }

  const std::filesystem::path folder = [] {
    auto made = std::filesystem::path{testing::TempDir()} / "info_screen_test";
    std::filesystem::create_directories(made);
    return made;
  }();
  const foundation::UiViewDefinition infos{"Infos"};
  foundation::TestScene scene{folder};
};

TEST_F(InfoScreenTest, OnlyTheLastPageHasTheButtonToLeave) {
  OpenWithPages(3);
  auto& pages = *scene.Find("Pages").Get<engine::PagedScroll>();
  EXPECT_TRUE(Sees("PaginationWidget"));
  EXPECT_FALSE(Sees("AlternativeCloseButton"));
  pages.ShowPage(2, false);
  scene.Wait(0.5);
  EXPECT_TRUE(Sees("AlternativeCloseButton"));
  EXPECT_EQ(scene.Find("PaginationWidget").Get<shell::PaginationWidget>()->GetCurrentPage(), 2);
}

TEST_F(InfoScreenTest, ASinglePageNeedsNoDotsAndCanBeLeftAtOnce) {
  OpenWithPages(1);
  EXPECT_FALSE(Sees("PaginationWidget"));
  EXPECT_TRUE(Sees("AlternativeCloseButton"));
  EXPECT_FALSE(scene.Find("Pages").Get<engine::PagedScroll>()->Horizontal);
}

}  // namespace
}  // namespace meta_ui
