#pragma once

#include "engine/nodes/component.h"

namespace engine {

class Attributes;

// Turns its node for ever, clockwise.
class Rotate final : public Component {
 public:
  Rotate() { UpdateEveryFrame(); }
  // In degrees a second.
  float RotationSpeed = 5;
  void Configure(Attributes& attributes);

 private:
  void OnUpdate() override;
};

}  // namespace engine
