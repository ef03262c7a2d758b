#include "engine/widgets/toggle.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace engine {

void Toggle::SetOn(bool value, bool silent) {
  if (on == value) return;
  on = value;
  ShowState();
  if (!silent) ValueChanged.Raise(on);
}

void Toggle::Click() {
  if (!IsActiveAndInteractable()) return;
  if (auto* group = GetNode().GetInParents<ToggleGroup>()) {
    group->Select(*this);
  } else {
    SetOn(!on);
  }
  Button::Click();
}

void Toggle::ShowState() {
  if (On) On->SetActive(on);
  if (Off) Off->SetActive(!on);
}

void Toggle::Configure(Attributes& attributes) {
  Button::Configure(attributes);
  on = attributes.Flag("on", on);
}

void ToggleGroup::Select(Toggle& toggle) {
  for (Toggle* other : GetNode().GetAllInChildren<Toggle>(true)) {
    if (other != &toggle) other->SetOn(false);
  }
  toggle.SetOn(true);
}

}  // namespace engine
