#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/button.h"

namespace engine {

class ToggleGroup;

// A switch. Shows the node "On" while it is on, and "Off" while it is not.
class Toggle : public Button {
 public:
  base::Event<bool> ValueChanged;

  bool IsOn() const { return on; }
  void SetOn(bool value, bool silent = false);
  void Click() override;
  void Configure(Attributes& attributes);

 protected:
  void OnFirstFrame() override { ShowState(); }

 private:
  void ShowState();

  OptionalChild<Node> On, Off;
  bool on = false;
  BOOST_DESCRIBE_CLASS(Toggle, (), (), (), (On, Off))
};

// Lets one toggle below its node be on at a time; the one that is on can't be switched off by a press.
class ToggleGroup final : public Component {
 public:
  void Select(Toggle& toggle);
};

}  // namespace engine
