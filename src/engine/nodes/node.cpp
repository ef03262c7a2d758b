#include "engine/nodes/node.h"

#include <algorithm>

#include "base/collections.h"
#include "engine/stage.h"

namespace engine {

Stage& Component::GetStage() const {
  return node->GetStage();
}

void Component::SetEnabled(bool enable) {
  enabled = enable;
  Refresh();
}

void Component::Refresh() {
  const bool run = enabled && !IsDestroyed() && node->IsActiveInHierarchy();
  if (run == running) return;
  running = run;
  if (!running) {
    updatePlace.Unlink();
    startPlace.Unlink();
    OnDisabled();
    return;
  }
  if (!started) startPlace.LinkBefore(GetStage().starting);
  if (wantsUpdates) updatePlace.LinkBefore(GetStage().updating);
  OnEnabled();
}

void Component::End() {
  if (IsDestroyed()) return;
  MarkDestroyed();
  Refresh();
  EndWork();
  OnDestroyed();
}

Node::~Node() {
  EndAll();
}

Node& Node::AddChild(std::string childName) {
  Node& child = *children.emplace_back(std::make_unique<Node>(std::move(childName)));
  child.parent = this;
  child.SetStage(stage);
  child.RefreshActive();
  if (IsDestroyed()) child.EndAll();
  return child;
}

void Node::SetStage(Stage* newStage) {
  stage = newStage;
  for (const auto& child : children) child->SetStage(newStage);
}

void Node::SetParent(Node& newParent, Keep keep) {
  if (&newParent == parent || newParent.IsBelow(*this) || IsDestroyed()) return;
  const Vec2 position = GetPosition();
  const float degrees = GetWorldRotation();
  const Vec2 worldScale = GetWorldMatrix().Scale();

  auto& siblings = parent->children;
  const auto self =
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& node) { return node.get() == this; });
  newParent.children.push_back(std::move(*self));
  siblings.erase(self);
  parent = &newParent;
  MarkMoved();
  if (keep == Keep::World) {
    const Vec2 outer = newParent.GetWorldMatrix().Scale();
    SetScale({outer.x == 0 ? 0 : worldScale.x / outer.x, outer.y == 0 ? 0 : worldScale.y / outer.y});
    SetWorldRotation(degrees);
    SetPosition(position);
  }
  RefreshActive();
  // What is put below a destroyed node is destroyed, too.
  if (newParent.IsDestroyed()) EndAll();
}

std::size_t Node::GetSiblingIndex() const {
  const auto& siblings = parent->children;
  return static_cast<std::size_t>(
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& node) { return node.get() == this; }) -
      siblings.begin());
}

void Node::SetSiblingIndex(std::size_t index) {
  auto& siblings = parent->children;
  base::MoveItem(siblings, static_cast<int>(GetSiblingIndex()), static_cast<int>(std::min(index, siblings.size() - 1)));
}

void Node::Destroy() {
  if (IsDestroyed()) return;
  EndAll();
  if (stage && parent) stage->DestroyLater(*this);
}

void Node::DestroyChildren() {
  for (std::size_t index = children.size(); index-- > 0;) {
    if (index < children.size()) children[index]->Destroy();
  }
}

void Node::EndAll() {
  if (IsDestroyed()) return;
  MarkDestroyed();
  active = false;
  const auto isAlive = [](const auto& child) { return !child->IsDestroyed(); };
  // Hooks that run when a child ends may change the list.
  while (std::any_of(children.begin(), children.end(), isAlive)) {
    for (std::size_t index = 0; index < children.size(); ++index) children[index]->EndAll();
  }
  activeInHierarchy = false;
  for (std::size_t index = components.size(); index-- > 0;) components[index]->End();
}

void Node::SetActive(bool activate) {
  if (active == activate || IsDestroyed()) return;
  active = activate;
  RefreshActive();
}

void Node::RefreshActive() {
  const bool now = active && !IsDestroyed() && (parent ? parent->activeInHierarchy : stage != nullptr);
  if (now == activeInHierarchy) return;
  activeInHierarchy = now;
  for (std::size_t index = 0; index < components.size(); ++index) components[index]->Refresh();
  for (std::size_t index = 0; index < children.size(); ++index) children[index]->RefreshActive();
}

