#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/owner.h"
#include "base/task.h"
#include "engine/drawing/atlas.h"
#include "engine/drawing/picture.h"
#include "engine/nodes/geometry.h"

namespace engine {

// A picture on the stage. Its size is in canvas units; its pixels are made for the size at which it is shown.
class Sprite {
 public:
  const std::string& GetName() const { return name; }
  Vec2 GetSize() const { return picture->GetSize(); }
  // The margins that don't stretch.
  const std::optional<Margins>& GetSlices() const { return slices; }
  // The middle of a shadow isn't drawn: the thing that casts it always covers it.
  bool IsShadow() const { return name.ends_with("shadow"); }

 private:
  friend class Sprites;

  struct Raster {
    Region region;
    // The region shows another size, or nothing, while the right pixels are being made.
    bool isStandIn = false;
  };

  std::string name;
  std::shared_ptr<const Picture> picture;
  std::optional<Margins> slices;
  // Its pixels in the atlas, valid as long as the atlas is of this generation.
  std::map<PixelSize, Raster> rasters;
  int generation = 0;
};

// All pictures by name, as PictureFiles has them.
class Sprites : public base::Owner {
 public:
  Sprites(std::filesystem::path artFolder, Atlas& spriteAtlas);
  ~Sprites() { EndWork(); }

  bool Exists(std::string_view name) const { return files.Exists(name); }
  // Null when there is none.
  Sprite* Find(std::string_view name);
  // A picture that came over the network, PNG or JPEG, cut to a circle. Null when it can't be read, or is wider or
  // higher than the limit.
  std::unique_ptr<Sprite> DecodeRound(std::string name, std::string data, int longestSide) const;

  // Makes pictures in the background, so that they cost nothing in the frame in which they are first seen: the cards of
  // a match, or what a big view shows. `size` is that of the nodes that will show them.
  base::Task<> Preload(std::vector<std::string> names, Vec2 size);

  // The pixels for a size on the screen; made when first asked for.
  Region GetRegion(Sprite& sprite, float pixelWidth, float pixelHeight);
  // The same without waiting, for callers that ask again in every frame. Pixels of another size stand in until the
  // right ones are made in the background. Without any that are large enough, nothing is shown until MakeRequested().
  Region Request(Sprite& sprite, float pixelWidth, float pixelHeight);
  // Makes what was requested and can't be shown yet, on all processors. False when there is nothing to make.
  bool MakeRequested();
  // While it is on, every picture is shown in exactly its size, as screenshots need it.
  void SetExact(bool exact) { isExact = exact; }

  // Pixels per canvas unit, the scale that pictures are made for; 0 before it is set.
  float GetPixelsPerUnit() const { return pixelsPerUnit; }
  void SetPixelsPerUnit(float pixels) { pixelsPerUnit = pixels; }
  Atlas& GetAtlas() { return atlas; }

 private:
  struct Work {
    Sprite* sprite;
    std::shared_ptr<const Picture> picture;
    PixelSize size;
    SurfacePointer surface;
  };
  using Works = std::vector<Work>;

  std::unique_ptr<Sprite> MakeSprite(const std::string& name, std::shared_ptr<const Picture> picture) const;
  // Null when this size has not been asked for yet.
  const Sprite::Raster* FindRaster(Sprite& sprite, PixelSize size) const;
  bool IsMade(Sprite& sprite, PixelSize size) const;
  // Empty when none is large enough.
  static Region FindStandIn(const Sprite& sprite, PixelSize size);
  Region Keep(const Work& work);
  base::Task<> MakeInBackground(std::shared_ptr<Works> works);

  PictureFiles files;
  Atlas& atlas;
  float pixelsPerUnit = 0;
  bool isExact = false;
  std::unordered_map<std::string, std::unique_ptr<Sprite>> sprites;
  Works requested;
  // Shown in another size until they are made.
  Works blurred;
};

}  // namespace engine
