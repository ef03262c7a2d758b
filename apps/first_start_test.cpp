#include <gtest/gtest.h>
#include <thread>

#include "foundation/ui_system.h"
#include "games/common/app.h"
#include "games/skat/skat_game.h"
#include "interfaces/player_profile.h"
#include "service/service.h"

namespace {

// The whole app with its own service, played by the test. The clock moves only while nothing is under way.
class AppTest : public testing::Test {
 protected:
  AppTest() {
    std::filesystem::remove_all(folder);
    service = std::make_unique<service::Service>(service::ServiceOptions{.folder = folder, .design = "assets/design"});
  }
  ~AppTest() override { app.reset(); }

  void Start() {
    app.reset();
    app = std::make_unique<games::App>(Screen(), loop,
                                       games::AppOptions{.Game = skat::SkatGame(),
                                                         .Service = service->Info(),
                                                         .PlayerFolder = folder + "/players/anna",
                                                         .DeviceLocale = "de_DE"});
  }

  void Step() {
    const auto& http = app->GetScene().Get<platform::IHttpClient>();
    if (http.CallsUnderWay() > 0 || loop.HasBackgroundWork()) {
      std::this_thread::yield();
    } else {
      clock.Step(std::chrono::milliseconds{16});
    }
    app->GetLoop().RunFrame();
  }
  bool RunUntil(const std::function<bool()>& condition) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds{60};
    while (!condition()) {
      if (std::chrono::steady_clock::now() > limit) return false;
      Step();
    }
    return true;
  }
  void Wait(double seconds) {
    const double end = clock.UnscaledTime() + seconds;
    RunUntil([&] { return clock.UnscaledTime() >= end; });
  }

  engine::Node* FindSeen(const engine::Node& node, const std::string& name) {
    const auto& children = node.GetChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
      if (!(*child)->IsActiveInHierarchy()) continue;
      if ((*child)->GetName() == name) return child->get();
      if (engine::Node* found = FindSeen(**child, name)) return found;
    }
    return nullptr;
  }
  bool Sees(const std::string& name) { return FindSeen(app->GetStage().GetRoot(), name) != nullptr; }
  void Click(const std::string& name) {
    const engine::Node& node = *FindSeen(app->GetStage().GetRoot(), name);
    const engine::Vec2 middle = node.ToWorld(node.GetRect().Center());
    app->GetLoop().GetPointer().Press(middle);
    app->GetLoop().GetPointer().Release(middle);
  }
  void SavePicture(const std::string& name) {
    std::filesystem::create_directories("build/test/pictures");
    Screen().SavePng("build/test/pictures/" + name + ".png");
  }

  static engine::Screen& Screen() {
    static engine::Screen& screen = *new engine::Screen("Test", 1920, 1080);
    return screen;
  }

  std::string folder = testing::TempDir() + "first_start_test";
  std::unique_ptr<service::Service> service;
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  std::unique_ptr<games::App> app;
};

TEST_F(AppTest, AGuestSignsInAndComesBackAsTheSamePlayer) {
  Start();
  Wait(0.2);
  SavePicture("start_launcher");
  ASSERT_TRUE(RunUntil([&] { return Sees("GuestButton"); }));
  Wait(1);
  SavePicture("start_sign_in");
  Click("GuestButton");
  ASSERT_TRUE(RunUntil([&] { return Sees("HomeScreen"); }));
  Wait(2);
  SavePicture("start_home");
  const std::string name = app->GetScene().Get<interfaces::IPlayerProfileService>().MyPublicProfile()->PlayerName;

  Start();
  ASSERT_TRUE(RunUntil([&] { return Sees("GuestButton") || Sees("HomeScreen"); }));
  EXPECT_FALSE(Sees("GuestButton")) << "a known player is not asked again";
  EXPECT_EQ(app->GetScene().Get<interfaces::IPlayerProfileService>().MyPublicProfile()->PlayerName, name);
}

}  // namespace
