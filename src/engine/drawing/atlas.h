#pragma once

#include <SDL_render.h>
#include <memory>
#include <vector>

#include "engine/drawing/painter.h"

namespace engine {

struct SurfaceDeleter {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SurfacePointer = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// Packs small pictures into few large textures, so that a frame needs few draws.
class Atlas {
 public:
  explicit Atlas(SDL_Renderer* sdlRenderer) : renderer(sdlRenderer) {}

  Region Add(SDL_Surface& surface);
  // Makes the next page before it is needed, while nobody waits for a frame.
  void PreparePage();
  // A white dot, for plain colours.
  Region White();
  // Forgets all pictures: regions given out under an older generation are void.
  void Clear();
  int GetGeneration() const { return generation; }
  std::size_t CountTextures() const { return pages.size() + large.size(); }

 private:
  static constexpr int PageSize = 2048;
  // The border around each picture, in pixels. It has the colours of the picture's edge, but is transparent: so rotated
  // edges look smooth, and the neighbours in the texture never show.
  static constexpr int Rim = 1;

  // Pictures stand on shelves of about their height, from left to right.
  struct Shelf {
    int top;
    int height;
    int used;
  };
  struct Page {
    TexturePointer texture;
    std::vector<Shelf> shelves;
    int used = 0;
  };

  TexturePointer MakeTexture(int width, int height) const;
  static Shelf* FindShelf(Page& page, int width, int height);
  static void Upload(SDL_Texture& texture, SDL_Surface& source, const SDL_Rect& place, int rim);

  SDL_Renderer* renderer;
  std::vector<Page> pages;
  std::vector<TexturePointer> large;
  Region white;
  int generation = 1;
};

}  // namespace engine
