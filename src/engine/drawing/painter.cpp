#include "engine/drawing/painter.h"

namespace engine {

void Painter::Begin(const Matrix& newView, bool isSeen) {
  view = newView;
  draws = 0;
  seen = isSeen;
  clips.clear();
  SetClip(nullptr);
  SetPlace({}, 1);
  if (!seen) return;
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
  SDL_RenderClear(renderer);
}

void Painter::SetClip(const SDL_Rect* clip) {
  if (seen) SDL_RenderSetClipRect(renderer, clip);
}

void Painter::SetPlace(const Matrix& toWorld, float newAlpha) {
  toPixels = view * toWorld;
  alpha = newAlpha;
}

float Painter::GetPixelsPerUnit() const {
  return std::abs(toPixels.Scale().x);
}

void Painter::Use(SDL_Texture* wanted) {
  if (wanted == texture) return;
  Flush();
  texture = wanted;
}

int Painter::AddVertex(Vec2 place, float u, float v, SDL_Color color) {
  const Vec2 pixel = toPixels * place;
  vertices.push_back({{pixel.x, pixel.y}, color, {u, v}});
  return static_cast<int>(vertices.size()) - 1;
}

void Painter::Draw(const Region& region, const Rect& rect, Color color) {
  DrawCorners(region, {Vec2{rect.x, rect.y}, {rect.x, rect.Top()}, {rect.Right(), rect.Top()}, {rect.Right(), rect.y}},
              color);
}

void Painter::DrawCorners(const Region& region, const std::array<Vec2, 4>& corners, Color color) {
  const SDL_Color tint{color.r, color.g, color.b, static_cast<Uint8>(static_cast<float>(color.a) * alpha + 0.5f)};
  if (tint.a == 0) return;
  Use(region.texture);
  const int first = AddVertex(corners[0], region.left, region.bottom, tint);
  AddVertex(corners[1], region.left, region.top, tint);
  AddVertex(corners[2], region.right, region.top, tint);
  AddVertex(corners[3], region.right, region.bottom, tint);
  for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
}

void Painter::DrawShape(SDL_Texture* shapeTexture, std::span<const Point> points, Color color) {
  const SDL_Color tint{color.r, color.g, color.b, static_cast<Uint8>(static_cast<float>(color.a) * alpha + 0.5f)};
  if (tint.a == 0 || points.size() < 3) return;
  Use(shapeTexture);
  const int first = static_cast<int>(vertices.size());
  for (const Point& point : points) AddVertex(point.place, point.u, point.v, tint);
  for (int corner = 2; corner < static_cast<int>(points.size()); ++corner) {
    for (const int offset : {0, corner - 1, corner}) indices.push_back(first + offset);
  }
}

SDL_Rect Painter::ToPixels(const Rect& rect) const {
  const Vec2 corners[] = {toPixels * Vec2{rect.x, rect.y}, toPixels * Vec2{rect.Right(), rect.y},
                          toPixels * Vec2{rect.x, rect.Top()}, toPixels * Vec2{rect.Right(), rect.Top()}};
  Vec2 low = corners[0];
  Vec2 high = corners[0];
  for (const Vec2 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  const int left = static_cast<int>(std::floor(low.x));
  const int top = static_cast<int>(std::floor(low.y));
  return {left, top, static_cast<int>(std::ceil(high.x)) - left, static_cast<int>(std::ceil(high.y)) - top};
}

void Painter::PushClip(const Rect& rect) {
  Flush();
  SDL_Rect clip = ToPixels(rect);
  // An empty rectangle would switch clipping off.
  if (!clips.empty() && !SDL_IntersectRect(&clip, &clips.back(), &clip)) clip = {-2, -2, 1, 1};
  if (clip.w <= 0 || clip.h <= 0) clip = {-2, -2, 1, 1};
  clips.push_back(clip);
  SetClip(&clip);
}

void Painter::PopClip() {
  Flush();
  clips.pop_back();
  SetClip(clips.empty() ? nullptr : &clips.back());
}

bool Painter::IsVisible(const Rect& rect) const {
  SDL_Rect seen{};
  if (clips.empty()) {
    SDL_GetRendererOutputSize(renderer, &seen.w, &seen.h);
  } else {
    seen = clips.back();
  }
  const SDL_Rect pixels = ToPixels(rect);
  return SDL_HasIntersection(&seen, &pixels);
}

void Painter::Flush() {
  if (indices.empty()) return;
  if (seen) {
    SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                       static_cast<int>(indices.size()));
  }
  ++draws;
  vertices.clear();
  indices.clear();
}

}  // namespace engine
