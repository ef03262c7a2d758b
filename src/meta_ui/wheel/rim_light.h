#pragma once

#include "engine/drawing/graphic.h"

namespace meta_ui {

// A light that shows behind the rim of a button with round corners. It lies in the middle of the button, and shines
// where it is turned to.
class RimLight final : public engine::Graphic {
 public:
  void Draw(engine::Painter& painter) override;
};

}  // namespace meta_ui
