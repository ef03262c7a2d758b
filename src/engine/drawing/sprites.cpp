#include "engine/drawing/sprites.h"

#include <SDL_image.h>
#include <atomic>
#include <thread>

#include "base/log.h"

namespace engine {
namespace {

// Reading a file, or handing a picture to the graphics card, takes up to a third of a millisecond.
constexpr std::size_t PreloadedPerFrame = 6;

}  // namespace

Sprites::Sprites(std::filesystem::path artFolder, Atlas& spriteAtlas)
    : files(std::move(artFolder)), atlas(spriteAtlas) {
  // Otherwise the first pictures would do this, on several threads at once.
  IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
}

std::unique_ptr<Sprite> Sprites::MakeSprite(const std::string& name, std::shared_ptr<const Picture> picture) const {
  if (!picture) return nullptr;
  auto sprite = std::make_unique<Sprite>();
  sprite->name = name;
  sprite->picture = std::move(picture);
  sprite->slices = files.GetSlices(name);
  return sprite;
}

Sprite* Sprites::Find(std::string_view name) {
  const std::string key{name};
  const auto [known, isNew] = sprites.try_emplace(key);
  if (isNew) known->second = MakeSprite(key, files.Read(key));
  return known->second.get();
}

std::unique_ptr<Sprite> Sprites::DecodeRound(std::string name, std::string data, int longestSide) const {
  return MakeSprite(name, Picture::FromPixelsRound(std::move(data), longestSide));
}

const Sprite::Raster* Sprites::FindRaster(Sprite& sprite, PixelSize size) const {
  if (std::exchange(sprite.generation, atlas.GetGeneration()) != atlas.GetGeneration()) sprite.rasters.clear();
  const auto known = sprite.rasters.find(size);
  return known == sprite.rasters.end() ? nullptr : &known->second;
}

bool Sprites::IsMade(Sprite& sprite, PixelSize size) const {
  const Sprite::Raster* const raster = FindRaster(sprite, size);
  return raster && !raster->isStandIn;
}

Region Sprites::FindStandIn(const Sprite& sprite, PixelSize size) {
  for (auto raster = sprite.rasters.rbegin(); raster != sprite.rasters.rend(); ++raster) {
    const auto& [madeSize, made] = *raster;
    if (!made.isStandIn) return madeSize.first * 2 >= size.first ? made.region : Region{};
  }
  return {};
}

Region Sprites::Keep(const Work& work) {
  if (!work.surface) base::LogError("The picture {} can't be drawn", work.sprite->name);
  const Region region = work.surface ? atlas.Add(*work.surface) : Region{};
  work.sprite->rasters[work.size] = {region};
  return region;
}

Region Sprites::GetRegion(Sprite& sprite, float pixelWidth, float pixelHeight) {
  const PixelSize size = sprite.picture->FitTo(pixelWidth, pixelHeight);
  if (IsMade(sprite, size)) return sprite.rasters[size].region;
  return Keep({&sprite, sprite.picture, size, sprite.picture->Make(size)});
}

Region Sprites::Request(Sprite& sprite, float pixelWidth, float pixelHeight) {
  const PixelSize size = sprite.picture->FitTo(pixelWidth, pixelHeight);
  const Sprite::Raster* const raster = FindRaster(sprite, size);
  const bool isBlurred = raster && raster->isStandIn && raster->region.texture;
  if (raster && !(isBlurred && isExact)) return raster->region;
  const Region standIn = isExact ? Region{} : FindStandIn(sprite, size);
  (standIn.texture ? blurred : requested).push_back({&sprite, sprite.picture, size, nullptr});
  sprite.rasters[size] = {standIn, true};
  return standIn;
}

bool Sprites::MakeRequested() {
  if (!blurred.empty()) MakeInBackground(std::make_shared<Works>(std::exchange(blurred, {}))).Forget();
  if (requested.empty()) return false;
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t index = next++; index < requested.size(); index = next++) {
      requested[index].surface = requested[index].picture->Make(requested[index].size);
    }
  };
  {
    const std::size_t processors = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::jthread> helpers;
    while (helpers.size() + 1 < std::min(processors, requested.size())) helpers.emplace_back(work);
    work();
  }
  for (const Work& made : requested) Keep(made);
  requested.clear();
  return true;
}

base::Task<> Sprites::MakeInBackground(std::shared_ptr<Works> works) {
  const int generation = atlas.GetGeneration();
  co_await base::RunInBackground([works] {
    for (Work& work : *works) work.surface = work.picture->Make(work.size);
  });
  std::size_t kept = 0;
  for (const Work& work : *works) {
    // By now the window may have another size, and some pictures may have been made on demand.
    if (generation != atlas.GetGeneration()) co_return;
    if (IsMade(*work.sprite, work.size)) continue;
    Keep(work);
    if (++kept % PreloadedPerFrame == 0) co_await base::NextFrame();
  }
}

base::Task<> Sprites::Preload(std::vector<std::string> names, Vec2 size) {
  auto works = std::make_shared<Works>();
  std::size_t read = 0;
  for (const std::string& name : names) {
    if (++read % PreloadedPerFrame == 0) co_await base::NextFrame();
    Sprite* const sprite = Find(name);
    if (!sprite) continue;
    // A sliced picture is made in its own size, as only its middle stretches.
    const Vec2 pixels = (sprite->slices ? sprite->GetSize() : size) * pixelsPerUnit;
    const PixelSize wanted = sprite->picture->FitTo(pixels.x, pixels.y);
    if (!IsMade(*sprite, wanted)) works->push_back({sprite, sprite->picture, wanted, nullptr});
  }
  co_await MakeInBackground(works);
}

}  // namespace engine
