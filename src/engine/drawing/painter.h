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

// A part of a texture, in shares of its size.
struct Region {
  SDL_Texture* texture = nullptr;
  float left = 0, top = 0, right = 1, bottom = 1;
  // How wide the clear rim around it is, which makes the edges of turned pictures smooth.
  float rim = 0;
};

// Collects what a frame shows. What the screen shows already is not drawn again; all else is handed over in as few
// draws as the textures allow.
class Painter {
 public:
  explicit Painter(SDL_Renderer* sdlRenderer) : renderer(sdlRenderer) {}

  // `view` leads from the stage's canvas units to the pixels of the screen.
  void Begin(const Matrix& newView, Vec2 screenSize);
  // Draws what was collected since. False when there is nothing new to see.
  bool Show();
  // Makes the next Show() draw in any case: when the screen or the textures have lost what they held.
  void Forget() { isShown = false; }

  // What follows is drawn in the coordinates of `toWorld`, with this share of its own opacity.
  void SetPlace(const Matrix& toWorld, float alpha);
  // Pixels for each unit of the current place, along the axis that shows more of them: a card that turns over keeps
  // its resolution.
  float GetPixelsPerUnit() const;

  void Draw(const Region& region, const Rect& rect, Color color);
  struct Point {
    Vec2 place;
    float u = 0, v = 0;
  };
  // A convex shape with the texture's shares at its corners.
  void DrawShape(SDL_Texture* texture, std::span<const Point> points, Color color);

  // Clips to a rectangle of the current place, within the clip that already holds.
  void PushClip(const Rect& rect);
  void PopClip() { clips.pop_back(); }
  // What follows is put together first, and then has this share of its opacity as a whole, until EndGroup(). False
  // inside of another group, and where the renderer can't: then each part has its own share.
  bool BeginGroup(float newGroupAlpha);
  void EndGroup();
  // False when a rectangle of the current place is outside of what can be seen.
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

  // Makes it when it is first needed, and for a new size of the screen.
  bool PrepareGroupPicture();
  void AimAt(SDL_Texture* newTarget);
  SDL_Rect ToPixels(const Rect& rect) const;
  SDL_Color Tint(Color color) const;
  // Gives the number that the next vertex has in the row for this texture.
  int Use(SDL_Texture* texture);
  void AddVertex(Vec2 place, float u, float v, SDL_Color color);
  void AddIndex(int index);

  SDL_Renderer* renderer;
  Matrix view;
  Matrix toPixels;
  float alpha = 1;
  // Where groups are put together, one after the other.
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
