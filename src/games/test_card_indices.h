#pragma once

#include <string>
#include <vector>

#include "engine/nodes/node.h"
#include "shell/decks/card_assets_catalog.h"

namespace games {

// Returns the pictures of the face-up cards below `place` whose index would be hidden with at least one of these decks:
// another card lies on it, or the screen ends there.
std::vector<std::string> FindHiddenIndices(const engine::Node& place, const shell::CardAssetsCatalog& decks);

}  // namespace games
