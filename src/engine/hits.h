#pragma once

#include "engine/nodes/node.h"
#include "engine/stage.h"

namespace engine {

// Whether the pointer is over a node, even one that takes no pointer itself.
bool IsPointerOver(Vec2 position, const Node& node);

// The nearest T on a hit node or its ancestors; the front-most hit is tried first.
template <class T>
T* GetFirstComponentRaycast(const Stage& stage, Vec2 position) {
  for (const Stage::Hit& hit : stage.Raycast(position)) {
    if (T* found = hit.node->GetInParents<T>()) return found;
  }
  return nullptr;
}

enum class VerticallyVisibleResult { Visible, HiddenTop, HiddenBottom };
// An element that sticks out at both ends is HiddenBottom.
VerticallyVisibleResult IsVerticallyVisible(const Node& element, const Node& container);

}  // namespace engine
