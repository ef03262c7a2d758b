#include "engine/drawing/screen.h"

#include <algorithm>
#include <fmt/format.h>
#include <png.h>
#include <string_view>
#include <unistd.h>

#include "base/error.h"
#include "engine/drawing/atlas.h"
#include "engine/drawing/picture.h"

namespace engine {
namespace {

// Room for the widest phone and the tallest tablet.
constexpr int UnseenWidth = 2400;
constexpr int UnseenHeight = 1200;
// The height of the title bar, which is added to the window's own.
constexpr int TitleHeight = 40;
// Fits on the smallest screen, also beside another window.
constexpr int SmallestWidth = 320;
constexpr int SmallestHeight = 180;

bool IsUnseenOnPurpose() {
  const char* drivers = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  return drivers && std::string_view{drivers}.find("offscreen") != std::string_view::npos;
}

std::vector<Display> FindDisplays() {
  std::vector<Display> displays;
  for (int index = 0; index < SDL_GetNumVideoDisplays(); ++index) {
    Display& display = displays.emplace_back();
    SDL_GetDisplayBounds(index, &display.whole);
    SDL_GetDisplayUsableBounds(index, &display.free);
  }
  return displays;
}

}  // namespace

SDL_Rect PlaceWindow(int width, int height, const std::vector<Display>& displays) {
  const auto hasRoom = [](const Display& display) {
    return display.free.w >= display.whole.w / 2 && display.free.h >= display.whole.h / 2;
  };
  const auto found = std::find_if(displays.begin(), displays.end(), hasRoom);
  SDL_Rect room = found == displays.end() ? displays.front().whole : found->free;
  // The place is that of the title bar, below which the desktop puts the window.
  room.h -= TitleHeight;
  const double scale = std::min({1.0, 1.0 * room.w / width, 1.0 * room.h / height});
  width = static_cast<int>(width * scale);
  height = static_cast<int>(height * scale);
  return {room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height};
}

Screen::Screen(const std::string& title, int width, int height) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  // The screen may sleep as the device's settings say; only a match keeps it awake.
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // A click that brings the window back to the front also presses the button under it.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // Otherwise KDE switches off the effects of the whole desktop while the window is open.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw base::Error(fmt::format("No screen: {}", SDL_GetError()));
  SDL_Rect place;
  if (std::string_view{SDL_GetCurrentVideoDriver()} == "offscreen") {
    // SDL falls back to this driver by itself, and the player would wait for ever for a window.
    if (!IsUnseenOnPurpose())
      throw base::Error("There is no display for a window. SDL_VIDEODRIVER=offscreen lets the app run unseen.");
    unseenSize = {static_cast<float>(width), static_cast<float>(height)};
    place = {0, 0, std::max(width, UnseenWidth), std::max(height, UnseenHeight)};
  } else {
    place = PlaceWindow(width, height, FindDisplays());
  }
  window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h,
                            SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  // SDL can also draw without OpenGL, but that breaks at the first frame.
  if (window && !renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  if (!renderer) throw base::Error(fmt::format("No window, which needs OpenGL: {}", SDL_GetError()));
  // With panels on both sides of the edge where two screens meet, some desktops find no room, and would open the window
  // as small as a stamp. They read this when it is shown.
  SDL_SetWindowMinimumSize(window, SmallestWidth, SmallestHeight);
  SDL_ShowWindow(window);
}

Screen::~Screen() {
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2 Screen::GetSize() const {
  if (unseenSize) return *unseenSize;
  int width = 0;
  int height = 0;
  SDL_GetRendererOutputSize(renderer, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

Rect Screen::GetSafeArea() const {
  const Vec2 size = GetSize();
  return safeArea.value_or(Rect{0, 0, size.x, size.y});
}

void Screen::SetIcon(const Picture& picture) {
  if (const auto pixels = picture.Make({128, 128})) SDL_SetWindowIcon(window, pixels.get());
}

void Screen::Resize(int width, int height) {
  if (unseenSize) {
    unseenSize = {static_cast<float>(width), static_cast<float>(height)};
  } else {
    SDL_SetWindowSize(window, width, height);
  }
}

void Screen::SavePng(const std::filesystem::path& file) const {
  if (drawing) drawing();
  const Vec2 size = GetSize();
  const SDL_Rect area{0, 0, static_cast<int>(size.x), static_cast<int>(size.y)};
  const SurfacePointer surface{SDL_CreateRGBSurfaceWithFormat(0, area.w, area.h, 32, SDL_PIXELFORMAT_RGBA32)};
  // Tests that run in parallel may save the same picture: it gets its name only when it is complete.
  const std::string unfinished = fmt::format("{}.{}", file.string(), getpid());
  if (!surface || SDL_RenderReadPixels(renderer, &area, SDL_PIXELFORMAT_RGBA32, surface->pixels, surface->pitch) != 0) {
    throw base::Error(fmt::format("No picture {}: {}", file.string(), SDL_GetError()));
  }
  // Tests save hundreds of pictures: better compression would take them longer than all the drawing.
  png_image image{.version = PNG_IMAGE_VERSION,
                  .width = static_cast<png_uint_32>(area.w),
                  .height = static_cast<png_uint_32>(area.h),
                  .format = PNG_FORMAT_RGBA,
                  .flags = PNG_IMAGE_FLAG_FAST};
  if (!png_image_write_to_file(&image, unfinished.c_str(), 0, surface->pixels, surface->pitch, nullptr)) {
    throw base::Error(fmt::format("No picture {}: {}", file.string(), image.message));
  }
  std::filesystem::rename(unfinished, file);
}

void Screen::Present() {
  SDL_RenderPresent(renderer);
  if (!unseenSize) return;
  // Nothing else waits until an unseen frame is drawn: on a busy machine, gigabytes of them would pile up, and the next
  // new picture would have to wait for them all. Reading a pixel waits for this frame.
  const SDL_Rect corner{0, 0, 1, 1};
  Uint32 pixel = 0;
  SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof(pixel));
}

}  // namespace engine
