#include "engine/drawing/fonts.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/error.h"
#include "base/file.h"

namespace engine {
namespace {

constexpr const char* FileOf(Face face) {
  switch (face) {
    case Face::Display:
      return "NotoSerif-CondensedBlack.ttf";
    case Face::Bold:
      return "Lato-Bold.ttf";
    case Face::Heavy:
      return "Lato-Heavy.ttf";
    case Face::Black:
      return "Lato-Black.ttf";
  }
  return "";
}

// Keeps the file in memory: a font reads it in thousands of little pieces, again for each size.
const std::string& ReadOnce(const std::string& file) {
  static auto& files = *new std::map<std::string, std::string>;
  const auto [known, isNew] = files.try_emplace(file);
  if (isNew) known->second = base::ReadFile(file).value_or("");
  return known->second;
}

TTF_Font* Open(const std::string& file, int pixels) {
  const std::string& text = ReadOnce(file);
  return TTF_OpenFontRW(SDL_RWFromConstMem(text.data(), static_cast<int>(text.size())), 1, pixels);
}

// Capitals with dots reach higher than the font's ascent. The pictures of all letters start at the top of Ö, so that
// they share one baseline.
constexpr char32_t Highest = U'\u00D6';

// How far a letter, and so its picture, reaches above the font's ascent.
int RiseOf(TTF_Font* font, char32_t letter) {
  int top = 0;
  TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, &top, nullptr);
  return std::max(top - TTF_FontAscent(font), 0);
}

SurfacePointer AddRowsAbove(const SDL_Surface& surface, int rows) {
  SurfacePointer taller{SDL_CreateRGBSurfaceWithFormat(0, surface.w, surface.h + rows, 32, surface.format->format)};
  if (!taller) throw base::Error(fmt::format("No room for a letter: {}", SDL_GetError()));
  for (int row = 0; row < surface.h; ++row)
    std::copy_n(static_cast<const std::uint8_t*>(surface.pixels) + row * surface.pitch, surface.w * 4,
                static_cast<std::uint8_t*>(taller->pixels) + (row + rows) * taller->pitch);
  return taller;
}

}  // namespace

Font::Font(const std::string& file, int pixels, int outlinePixels, Atlas& fontAtlas)
    : font(Open(file, pixels)), outline(outlinePixels), atlas(fontAtlas) {
  if (!font) throw base::Error(fmt::format("No font {}: {}", file, TTF_GetError()));
  TTF_SetFontHinting(font.get(), TTF_HINTING_LIGHT_SUBPIXEL);
  TTF_SetFontOutline(font.get(), outline);
  ascent = static_cast<float>(TTF_FontAscent(font.get()) + RiseOf(font.get(), Highest));
}

const Font::Glyph& Font::Get(char32_t letter) {
  const auto [known, added] = glyphs.try_emplace(letter);
  Glyph& glyph = known->second;
  if (!added) return glyph;
  int left = 0;
  int advance = 0;
  TTF_GlyphMetrics32(font.get(), letter, &left, nullptr, nullptr, nullptr, &advance);
  glyph.advance = static_cast<float>(advance);
  if (letter == U' ' || letter == U'\u00A0' || letter == U'\u202F') return glyph;
  SurfacePointer surface{TTF_RenderGlyph32_Blended(font.get(), letter, {255, 255, 255, 255})};
  if (!surface || surface->w == 0) return glyph;
  const int missing = RiseOf(font.get(), Highest) - RiseOf(font.get(), letter);
  if (missing > 0) surface = AddRowsAbove(*surface, missing);
  glyph.region = atlas.Add(*surface);
  glyph.left = static_cast<float>(std::min(left, 0));
  glyph.width = static_cast<float>(surface->w);
  glyph.height = static_cast<float>(surface->h);
  return glyph;
}

float Font::GetKerning(char32_t before, char32_t letter) const {
  return static_cast<float>(TTF_GetFontKerningSizeGlyphs32(font.get(), before, letter));
}

Fonts::Fonts(std::filesystem::path fontFolder, Atlas& fontAtlas) : folder(std::move(fontFolder)), atlas(fontAtlas) {
  if (TTF_Init() != 0) throw base::Error(fmt::format("No fonts: {}", TTF_GetError()));
}

Fonts::~Fonts() {
  fonts.clear();
  TTF_Quit();
}

Font& Fonts::Get(Face face, int pixels, int outlinePixels) {
  auto& font = fonts[{face, pixels, outlinePixels}];
  if (!font) font.reset(new Font((folder / FileOf(face)).string(), pixels, outlinePixels, atlas));
  return *font;
}

}  // namespace engine
