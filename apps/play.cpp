#include "play.h"

#include <cctype>
#include <iostream>
#include <string_view>

#include "first_visit.h"
#include "games/common/app.h"
#include "local_service.h"

namespace {

struct PlayOptions {
  std::string player = "player";
  std::string serviceFolder = shared::DefaultServiceFolder();
  bool withDevTools = false;
  bool endsInLobby = false;
};

// The name becomes that of a folder.
bool IsPlainName(std::string_view name) {
  return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char letter) {
    return std::isalnum(letter) || letter == '_' || letter == '-';
  });
}

PlayOptions ReadOptions(int count, char** arguments) {
  PlayOptions options;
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
    if (++place == count) throw base::Error("Nothing follows " + std::string{name});
    const std::string_view value = arguments[place];
    if (name == "--player" && IsPlainName(value)) {
      options.player = value;
    } else if (name == "--data") {
      options.serviceFolder = value;
    } else {
      throw base::Error("Can't read " + std::string{name} + " " + std::string{value});
    }
  }
  return options;
}

std::string DeviceLocale() {
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (value && *value) return value;
  }
  return "";
}

}  // namespace

int Play(const games::Game& game, int count, char** arguments) {
  try {
    const PlayOptions options = ReadOptions(count, arguments);
    LocalService service{options.serviceFolder};
    base::SystemClock clock;
    base::MainLoop loop{clock};
    engine::Screen screen{game.Title, 1600, 900};
    games::App app{screen,
                   loop,
                   {.Game = game,
                    .FindService = [&] { return service.Find(); },
                    .PlayerFolder = std::filesystem::path{options.serviceFolder} / "players" / options.player,
                    // No such accounts on this kind of device.
                    .BuildTimeSettings = {.GooglePlayServicesEnabled = false, .EnableDevTools = options.withDevTools},
                    .Accounts = games::OutsideAccounts::Load(std::filesystem::path{options.serviceFolder} /
                                                             ("accounts_" + game.ViewFolder + ".json")),
                    .DeviceLocale = DeviceLocale()}};
    if (options.endsInLobby) return ReachesLobby(app) ? 0 : 1;
    app.Run();
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\nUsage: " << arguments[0]
              << " [--player NAME] [--data FOLDER] [--dev] [--until-lobby]\n";
    return 1;
  }
}
