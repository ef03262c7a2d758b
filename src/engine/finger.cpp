#include "engine/finger.h"

#include "engine/pointer.h"
#include "engine/stage.h"

namespace engine {
namespace {

Node* FindActive(const Node& node, std::string_view name) {
  const auto& children = node.GetChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (!(*child)->IsActiveInHierarchy()) continue;
    if ((*child)->GetName() == name) return child->get();
    if (Node* found = FindActive(**child, name)) return found;
  }
  return nullptr;
}

}  // namespace

Node* Finger::Find(std::string_view name) const {
  return FindActive(stage.GetRoot(), name);
}

void Finger::Tap(Vec2 place) {
  pointer.Press(place);
  pointer.Release(place);
}

void Finger::Tap(const Node& node) {
  Tap(node.ToWorld(node.GetRect().Center()));
}

void Finger::Drag(Vec2 from, Vec2 to, const std::function<void()>& runFrame) {
  constexpr int Steps = 10;
  pointer.Press(from);
  for (int step = 1; step <= Steps; ++step) {
    pointer.Move(from + (to - from) * (static_cast<float>(step) / Steps));
    runFrame();
  }
  pointer.Release(to);
}

}  // namespace engine
