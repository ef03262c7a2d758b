#pragma once

#include <string_view>

#include "engine/nodes/component.h"
#include "engine/nodes/node.h"

// Tells things on the stage apart by their names, their places and their pictures.
namespace automation {

bool IsNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient = true);
// The node itself, or the first below it of that name; null while that one is switched off.
const engine::Node* HasActiveChild(const engine::Node& view, std::string_view childName);
// Whether a picture is shown in it. For a part of its name, capital letters are as good as small ones.
bool HasAnyImageNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient = true);
bool IsFirstSibling(const engine::Component& view);
bool IsLastSibling(const engine::Component& view);

}  // namespace automation
