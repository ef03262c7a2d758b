#pragma once

#include "base/link.h"
#include "base/owner.h"
#include "engine/nodes/handle.h"

namespace engine {

class Node;
class Stage;

// Gives a node behaviour. Work that a component starts belongs to it and ends with it.
class Component : public Watched, public base::Owner {
 public:
  virtual ~Component() = default;

  Node& GetNode() const { return *node; }
  Stage& GetStage() const;

  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool enable);
  // Enabled, and the node and all its ancestors are active.
  bool IsActiveAndEnabled() const { return running; }

 protected:
  Component() = default;
  // Called in the constructor by components that need OnUpdate() or OnLateUpdate(): most never change by themselves.
  void UpdateEveryFrame() { wantsUpdates = true; }

  // Once, after it was added to its node. In a view file, its attributes and parts come later.
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  // Once, before the first update after the component was first enabled. Layout groups run only later in the frame.
  virtual void OnFirstFrame() {}
  virtual void OnUpdate() {}
  // After the updates of all components. Layout groups place their children in this pass.
  virtual void OnLateUpdate() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

 private:
  friend class Node;
  friend class Stage;

  class Place : public base::Link {
   public:
    explicit Place(Component& owner) : component(owner) {}
    Component& component;
  };

  void Refresh();
  void End();

  Node* node = nullptr;
  bool enabled = true;
  bool running = false;
  bool started = false;
  bool wantsUpdates = false;
  Place updatePlace{*this};
  Place startPlace{*this};
};

}  // namespace engine
