#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

#include "purchase_diary.h"
#include "service/service.h"

// Kills an app again and again while it buys. In the end the player has everything that he paid for, exactly once.
namespace {

// What each purchase brings.
constexpr int Gold = 20;

class AppProcess {
 public:
  ~AppProcess() {
    if (process > 0) Kill();
  }
  void Start(const std::string& folder, const char* option = nullptr) {
    static const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "buyer";
    const char* arguments[] = {program.c_str(), folder.c_str(), option, nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO})
      posix_spawn_file_actions_addopen(&quiet, stream, "/dev/null", O_WRONLY, 0);
    ASSERT_EQ(posix_spawn(&process, program.c_str(), &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
    posix_spawn_file_actions_destroy(&quiet);
  }
  bool IsRunning() const {
    siginfo_t end{};
    return waitid(P_PID, static_cast<id_t>(process), &end, WEXITED | WNOHANG | WNOWAIT) == 0 && end.si_pid == 0;
  }
  void Kill() {
    kill(process, SIGKILL);
    WaitForEnd();
  }
  int WaitForEnd() {
    int status = 0;
    waitpid(std::exchange(process, 0), &status, 0);
    return status;
  }

 private:
  pid_t process = 0;
};

TEST(PurchaseCrashTest, KillsNeitherLoseNorDoubleWhatWasPaidFor) {
  constexpr int Kills = 100;
  // About as long as a purchase takes.
  constexpr int MostMilliseconds = 40;
  const std::string folder = std::filesystem::temp_directory_path() / ("purchase_test_" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  {
    const service::Service running({.folder = folder, .design = "assets/design"});
    const Diary diary{folder + "/diary"};
    AppProcess app;
    std::mt19937 random{std::random_device{}()};
    for (int kills = 0; kills < Kills; ++kills) {
      const auto before = diary.Read().size();
      app.Start(folder);
      // Every second kill waits for a payment, however slow the machine is.
      const char* moment = kills % 2 == 0 ? "buys" : "paid ";
      const auto hasCome = [&] {
        const auto lines = diary.Read();
        return std::any_of(lines.begin() + static_cast<std::ptrdiff_t>(before), lines.end(),
                           [&](const std::string& line) { return line.starts_with(moment); });
      };
      while (!hasCome()) {
        ASSERT_TRUE(app.IsRunning()) << "the app no longer gets to the shop";
        std::this_thread::sleep_for(std::chrono::milliseconds{1});
      }
      std::this_thread::sleep_for(
          std::chrono::microseconds{std::uniform_int_distribution(0, MostMilliseconds * 1000)(random)});
      app.Kill();
    }
    app.Start(folder, "--catch-up");
    EXPECT_EQ(app.WaitForEnd(), 0);

    std::set<std::string> payments;
    for (const char* kind : {"paid ", "found "})
      for (const std::string& line : diary.Find(kind)) payments.insert(line.substr(line.find(' ')));
    EXPECT_EQ(diary.Read().back(), "gold " + std::to_string(Gold * payments.size()));
    EXPECT_EQ(base::ReadFile(folder + "/player/payments.json"), "[]");
    EXPECT_TRUE(diary.Find("told ").empty()) << *diary.Find("told ").begin();
    EXPECT_FALSE(diary.Find("found ").empty()) << "no kill has ever hit a purchase";
    RecordProperty("payments", static_cast<int>(payments.size()));
    RecordProperty("interrupted", static_cast<int>(diary.Find("found ").size()));
  }
  std::filesystem::remove_all(folder);
}

}  // namespace
