#pragma once

#include <SDL.h>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

class Picture;

// One of the player's screens, and the part of it that the desktop's panels leave free.
struct Display {
  SDL_Rect whole{};
  SDL_Rect free{};
};

// In the middle of the first screen with room, and no larger than fits there. If a panel stands between two screens,
// desktops say of one of them that it has hardly any room, or none.
SDL_Rect PlaceWindow(int width, int height, const std::vector<Display>& displays);

// The window and what draws into it. Without a screen (SDL_VIDEODRIVER=offscreen) it works the same, unseen.
class Screen {
 public:
  Screen(const std::string& title, int width, int height);
  Screen(const Screen&) = delete;
  Screen& operator=(const Screen&) = delete;
  ~Screen();

  SDL_Renderer* GetRenderer() const { return renderer; }
  SDL_Window* GetWindow() const { return window; }
  // In pixels.
  Vec2 GetSize() const;
  // What notches and system bars leave free, in pixels from the lower left corner. The whole screen by default.
  Rect GetSafeArea() const;
  void SetSafeArea(std::optional<Rect> area) { safeArea = area; }
  void Resize(int width, int height);
  // What the desktop shows for the window, such as in its task bar.
  void SetIcon(const Picture& picture);
  // Draws the stage anew and saves what it shows.
  void SavePng(const std::filesystem::path& file) const;
  // Turned off by tests and other programs that run many frames but save few: then only SavePng() draws. Otherwise
  // frames that are never presented would pile up, and all be drawn with the next picture.
  void SetDrawsEveryFrame(bool draws) { drawsEveryFrame = draws; }
  bool DrawsEveryFrame() const { return drawsEveryFrame; }
  // How the stage on this screen draws.
  void SetDrawing(std::function<void()> drawingOfStage) { drawing = std::move(drawingOfStage); }
  void Present();

 private:
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;
  std::optional<Rect> safeArea;
  // Only offscreen: the part of the window that counts, because an offscreen window's drawing area can't be resized.
  std::optional<Vec2> unseenSize;
  bool drawsEveryFrame = true;
  std::function<void()> drawing;
};

}  // namespace engine
