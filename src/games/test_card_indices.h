#pragma once

#include <string>
#include <vector>

#include "engine/nodes/node.h"
#include "shell/decks/card_assets_catalog.h"

namespace games {

// The open cards of a place that can't be read with each of these decks: another card lies on their index, or the
// screen ends there. Gives their pictures.
std::vector<std::string> FindHiddenIndices(const engine::Node& place, const shell::CardAssetsCatalog& decks);

}  // namespace games
