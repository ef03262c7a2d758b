#pragma once

#include "games/common/game.h"

namespace tarot {

games::Game TarotGame();

}  // namespace tarot
