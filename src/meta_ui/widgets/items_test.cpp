#include "meta_ui/widgets/items.h"

#include <fstream>
#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "meta_ui/widgets.h"

namespace meta_ui {
namespace {

TEST(ItemIconImageTest, AnItemWithoutAPictureIsAQuestionMark) {
  foundation::TestScene scene;
  AddMetaUiWidgets(scene.widgets);
  scene.Start();
  const auto folder = std::filesystem::path{testing::TempDir()} / "items_test";
  std::filesystem::create_directories(folder);
  std::ofstream{folder / "Icon.xml"} << R"(<View><ItemIconImage id="Icon" box="0 0 50 50"/></View>)";
  engine::ViewLoader views{folder, scene.widgets};
  engine::Node& view = views.Load("Icon", scene.stage.GetRoot(), &scene.container);
  auto& icon = *view.GetInChildren<ItemIconImage>();
  icon.SetItem("item_sc");
  EXPECT_EQ(icon.GetImage().GetSprite(), scene.stage.GetSprites().Find("icons/item_sc"));
  icon.SetItem("item_of_next_year");
  EXPECT_EQ(icon.GetImage().GetSprite(), scene.stage.GetSprites().Find("icons/unknown"));
  view.Destroy();
}

}  // namespace
}  // namespace meta_ui
