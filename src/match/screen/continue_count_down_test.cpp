#include "match/screen/continue_count_down.h"

#include "shell/screens/test_screens.h"

namespace match {
namespace {

class ContinueCountDownTest : public shell::ShellScreensTest, public base::Owner {};

TEST_F(ContinueCountDownTest, ShowsEachNumberForASecond) {
  base::ServerClock serverClock{scene.stage.clock};
  scene.container.Instance(serverClock);
  Start();
  auto& node = scene.views.Load("kit/PrimaryButton", scene.stage.GetRoot(), &scene.container);
  auto& button = *node.Get<shell::GenericButton>();
  const auto countDown = scene.container.Create<ContinueCountDown>();
  countDown->Start(*this, button, serverClock.UtcServer() + std::chrono::milliseconds{20'980});
  std::map<std::string, int> frames;
  for (int frame = 0; frame < 20 * 30; ++frame) {
    scene.Step();
    ++frames[button.GetLabel()->GetText()];
  }
  EXPECT_EQ(frames.size(), 20u);
  for (const auto& [number, count] : frames) EXPECT_NEAR(count, 30, 1) << number;

  countDown->Start(*this, button, serverClock.UtcServer() + std::chrono::seconds{5});
  countDown->Stop();
  button.SetLabelPlain("Danke");
  scene.Wait(3);
  EXPECT_EQ(button.GetLabel()->GetText(), "Danke");
  node.Destroy();
}

}  // namespace
}  // namespace match
