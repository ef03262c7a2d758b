#pragma once

#include "games/common/game.h"

namespace maumau {

games::Game MauMauGame();

}  // namespace maumau
