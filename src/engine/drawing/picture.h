#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/drawing/atlas.h"
#include "engine/nodes/geometry.h"

namespace engine {

// Width and height.
using PixelSize = std::pair<int, int>;

// A picture as it was drawn: a vector graphic, which can be made in any size, or pixels. It never changes, so threads
// may share it.
class Picture {
 public:
  // Null when it can't be read.
  static std::shared_ptr<const Picture> FromVectors(std::string text);
  static std::shared_ptr<const Picture> FromPixels(std::string data);
  // For pictures from outside, cut to a circle. Null also when one is wider or higher than the limit, which is checked
  // before anything is unpacked.
  static std::shared_ptr<const Picture> FromPixelsRound(std::string data, int longestSide);

  Vec2 GetSize() const { return size; }
  // The size to render at when the picture covers this many pixels of the screen. Bitmaps have only one size. Vector
  // files can limit theirs with `data-largest`, as glows do, which needn't be sharp.
  PixelSize FitTo(float pixelWidth, float pixelHeight) const;
  // Null when it can't be drawn.
  SurfacePointer Make(PixelSize pixels) const;

 private:
  std::string data;
  bool isVector = false;
  bool isRound = false;
  float largestSide = 4096;
  Vec2 size;
};

// The files of the art folder. A name is the path below it without the extension, such as "icons/item_sc". Sets from
// cards/variants.txt may follow it: "cards/french/spade_jack+two_colors+english" has other colours and letters.
class PictureFiles {
 public:
  explicit PictureFiles(std::filesystem::path artFolder);

  bool Exists(std::string_view name) const;
  // Null, with a line in the log, when there is none.
  std::shared_ptr<const Picture> Read(const std::string& name) const;
  // The margins that don't stretch.
  std::optional<Margins> GetSlices(const std::string& name) const;

 private:
  struct Replacement {
    std::string from;
    std::string to;
  };

  void ReadVariants();
  // False when there is no such set.
  bool Replace(std::string& text, std::string_view sets) const;

  std::filesystem::path folder;
  std::unordered_map<std::string, Margins> slices;
  std::map<std::string, std::vector<Replacement>, std::less<>> variants;
};

}  // namespace engine
