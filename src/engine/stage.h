#pragma once

#include <filesystem>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/main_loop.h"
#include "engine/drawing/atlas.h"
#include "engine/drawing/fonts.h"
#include "engine/drawing/graphic.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/sprites.h"
#include "engine/motion/animator_file.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"
#include "engine/widgets/text.h"
#include "engine/widgets/text_source.h"

namespace engine {

class TypingTarget;

// The tree of nodes with all that draws it: one frame updates, settles the layout, deletes destroyed nodes, and draws.
class Stage : public Watched {
 public:
  // The reference area stays wholly visible, whatever the window's shape.
  static constexpr Vec2 Reference{1920, 1080};
  static constexpr float UnitsPerWorldUnit = 108;

  Stage(Screen& stageScreen, base::MainLoop& mainLoop, const std::filesystem::path& assets);
  ~Stage();

  Node& GetRoot() { return *root; }
  base::MainLoop& GetLoop() const { return loop; }
  base::Clock& GetClock() const { return loop.GetClock(); }
  Screen& GetScreen() const { return screen; }
  Sprites& GetSprites() { return sprites; }
  Fonts& GetFonts() { return fonts; }
  AnimatorFiles& GetAnimators() { return animators; }

  // One frame without input events. True when it has drawn something new, which the caller then presents.
  bool RunFrame();
  // Draws the next frame even if it shows nothing new: after the screen has lost what it showed.
  void DrawAnew() { painter.Forget(); }

  float GetPixelsPerUnit() const { return pixelsPerUnit; }
  // The resolution for pictures and letters shown at this scale. Small changes, as in a bounce, keep it.
  float GetRasterScale(float shownPixelsPerUnit) const;
  Vec2 ToWorld(Vec2 pixel) const;
  Vec2 ToPixel(Vec2 world) const;

  const TextStyles& GetTextStyles() const { return textStyles; }
  // Without a source a text shows its key.
  void SetTextSource(const TextSource* source) {
    textSource = source;
    ++textSourceChanges;
  }
  std::string GetText(std::string_view key) const { return textSource ? textSource->Get(key) : std::string{key}; }
  int GetTextRevision() const { return textSourceChanges * 100'000 + (textSource ? textSource->GetRevision() : 0); }
  // A picture inside a text: an icon by its bare name.
  Sprite* FindInlineSprite(std::string_view name);
  // For a letter that no font has, such as ♣; null for all others.
  Sprite* FindLetterSprite(char32_t letter) const;
  void SetLetterSprite(char32_t letter, Sprite* sprite) { letterSprites[letter] = sprite; }

  // What receives typed text; null when nothing does.
  TypingTarget* GetTypingTarget() const { return typingTarget; }
  void SetTypingTarget(TypingTarget* target) { typingTarget = target; }

  struct Hit {
    Node* node = nullptr;
    Graphic* graphic = nullptr;
  };
  // All that takes the pointer at a point of the stage, the front-most first.
  std::vector<Hit> Raycast(Vec2 world) const;
  // Only the front-most, which costs much less; its node is null when there is none.
  Hit RaycastFront(Vec2 world) const;

  std::size_t CountDraws() const { return painter.CountDraws(); }

 private:
  friend class Component;
  friend class Node;

  // A canvas with an order of its own, and what it inherits from its place in the tree.
  struct Layer {
    Node* node;
    int order;
    float alpha;
    bool takesPointer;
  };

  void DestroyLater(Node& node);
  void BuryDead();
  void FitScreen();
  void ForgetPictures();
  void StartNew();
  void ForEachUpdating(void (Component::*hook)());
  void CollectDrawing();
  // Finds the layers, which hit tests use, and collects what they show if the frame is seen.
  void VisitLayers(bool isSeen);
  void VisitNode(Node& node, float alpha, bool takesPointer, bool isSeen);
  void VisitContent(Node& node, float alpha, bool takesPointer, bool isSeen);
  // Front to back, until `take` returns true for a hit.
  template <class Take>
  bool VisitHits(Vec2 world, Take take) const;
  template <class Take>
  static bool VisitHits(Node& node, Vec2 world, Take& take);
  void AddLayer(const Layer& layer);

  Screen& screen;
  base::MainLoop& loop;
  Atlas atlas;
  Sprites sprites;
  Fonts fonts;
  AnimatorFiles animators;
  Painter painter;
  TextStyles textStyles;
  TypingTarget* typingTarget = nullptr;
  std::unordered_map<char32_t, Sprite*> letterSprites;
  const TextSource* textSource = nullptr;
  int textSourceChanges = 0;

  // This many textures more than needed may pile up before all pictures are dropped and drawn anew.
  static constexpr std::size_t SpareTextures = 24;
  // How many the first frame needed after they were last dropped; 0 until it is drawn.
  std::size_t texturesNeeded = 0;

  Vec2 screenSize;
  float pixelsPerUnit = 1;
  Matrix view;

  base::Link starting;
  base::Link updating;
  // Canvases with an order of their own, found but not yet drawn, back to front.
  std::vector<Layer> layers;
  std::vector<Layer> drawnLayers;
  std::vector<Node*> dead;
  std::unique_ptr<Node> root;
};

}  // namespace engine
