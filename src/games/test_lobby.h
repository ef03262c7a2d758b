#pragma once

#include "games/skat/skat_game.h"
#include "match/test_lobby.h"

namespace games {

using meta_ui::TestGame;

inline const TestGame TestSkat{shared::GameId::Skat, "skat", skat::AddSkatWidgets, skat::InstallSkat};

// The lobby of a real game, by default that of Skat.
class LobbyTest : public match::LobbyTest {
 protected:
  explicit LobbyTest(const TestGame& game = TestSkat) : match::LobbyTest(game) {}
};

}  // namespace games
