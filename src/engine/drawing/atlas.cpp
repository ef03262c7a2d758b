#include "engine/drawing/atlas.h"

#include <algorithm>

#include "base/error.h"

namespace engine {
namespace {

// One page is enough for a few pictures. An app needs several, more in a larger window, and gets them all while it
// starts: without a graphics card, allocating a page takes longer than a frame of a match may.
std::size_t CountPagesOfApp(SDL_Renderer* renderer) {
  constexpr int WindowPixelsPerPage = 340'000;
  int width = 0;
  int height = 0;
  SDL_GetRendererOutputSize(renderer, &width, &height);
  return static_cast<std::size_t>(std::clamp(width * height / WindowPixelsPerPage, 5, 7));
}

void FillRim(SDL_Surface& pixels) {
  const auto at = [&](int x, int y) -> Uint32& {
    return reinterpret_cast<Uint32*>(static_cast<Uint8*>(pixels.pixels) + y * pixels.pitch)[x];
  };
  const Uint32 colorOnly = ~pixels.format->Amask;
  for (int x = 1; x < pixels.w - 1; ++x) {
    at(x, 0) = at(x, 1) & colorOnly;
    at(x, pixels.h - 1) = at(x, pixels.h - 2) & colorOnly;
  }
  for (int y = 0; y < pixels.h; ++y) {
    at(0, y) = at(1, y) & colorOnly;
    at(pixels.w - 1, y) = at(pixels.w - 2, y) & colorOnly;
  }
}

}  // namespace

TexturePointer Atlas::MakeTexture(int width, int height) const {
  TexturePointer texture{SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height)};
  if (!texture) throw base::Error(std::string("No texture: ") + SDL_GetError());
  SDL_SetTextureBlendMode(texture.get(), SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
  return texture;
}

Atlas::Shelf* Atlas::FindShelf(Page& page, int width, int height) {
  for (Shelf& shelf : page.shelves) {
    const bool fits = shelf.height >= height && shelf.height <= height + height / 3 + 8;
    if (fits && shelf.used + width <= PageSize) return &shelf;
  }
  if (page.used + height > PageSize) return nullptr;
  page.shelves.push_back({page.used, height, 0});
  page.used += height;
  return &page.shelves.back();
}

Region Atlas::Add(SDL_Surface& source) {
  const int width = source.w + 2 * Rim;
  const int height = source.h + 2 * Rim;
  SDL_SetSurfaceBlendMode(&source, SDL_BLENDMODE_NONE);
  if (width > PageSize / 2 || height > PageSize / 2) {
    large.push_back(MakeTexture(source.w, source.h));
    Upload(*large.back(), source, {0, 0, source.w, source.h}, 0);
    return {large.back().get()};
  }

  Shelf* shelf = nullptr;
  Page* page = nullptr;
  for (Page& candidate : pages) {
    page = &candidate;
    shelf = FindShelf(candidate, width, height);
    if (shelf) break;
  }
  if (!shelf) {
    const std::size_t first = pages.size();
    const std::size_t needed = first == 1 ? CountPagesOfApp(renderer) : first + 1;
    while (pages.size() < needed) pages.push_back({MakeTexture(PageSize, PageSize), {}, 0});
    page = &pages[first];
    shelf = FindShelf(*page, width, height);
  }
  Upload(*page->texture, source, {shelf->used, shelf->top, width, height}, Rim);

  constexpr float Size = PageSize;
  const auto left = static_cast<float>(shelf->used + Rim);
  const auto top = static_cast<float>(shelf->top + Rim);
  shelf->used += width;
  return {page->texture.get(),
          left / Size,
          top / Size,
          (left + static_cast<float>(source.w)) / Size,
          (top + static_cast<float>(source.h)) / Size,
          Rim / Size};
}

void Atlas::PreparePage() {
  if (pages.size() > 1 && pages.back().used > PageSize / 2) pages.push_back({MakeTexture(PageSize, PageSize), {}, 0});
}

void Atlas::Upload(SDL_Texture& texture, SDL_Surface& source, const SDL_Rect& place, int rim) {
  if (rim == 0 && source.format->format == SDL_PIXELFORMAT_RGBA32) {
    SDL_UpdateTexture(&texture, &place, source.pixels, source.pitch);
    return;
  }
  // Allocating memory for each picture would take longer than copying its pixels.
  static std::vector<Uint32> memory;
  memory.resize(std::max(memory.size(), static_cast<std::size_t>(place.w * place.h)));
  const SurfacePointer pixels{
      SDL_CreateRGBSurfaceWithFormatFrom(memory.data(), place.w, place.h, 32, place.w * 4, SDL_PIXELFORMAT_RGBA32)};
  SDL_Rect inside{rim, rim, source.w, source.h};
  if (!pixels || SDL_BlitSurface(&source, nullptr, pixels.get(), &inside) != 0) {
    throw base::Error(std::string("Unreadable picture: ") + SDL_GetError());
  }
  if (rim > 0) FillRim(*pixels);
  SDL_UpdateTexture(&texture, &place, pixels->pixels, pixels->pitch);
}

Region Atlas::White() {
  if (white.texture) return white;
  const SurfacePointer dot{SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_RGBA32)};
  SDL_FillRect(dot.get(), nullptr, 0xFFFFFFFF);
  white = Add(*dot);
  // Only the middle, so that the edges of plain colours don't fade out.
  const float inset = (white.right - white.left) / 4;
  white = {white.texture, white.left + inset, white.top + inset, white.right - inset, white.bottom - inset};
  return white;
}

void Atlas::Clear() {
  pages.clear();
  large.clear();
  white = {};
  ++generation;
}

}  // namespace engine
