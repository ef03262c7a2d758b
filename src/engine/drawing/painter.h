#pragma once

#include <SDL_render.h>
#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

struct TextureDeleter {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};
using TexturePointer = std::unique_ptr<SDL_Texture, TextureDeleter>;

// A part of a texture, in fractions of its size.
struct Region {
  SDL_Texture* texture = nullptr;
  float left = 0, top = 0, right = 1, bottom = 1;
  // The width of the clear rim around it, which makes the edges of rotated pictures smooth.
  float rim = 0;
};

// Collects what a frame shows. A frame that looks like the last one is not drawn again; any other is drawn in as few
// draws as the textures allow.
class Painter {
 public:
  explicit Painter(SDL_Renderer* sdlRenderer) : renderer(sdlRenderer) {}

  // `newView` leads from the stage's canvas units to the pixels of the screen.
  void Begin(const Matrix& newView, Vec2 screenSize);
  // Draws what was collected since Begin(). False when there is nothing new to see.
  bool Show();
  // Makes the next Show() draw even an unchanged frame, for when the screen or the textures have lost their content.
  void Forget() { isShown = false; }

  // What follows is drawn in the coordinates of `toWorld`, with its own opacity times `alpha`.
  void SetPlace(const Matrix& toWorld, float alpha);
  // Screen pixels per unit at the current place, along the axis that has more of them: so a card keeps its resolution
  // while it turns over and gets narrow.
  float GetPixelsPerUnit() const;

  void Draw(const Region& region, const Rect& rect, Color color);
  struct Point {
    Vec2 place;
    float u = 0, v = 0;
  };
  // A convex shape with texture coordinates at its corners.
  void DrawShape(SDL_Texture* texture, std::span<const Point> points, Color color);

  // Clips to a rectangle of the current place, within the current clip.
  void PushClip(const Rect& rect);
  void PopClip() { clips.pop_back(); }
  // Until EndGroup(), what follows is put together in a picture, which then fades as a whole. False inside another
  // group, and where the renderer can't do it: then each part fades by itself.
  bool BeginGroup(float newGroupAlpha);
  void EndGroup();
  // False when a rectangle of the current place is wholly outside the current clip.
  bool IsVisible(const Rect& rect) const;

  std::size_t CountDraws() const { return drawCount; }

 private:
  // A row of triangles with the same texture inside the same clip.
  struct Draws {
    SDL_Texture* texture;
    // Null for the screen.
    SDL_Texture* target;
    SDL_Rect clip;
    int firstVertex;
    int vertexCount = 0;
    int firstIndex;
    int indexCount = 0;
  };
  struct Frame {
    std::vector<Draws> draws;
    std::vector<SDL_Vertex> vertices;
    // Counted from the first vertex of each row.
    std::vector<int> indices;

    void Clear();
    bool operator==(const Frame& other) const;
  };

  // Makes the picture when it is first needed, and again when the screen's size has changed.
  bool PrepareGroupPicture();
  void AimAt(SDL_Texture* newTarget);
  SDL_Rect ToPixels(const Rect& rect) const;
  SDL_Color Tint(Color color) const;
  // Begins a new row unless the last one can go on; returns the index of the next vertex in it.
  int Use(SDL_Texture* texture);
  void AddVertex(Vec2 place, float u, float v, SDL_Color color);
  void AddIndex(int index);

  SDL_Renderer* renderer;
  Matrix view;
  Matrix toPixels;
  float alpha = 1;
  // Each group in turn is put together in this.
  TexturePointer groupPicture;
  float groupAlpha = 1;
  // The group's picture while one is drawn, else null for the screen.
  SDL_Texture* target = nullptr;
  // The whole screen, then each clip within the last.
  std::vector<SDL_Rect> clips;
  Frame frame;
  Frame shown;
  bool isShown = false;
  std::size_t drawCount = 0;
};

}  // namespace engine
