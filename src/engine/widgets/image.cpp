#include "engine/widgets/image.h"

#include "base/error.h"
#include "engine/nodes/node.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {

void Image::SetSprite(Sprite* newSprite) {
  sprite = newSprite;
  hidden = sprite == nullptr;
}

void Image::SetSprite(std::string_view name) {
  SetSprite(GetStage().GetSprites().Find(name));
}

void Image::SetFill(Fill newFill, float share) {
  fill = newFill;
  filled = std::clamp(share, 0.0f, 1.0f);
}

void Image::Configure(Attributes& attributes) {
  if (const std::string name = attributes.Text("sprite"); !name.empty()) {
    SetSprite(name);
    if (!sprite) throw base::Error("there is no picture \"" + name + "\"");
  }
  color = attributes.GetColor("color", color);
  keepAspect = attributes.Flag("keep-aspect", keepAspect);
  sliceScale = attributes.Number("slice-scale", sliceScale);
  fill = attributes.Choice<Fill>("fill",
                                 {{"whole", Fill::Whole},
                                  {"horizontal", Fill::Horizontal},
                                  {"vertical", Fill::Vertical},
                                  {"clockwise", Fill::Clockwise}},
                                 fill);
  SetTakesPointer(attributes.Flag("pointer", false));
  // An image that is filled at run time may start without a picture.
  const bool mayBeEmpty = attributes.Flag("empty");
  hidden = !sprite && mayBeEmpty;
}

void Image::Draw(Painter& painter) {
  if (hidden) return;
  Rect rect = GetNode().GetRect();
  if (rect.width <= 0 || rect.height <= 0 || filled <= 0) return;
  if (!painter.IsVisible(rect)) return;
  Sprites& sprites = GetStage().GetSprites();
  if (sprite && sprite->GetSlices()) {
    if (fill == Fill::Horizontal) rect.width *= filled;
    DrawSliced(painter, rect, *sprite->GetSlices());
    return;
  }
  if (sprite && keepAspect) {
    const Vec2 natural = sprite->GetSize();
    const float scale = std::min(rect.width / natural.x, rect.height / natural.y);
    const Vec2 middle = rect.Center();
    rect = {middle.x - natural.x * scale / 2, middle.y - natural.y * scale / 2, natural.x * scale, natural.y * scale};
  }
  const float pixels = GetStage().GetRasterScale(painter.GetPixelsPerUnit());
  Region region =
      sprite ? sprites.Request(*sprite, rect.width * pixels, rect.height * pixels) : sprites.GetAtlas().White();
  if (!region.texture) return;
  if (fill == Fill::Clockwise && filled < 1) {
    DrawClockwise(painter, rect, region);
    return;
  }
  if (fill == Fill::Horizontal) {
    rect.width *= filled;
    region.right = region.left + (region.right - region.left) * filled;
  } else if (fill == Fill::Vertical) {
    rect.height *= filled;
    region.top = region.bottom + (region.top - region.bottom) * filled;
  }
  painter.Draw(region, rect, color);
}

void Image::DrawSliced(Painter& painter, const Rect& rect, const Margins& slices) {
  const Vec2 natural = sprite->GetSize();
  // Corners shrink together when the rectangle is smaller than they are.
  const float scale =
      std::min({sliceScale, rect.width / (slices.left + slices.right), rect.height / (slices.top + slices.bottom)});
  const float pixels = GetStage().GetRasterScale(painter.GetPixelsPerUnit()) * scale;
  const Region whole = GetStage().GetSprites().Request(*sprite, natural.x * pixels, natural.y * pixels);
  if (!whole.texture) return;

  const float width = whole.right - whole.left;
  const float height = whole.bottom - whole.top;
  // The clear rim, which the outer parts include, in shares of the picture.
  const Vec2 rim{whole.rim / width, whole.rim / height};
  const float xs[] = {rect.x - rim.x * natural.x * scale, rect.x + slices.left * scale,
                      rect.Right() - slices.right * scale, rect.Right() + rim.x * natural.x * scale};
  const float ys[] = {rect.Top() + rim.y * natural.y * scale, rect.Top() - slices.top * scale,
                      rect.y + slices.bottom * scale, rect.y - rim.y * natural.y * scale};
  const float us[] = {-rim.x, slices.left / natural.x, 1 - slices.right / natural.x, 1 + rim.x};
  const float vs[] = {-rim.y, slices.top / natural.y, 1 - slices.bottom / natural.y, 1 + rim.y};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect part{xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]};
      const bool isHidden = row == 1 && column == 1 && sprite->IsShadow();
      if (part.width <= 0 || part.height <= 0 || isHidden) continue;
      painter.Draw({whole.texture, whole.left + us[column] * width, whole.top + vs[row] * height,
                    whole.left + us[column + 1] * width, whole.top + vs[row + 1] * height},
                   part, color);
    }
  }
}

void Image::DrawClockwise(Painter& painter, const Rect& rect, const Region& region) {
  const auto at = [&](float turn) {
    // From the middle to the edge of the rectangle, in the direction of this turn.
    const float angle = turn * 6.283185307f;
    const float x = std::sin(angle);
    const float y = std::cos(angle);
    const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    return Vec2{0.5f + x * reach, 0.5f + y * reach};
  };
  // The middle, the start, up to four corners and the end.
  std::array<Painter::Point, 7> points;
  std::size_t count = 0;
  const auto add = [&](Vec2 share) {
    points[count++] = {{rect.x + share.x * rect.width, rect.y + share.y * rect.height},
                       region.left + share.x * (region.right - region.left),
                       region.bottom + share.y * (region.top - region.bottom)};
  };
  add({0.5f, 0.5f});
  add(at(0));
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f}) {
    if (corner < filled) add(at(corner));
  }
  add(at(filled));
  painter.DrawShape(region.texture, {points.data(), count}, color);
}

}  // namespace engine
