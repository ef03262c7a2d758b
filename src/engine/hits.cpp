#include "engine/hits.h"

#include "engine/nodes/canvas.h"

namespace engine {

bool IsPointerOver(Vec2 position, const Node& node) {
  if (!node.IsActiveInHierarchy()) return false;
  for (const Node* outer = node.GetParent(); outer; outer = outer->GetParent()) {
    if (outer->Get<Mask>() && !outer->GetRect().Contains(outer->ToLocal(position))) return false;
  }
  return node.GetRect().Contains(node.ToLocal(position));
}

VerticallyVisibleResult IsVerticallyVisible(const Node& element, const Node& container) {
  const auto inner = element.GetWorldCorners();
  const auto outer = container.GetWorldCorners();
  if (inner[0].y < outer[0].y) return VerticallyVisibleResult::HiddenBottom;
  return inner[1].y > outer[1].y ? VerticallyVisibleResult::HiddenTop : VerticallyVisibleResult::Visible;
}

}  // namespace engine
