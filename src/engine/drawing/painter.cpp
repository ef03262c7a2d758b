#include "engine/drawing/painter.h"

#include <cstring>

namespace engine {
namespace {

// Byte by byte: equal values with different bytes, such as 0 and -0, only cost a needless drawing.
template <class T>
bool AreSame(const std::vector<T>& a, const std::vector<T>& b) {
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

}  // namespace

void Painter::Frame::Clear() {
  draws.clear();
  vertices.clear();
  indices.clear();
}

bool Painter::Frame::operator==(const Frame& other) const {
  return AreSame(draws, other.draws) && AreSame(vertices, other.vertices) && AreSame(indices, other.indices);
}

void Painter::Begin(const Matrix& newView, Vec2 screenSize) {
  view = newView;
  frame.Clear();
  drawCount = 0;
  clips.assign(1, {0, 0, static_cast<int>(screenSize.x), static_cast<int>(screenSize.y)});
  SetPlace({}, 1);
}

bool Painter::Show() {
  if (isShown && frame == shown) return false;
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
  SDL_RenderClear(renderer);
  SDL_Texture* aim = nullptr;
  for (const Draws& row : frame.draws) {
    if (row.target != aim) AimAt(row.target);
    aim = row.target;
    SDL_RenderSetClipRect(renderer, &row.clip);
    SDL_RenderGeometry(renderer, row.texture, &frame.vertices[static_cast<std::size_t>(row.firstVertex)],
                       row.vertexCount, &frame.indices[static_cast<std::size_t>(row.firstIndex)], row.indexCount);
  }
  SDL_RenderSetClipRect(renderer, nullptr);
  std::swap(frame, shown);
  isShown = true;
  return true;
}

// Sends what follows to a group's texture, which is cleared first, or to the screen if null.
void Painter::AimAt(SDL_Texture* newTarget) {
  SDL_SetRenderTarget(renderer, newTarget);
  if (!newTarget) return;
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
  SDL_RenderClear(renderer);
}

void Painter::SetPlace(const Matrix& toWorld, float newAlpha) {
  toPixels = view * toWorld;
  alpha = newAlpha / groupAlpha;
}

float Painter::GetPixelsPerUnit() const {
  const Vec2 scale = toPixels.Scale();
  return std::max(std::abs(scale.x), std::abs(scale.y));
}

SDL_Color Painter::Tint(Color color) const {
  return {color.r, color.g, color.b, static_cast<Uint8>(static_cast<float>(color.a) * alpha + 0.5f)};
}

int Painter::Use(SDL_Texture* texture) {
  const SDL_Rect& clip = clips.back();
  const bool goesOn = !frame.draws.empty() && frame.draws.back().texture == texture &&
                      frame.draws.back().target == target && SDL_RectEquals(&frame.draws.back().clip, &clip);
  if (!goesOn) {
    frame.draws.push_back({.texture = texture,
                           .target = target,
                           .clip = clip,
                           .firstVertex = static_cast<int>(frame.vertices.size()),
                           .firstIndex = static_cast<int>(frame.indices.size())});
    ++drawCount;
  }
  return frame.draws.back().vertexCount;
}

void Painter::AddVertex(Vec2 place, float u, float v, SDL_Color color) {
  const Vec2 pixel = toPixels * place;
  frame.vertices.push_back({{pixel.x, pixel.y}, color, {u, v}});
  ++frame.draws.back().vertexCount;
}

void Painter::AddIndex(int index) {
  frame.indices.push_back(index);
  ++frame.draws.back().indexCount;
}

void Painter::Draw(const Region& region, const Rect& rect, Color color) {
  const SDL_Color tint = Tint(color);
  if (tint.a == 0) return;
  const Vec2 rim = region.rim > 0 ? Vec2{region.rim / (region.right - region.left) * rect.width,
                                         region.rim / (region.bottom - region.top) * rect.height}
                                  : Vec2{};
  const int first = Use(region.texture);
  AddVertex({rect.x - rim.x, rect.y - rim.y}, region.left - region.rim, region.bottom + region.rim, tint);
  AddVertex({rect.x - rim.x, rect.Top() + rim.y}, region.left - region.rim, region.top - region.rim, tint);
  AddVertex({rect.Right() + rim.x, rect.Top() + rim.y}, region.right + region.rim, region.top - region.rim, tint);
  AddVertex({rect.Right() + rim.x, rect.y - rim.y}, region.right + region.rim, region.bottom + region.rim, tint);
  for (const int corner : {0, 1, 2, 0, 2, 3}) AddIndex(first + corner);
}

void Painter::DrawShape(SDL_Texture* texture, std::span<const Point> points, Color color) {
  const SDL_Color tint = Tint(color);
  if (tint.a == 0 || points.size() < 3) return;
  const int first = Use(texture);
  for (const Point& point : points) AddVertex(point.place, point.u, point.v, tint);
  for (int corner = 2; corner < static_cast<int>(points.size()); ++corner) {
    for (const int offset : {0, corner - 1, corner}) AddIndex(first + offset);
  }
}

bool Painter::PrepareGroupPicture() {
  const SDL_Rect& screen = clips.front();
  int width = 0;
  int height = 0;
  if (groupPicture) SDL_QueryTexture(groupPicture.get(), nullptr, nullptr, &width, &height);
  if (width == screen.w && height == screen.h) return true;
  groupPicture.reset(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, screen.w, screen.h));
  // Its colours are premultiplied by alpha.
  const SDL_BlendMode blend =
      SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                 SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  if (!groupPicture || SDL_SetTextureBlendMode(groupPicture.get(), blend) != 0) groupPicture.reset();
  return groupPicture != nullptr;
}

bool Painter::BeginGroup(float newGroupAlpha) {
  if (target || !PrepareGroupPicture()) return false;
  target = groupPicture.get();
  groupAlpha = newGroupAlpha;
  return true;
}

void Painter::EndGroup() {
  const bool isEmpty = frame.draws.empty() || frame.draws.back().target != target;
  const auto share = static_cast<Uint8>(groupAlpha * 255 + 0.5f);
  target = nullptr;
  groupAlpha = 1;
  if (isEmpty) return;
  const SDL_Rect& screen = clips.front();
  const int first = Use(groupPicture.get());
  toPixels = {};
  for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
    const Vec2 pixel = corner * Vec2{static_cast<float>(screen.w), static_cast<float>(screen.h)};
    AddVertex(pixel, corner.x, corner.y, {share, share, share, share});
  }
  for (const int corner : {0, 1, 2, 0, 2, 3}) AddIndex(first + corner);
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
  SDL_Rect clip = ToPixels(rect);
  // An empty rectangle would switch clipping off.
  if (!SDL_IntersectRect(&clip, &clips.back(), &clip)) clip = {-2, -2, 1, 1};
  clips.push_back(clip);
}

bool Painter::IsVisible(const Rect& rect) const {
  const SDL_Rect pixels = ToPixels(rect);
  return SDL_HasIntersection(&clips.back(), &pixels);
}

}  // namespace engine
