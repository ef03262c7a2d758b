#pragma once

#include "meta_ui/test_lobby.h"

namespace match {

// The lobby, with the way from there to a table.
class LobbyTest : public meta_ui::LobbyTest {
 protected:
  explicit LobbyTest(const meta_ui::TestGame& game = {});
};

}  // namespace match
