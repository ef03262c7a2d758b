#include "engine/sprites.h"

#include <SDL_image.h>
#include <fstream>
#include <sstream>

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

float ReadAttribute(std::string_view svg, std::string_view name) {
  const std::size_t place = svg.find(name);
  return place == std::string_view::npos ? 0 : std::strtof(svg.data() + place + name.size(), nullptr);
}

Vec2 ReadSize(const std::string& svg) {
  const std::string_view head = std::string_view{svg}.substr(0, svg.find('>', svg.find("<svg")));
  return {ReadAttribute(head, " width=\""), ReadAttribute(head, " height=\"")};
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
  const auto vectorFile = folder / (key + ".svg");
  const bool isVector = std::filesystem::exists(vectorFile);
  sprite = Load(key, ReadFile(isVector ? vectorFile : folder / (key + ".png")), isVector);
  if (!sprite) base::LogError("The picture {} can't be read", name);
  return sprite.get();
}

Sprite* Sprites::FindVariant(std::string_view name, std::string_view key,
                             const std::vector<std::pair<std::string, std::string>>& replacements) {
  const std::string variant = std::string{name} + "#" + std::string{key};
  if (const auto known = sprites.find(variant); known != sprites.end()) return known->second.get();
  const Sprite* plain = Find(name);
  if (!plain) return nullptr;
  // All replacements look at the original text, so that their order does not matter.
  std::string data;
  for (std::size_t index = 0; index < plain->data.size();) {
    const auto match = std::find_if(replacements.begin(), replacements.end(), [&](const auto& replacement) {
      return !replacement.first.empty() && plain->data.compare(index, replacement.first.size(), replacement.first) == 0;
    });
    if (match == replacements.end()) {
      data += plain->data[index++];
    } else {
      data += match->second;
      index += match->first.size();
    }
  }
  return (sprites[variant] = Load(std::string{name}, std::move(data), plain->isVector)).get();
}

std::unique_ptr<Sprite> Sprites::Decode(std::string name, std::string data, int maxPixels) const {
  const SurfacePointer surface = Rasterise(data, false, 0, 0);
  if (!surface || surface->w * surface->h > maxPixels) return nullptr;
  return Load(name, std::move(data), false);
}

Region Sprites::GetRegion(Sprite& sprite, float pixelWidth, float pixelHeight) {
  const int width = sprite.isVector ? std::clamp(static_cast<int>(std::lround(pixelWidth)), 1, 4096) : 0;
  const int height = sprite.isVector ? std::clamp(static_cast<int>(std::lround(pixelHeight)), 1, 4096) : 0;
  const auto [known, added] = sprite.rasters.try_emplace({width, height});
  if (!added) return known->second;
  const SurfacePointer surface = Rasterise(sprite.data, sprite.isVector, width, height);
  if (surface) {
    known->second = atlas.Add(*surface);
  } else {
    base::LogError("The picture {} can't be drawn: {}", sprite.name, SDL_GetError());
  }
  return known->second;
}

void Sprites::ForgetPixels() {
  for (const auto& [name, sprite] : sprites) {
    if (sprite) sprite->rasters.clear();
  }
}

}  // namespace engine
