#include "local_service.h"

#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "base/error.h"
#include "base/file.h"
#include "base/log.h"
#include "games/common/outside_accounts.h"
#include "shared/config/identities.h"

namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;

constexpr const char* Design = "assets/design";

const fs::path& MakeFolder(const fs::path& folder) {
  base::MakePrivateFolder(folder);
  return folder;
}

// Differs whenever the program, its design data or what the apps want of it has changed.
std::string BuildOf(const fs::path& program, const std::vector<std::string>& wishes) {
  auto latest = fs::last_write_time(program);
  // Emacs marks files with unsaved changes by links that lead nowhere.
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator{Design})
    if (entry.exists()) latest = std::max(latest, entry.last_write_time());
  std::string build = program.string() + " " + std::to_string(latest.time_since_epoch().count());
  for (const std::string& wish : wishes) build += ' ' + wish;
  return build;
}

// Options for the service: the rewarded videos of all games on this machine, as "--video maum/free_chips", and whether
// players may choose their cards and opponents.
std::vector<std::string> WishesOfApps(const fs::path& folder, bool allowsCheats) {
  using shared::GameId;
  constexpr std::pair<GameId, const char*> games[]{
      {GameId::Skat, "skat"}, {GameId::MauMau, "maumau"}, {GameId::Romme, "romme"}, {GameId::Tarot, "tarot"}};
  std::vector<std::string> options;
  if (allowsCheats) options.push_back("--cheats");
  for (const auto& [id, name] : games) {
    try {
      for (const auto& [videoId, unitId] : games::OutsideAccounts::Load(folder, name).RewardedAdUnitIds)
        options.insert(options.end(), {"--video", std::string{shared::ShortIdOf(id)} + '/' + videoId});
    } catch (const std::exception& error) {
      // That game doesn't start. The others do.
      base::LogWarning("{}", error.what());
    }
  }
  return options;
}

template <class Condition>
void WaitUntil(Condition condition, const char* what) {
  for (const auto end = std::chrono::steady_clock::now() + 20s; !condition();) {
    if (std::chrono::steady_clock::now() > end) throw base::Error(what);
    std::this_thread::sleep_for(5ms);
  }
}

// The logs of the last nine runs stay, the latest as "service.log.1". So after a crash, the player can try again a few
// times before somebody looks for the reason.
void KeepLog(const fs::path& log) {
  const auto logOf = [&](int age) { return age == 0 ? log : fs::path{log.string() + '.' + std::to_string(age)}; };
  std::error_code ignored;
  for (int age = 9; age > 0; --age) fs::rename(logOf(age - 1), logOf(age), ignored);
}

// Starts a process that outlives the app and inherits none of its open files.
pid_t StartAlone(const std::vector<std::string>& command, const fs::path& logFile) {
  std::vector<char*> arguments;
  for (const std::string& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, logFile.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0600);
  posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
  pid_t process = 0;
  const int error = posix_spawn(&process, arguments[0], &files, &attributes, arguments.data(), environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (error != 0) throw base::Error("Cannot start " + command[0]);
  return process;
}

}  // namespace

LocalService::LocalService(fs::path serviceFolder, bool allowsCheats, std::chrono::seconds unusedLife)
    : folder(std::move(serviceFolder)),
      lifeWithoutUsers(unusedLife),
      program(fs::read_symlink("/proc/self/exe").parent_path() / "cardservice"),
      wishes(WishesOfApps(folder, allowsCheats)),
      build(BuildOf(program, wishes)) {}

shared::ServiceInfo LocalService::Find() {
  if (!users) users.emplace(MakeFolder(folder) / shared::ServiceInfo::UsersLock);
  // One app starts the service, the others wait for it.
  base::FileLock turn{folder / "starting"};
  WaitUntil([&] { return turn.TryOwn(); }, "Another app fails to start the service");
  // A service that ends owns this lock until it is gone.
  WaitUntil([&] { return users->TryShare(); }, "The old service doesn't end");
  if (IsRunning()) {
    const auto running = shared::ReadServiceInfo(folder);
    if (running && !running->Build.empty() && running->Build != build) Replace(*running);
  }
  if (!IsRunning()) Start();
  const auto info = shared::ReadServiceInfo(folder);
  if (!info) throw base::Error("The service in " + folder.string() + " says nothing about itself");
  return *info;
}

bool LocalService::IsRunning() const {
  return !base::FileLock{folder / shared::ServiceInfo::RunningLock}.TryOwn();
}

void LocalService::Replace(const shared::ServiceInfo& old) {
  if (users->TryOwn()) {
    kill(old.ProcessId, SIGTERM);
    WaitUntil([this] { return !IsRunning(); }, "The old service doesn't end");
  } else {
    base::LogWarning(
        "Another app still uses an older service, or only one of the two apps has --dev. Close both to get the right "
        "one.");
  }
  WaitUntil([this] { return users->TryShare(); }, "The old service doesn't end");
}

void LocalService::Start() {
  const fs::path log = folder / "service.log";
  KeepLog(log);
  std::vector<std::string> command{program, "--data", folder, "--design", Design, "--build", build};
  command.insert(command.end(), {"--unused-life", std::to_string(lifeWithoutUsers.count())});
  command.insert(command.end(), wishes.begin(), wishes.end());
  const pid_t process = StartAlone(command, log);
  const auto isReady = [&] {
    if (waitpid(process, nullptr, WNOHANG) != 0) throw base::Error("The service ended at once; see " + log.string());
    const auto info = shared::ReadServiceInfo(folder);
    return info && info->ProcessId == process;
  };
  WaitUntil(isReady, "The service doesn't start");
}
