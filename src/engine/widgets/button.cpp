#include "engine/widgets/button.h"

#include "engine/views/attributes.h"

namespace engine {

void Button::SetInteractable(bool allow) {
  if (interactable == allow) return;
  interactable = allow;
  OnStateChanged();
}

void Button::Click() {
  if (IsActiveAndInteractable()) Clicked.Raise();
}

void Button::OnPointerDown(const PointerEvent&) {
  if (!interactable || !GetNode().AllowsInteraction()) return;
  held = true;
  OnStateChanged();
  Pressed.Raise();
}

void Button::OnPointerUp(const PointerEvent&) {
  if (!held) return;
  held = false;
  OnStateChanged();
}

void Button::OnClick(const PointerEvent&) {
  if (GetNode().AllowsInteraction()) Click();
}

void Button::OnDisabled() {
  if (!held) return;
  held = false;
  OnStateChanged();
}

void Button::Configure(Attributes& attributes) {
  interactable = attributes.Flag("interactable", interactable);
  costly = attributes.Flag("costly", costly);
}

}  // namespace engine
