#pragma once

#include <string_view>

#include "engine/nodes/component.h"
#include "engine/nodes/node.h"

// Tells things on the stage apart by their names, their places and their pictures.
namespace automation {

bool IsNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient = true);
// A child with that name or path, or else the first one further below; inactive ones included.
const engine::Node* FindDeepChild(const engine::Node& parent, std::string_view name);
// The view itself, or the node below it, with that name; null when the latter is inactive.
const engine::Node* HasActiveChild(const engine::Node& view, std::string_view childName);
// Whether a picture of that name is shown in it. When a part of the name is enough, its case is ignored.
bool HasAnyImageNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient = true);
bool IsFirstSibling(const engine::Component& view);
bool IsLastSibling(const engine::Component& view);

}  // namespace automation
