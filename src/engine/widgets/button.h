#pragma once

#include "base/event.h"
#include "engine/nodes/component.h"
#include "engine/pointer.h"

namespace engine {

class Attributes;

// Something to press. How it looks is up to the view; a press and a click are two events.
class Button : public Component, public PointerTarget {
 public:
  base::Event<> Clicked;
  base::Event<> Pressed;

  bool IsInteractable() const { return interactable; }
  virtual void SetInteractable(bool allow);
  bool IsActiveAndInteractable() const { return IsActiveAndEnabled() && interactable; }

  // As if it had been clicked, without a pointer.
  virtual void Click();

  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnClick(const PointerEvent&) override;
  bool IsCostly() const override { return costly; }

  void Configure(Attributes& attributes);

 protected:
  // For looks that follow the state.
  virtual void OnStateChanged() {}

 private:
  void OnDisabled() override;
  bool interactable = true;
  bool costly = false;
  bool held = false;
};

}  // namespace engine
