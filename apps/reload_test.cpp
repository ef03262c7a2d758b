#include <atomic>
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

#if __has_feature(address_sanitizer)
std::atomic<std::size_t> allocatedBytes = 0;

// While a thread ends, the sanitizer's own count lacks everything that the thread has allocated, such as loaded music.
const int Hooks = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, std::size_t size) { allocatedBytes += size; },
    [](const volatile void* memory) { allocatedBytes -= __sanitizer_get_allocated_size(memory); });

std::size_t CountAllocatedBytes() {
  return allocatedBytes;
}
#else
std::size_t CountAllocatedBytes() {
  return mallinfo2().uordblks;
}
#endif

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
    // Unfinished work would count, too.
    ASSERT_TRUE(app.RunUntil([&] { return !app.IsBusy(); }));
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
  constexpr std::size_t Reloads = 45;
  for (std::size_t reload = 0; reload < Reloads && !HasFatalFailure(); ++reload) Reload();
  const Use after{app};
  // Some threads come and go: the graphics driver starts more under load, and one that has loaded something might still
  // be ending.
  EXPECT_LT(after.threads, before.threads + Reloads / 2);
  // Unused connections close after a while, in real time.
  const auto latest = std::chrono::steady_clock::now() + std::chrono::minutes{5};
  while (CountEntries("/proc/self/fd") > before.files && std::chrono::steady_clock::now() < latest) app.Step();
  EXPECT_LE(CountEntries("/proc/self/fd"), before.files);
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
