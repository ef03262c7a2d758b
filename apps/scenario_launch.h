#pragma once

#include <filesystem>

#include "games/common/app.h"

// Opens the app, lets it play the scenario with this number, and closes it. The results go to `resultsFile`. True only
// if the scenario has passed.
bool PassesScenario(engine::Screen& screen, base::MainLoop& loop, games::AppOptions options, int scenario,
                    const std::filesystem::path& resultsFile);
