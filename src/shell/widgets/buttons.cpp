#include "shell/widgets/buttons.h"

#include "engine/nodes/layout.h"
#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace shell {
namespace {

constexpr engine::Color DisabledLabel{0x6B, 0x5A, 0x4B, 255};

// Where a press has no effect, as in a view that is still opening, the button doesn't react at all.
bool TakesPress(const engine::Button& button) {
  return button.IsInteractable() && button.GetNode().AllowsInteraction();
}

}  // namespace

void GenericButton::OnPointerDown(const engine::PointerEvent& event) {
  if (!TakesPress(*this)) return;
  engine::Button::OnPointerDown(event);
  if (SoundOnPointerDown) feel.PlayClick();
  if (Animate) ButtonFeel::Bounce(GetNode(), ButtonFeel::Scale);
}

void GenericButton::OnPointerUp(const engine::PointerEvent& event) {
  engine::Button::OnPointerUp(event);
  if (Animate) ButtonFeel::Bounce(GetNode(), 1);
}

void GenericButton::Click() {
  const bool sounds = !SoundOnPointerDown && IsActiveAndInteractable();
  engine::Button::Click();
  if (sounds) feel.PlayClick();
}

void GenericButton::Configure(engine::Attributes& attributes) {
  engine::Button::Configure(attributes);
  Animate = attributes.Flag("animate", Animate);
  SoundOnPointerDown = attributes.Flag("sound-on-press", SoundOnPointerDown);
}

void GenericButton::OnEnabled() {
  ButtonFeel::Reset(GetNode());
  ShowState();
}

void GenericButton::ShowState() {
  if (!DisabledFace || DisabledFace->IsActive() != IsInteractable()) return;
  DisabledFace->SetActive(!IsInteractable());
  engine::Text* const label = GetLabel();
  if (!label) return;
  if (IsInteractable()) {
    label->SetStyle(enabledStyle);
    return;
  }
  enabledStyle = label->GetStyle();
  engine::TextStyle style = enabledStyle;
  style.color = DisabledLabel;
  style.outline = 0;
  label->SetStyle(style);
}

void GenericToggle::OnPointerDown(const engine::PointerEvent& event) {
  if (!TakesPress(*this)) return;
  engine::Toggle::OnPointerDown(event);
  feel.PlayClick();
  ButtonFeel::Bounce(GetNode(), ButtonFeel::Scale);
}

void GenericToggle::OnPointerUp(const engine::PointerEvent& event) {
  engine::Toggle::OnPointerUp(event);
  ButtonFeel::Bounce(GetNode(), 1);
}

void ActivatableButton::Init(const std::string& labelKey, int id) {
  TabId = id;
  SetLabel(labelKey);
  SetButtonDisabled(false);
  SetButtonActive(false);
}

void ActivatableButton::SetButtonActive(bool value) {
  isButtonActive = value;
  if (ActiveElement) ActiveElement->SetActive(value);
  if (InactiveElement) InactiveElement->SetActive(!value);
}

void ActivatableButton::SetButtonDisabled(bool value) {
  SetInteractable(!value);
  if (value) {
    if (ActiveElement) ActiveElement->SetActive(false);
    if (InactiveElement) InactiveElement->SetActive(false);
  } else {
    SetButtonActive(isButtonActive);
  }
  if (DisabledElement) DisabledElement->SetActive(value);
}

void ActivatableButton::OnPointerDown(const engine::PointerEvent& event) {
  if (!TakesPress(*this)) return;
  if (ActiveElement) ButtonFeel::Bounce(*ActiveElement, ButtonFeel::Scale);
  feel.PlayClick();
  engine::Button::OnPointerDown(event);
  if (UsePointerDownToActivate) ActiveStateChanged.Raise(*this, !isButtonActive);
}

void ActivatableButton::OnPointerUp(const engine::PointerEvent& event) {
  if (ActiveElement) ButtonFeel::Bounce(*ActiveElement, 1);
  engine::Button::OnPointerUp(event);
  if (TakesPress(*this) && !UsePointerDownToActivate) ActiveStateChanged.Raise(*this, !isButtonActive);
}

void ActivatableButton::Configure(engine::Attributes& attributes) {
  engine::Button::Configure(attributes);
  TabId = static_cast<int>(attributes.Number("tab", static_cast<float>(TabId)));
}

void TabBar::OnFirstFrame() {
  RefreshButtonList();
}

void TabBar::RefreshButtonList() {
  tabButtons = GetNode().GetAllInChildren<ActivatableButton>(true);
  for (ActivatableButton* button : tabButtons) {
    button->UsePointerDownToActivate = true;
    button->ActiveStateChanged.Unsubscribe(*this);
    button->ActiveStateChanged.Subscribe(
        *this, [this](ActivatableButton& pressed, bool isRequested) { OnActiveStateChanged(pressed, isRequested); });
  }
}

void TabBar::ShowActive(int tabId) {
  for (ActivatableButton* button : tabButtons) button->SetButtonActive(button->TabId == tabId);
  activeTabId = tabId;
}

void TabBar::Init(int tabId) {
  RefreshButtonList();
  ShowActive(tabId);
}

void TabBar::InitDeSelectable(int tabId) {
  Init(tabId);
  defaultTabId = tabId;
}

void TabBar::Select(int tabId, bool silent) {
  ShowActive(tabId);
  if (!silent) ActiveTabChanged.Raise(tabId);
}

void TabBar::OnActiveStateChanged(ActivatableButton& button, bool isRequested) {
  if (isRequested) {
    Select(button.TabId);
  } else if (defaultTabId != NoDefaultTab) {
    for (ActivatableButton* other : tabButtons) other->SetButtonActive(false);
    activeTabId = defaultTabId;
    ActiveTabChanged.Raise(defaultTabId);
  }
}

void TabBar::EnableLayoutGroups(bool enable) {
  for (engine::LayoutGroup* group : GetNode().GetAllInChildren<engine::LayoutGroup>(true)) group->SetEnabled(enable);
}

void CloseUiArea::OnClick(const engine::PointerEvent&) {
  auto* presenter = GetNode().GetInParents<foundation::UiPresenter>();
  if (!presenter || presenter->IsClosing()) return;
  presenter->Close();
  feel.PlayClick();
}

}  // namespace shell
