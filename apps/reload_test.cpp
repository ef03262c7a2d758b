#include <gtest/gtest.h>
#include <malloc.h>

#include "driven_app.h"
#include "foundation/error_reload_popup.h"
#include "games/skat/skat_game.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace {

std::size_t CountEntries(const char* folder) {
  const std::filesystem::directory_iterator entries{folder};
  return static_cast<std::size_t>(std::distance(begin(entries), end(entries)));
}

std::size_t CountAllocatedBytes() {
#if __has_feature(address_sanitizer)
  return __sanitizer_get_current_allocated_bytes();
#else
  return mallinfo2().uordblks;
#endif
}

std::size_t CountNodes(const engine::Node& node) {
  std::size_t count = 1;
  for (const auto& child : node.GetChildren()) count += CountNodes(*child);
  return count;
}

class ReloadTest : public testing::Test, public base::Owner {
 protected:
  ReloadTest() {
    app.Start();
    app.EnterLobby();
  }
  void Reload() {
    app.Get<interfaces::IAppService>().ReloadApp();
    ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("HomeScreen"); }));
    ASSERT_TRUE(app.WaitFor("HomeScreen"));
    // The loading screen has left, too.
    app.Wait(1);
  }

  struct Use {
    explicit Use(DrivenApp& app)
        : threads(CountEntries("/proc/self/task")),
          files(CountEntries("/proc/self/fd")),
          nodes(CountNodes(app.app->GetStage().GetRoot())),
          listeners(app.Get<backend::IFirebaseService>().FirestoreListenerCount()),
          bytes(CountAllocatedBytes()) {}
    std::size_t threads, files, nodes;
    int listeners;
    std::size_t bytes;
  };

  DrivenApp app{skat::SkatGame()};
};

TEST_F(ReloadTest, FiftyInARowLeaveNothingBehind) {
  // Caches fill up first.
  for (int reload = 0; reload < 5; ++reload) Reload();
  const Use before{app};
  for (int reload = 0; reload < 45 && !HasFatalFailure(); ++reload) Reload();
  const Use after{app};
  EXPECT_EQ(after.threads, before.threads);
  // Connections may close a little later.
  EXPECT_TRUE(app.RunUntil([&] { return CountEntries("/proc/self/fd") <= before.files; })) << before.files;
  EXPECT_EQ(after.nodes, before.nodes);
  EXPECT_EQ(after.listeners, before.listeners);
  EXPECT_LT(after.bytes, before.bytes + (1 << 20));
}

// Design, offers, preferences and profiles load side by side when the service dies, so several steps fail.
TEST_F(ReloadTest, StepsThatFailTogetherAskOnceToBeginAnew) {
  app.Start();
  int questions = 0;
  app.Get<foundation::IUiSystem>().UiOpened.Subscribe(
      *this, [&](const auto& view, const auto&) { questions += &view == &foundation::ErrorReloadPopup ? 1 : 0; });
  ASSERT_TRUE(app.RunUntil([&] { return app.Get<backend::IFirebaseService>().FirestoreListenerCount() > 0; }));
  app.StopService();
  ASSERT_TRUE(app.WaitFor("ReloadButton"));
  app.Wait(10);
  EXPECT_EQ(questions, 1);
  EXPECT_FALSE(app.Sees("HomeScreen"));

  app.StartService();
  app.Click("ReloadButton");
  EXPECT_TRUE(app.WaitFor("HomeScreen"));
}

}  // namespace
