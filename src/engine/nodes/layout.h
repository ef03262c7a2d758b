#pragma once

#include <optional>
#include <vector>

#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"

namespace engine {

class Attributes;
class Node;

// Places the node's active children one after the other, or in rows that break when they are full, and may take their
// size.
class LayoutGroup final : public Component {
 public:
  enum class Kind { Horizontal, Vertical, Grid };

  LayoutGroup() { UpdateEveryFrame(); }

  Kind Kind = Kind::Horizontal;
  Margins Padding;
  Vec2 Spacing;
  // Where the children stand across, and as a whole along: 0 left or top, 0.5 middle, 1 right or bottom.
  Vec2 Align{0.5f, 0.5f};
  // The node becomes as large as its children need.
  bool FitWidth = false;
  bool FitHeight = false;
  // In a row or column: the children share the room equally, or are as large as it across.
  bool Equal = false;
  bool Fill = false;
  // For static views: off once the first frame is laid out.
  bool Once = false;

  // At once, for callers that can't wait for the end of the frame.
  void Arrange();
  void Configure(Attributes& attributes);

 private:
  void OnLateUpdate() override;
  void FindChildren();
  void ArrangeRow(bool horizontal);
  void StretchChildren(bool horizontal);
  void ArrangeGrid();

  struct Row {
    std::size_t end;
    Vec2 size;
  };
  Row FindRow(std::size_t first, float width) const;

  // Those to place; kept only for its memory.
  std::vector<Node*> children;
};

// Makes a node as wide or as high as the text on it.
class TextFitter final : public Component {
 public:
  TextFitter() { UpdateEveryFrame(); }
  bool FitWidth = true;
  bool FitHeight = false;
  Vec2 Padding;
  // A longer text shrinks instead.
  float MaxWidth = 1e9f;

  void Fit();
  void Configure(Attributes& attributes);

 private:
  void OnLateUpdate() override { Fit(); }
};

// Keeps a node that stretches with the screen from becoming too large; it then stays in the middle of its place.
class SizeLimit final : public Component {
 public:
  SizeLimit() { UpdateEveryFrame(); }
  Vec2 Maximum{1e9f, 1e9f};

  void Configure(Attributes& attributes);

 private:
  void OnFirstFrame() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void Fit();
  // What the view file lets it span.
  std::optional<Vec2> wanted;
};

// The least height that a layout group gives a child, or that the group leaves it out.
class LayoutElement final : public Component {
 public:
  float MinHeight = 0;
  bool Ignore = false;
  void Configure(Attributes& attributes);
};

}  // namespace engine
