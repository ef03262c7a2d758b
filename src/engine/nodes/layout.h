#pragma once

#include <optional>
#include <vector>

#include "engine/nodes/component.h"
#include "engine/nodes/geometry.h"

namespace engine {

class Attributes;
class Node;

// Places the node's active children in a row, a column, or rows that wrap, and can make the node as large as they need.
class LayoutGroup final : public Component {
 public:
  enum class Kind { Horizontal, Vertical, Grid };

  LayoutGroup() { UpdateEveryFrame(); }

  Kind Kind = Kind::Horizontal;
  Margins Padding;
  Vec2 Spacing;
  // How each child is aligned across the row, and all together along it: 0 left or top, 0.5 middle, 1 right or bottom.
  Vec2 Align{0.5f, 0.5f};
  // The node becomes as large as its children need.
  bool FitWidth = false;
  bool FitHeight = false;
  // Only in a row or column: `Equal` gives the children equal shares along it, `Fill` its full size across.
  bool Equal = false;
  bool Fill = false;
  // For views that never change: switches itself off after the first layout.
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

  // The children to place; a member only to reuse its memory.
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
  // The size delta that the view file gave the node.
  std::optional<Vec2> wanted;
};

// Tells the layout group around it the least height of its node, or to leave the node out.
class LayoutElement final : public Component {
 public:
  float MinHeight = 0;
  bool Ignore = false;
  void Configure(Attributes& attributes);
};

}  // namespace engine
