#pragma once

#include "games/common/game.h"

// The main of every app that is played: finds or starts the service on this machine and opens the window.
int Play(const games::Game& game, int count, char** arguments,
         shared::EnvironmentId environment = shared::EnvironmentId::Production);
