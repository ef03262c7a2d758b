#include "shell/widgets/text_colors.h"

#include <fstream>

#include "shell/screens/test_screens.h"

namespace shell {
namespace {

using shared::GameId;

TEST(TextColorCatalogTest, UnknownPresetsAndGamesAreWhite) {
  const TextColorCatalog catalog{{{"Gold", "a", {"#FFD700", "#FFD701", "#FFD702", "#FFD703"}},
                                  {"Also gold", "b", {"#FFD700", "#000001", "#000002", "#000003"}}}};
  const engine::Color gold{0xFF, 0xD7, 0x00, 255};
  EXPECT_EQ(catalog.GetColorByGuid(GameId::Skat, "a"), gold);
  EXPECT_EQ(catalog.GetColorByGuid(GameId::Tarot, "b"), (engine::Color{0, 0, 3, 255}));
  EXPECT_EQ(catalog.GetColorByGuid(GameId::Skat, "c"), engine::Color{});
  EXPECT_EQ(catalog.GetColorByGuid(GameId::Blankard, "a"), engine::Color{});
  EXPECT_EQ(catalog.GetColorPresetForColor(GameId::Skat, gold)->PresetGuid, "a") << "the first of two";
  EXPECT_EQ(catalog.GetColorPresetForColor(GameId::Romme, gold), nullptr);
}

class LineLimiterTest : public ShellScreensTest {};

TEST_F(LineLimiterTest, ATextOfTooManyLinesGetsSmallLettersAndAHighBox) {
  Start();
  const auto folder = std::filesystem::path{testing::TempDir()} / "text_colors_test";
  std::filesystem::create_directories(folder);
  std::ofstream{folder / "Limited.xml"} << R"(
    <View box="0 0 600 100">
      <Text id="Text" box="0 0 600 100" size="55" overflow="wrap"><TextFieldLineLimiterWidget/></Text>
    </View>)";
  engine::ViewLoader loader{folder, scene.widgets};
  engine::Node& view = loader.Load("Limited", scene.stage.GetRoot(), &scene.container);
  auto& text = *view.GetInChildren<engine::Text>();
  const auto show = [&](const std::string& shown) {
    text.SetText(shown);
    scene.Wait(0.1);
    return std::pair{text.GetStyle().size, view.GetSize().y};
  };
  EXPECT_EQ(show("one\ntwo\nthree"), (std::pair{55.0f, 100.0f}));
  EXPECT_EQ(show("one\ntwo\nthree\nfour"), (std::pair{36.0f, 210.0f}));
  EXPECT_EQ(show("one"), (std::pair{55.0f, 100.0f}));
  view.Destroy();
}

}  // namespace
}  // namespace shell
