#pragma once

#include <SDL_render.h>
#include <array>
#include <span>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

// A part of a texture, in shares of its size.
struct Region {
  SDL_Texture* texture = nullptr;
  float left = 0, top = 0, right = 1, bottom = 1;
};

// Collects what a frame shows and hands it over in as few draws as the textures allow.
class Painter {
 public:
  explicit Painter(SDL_Renderer* sdlRenderer) : renderer(sdlRenderer) {}

  // Clears the screen. `view` leads from the stage's canvas units to pixels. An unseen frame is collected, but not
  // handed over.
  void Begin(const Matrix& newView, bool isSeen);
  void End() { Flush(); }

  // What follows is drawn in the coordinates of `toWorld`, with this share of its own opacity.
  void SetPlace(const Matrix& toWorld, float alpha);
  // Pixels for each unit of the current place.
  float GetPixelsPerUnit() const;

  void Draw(const Region& region, const Rect& rect, Color color);
  // Corners: bottom left, top left, top right, bottom right.
  void DrawCorners(const Region& region, const std::array<Vec2, 4>& corners, Color color);
  struct Point {
    Vec2 place;
    float u = 0, v = 0;
  };
  // A convex shape with the texture's shares at its corners.
  void DrawShape(SDL_Texture* texture, std::span<const Point> points, Color color);

  // Clips to a rectangle of the current place, within the clip that already holds.
  void PushClip(const Rect& rect);
  void PopClip();
  // False when a rectangle of the current place is outside of what can be seen.
  bool IsVisible(const Rect& rect) const;

  std::size_t CountDraws() const { return draws; }

 private:
  SDL_Rect ToPixels(const Rect& rect) const;
  void SetClip(const SDL_Rect* clip);
  void Flush();
  void Use(SDL_Texture* wanted);
  int AddVertex(Vec2 place, float u, float v, SDL_Color color);

  SDL_Renderer* renderer;
  Matrix view;
  Matrix toPixels;
  float alpha = 1;
  SDL_Texture* texture = nullptr;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  std::vector<SDL_Rect> clips;
  std::size_t draws = 0;
  bool seen = true;
};

}  // namespace engine
