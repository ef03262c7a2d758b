#include <filesystem>
#include <gtest/gtest.h>
#include <set>

#include "games/test_lobby.h"
#include "shell/screens/test_screens.h"

namespace games {
namespace {

class ViewsTest : public LobbyTest {
 protected:
  ViewsTest() {
    scene.container.Instance<interfaces::IAppService>(app);
    scene.container.Single<shell::TestAgeRules, interfaces::IAgeVerificationService>();
  }
  shell::TestApp app;
};

// The views that the UI system opens lie side by side; the parts that they use lie in folders, apart from those that
// one game has instead of the others.
std::set<std::string> ViewsOf(const std::filesystem::path& folder) {
  std::set<std::string> views;
  if (!std::filesystem::exists(folder)) return views;
  for (const auto& entry : std::filesystem::directory_iterator{folder}) {
    if (entry.path().extension() == ".xml") views.insert(entry.path().stem());
  }
  return views;
}

// A part that a presenter wants and its file lacks, a misspelt attribute or a missing picture is an error at load:
// it must not wait for the player who opens the view first.
TEST_F(ViewsTest, EveryViewOfEveryGameLoads) {
  Start({}, {});
  const auto folder = engine::TestStage::AssetFolder() / "views";
  for (const std::string game : {"skat", "maumau", "romme", "tarot"}) {
    engine::ViewLoader views{folder, scene.widgets};
    views.SetGameFolder(game);
    auto names = ViewsOf(folder);
    ASSERT_FALSE(names.empty());
    names.merge(ViewsOf(folder / game));
    for (const std::string& name : names) {
      EXPECT_NO_THROW(views.Load(name, scene.stage.GetRoot(), &scene.container).Destroy()) << game << " " << name;
    }
    scene.Wait(0.1);
  }
}

}  // namespace
}  // namespace games
