#include "play.h"

#include <cctype>
#include <iostream>
#include <string_view>

#include "base/identity.h"
#include "base/text.h"
#include "engine/drawing/picture.h"
#include "first_visit.h"
#include "games/common/app.h"
#include "local_service.h"
#include "scenario_launch.h"

namespace {

struct PlayOptions {
  std::string player = "player";
  std::string serviceFolder = shared::DefaultServiceFolder();
  bool withDevTools = false;
  bool endsInLobby = false;
  std::optional<int> scenario;

  std::filesystem::path PlayerFolder() const { return std::filesystem::path{serviceFolder} / "players" / player; }
};

constexpr const char* Options =
    "\nOptions: --player NAME (a-z, 0-9, _ and -), --data FOLDER, --dev, --until-lobby, --scenario NUMBER";

// The player of a --scenario without --player. He starts from nothing each time. No other name can have a dot.
constexpr const char* Robot = ".robot";

// The name is used for a folder.
bool IsPlainName(std::string_view name) {
  return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char letter) {
    return std::isalnum(letter) || letter == '_' || letter == '-';
  });
}

PlayOptions ReadOptions(int count, char** arguments) {
  PlayOptions options;
  bool hasPlayer = false;
  for (int place = 1; place < count; ++place) {
    const std::string_view name = arguments[place];
    if (name == "--dev") {
      options.withDevTools = true;
      continue;
    }
    if (name == "--until-lobby") {
      options.endsInLobby = true;
      continue;
    }
    if (++place == count) throw base::Error("Nothing follows " + std::string{name} + Options);
    const std::string_view value = arguments[place];
    if (name == "--player" && IsPlainName(value)) {
      options.player = value;
      hasPlayer = true;
    } else if (name == "--data") {
      options.serviceFolder = value;
    } else if (name == "--scenario" && base::ReadNumber<std::uint16_t>(value)) {
      options.scenario = base::ReadNumber<std::uint16_t>(value);
    } else {
      throw base::Error("Can't read " + std::string{name} + " " + std::string{value} + Options);
    }
  }
  if (options.scenario && !hasPlayer) options.player = Robot;
  return options;
}

games::AppOptions ToAppOptions(const games::Game& game, const PlayOptions& options, LocalService& service) {
  return {.Game = game,
          .FindService = [&service] { return service.Find(); },
          .PlayerFolder = options.PlayerFolder(),
          // No such accounts on this kind of device.
          .BuildTimeSettings = {.GooglePlayServicesEnabled = false, .EnableDevTools = options.withDevTools},
          .Accounts = games::OutsideAccounts::Load(options.serviceFolder, game.ViewFolder),
          .DeviceLocale = base::Environment::GetLocale()};
}

}  // namespace

int Play(const games::Game& game, int count, char** arguments, shared::EnvironmentId environment) {
  try {
    const PlayOptions options = ReadOptions(count, arguments);
    LocalService service{options.serviceFolder, options.withDevTools};
    base::SystemClock clock;
    base::MainLoop loop{clock};
    engine::Screen screen{std::string{shared::FrontendGameInfo::GetByGameId(game.Id).Name}, 1600, 900};
    if (const auto icon = engine::PictureFiles{"assets/art"}.Read("icons/FixedEntryUnlock")) screen.SetIcon(*icon);
    games::AppOptions appOptions = ToAppOptions(game, options, service);
    appOptions.EnvironmentId = environment;
    if (options.scenario) {
      if (options.player == Robot) std::filesystem::remove_all(options.PlayerFolder());
      const auto results = std::filesystem::path{options.serviceFolder} / ("scenario_" + game.ViewFolder + ".log");
      return PassesScenario(screen, loop, std::move(appOptions), *options.scenario, results) ? 0 : 1;
    }
    games::App app{screen, loop, std::move(appOptions)};
    if (options.endsInLobby) return ReachesLobby(app) ? 0 : 1;
    app.Run();
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
