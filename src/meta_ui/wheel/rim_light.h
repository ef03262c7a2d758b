#pragma once

#include "engine/drawing/graphic.h"

namespace meta_ui {

// A light that shows behind the rim of a button with round corners. Its node is in the middle of the button, and its
// rotation says where the light shines.
class RimLight final : public engine::Graphic {
 public:
  void Draw(engine::Painter& painter) override;
};

}  // namespace meta_ui
