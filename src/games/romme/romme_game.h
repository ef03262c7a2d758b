#pragma once

#include "games/common/game.h"

namespace romme {

games::Game RommeGame();

}  // namespace romme
