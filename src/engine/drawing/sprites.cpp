#include "engine/drawing/sprites.h"

#include <SDL_image.h>
#include <atomic>
#include <cmath>
#include <fstream>
#include <sstream>
#include <thread>

#include "base/json.h"
#include "base/log.h"

namespace engine {
namespace {

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file{path, std::ios::binary};
  std::ostringstream text;
  text << file.rdbuf();
  return std::move(text).str();
}

// A name may be followed by sets of cards/variants.txt, each with this mark before it.
constexpr char SetMark = '+';

void ReplaceAll(std::string& text, const std::string& from, const std::string& to) {
  for (std::size_t place = text.find(from); place != std::string::npos; place = text.find(from, place + to.size())) {
    text.replace(place, from.size(), to);
  }
}

// Gives a card the colours or letters of a set. False when there is no such set.
bool ApplySet(std::string& svg, const std::filesystem::path& artFolder, std::string_view wanted) {
  std::istringstream lines{ReadFile(artFolder / "cards" / "variants.txt")};
  bool isKnown = false;
  for (std::string set, from, to;
       std::getline(lines, set, '\t') && std::getline(lines, from, '\t') && std::getline(lines, to);) {
    if (set != wanted) continue;
    isKnown = true;
    ReplaceAll(svg, from, to);
  }
  return isKnown;
}

float ReadAttribute(std::string_view svg, std::string_view name) {
  const std::size_t place = svg.find(name);
  return place == std::string_view::npos ? 0 : std::strtof(svg.data() + place + name.size(), nullptr);
}

Vec2 ReadSize(const std::string& svg) {
  const std::string_view head = std::string_view{svg}.substr(0, svg.find('>', svg.find("<svg")));
  return {ReadAttribute(head, " width=\""), ReadAttribute(head, " height=\"")};
}

// Pictures made of pixels have one size.
std::pair<int, int> ToPixelSize(bool isVector, float width, float height) {
  const auto round = [](float length) { return std::clamp(static_cast<int>(std::lround(length)), 1, 4096); };
  return isVector ? std::pair{round(width), round(height)} : std::pair{0, 0};
}

SurfacePointer Rasterise(const std::string& data, bool isVector, int width, int height) {
  SDL_RWops* source = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
  if (isVector) {
    SurfacePointer surface{IMG_LoadSizedSVG_RW(source, width, height)};
    SDL_RWclose(source);
    return surface;
  }
  return SurfacePointer{IMG_Load_RW(source, 1)};
}

// Width and height of a PNG or JPEG, from its head alone.
std::optional<std::pair<int, int>> ReadPixelSize(std::string_view data) {
  const auto byte = [&](std::size_t place) { return static_cast<int>(static_cast<unsigned char>(data[place])); };
  if (data.starts_with("\x89PNG") && data.size() > 24 && data.substr(12, 4) == "IHDR") {
    const auto number = [&](std::size_t place) {
      return byte(place) << 24 | byte(place + 1) << 16 | byte(place + 2) << 8 | byte(place + 3);
    };
    return std::pair{number(16), number(20)};
  }
  if (!data.starts_with("\xFF\xD8")) return std::nullopt;
  for (std::size_t place = 2; place + 9 < data.size() && byte(place) == 0xFF;) {
    const int marker = byte(place + 1);
    // A marker may be preceded by any number of these.
    if (marker == 0xFF) {
      ++place;
      continue;
    }
    // These have no length. No picture needs them here, and decoders differ on what follows.
    if (marker < 0xC0 || (marker >= 0xD0 && marker <= 0xD9)) return std::nullopt;
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) return std::pair{byte(place + 7) << 8 | byte(place + 8), byte(place + 5) << 8 | byte(place + 6)};
    place += 2 + static_cast<std::size_t>(byte(place + 2) << 8 | byte(place + 3));
  }
  return std::nullopt;
}

// Clears what lies further from the middle than half the width.
SurfacePointer CutRound(SDL_Surface& source) {
  SurfacePointer round{SDL_ConvertSurfaceFormat(&source, SDL_PIXELFORMAT_RGBA32, 0)};
  const int middleX = source.w / 2;
  const int middleY = source.h / 2;
  for (int y = 0; round && y < round->h; ++y) {
    auto* row = reinterpret_cast<Uint32*>(static_cast<Uint8*>(round->pixels) + y * round->pitch);
    for (int x = 0; x < round->w; ++x) {
      const int distance = (x - middleX) * (x - middleX) + (y - middleY) * (y - middleY);
      if (distance > middleX * middleX) row[x] = 0;
    }
  }
  return round;
}

}  // namespace