Node* Node::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (const auto& child : children) {
    if (child->IsDestroyed() || child->name != first) continue;
    if (slash == std::string_view::npos) return child.get();
    if (Node* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Node* Node::FindBelow(std::string_view nodeName) const {
  for (const auto& child : children) {
    if (child->IsDestroyed()) continue;
    if (child->name == nodeName) return child.get();
    if (Node* found = child->FindBelow(nodeName)) return found;
  }
  return nullptr;
}

bool Node::IsBelow(const Node& ancestor) const {
  for (const Node* node = this; node; node = node->parent) {
    if (node == &ancestor) return true;
  }
  return false;
}

bool Node::AllowsInteraction() const {
  for (const Node* node = this; node; node = node->parent) {
    if (node->group && node->group->IsEnabled() && !node->group->Interactable) return false;
  }
  return true;
}

Component& Node::Add(std::unique_ptr<Component> component) {
  Component& added = *components.emplace_back(std::move(component));
  added.node = this;
  if (auto* found = dynamic_cast<Graphic*>(&added)) graphic = found;
  if (auto* found = dynamic_cast<Canvas*>(&added)) canvas = found;
  if (auto* found = dynamic_cast<CanvasGroup*>(&added)) group = found;
  if (auto* found = dynamic_cast<Mask*>(&added)) mask = found;
  added.OnCreated();
  added.Refresh();
  if (IsDestroyed()) added.End();
  return added;
}

CanvasGroup& GroupOf(Node& node) {
  auto* group = node.Get<CanvasGroup>();
  return group ? *group : node.Add<CanvasGroup>();
}

void Node::SetAnchors(Vec2 minimum, Vec2 maximum) {
  anchorMin = minimum;
  anchorMax = maximum;
  MarkMoved();
}

void Node::SetPivot(Vec2 newPivot) {
  pivot = newPivot;
  MarkMoved();
}

void Node::SetAnchoredPosition(Vec2 position) {
  if (position == anchoredPosition) return;
  anchoredPosition = position;
  MarkMoved();
}

void Node::SetSizeDelta(Vec2 delta) {
  if (delta == sizeDelta) return;
  sizeDelta = delta;
  MarkMoved();
}

void Node::Stretch(Margins insets) {
  anchorMin = {0, 0};
  anchorMax = {1, 1};
  sizeDelta = {-insets.left - insets.right, -insets.top - insets.bottom};
  anchoredPosition.x = insets.left * (1 - pivot.x) - insets.right * pivot.x;
  anchoredPosition.y = insets.bottom * (1 - pivot.y) - insets.top * pivot.y;
  MarkMoved();
}

Vec2 Node::ParentSize() const {
  return parent ? parent->GetSize() : Vec2{};
}

Vec2 Node::GetSize() const {
  if (anchorMin == anchorMax) return sizeDelta;
  return (anchorMax - anchorMin) * ParentSize() + sizeDelta;
}

void Node::SetSize(Vec2 size) {
  SetSizeDelta(size - (anchorMax - anchorMin) * ParentSize());
}

Rect Node::GetRect() const {
  const Vec2 size = GetSize();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vec2 Node::AnchorPoint() const {
  if (!parent) return {};
  const Vec2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
  return (anchor - parent->pivot) * parent->GetSize();
}

Vec2 Node::GetLocalPosition() const {
  return AnchorPoint() + anchoredPosition;
}

void Node::SetLocalPosition(Vec2 position) {
  SetAnchoredPosition(position - AnchorPoint());
}

void Node::SetRotation(float degrees) {
  if (degrees == rotation) return;
  rotation = degrees;
  MarkMoved();
}

void Node::SetScale(Vec2 newScale) {
  if (newScale == scale) return;
  scale = newScale;
  MarkMoved();
}

void Node::MarkMoved() {
  if (worldIsOld) return;
  worldIsOld = true;
  for (const auto& child : children) child->MarkMoved();
}

const Matrix& Node::GetWorldMatrix() const {
  if (!worldIsOld) return world;
  world = Matrix::Of(GetLocalPosition(), rotation, scale);
  if (parent) world = parent->GetWorldMatrix() * world;
  worldIsOld = false;
  return world;
}

void Node::SetPosition(Vec2 position) {
  SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Node::SetWorldRotation(float degrees) {
  SetRotation(degrees - (parent ? parent->GetWorldMatrix().Degrees() : 0));
}

std::array<Vec2, 4> Node::GetWorldCorners() const {
  const Rect rect = GetRect();
  const Matrix& matrix = GetWorldMatrix();
  return {matrix * Vec2{rect.x, rect.y}, matrix * Vec2{rect.x, rect.Top()}, matrix * Vec2{rect.Right(), rect.Top()},
          matrix * Vec2{rect.Right(), rect.y}};
}

}  // namespace engine
