#pragma once

#include <SDL_ttf.h>
#include <boost/describe.hpp>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/drawing/atlas.h"

namespace engine {

enum class Face { Display, Bold, Heavy, Black };
BOOST_DESCRIBE_ENUM(Face, Display, Bold, Heavy, Black)

// One face in one size in pixels, its letters drawn when first used.
class Font {
 public:
  struct Glyph {
    Region region;
    // In pixels: from the pen to the picture's left edge, the picture's size, and from the pen to the next letter.
    float left = 0;
    float width = 0;
    float height = 0;
    float advance = 0;
  };

  const Glyph& Get(char32_t letter);
  float GetKerning(char32_t before, char32_t letter) const;
  // From the picture's upper edge to the baseline.
  float GetAscent() const { return ascent; }
  float GetOutline() const { return static_cast<float>(outline); }

 private:
  friend class Fonts;
  struct Closer {
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
  };
  Font(const std::string& file, int pixels, int outlinePixels, Atlas& fontAtlas);

  std::unique_ptr<TTF_Font, Closer> font;
  int outline;
  float ascent;
  Atlas& atlas;
  std::unordered_map<char32_t, Glyph> glyphs;
};

class Fonts {
 public:
  Fonts(std::filesystem::path fontFolder, Atlas& fontAtlas);
  ~Fonts();

  Font& Get(Face face, int pixels, int outlinePixels = 0);
  // After this, all letters are drawn anew.
  void Forget() { fonts.clear(); }

 private:
  std::filesystem::path folder;
  Atlas& atlas;
  std::map<std::tuple<Face, int, int>, std::unique_ptr<Font>> fonts;
};

}  // namespace engine
