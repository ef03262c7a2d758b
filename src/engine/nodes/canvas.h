#pragma once

#include <optional>

#include "engine/nodes/component.h"

namespace engine {

// With a sorting order, its node and all below it are a layer of their own, in front of those with a lower order. While
// the canvas is disabled, they are neither drawn nor touched, but stay active.
class Canvas final : public Component {
 public:
  std::optional<int> GetSortingOrder() const { return sortingOrder; }
  void SetSortingOrder(std::optional<int> order) { sortingOrder = order; }

 private:
  std::optional<int> sortingOrder;
};

// Fades its node and all below it, and decides whether they take the pointer.
class CanvasGroup final : public Component {
 public:
  float Alpha = 1;
  bool Interactable = true;
  bool BlocksRaycasts = true;
  // Half faded, its parts don't show through each other. That costs a texture as large as the screen.
  bool FadesAsOne = false;
};
// The group on this node, added when there is none.
CanvasGroup& GroupOf(Node& node);

// Clips its node and all below it to the node's rectangle.
class Mask final : public Component {};

}  // namespace engine
