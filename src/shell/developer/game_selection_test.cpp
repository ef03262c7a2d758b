#include "shell/developer/game_selection.h"

#include "shell/screens/test_screens.h"

namespace shell {
namespace {

class GameSelectionTest : public ShellScreensTest, public base::Owner {};

TEST_F(GameSelectionTest, OneGameIsChosenHoweverOftenSomebodyPresses) {
  interfaces::GameConfig config;
  interfaces::BuildTimeSettings settings{.AppVersion = "1.2.3"};
  scene.container.Instance(config);
  scene.container.Instance(settings);
  Start();
  engine::Node& view = scene.views.Load("developer/GameSelection", scene.stage.GetRoot(), &scene.container);
  std::vector<shared::GameId> chosen;
  view.Get<GameSelectionView>()->GameChosen.Subscribe(*this, [&](shared::GameId game) { chosen.push_back(game); });
  scene.Wait(0.1);
  SavePictures("game_selection");
  scene.Click("RommeButton");
  scene.Click("SkatButton");
  EXPECT_EQ(chosen, std::vector{shared::GameId::Romme});
  EXPECT_EQ(scene.Find("InfoText").Get<engine::Text>()->GetText(), "1.2.3  dev");
  view.Destroy();
}

}  // namespace
}  // namespace shell
