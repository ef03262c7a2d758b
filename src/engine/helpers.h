#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/component.h"
#include "engine/handle.h"
#include "engine/node.h"
#include "engine/stage.h"

namespace engine {

class Attributes;

// Named sets of nodes, of which at most one is shown: the children of its node, each a layer by its name.
class LayerComposition final : public Component {
 public:
  // A name that no layer has leaves none shown.
  void SetActiveLayer(std::string_view name);
  const std::string& GetActiveLayer() const { return active; }

 private:
  std::string active;
};

// Turns its node for ever, clockwise.
class Rotate final : public Component {
 public:
  Rotate() { UpdateEveryFrame(); }
  // In degrees a second.
  float RotationSpeed = 5;
  void Configure(Attributes& attributes);

 private:
  void OnUpdate() override;
};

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

void CopyToClipboard(const std::string& text);
void OpenLink(const std::string& url);
// While it is on, the screen does not go dark by itself.
void KeepScreenOn(bool on);

}  // namespace engine
