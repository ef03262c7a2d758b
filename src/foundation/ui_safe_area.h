#pragma once

#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"

namespace engine {
class Attributes;
}

namespace foundation {

// Keeps its node inside the part of the screen that notches, round corners and system bars leave free.
// The node's parent must fill the screen.
class UiSafeArea final : public engine::Component {
 public:
  UiSafeArea() { UpdateEveryFrame(); }
  bool EnableHorizontal = true;
  bool EnableVertical = true;

  void Configure(engine::Attributes& attributes);

 private:
  void OnCreated() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void Fit();
};

}  // namespace foundation
