#include "engine/atlas.h"

#include "base/error.h"

namespace engine {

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
  const SurfacePointer surface{SDL_ConvertSurfaceFormat(&source, SDL_PIXELFORMAT_RGBA32, 0)};
  if (!surface) throw base::Error(std::string("Unreadable picture: ") + SDL_GetError());
  const int width = surface->w;
  const int height = surface->h;
  if (width > PageSize / 2 || height > PageSize / 2) {
    large.push_back(MakeTexture(width, height));
    SDL_UpdateTexture(large.back().get(), nullptr, surface->pixels, surface->pitch);
    return {large.back().get()};
  }

  Shelf* shelf = nullptr;
  Page* page = nullptr;
  for (Page& candidate : pages) {
    page = &candidate;
    shelf = FindShelf(candidate, width + Gap, height + Gap);
    if (shelf) break;
  }
  if (!shelf) {
    page = &pages.emplace_back(Page{MakeTexture(PageSize, PageSize), {}, 0});
    const std::vector<Uint32> empty(static_cast<std::size_t>(PageSize) * PageSize);
    SDL_UpdateTexture(page->texture.get(), nullptr, empty.data(), PageSize * 4);
    shelf = FindShelf(*page, width + Gap, height + Gap);
  }
  const SDL_Rect place{shelf->used, shelf->top, width, height};
  SDL_UpdateTexture(page->texture.get(), &place, surface->pixels, surface->pitch);
  shelf->used += width + Gap;

  constexpr float Size = PageSize;
  return {page->texture.get(), static_cast<float>(place.x) / Size, static_cast<float>(place.y) / Size,
          static_cast<float>(place.x + width) / Size, static_cast<float>(place.y + height) / Size};
}

Region Atlas::White() {
  if (white.texture) return white;
  const SurfacePointer dot{SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_RGBA32)};
  SDL_FillRect(dot.get(), nullptr, 0xFFFFFFFF);
  white = Add(*dot);
  // Only the middle: the rim mixes with its neighbours.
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
