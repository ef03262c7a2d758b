#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"
#include "engine/nodes/handle.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class Mask;

// Which placement survives when a node changes its parent.
enum class Keep { Local, World };

// A thing on the stage: a name, a rectangle in its parent, children in drawing order, and components that make it do
// something. Lengths are canvas units of the 1920 x 1080 reference, y up, angles counter-clockwise in degrees.
class Node final : public Watched {
 public:
  explicit Node(std::string nodeName) : name(std::move(nodeName)) {}
  ~Node();

  // --- Tree
  const std::string& GetName() const { return name; }
  void SetName(std::string newName) { name = std::move(newName); }
  Stage& GetStage() const { return *stage; }
  Node* GetParent() const { return parent; }
  const std::vector<std::unique_ptr<Node>>& GetChildren() const { return children; }

  Node& AddChild(std::string childName);
  void SetParent(Node& newParent, Keep keep = Keep::Local);
  std::size_t GetSiblingIndex() const;
  void SetSiblingIndex(std::size_t index);
  void SetAsLastSibling() { SetSiblingIndex(static_cast<std::size_t>(-1)); }

  // Empties all handles at once; the object itself is deleted at the end of the frame.
  void Destroy();
  void DestroyChildren();

  bool IsActive() const { return active; }
  bool IsActiveInHierarchy() const { return activeInHierarchy; }
  void SetActive(bool activate);

  // By name or path ("Panel/Title"), inactive ones included; destroyed ones are not found.
  Node* Find(std::string_view path) const;
  // The first with this name anywhere below, depth first.
  Node* FindBelow(std::string_view nodeName) const;
  bool IsBelow(const Node& ancestor) const;
  // Whether controls here react to the pointer: no group on this node or around it forbids it.
  bool AllowsInteraction() const;

  // --- Components
  template <class T, class... Arguments>
  T& Add(Arguments&&... arguments) {
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Arguments>(arguments)...)));
  }
  Component& Add(std::unique_ptr<Component> component);

  // A component by class or interface.
  template <class T>
  T* Get() const {
    for (const auto& component : components) {
      if (component->IsDestroyed()) continue;
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetInParents() const {
    for (const Node* node = this; node; node = node->parent) {
      if (T* found = node->Get<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetInChildren(bool withInactive = false) const {
    if (!withInactive && !activeInHierarchy) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const auto& child : children) {
      if (T* found = child->GetInChildren<T>(withInactive)) return found;
    }
    return nullptr;
  }
  // Depth first, in the order of the hierarchy.
  template <class T>
  std::vector<T*> GetAllInChildren(bool withInactive = false) const {
    std::vector<T*> found;
    CollectInChildren(found, withInactive);
    return found;
  }

  // --- Rectangle
  Vec2 GetAnchorMin() const { return anchorMin; }
  Vec2 GetAnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 minimum, Vec2 maximum);
  Vec2 GetPivot() const { return pivot; }
  void SetPivot(Vec2 newPivot);
  // The pivot's place relative to the anchors.
  Vec2 GetAnchoredPosition() const { return anchoredPosition; }
  void SetAnchoredPosition(Vec2 position);
  // The size beyond what the anchors span.
  Vec2 GetSizeDelta() const { return sizeDelta; }
  void SetSizeDelta(Vec2 delta);
  // Fills the parent but for the insets.
  void Stretch(Margins insets = {});

  Vec2 GetSize() const;
  void SetSize(Vec2 size);
  // In the node's coordinates, whose origin is the pivot.
  Rect GetRect() const;

  Vec2 GetLocalPosition() const;
  void SetLocalPosition(Vec2 position);
  float GetRotation() const { return rotation; }
  void SetRotation(float degrees);
  Vec2 GetScale() const { return scale; }
  void SetScale(Vec2 newScale);
  void SetScale(float newScale) { SetScale({newScale, newScale}); }

  // --- World: the stage's canvas units, origin in its middle
  const Matrix& GetWorldMatrix() const;
  Vec2 GetPosition() const { return GetWorldMatrix() * Vec2{}; }
  void SetPosition(Vec2 position);
  float GetWorldRotation() const { return GetWorldMatrix().Degrees(); }
  void SetWorldRotation(float degrees);
  Vec2 ToWorld(Vec2 local) const { return GetWorldMatrix() * local; }
  Vec2 ToLocal(Vec2 world) const { return GetWorldMatrix().Inverse() * world; }
  // Bottom left, top left, top right, bottom right.
  std::array<Vec2, 4> GetWorldCorners() const;

 private:
  friend class Component;
  friend class Stage;

  template <class T>
  void CollectInChildren(std::vector<T*>& found, bool withInactive) const {
    if (IsDestroyed() || (!withInactive && !activeInHierarchy)) return;
    for (const auto& component : components) {
      if (component->IsDestroyed()) continue;
      if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    }
    for (const auto& child : children) child->CollectInChildren(found, withInactive);
  }

  void SetStage(Stage* newStage);
  void RefreshActive();
  void EndAll();
  void MarkMoved();
  Vec2 ParentSize() const;
  // From the parent's pivot to the point that the anchored position counts from.
  Vec2 AnchorPoint() const;

  std::string name;
  Stage* stage = nullptr;
  Node* parent = nullptr;
  std::vector<std::unique_ptr<Node>> children;
  std::vector<std::unique_ptr<Component>> components;
  // Components that the drawing pass needs of every node, kept here to save the search.
  Graphic* graphic = nullptr;
  Canvas* canvas = nullptr;
  CanvasGroup* group = nullptr;
  Mask* mask = nullptr;
  bool active = true;
  bool activeInHierarchy = false;

  Vec2 anchorMin{0.5f, 0.5f};
  Vec2 anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 anchoredPosition;
  Vec2 sizeDelta{100, 100};
  Vec2 scale{1, 1};
  float rotation = 0;

  mutable Matrix world;
  mutable bool worldIsOld = true;
};

}  // namespace engine
