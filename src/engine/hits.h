#pragma once

#include "engine/nodes/node.h"
#include "engine/stage.h"

namespace engine {

// Whether the pointer is over a node, also where that does not take the pointer itself.
bool IsPointerOver(Vec2 position, const Node& node);

// The first T on what the pointer hits, or around it; the front-most hit counts first.
template <class T>
T* GetFirstComponentRaycast(const Stage& stage, Vec2 position) {
  for (const Stage::Hit& hit : stage.Raycast(position)) {
    if (T* found = hit.node->GetInParents<T>()) return found;
  }
  return nullptr;
}

enum class VerticallyVisibleResult { Visible, HiddenTop, HiddenBottom };
// The lower end is looked at first.
VerticallyVisibleResult IsVerticallyVisible(const Node& element, const Node& container);

}  // namespace engine
