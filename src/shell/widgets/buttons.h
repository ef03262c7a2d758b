#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "shell/widgets/button_feel.h"

namespace shell {

// The button of all views. While it can't be pressed, it shows the node "DisabledFace" behind a grey label.
class GenericButton : public engine::Button {
 public:
  bool Animate = true;
  // Off: the sound comes with the click instead of the press.
  bool SoundOnPointerDown = true;

  engine::Text* GetLabel() const { return GetNode().GetInChildren<engine::Text>(true); }
  void SetLabel(const std::string& labelKey, std::vector<std::string> parameters = {}, int plural = 0) {
    feel.SetLabel(GetNode(), labelKey, std::move(parameters), plural);
  }
  void SetLabelPlain(const std::string& text) { ButtonFeel::SetLabelPlain(GetNode(), text); }
  void ClearLabel() { SetLabelPlain(""); }

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void Click() override;
  void Configure(engine::Attributes& attributes);

 protected:
  void OnEnabled() override;
  void OnStateChanged() override { ShowState(); }

 private:
  void ShowState();

  engine::OptionalChild<engine::Node> DisabledFace;
  engine::TextStyle enabledStyle;
  ButtonFeel feel;
  BOOST_DESCRIBE_CLASS(GenericButton, (), (), (), (DisabledFace))
};

class GenericToggle : public engine::Toggle {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;

 private:
  void OnEnabled() override { ButtonFeel::Reset(GetNode()); }
  ButtonFeel feel;
  BOOST_DESCRIBE_CLASS(GenericToggle, (engine::Toggle), (), (), ())
};

// A button with an active, an inactive and a disabled look. It only reports presses; its owner sets the state.
class ActivatableButton : public engine::Button {
 public:
  int TabId = 0;
  // Reports on the press instead of the release.
  bool UsePointerDownToActivate = false;
  // This button, and whether it is asked to become active.
  base::Event<ActivatableButton&, bool> ActiveStateChanged;

  void Init(const std::string& labelKey, int id);
  bool IsButtonActive() const { return isButtonActive; }
  void SetButtonActive(bool value);
  void SetButtonDisabled(bool value);
  void SetLabel(const std::string& labelKey, std::vector<std::string> parameters = {}, int plural = 0) {
    feel.SetLabel(GetNode(), labelKey, std::move(parameters), plural);
  }
  void SetLabelPlain(const std::string& text) { ButtonFeel::SetLabelPlain(GetNode(), text); }
  void ClearLabel() { SetLabelPlain(""); }

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void Configure(engine::Attributes& attributes);

 private:
  engine::OptionalChild<engine::Node> ActiveElement, InactiveElement, DisabledElement;
  ButtonFeel feel;
  bool isButtonActive = false;
  BOOST_DESCRIBE_CLASS(ActivatableButton, (), (), (), (ActiveElement, InactiveElement, DisabledElement))
};

// A row of activatable buttons, of which one is active.
class TabBar : public engine::Component {
 public:
  static constexpr int NoDefaultTab = std::numeric_limits<int>::min();

  // Also raised when code selects the active tab again.
  base::Event<int> ActiveTabChanged;

  // Call this after adding tabs; known ones aren't subscribed to twice.
  void RefreshButtonList();
  void Init(int tabId);
  // A press on the active tab then leads back to this one.
  void InitDeSelectable(int tabId);
  void Select(int tabId, bool silent = false);
  int GetActiveTabId() const { return activeTabId; }
  const std::vector<ActivatableButton*>& GetButtons() const { return tabButtons; }
  void EnableLayoutGroups(bool enable);

 private:
  void OnFirstFrame() override;
  void ShowActive(int tabId);
  void OnActiveStateChanged(ActivatableButton& button, bool isRequested);

  std::vector<ActivatableButton*> tabButtons;
  int activeTabId = 0;
  int defaultTabId = NoDefaultTab;
};

// Closes the view around it.
class CloseUiArea final : public engine::Component, public engine::PointerTarget {
 public:
  void OnClick(const engine::PointerEvent& event) override;

 private:
  ButtonFeel feel;
};

}  // namespace shell
