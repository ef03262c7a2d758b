#pragma once

#include <optional>

#include "engine/nodes/component.h"

namespace engine {

// The root of what is drawn and touched together. With an order of its own it stands before all with a lower one.
// Disabled, it neither draws nor takes pointers, while its nodes stay active.
class Canvas final : public Component {
 public:
  std::optional<int> GetSortingOrder() const { return sortingOrder; }
  void SetSortingOrder(std::optional<int> order) { sortingOrder = order; }

 private:
  std::optional<int> sortingOrder;
};

// Fades its node with all that is below and decides whether the pointer gets through to it.
class CanvasGroup final : public Component {
 public:
  float Alpha = 1;
  bool Interactable = true;
  bool BlocksRaycasts = true;
  // Half faded, its parts don't show through each other. It costs a picture as large as the screen.
  bool FadesAsOne = false;
};
// The one on this node, which gets one when it has none.
CanvasGroup& GroupOf(Node& node);

// Shows what is below its node only inside the node's rectangle.
class Mask final : public Component {};

}  // namespace engine
