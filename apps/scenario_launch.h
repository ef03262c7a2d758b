#pragma once

#include <filesystem>

#include "games/common/app.h"

// Opens the app, lets it play the scenario of that number and closes it. What it has to say goes to the file. True only
// when the scenario has passed.
bool PassesScenario(engine::Screen& screen, base::MainLoop& loop, games::AppOptions options, int scenario,
                    const std::filesystem::path& resultsFile);
