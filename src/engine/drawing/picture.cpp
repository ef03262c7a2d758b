#include "engine/drawing/picture.h"

#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <sstream>
#include <zlib.h>

#include "base/file.h"
#include "base/json_file.h"
#include "base/log.h"

namespace engine {
namespace {

constexpr char SetMark = '+';
constexpr std::string_view PngMark = "\x89PNG";

float ReadAttribute(std::string_view svg, std::string_view name) {
  float number = 0;
  const std::size_t place = svg.find(name);
  if (place != std::string_view::npos)
    std::from_chars(svg.data() + place + name.size(), svg.data() + svg.size(), number);
  return number;
}

std::string_view HeadOf(std::string_view svg) {
  return svg.substr(0, svg.find('>', svg.find("<svg")));
}

// Width and height of a PNG or JPEG, from its header alone.
std::optional<PixelSize> ReadPixelSize(std::string_view data) {
  const auto byte = [&](std::size_t place) { return static_cast<int>(static_cast<unsigned char>(data[place])); };
  if (data.starts_with(PngMark) && data.size() > 24 && data.substr(12, 4) == "IHDR") {
    const auto number = [&](std::size_t place) {
      return byte(place) << 24 | byte(place + 1) << 16 | byte(place + 2) << 8 | byte(place + 3);
    };
    return PixelSize{number(16), number(20)};
  }
  if (!data.starts_with("\xFF\xD8")) return std::nullopt;
  for (std::size_t place = 2; place + 9 < data.size() && byte(place) == 0xFF;) {
    const int marker = byte(place + 1);
    // A marker may be preceded by any number of these.
    if (marker == 0xFF) {
      ++place;
      continue;
    }
    if (marker >= 0xC0 && marker <= 0xC2)
      return PixelSize{byte(place + 7) << 8 | byte(place + 8), byte(place + 5) << 8 | byte(place + 6)};
    // No picture needs the others up to here. Some have no length, and decoders differ on what follows; some announce
    // arithmetic codes, which keep the decoder busy ten times as long.
    if (marker < 0xDB && marker != 0xC4) return std::nullopt;
    place += 2 + static_cast<std::size_t>(byte(place + 2) << 8 | byte(place + 3));
  }
  return std::nullopt;
}

// Whether the packed pixels of a PNG unfold to more than it can show. The decoder would go through all of it: two
// megabytes can hold two gigabytes.
bool HasSurplus(const std::string& packed, PixelSize size) {
  // A pixel takes up to eight bytes, and each row begins with another.
  std::vector<Bytef> unpacked(std::size_t{9} * size.first * size.second);
  uLongf length = unpacked.size();
  return uncompress(unpacked.data(), &length, reinterpret_cast<const Bytef*>(packed.data()), packed.size()) ==
         Z_BUF_ERROR;
}

// Only what the pixels of a PNG need: a few bytes in other parts, such as texts, can unfold to gigabytes. And always
// with an end, without which the decoder may read the last part for ever. Empty if there are more pixels than it shows.
std::string KeepPixels(std::string_view png, PixelSize shown) {
  constexpr std::size_t signature = 8;
  // The length of each part, its name and its check sum.
  constexpr std::size_t frame = 12;
  std::string pixels{png.substr(0, signature)};
  std::string packed;
  for (std::size_t place = signature; place + frame <= png.size();) {
    std::size_t size = 0;
    for (const char digit : png.substr(place, 4)) size = size << 8 | static_cast<unsigned char>(digit);
    size += frame;
    if (size > png.size() - place) break;
    const std::string_view name = png.substr(place + 4, 4);
    const bool isCritical = (name[0] & 0x20) == 0;
    if (isCritical || name == "tRNS") pixels += png.substr(place, size);
    if (name == "IDAT") packed += png.substr(place + 8, size - frame);
    place += size;
  }
  if (HasSurplus(packed, shown)) return "";
  return pixels + std::string{"\0\0\0\0IEND\xAE\x42\x60\x82", frame};
}

// Each scan of a JPEG goes through the whole picture, so thousands of tiny ones take minutes. Photos have about ten.
bool HasTooManyScans(std::string_view jpeg) {
  constexpr int most = 50;
  int scans = 0;
  for (std::size_t place = 0; (place = jpeg.find("\xFF\xDA", place)) != std::string_view::npos; ++place) ++scans;
  return scans > most;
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

void ReplaceAll(std::string& text, const std::string& from, const std::string& to) {
  for (std::size_t place = text.find(from); place != std::string::npos; place = text.find(from, place + to.size())) {
    text.replace(place, from.size(), to);
  }
}

}  // namespace

std::shared_ptr<const Picture> Picture::FromVectors(std::string text) {
  auto picture = std::make_shared<Picture>();
  const std::string_view head = HeadOf(text);
  picture->size = {ReadAttribute(head, " width=\""), ReadAttribute(head, " height=\"")};
  if (const float largest = ReadAttribute(head, " data-largest=\""); largest > 0) picture->largestSide = largest;
  picture->data = std::move(text);
  picture->isVector = true;
  return picture->size.x > 0 && picture->size.y > 0 ? picture : nullptr;
}

std::shared_ptr<const Picture> Picture::FromPixels(std::string data) {
  auto picture = std::make_shared<Picture>();
  picture->data = std::move(data);
  const SurfacePointer surface = picture->Make({});
  if (!surface || surface->w == 0 || surface->h == 0) return nullptr;
  picture->size = {static_cast<float>(surface->w), static_cast<float>(surface->h)};
  return picture;
}

std::shared_ptr<const Picture> Picture::FromPixelsRound(std::string data, int longestSide) {
  const auto pixels = ReadPixelSize(data);
  if (!pixels || std::min(pixels->first, pixels->second) <= 0 || std::max(pixels->first, pixels->second) > longestSide)
    return nullptr;
  if (data.starts_with(PngMark)) {
    data = KeepPixels(data, *pixels);
  } else if (HasTooManyScans(data)) {
    data.clear();
  }
  if (data.empty()) return nullptr;
  const auto whole = FromPixels(std::move(data));
  if (!whole) return nullptr;
  auto picture = std::make_shared<Picture>(*whole);
  picture->isRound = true;
  return picture;
}

PixelSize Picture::FitTo(float pixelWidth, float pixelHeight) const {
  const float share = std::min(1.0f, largestSide / std::max({pixelWidth, pixelHeight, 1.0f}));
  const auto round = [share](float length) { return std::max(1, static_cast<int>(std::lround(length * share))); };
  return isVector ? PixelSize{round(pixelWidth), round(pixelHeight)} : PixelSize{};
}

SurfacePointer Picture::Make(PixelSize pixels) const {
  SDL_RWops* const source = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
  // IMG_Load_RW() would also take another format, such as a huge vector graphic behind the head of a small JPEG.
  SurfacePointer surface{isVector                    ? IMG_LoadSizedSVG_RW(source, pixels.first, pixels.second)
                         : data.starts_with(PngMark) ? IMG_LoadPNG_RW(source)
                                                     : IMG_LoadJPG_RW(source)};
  SDL_RWclose(source);
  return surface && isRound ? CutRound(*surface) : std::move(surface);
}

PictureFiles::PictureFiles(std::filesystem::path artFolder) : folder(std::move(artFolder)) {
  ReadVariants();
  const auto file = folder / "slices.json";
  if (!std::filesystem::exists(file)) return;
  for (const auto& [name, insets] : base::ReadJsonFile<std::map<std::string, std::array<float, 4>>>(file)) {
    slices[name] = {insets[0], insets[1], insets[2], insets[3]};
  }
}

// Each line holds a set, what it replaces, and the replacement, separated by tabs.
void PictureFiles::ReadVariants() {
  std::istringstream lines{base::ReadFile(folder / "cards" / "variants.txt").value_or("")};
  std::string set;
  Replacement replacement;
  while (std::getline(lines, set, '\t') && std::getline(lines, replacement.from, '\t') &&
         std::getline(lines, replacement.to)) {
    variants[set].push_back(replacement);
  }
}

bool PictureFiles::Replace(std::string& text, std::string_view sets) const {
  while (!sets.empty()) {
    const std::size_t end = std::min(sets.find(SetMark), sets.size());
    const auto set = variants.find(sets.substr(0, end));
    if (set == variants.end()) return false;
    for (const Replacement& replacement : set->second) ReplaceAll(text, replacement.from, replacement.to);
    sets.remove_prefix(std::min(end + 1, sets.size()));
  }
  return true;
}

bool PictureFiles::Exists(std::string_view name) const {
  name = name.substr(0, name.find(SetMark));
  if (name.empty() || name.find("..") != std::string_view::npos) return false;
  const auto path = (folder / name).string();
  return std::filesystem::exists(path + ".svg") || std::filesystem::exists(path + ".png");
}

std::shared_ptr<const Picture> PictureFiles::Read(const std::string& name) const {
  if (!Exists(name)) {
    if (!name.empty()) base::LogWarning("No picture named {}", name);
    return nullptr;
  }
  const std::size_t mark = std::min(name.find(SetMark), name.size());
  const std::string path = (folder / name.substr(0, mark)).string();
  std::shared_ptr<const Picture> picture;
  if (auto text = base::ReadFile(path + ".svg")) {
    const bool isKnown = mark == name.size() || Replace(*text, std::string_view{name}.substr(mark + 1));
    if (isKnown) picture = Picture::FromVectors(std::move(*text));
  } else {
    picture = Picture::FromPixels(base::ReadFile(path + ".png").value_or(""));
  }
  if (!picture) base::LogError("The picture {} can't be read", name);
  return picture;
}

std::optional<Margins> PictureFiles::GetSlices(const std::string& name) const {
  const auto known = slices.find(name);
  return known == slices.end() ? std::nullopt : std::optional{known->second};
}

}  // namespace engine
