// For developers: asks which game to start.

#include <iostream>

#include "base/log.h"
#include "engine/app_loop.h"
#include "engine/views/view_loader.h"
#include "games/maumau/maumau_game.h"
#include "games/romme/romme_game.h"
#include "games/skat/skat_game.h"
#include "games/tarot/tarot_game.h"
#include "play.h"
#include "shell/developer/game_selection.h"
#include "shell/widgets.h"

namespace {

// None when the window is closed instead.
std::optional<shared::GameId> AskForGame() {
  base::SystemClock clock;
  base::MainLoop loop{clock};
  engine::Screen screen{"Blankard", 1600, 900};
  engine::Stage stage{screen, loop, "assets"};
  engine::AppLoop app{stage};
  engine::WidgetRegistry widgets;
  engine::AddEngineWidgets(widgets);
  shell::AddShellWidgets(widgets);
  engine::ViewLoader views{"assets/views", widgets};
  interfaces::GameConfig config;
  interfaces::BuildTimeSettings settings;
  base::LogInfo("Blankard Context Initialized");
  base::Container container;
  container.Instance(config);
  container.Instance(settings);

  std::optional<shared::GameId> chosen;
  engine::Node& view = views.Load("developer/GameSelection", stage.GetRoot(), &container);
  auto& selection = *view.Get<shell::GameSelectionView>();
  selection.GameChosen.Subscribe(selection, [&](shared::GameId game) {
    chosen = game;
    app.Quit();
  });
  app.Run();
  view.Destroy();
  return chosen;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const auto chosen = AskForGame();
    for (const auto& game : {skat::SkatGame(), maumau::MauMauGame(), romme::RommeGame(), tarot::TarotGame()}) {
      if (game.Id == chosen) return Play(game, count, arguments, shared::EnvironmentId::Development);
    }
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
