#include "local_service.h"

#include <csignal>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

#include "base/file.h"
#include "base/json.h"
#include "service/test_app.h"
#include "shared/domains/cheats.h"
#include "shared/domains/meta_game_requests.h"

namespace {

using namespace std::chrono_literals;

class LocalServiceTest : public testing::Test {
 protected:
  ~LocalServiceTest() override {
    if (IsRunning()) kill(Info().ProcessId, SIGTERM);
    EXPECT_TRUE(WaitForEnd());
    std::filesystem::remove_all(folder);
  }
  shared::ServiceInfo Info() const { return *shared::ReadServiceInfo(folder); }
  bool IsRunning() const {
    std::filesystem::create_directories(folder);
    return !base::FileLock{folder / shared::ServiceInfo::RunningLock}.TryOwn();
  }
  bool WaitForEnd() const {
    for (const auto end = std::chrono::steady_clock::now() + 5min; IsRunning(); std::this_thread::sleep_for(10ms))
      if (std::chrono::steady_clock::now() > end) return false;
    return true;
  }

  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("local_service_" + std::to_string(getpid()));
};

TEST_F(LocalServiceTest, LivesAsLongAsAnyAppNeedsIt) {
  std::optional<LocalService> anna{std::in_place, folder, false, 0s};
  const int process = anna->Find().ProcessId;
  LocalService ben{folder, false, 0s};
  EXPECT_EQ(ben.Find().ProcessId, process);
  anna.reset();
  std::this_thread::sleep_for(1500ms);
  EXPECT_TRUE(IsRunning()) << "ben still plays";

  kill(process, SIGKILL);
  ASSERT_TRUE(WaitForEnd());
  EXPECT_NE(ben.Find().ProcessId, process) << "started again after a crash";
}

TEST_F(LocalServiceTest, TheLogOfACrashOutlastsTheNextStarts) {
  std::filesystem::create_directories(folder);
  base::WritePrivateFile(folder / "service.log", "why it crashed");
  for (const char* name : {"service.log.1", "service.log.2"}) {
    kill(LocalService{folder}.Find().ProcessId, SIGKILL);
    ASSERT_TRUE(WaitForEnd());
    EXPECT_EQ(base::ReadFile(folder / name), "why it crashed");
  }
}

TEST_F(LocalServiceTest, EndsWhenNobodyNeedsItAndStartsAgainAtAnyMoment) {
  for (int start = 0; start < 4; ++start) {
    LocalService app{folder, false, 0s};
    app.Find();
    EXPECT_TRUE(IsRunning());
    // Each restart hits another moment of the shutdown.
    std::this_thread::sleep_for(start * 300ms);
  }
  EXPECT_TRUE(WaitForEnd());
}

TEST_F(LocalServiceTest, PaysForTheVideosThatAppsShow) {
  using namespace shared::MetaGameRequests;
  std::filesystem::create_directories(folder);
  base::WritePrivateFile(folder / "accounts_skat.json", "damaged");
  base::WritePrivateFile(folder / "accounts_maumau.json", R"({"RewardedAdUnitIds": {"free_chips": "unit"}})");
  LocalService found{folder};
  service::AppNetwork network;
  service::TestApp app{network, shared::GameAddress(found.Find(), "maum")};
  app.SignIn();
  app.Call<Login>({});
  app.Call<RefreshOffers>({});
  EXPECT_FALSE(app.Call<BuyPack>({.PackId = "pack_free_chips_video"}).CreditedItems.empty());
}

TEST_F(LocalServiceTest, OnlyDevelopersCheat) {
  const auto cheat = [this](bool isDeveloper) {
    LocalService found{folder, isDeveloper, 0s};
    service::AppNetwork network;
    service::TestApp app{network, shared::GameAddress(found.Find(), "maum")};
    app.SignIn();
    app.Call<shared::MetaGameRequests::Login>({});
    app.Call<shared::CheatsRequests::SetLevel>({.LevelToSet = 9});
  };
  EXPECT_ANY_THROW(cheat(false));
  cheat(true);
}

TEST_F(LocalServiceTest, AnOlderBuildGoesOnlyWhenNobodyPlaysWithIt) {
  const auto makeOld = [this] {
    auto info = Info();
    info.Build = "older";
    base::WritePrivateFile(folder / shared::ServiceInfo::FileName, base::ToJson(info));
    return info.ProcessId;
  };
  LocalService anna{folder};
  anna.Find();
  const int old = makeOld();
  {
    LocalService ben{folder};
    ben.Find();
    EXPECT_EQ(Info().ProcessId, old);
  }
  EXPECT_NE(anna.Find().ProcessId, old);
}

// As on a full disk: the app still opens, and looks for the service again when the player asks for it.
TEST_F(LocalServiceTest, WithoutAFolderOnlyTheSearchFails) {
  base::WritePrivateFile(folder, "in the way");
  LocalService app{folder};
  EXPECT_ANY_THROW(app.Find());
  std::filesystem::remove(folder);
  app.Find();
  EXPECT_TRUE(IsRunning());
}

}  // namespace
