#include "match/test_lobby.h"

#include "match/install.h"
#include "match/widgets.h"

namespace match {

LobbyTest::LobbyTest(const meta_ui::TestGame& game) : meta_ui::LobbyTest(game) {
  AddMatchWidgets(scene.widgets);
  InstallMatchmaking(scene.container, {"AllGames_1"});
}

}  // namespace match
