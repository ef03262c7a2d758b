#pragma once

#include <string>
#include <string_view>

#include "engine/drawing/graphic.h"
#include "engine/drawing/sprites.h"

namespace engine {

class Attributes;

enum class Fill { Whole, Horizontal, Vertical, Clockwise };

// A sprite in the node's rectangle. An image that was never given one shows a plain colour.
class Image final : public Graphic {
 public:
  Sprite* GetSprite() const { return sprite; }
  // Null shows nothing.
  void SetSprite(Sprite* newSprite);
  // Looks the sprite up by name.
  void SetSprite(std::string_view name);
  void SetKeepAspect(bool keep) { keepAspect = keep; }

  // Shows a share of the picture: a bar, or a ring that runs clockwise from the top.
  void SetFill(Fill newFill, float share);
  float GetFilledShare() const { return filled; }

  void Configure(Attributes& attributes);
  void Draw(Painter& painter) override;

 private:
  void DrawSliced(Painter& painter, const Rect& rect, const Margins& slices);
  void DrawClockwise(Painter& painter, const Rect& rect, const Region& region);

  Sprite* sprite = nullptr;
  bool hidden = false;
  bool keepAspect = false;
  Fill fill = Fill::Whole;
  float filled = 1;
  // How large the corners of a sliced sprite are drawn.
  float sliceScale = 1;
};

}  // namespace engine
