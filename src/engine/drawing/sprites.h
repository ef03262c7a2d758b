#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/drawing/atlas.h"
#include "engine/nodes/geometry.h"

namespace engine {

// A picture of the art folder. Its size is in canvas units; its pixels are made for the size at which it is shown.
class Sprite {
 public:
  const std::string& GetName() const { return name; }
  Vec2 GetSize() const { return size; }
  // What does not stretch at the four edges.
  const std::optional<Margins>& GetSlices() const { return slices; }

 private:
  friend class Sprites;
  std::string name;
  std::string data;
  bool isVector = true;
  bool isRound = false;
  Vec2 size;
  std::optional<Margins> slices;
  // By width and height in pixels, in this generation of the atlas.
  std::map<std::pair<int, int>, Region> rasters;
  int generation = 0;
};

// All pictures by name: the path below the art folder without its ending, such as "icons/item_sc".
class Sprites {
 public:
  Sprites(std::filesystem::path artFolder, Atlas& spriteAtlas);

  bool Exists(std::string_view name) const;
  // Null when there is none.
  Sprite* Find(std::string_view name);
  // A picture that came over the network, PNG or JPEG, cut to a circle. Null when it can't be read or has more pixels
  // than the limit, which is looked up before anything is unpacked.
  std::unique_ptr<Sprite> DecodeRound(std::string name, std::string data, int maxPixels) const;

  // The pixels for a size on the screen; made when first asked for.
  Region GetRegion(Sprite& sprite, float pixelWidth, float pixelHeight);
  // The same for who can wait: what has yet to be made gives nothing until MakeRequested() has made all of it.
  Region Request(Sprite& sprite, float pixelWidth, float pixelHeight);
  // On all processors. False when there is nothing to make.
  bool MakeRequested();

  Atlas& GetAtlas() { return atlas; }

 private:
  using PixelSize = std::pair<int, int>;
  struct Raster {
    Sprite* sprite;
    PixelSize size;
    SurfacePointer surface;
  };

  std::unique_ptr<Sprite> Load(const std::string& name, std::string data, bool isVector) const;
  // Null when it has yet to be made.
  const Region* FindMade(Sprite& sprite, PixelSize size) const;
  Region Keep(Sprite& sprite, PixelSize size, SurfacePointer surface);

  std::filesystem::path folder;
  Atlas& atlas;
  std::unordered_map<std::string, Margins> slices;
  std::unordered_map<std::string, std::unique_ptr<Sprite>> sprites;
  std::vector<Raster> requested;
};

}  // namespace engine
