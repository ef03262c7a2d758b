// Runs the service alone, for the apps of this machine. With --host it can be reached from others, too, but no app
// looks for it there.

#include <chrono>
#include <csignal>
#include <optional>
#include <string_view>

#include "base/identity.h"
#include "base/log.h"
#include "base/text.h"
#include "service/game_design.h"
#include "service/hub/hosts.h"
#include "service/service.h"

namespace {

constexpr const char* Usage =
    "cardservice [--port NUMBER] [--data FOLDER] [--host ADDRESS] [--design FOLDER] [--cheats] "
    "[--unused-life SECONDS] [--video GAME/ID]...\n";

// By the language settings: "de_AT.UTF-8" is Austria.
std::string CountryOfThisMachine() {
  const std::string locale = base::Environment::GetLocale();
  return locale.size() >= 5 && locale[2] == '_' ? locale.substr(3, 2) : "";
}

struct Options {
  service::ServiceOptions service{
      .folder = shared::DefaultServiceFolder(), .hosts = service::AllHosts(), .country = CountryOfThisMachine()};
  // How long the service runs without users; for ever if not given.
  std::optional<std::chrono::seconds> unusedLife;
};

template <class Number>
Number ReadNumber(std::string_view text) {
  const auto number = base::ReadNumber<Number>(text);
  if (!number) throw base::Error("Not a number: " + std::string(text));
  return *number;
}

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = arguments[i];
    if (name == "--cheats") {
      options.service.allowsCheats = true;
      continue;
    }
    if (++i == count) throw base::Error("Nothing follows " + std::string(name));
    const std::string_view value = arguments[i];
    if (name == "--data") {
      options.service.folder = value;
    } else if (name == "--design") {
      options.service.design = value;
    } else if (name == "--host") {
      options.service.host = value;
    } else if (name == "--build") {
      // From the app that starts it: see LocalService.
      options.service.build = value;
    } else if (name == "--video") {
      options.service.videos.emplace(value);
    } else if (name == "--port") {
      options.service.port = ReadNumber<std::uint16_t>(value);
    } else if (name == "--unused-life") {
      options.unusedLife = std::chrono::seconds{ReadNumber<int>(value)};
    } else {
      throw base::Error("Unknown option " + std::string(name));
    }
  }
  return options;
}

// The service reads a game's design only when the first player comes. A fault in it would then keep out all players of
// that game.
void CheckDesigns(const std::string& folder) {
  using shared::GameId;
  for (const GameId game : {GameId::Skat, GameId::MauMau, GameId::Tarot, GameId::Romme}) {
    const shared::DesignFolder files(folder, game);
    if (!std::filesystem::exists(files.FileOf("Identifiers")))
      throw base::Error("There is no design of " + base::NameOf(game) + " in " + folder);
    try {
      const service::GameDesign design{files};
    } catch (const std::exception& error) {
      throw base::Error("The design of " + base::NameOf(game) + " can't be used:\n" + error.what());
    }
  }
}

// Returns on a signal, or when nobody has used the service for `unusedLife`. In the second case it keeps the lock of
// the users, so that apps that start now wait until the service has ended.
void WaitForEnd(const service::Service& running, const sigset_t& signals,
                std::optional<std::chrono::seconds> unusedLife, base::FileLock& users) {
  using Clock = std::chrono::steady_clock;
  constexpr timespec pause{.tv_sec = 1, .tv_nsec = 0};
  auto lastUse = Clock::now();
  while (sigtimedwait(&signals, nullptr, &pause) < 0) {
    if (!unusedLife) continue;
    if (running.IsInUse() || !users.TryOwn()) {
      lastUse = Clock::now();
      continue;
    }
    if (Clock::now() - lastUse >= *unusedLife) return;
    users.Release();
  }
}

}  // namespace

int main(int count, char** arguments) {
  // Before the service starts its thread, which then leaves the signals to this one.
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  try {
    const Options options = ReadOptions(count, arguments);
    CheckDesigns(options.service.design);
    std::filesystem::create_directories(options.service.folder);
    // Released last.
    base::FileLock users(std::filesystem::path(options.service.folder) / shared::ServiceInfo::UsersLock);
    const service::Service running(options.service);
    base::LogInfo("Listening on {}, data in {}", running.Info().Address, options.service.folder);
    WaitForEnd(running, signals, options.unusedLife, users);
    return 0;
  } catch (const std::exception& error) {
    base::Log(base::LogLevel::Error, std::string(error.what()) + '\n' + Usage);
    return 1;
  }
}
