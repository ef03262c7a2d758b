#include "automation/hierarchy.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>

#include "engine/widgets/image.h"

namespace automation {

bool IsNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient) {
  return containsIsSufficient ? node.GetName().find(name) != std::string::npos : node.GetName() == name;
}

const engine::Node* FindDeepChild(const engine::Node& parent, std::string_view name) {
  if (const engine::Node* const child = parent.Find(name)) return child;
  for (const auto& child : parent.GetChildren()) {
    const engine::Node* const found = child->IsDestroyed() ? nullptr : FindDeepChild(*child, name);
    if (found) return found;
  }
  return nullptr;
}

const engine::Node* HasActiveChild(const engine::Node& view, std::string_view childName) {
  if (view.GetName() == childName) return &view;
  const engine::Node* const child = FindDeepChild(view, childName);
  return child && child->IsActive() ? child : nullptr;
}

bool HasAnyImageNamed(const engine::Node& node, std::string_view name, bool containsIsSufficient) {
  const auto images = node.GetAllInChildren<engine::Image>();
  return std::ranges::any_of(images, [&](const engine::Image* image) {
    if (!image->GetSprite()) return false;
    const std::string_view path = image->GetSprite()->GetName();
    const std::string_view picture = path.substr(path.rfind('/') + 1);
    return containsIsSufficient ? boost::icontains(picture, name) : picture == name;
  });
}

bool IsFirstSibling(const engine::Component& view) {
  return view.GetNode().GetSiblingIndex() == 0;
}

bool IsLastSibling(const engine::Component& view) {
  const engine::Node& node = view.GetNode();
  return node.GetParent() && node.GetSiblingIndex() + 1 == node.GetParent()->GetChildren().size();
}

}  // namespace automation
