#include <SDL_image.h>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>

#include "engine/drawing/atlas.h"

namespace engine {
namespace {

bool ShowsSomething(const std::filesystem::path& picture) {
  SDL_RWops* const source = SDL_RWFromFile(picture.c_str(), "rb");
  const SurfacePointer surface{IMG_LoadSizedSVG_RW(source, 64, 64)};
  SDL_RWclose(source);
  if (!surface) return false;
  const auto* const pixels = static_cast<const std::uint8_t*>(surface->pixels);
  for (int y = 0; y < surface->h; ++y) {
    for (int x = 0; x < surface->w; ++x) {
      std::uint32_t pixel = 0;
      std::memcpy(&pixel, pixels + y * surface->pitch + x * 4, 4);
      std::uint8_t red, green, blue, alpha;
      SDL_GetRGBA(pixel, surface->format, &red, &green, &blue, &alpha);
      if (alpha > 0) return true;
    }
  }
  return false;
}

// The loader supports only a part of what drawing programs write, and silently leaves out the rest.
TEST(ArtTest, EveryPictureCanBeDrawn) {
  int count = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator{ASSET_FOLDER "/art"}) {
    // Emacs marks files with unsaved changes by links that lead nowhere.
    if (!entry.exists() || entry.path().extension() != ".svg") continue;
    EXPECT_TRUE(ShowsSomething(entry.path())) << entry.path();
    ++count;
  }
  EXPECT_GT(count, 0);
}

}  // namespace
}  // namespace engine
