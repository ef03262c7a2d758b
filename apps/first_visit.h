#pragma once

#include "games/common/app.h"

// Walks to the lobby as a new guest does. False when that takes longer than anybody would wait.
bool ReachesLobby(games::App& app);
