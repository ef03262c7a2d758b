#pragma once

#include "engine/drawing/painter.h"
#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"

namespace engine {

// Something that a node shows in its rectangle, or an area that takes the pointer. A node has at most one.
class Graphic : public Component {
 public:
  Color GetColor() const { return color; }
  virtual void SetColor(Color newColor) { color = newColor; }
  void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }

  bool TakesPointer() const { return takesPointer; }
  void SetTakesPointer(bool take) { takesPointer = take; }

  virtual void Draw(Painter& painter) = 0;

 protected:
  Color color;

 private:
  bool takesPointer = true;
};

// Draws nothing but takes the pointer.
class PointerArea final : public Graphic {
 public:
  void Draw(Painter&) override {}
};

}  // namespace engine