Sprites::Sprites(std::filesystem::path artFolder, Atlas& spriteAtlas)
    : folder(std::move(artFolder)), atlas(spriteAtlas) {
  const std::string text = ReadFile(folder / "slices.json");
  if (text.empty()) return;
  for (const auto& [name, insets] : base::FromJson<std::map<std::string, std::array<float, 4>>>(text)) {
    slices[name] = {insets[0], insets[1], insets[2], insets[3]};
  }
}

bool Sprites::Exists(std::string_view name) const {
  name = name.substr(0, name.find(SetMark));
  if (name.empty() || name.find("..") != std::string_view::npos) return false;
  const auto path = folder / name;
  return std::filesystem::exists(path.string() + ".svg") || std::filesystem::exists(path.string() + ".png");
}

std::unique_ptr<Sprite> Sprites::Load(const std::string& name, std::string data, bool isVector) const {
  auto sprite = std::make_unique<Sprite>();
  sprite->name = name;
  sprite->isVector = isVector;
  sprite->data = std::move(data);
  if (isVector) {
    sprite->size = ReadSize(sprite->data);
  } else if (const auto surface = Rasterise(sprite->data, false, 0, 0)) {
    sprite->size = {static_cast<float>(surface->w), static_cast<float>(surface->h)};
  }
  if (sprite->size.x <= 0 || sprite->size.y <= 0) return nullptr;
  if (const auto known = slices.find(name); known != slices.end()) sprite->slices = known->second;
  return sprite;
}

Sprite* Sprites::Find(std::string_view name) {
  const std::string key{name};
  if (const auto known = sprites.find(key); known != sprites.end()) return known->second.get();
  auto& sprite = sprites[key];
  if (!Exists(name)) {
    if (!name.empty()) base::LogWarning("No picture named {}", name);
    return nullptr;
  }
  std::istringstream sets{key};
  std::string file;
  std::getline(sets, file, SetMark);
  const auto vectorFile = folder / (file + ".svg");
  const bool isVector = std::filesystem::exists(vectorFile);
  std::string data = ReadFile(isVector ? vectorFile : folder / (file + ".png"));
  bool isKnown = true;
  for (std::string set; std::getline(sets, set, SetMark);) isKnown = isKnown && ApplySet(data, folder, set);
  if (isKnown) sprite = Load(key, std::move(data), isVector);
  if (!sprite) base::LogError("The picture {} can't be read", name);
  return sprite.get();
}

std::unique_ptr<Sprite> Sprites::DecodeRound(std::string name, std::string data, int maxPixels) const {
  const auto size = ReadPixelSize(data);
  if (!size || size->first <= 0 || size->second <= 0 || size->first > maxPixels / size->second) return nullptr;
  auto sprite = Load(name, std::move(data), false);
  if (sprite) sprite->isRound = true;
  return sprite;
}

const Region* Sprites::FindMade(Sprite& sprite, PixelSize size) const {
  if (std::exchange(sprite.generation, atlas.GetGeneration()) != atlas.GetGeneration()) sprite.rasters.clear();
  const auto made = sprite.rasters.find(size);
  return made == sprite.rasters.end() ? nullptr : &made->second;
}

Region Sprites::Keep(Sprite& sprite, PixelSize size, SurfacePointer surface) {
  if (surface && sprite.isRound) surface = CutRound(*surface);
  if (!surface) base::LogError("The picture {} can't be drawn", sprite.name);
  return sprite.rasters[size] = surface ? atlas.Add(*surface) : Region{};
}

Region Sprites::GetRegion(Sprite& sprite, float pixelWidth, float pixelHeight) {
  const PixelSize size = ToPixelSize(sprite.isVector, pixelWidth, pixelHeight);
  // It may be requested, but not yet made.
  if (const Region* made = FindMade(sprite, size); made && made->texture) return *made;
  return Keep(sprite, size, Rasterise(sprite.data, sprite.isVector, size.first, size.second));
}

Region Sprites::Request(Sprite& sprite, float pixelWidth, float pixelHeight) {
  if (!sprite.isVector) return GetRegion(sprite, pixelWidth, pixelHeight);
  const PixelSize size = ToPixelSize(true, pixelWidth, pixelHeight);
  if (const Region* made = FindMade(sprite, size)) return *made;
  requested.push_back({&sprite, size, nullptr});
  return sprite.rasters[size] = {};
}

bool Sprites::MakeRequested() {
  if (requested.empty()) return false;
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t index = next++; index < requested.size(); index = next++) {
      Raster& raster = requested[index];
      raster.surface = Rasterise(raster.sprite->data, true, raster.size.first, raster.size.second);
    }
  };
  {
    const std::size_t processors = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::jthread> helpers;
    while (helpers.size() + 1 < std::min(processors, requested.size())) helpers.emplace_back(work);
    work();
  }
  for (Raster& raster : requested) Keep(*raster.sprite, raster.size, std::move(raster.surface));
  requested.clear();
  return true;
}

}  // namespace engine
