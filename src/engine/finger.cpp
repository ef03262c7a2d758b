#include "engine/finger.h"

#include "engine/pointer.h"
#include "engine/stage.h"

namespace engine {
namespace {

Node* FindFront(const Node& parent, std::string_view name) {
  const auto& children = parent.GetChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (!(*child)->IsActiveInHierarchy()) continue;
    if ((*child)->GetName() == name) return child->get();
    if (Node* found = FindFront(**child, name)) return found;
  }
  return nullptr;
}

}  // namespace

Node* FindSeen(const Node& parent, std::string_view path) {
  // An opened view is named after its file, sub-folders included, so one name may hold slashes.
  if (Node* const whole = FindFront(parent, path)) return whole;
  const std::size_t slash = path.find('/');
  Node* const first = slash == std::string_view::npos ? nullptr : FindFront(parent, path.substr(0, slash));
  return first ? FindSeen(*first, path.substr(slash + 1)) : nullptr;
}

std::vector<Vec2> WayBetween(Vec2 from, Vec2 to, int steps) {
  std::vector<Vec2> way;
  for (int step = 1; step <= steps; ++step) {
    way.push_back(from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps)));
  }
  return way;
}

Node* Finger::Find(std::string_view path) const {
  return FindSeen(stage.GetRoot(), path);
}

void Finger::Tap(Vec2 place) {
  pointer.Press(place);
  pointer.Release(place);
}

void Finger::Tap(const Node& node) {
  Tap(node.ToWorld(node.GetRect().Center()));
}

}  // namespace engine
