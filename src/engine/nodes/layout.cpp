#include "engine/nodes/layout.h"

#include <algorithm>
#include <vector>

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"
#include "engine/widgets/text.h"

namespace engine {
namespace {

// Gives a child the size that its own content needs, so that nested groups settle in one frame.
void SettleInside(const Node& child) {
  if (auto* text = child.Get<TextFitter>(); text && text->IsActiveAndEnabled()) text->Fit();
  if (auto* group = child.Get<LayoutGroup>(); group && group->IsActiveAndEnabled()) group->Arrange();
}

// A button that grows while it is pressed takes no more room: it must not move away from under the finger.
Vec2 SizeOf(const Node& child) {
  const Vec2 scale = child.GetScale();
  const Vec2 size = child.GetSize() * Vec2{std::min(scale.x, 1.0f), std::min(scale.y, 1.0f)};
  const auto* element = child.Get<LayoutElement>();
  return {size.x, std::max(size.y, element ? element->MinHeight : 0)};
}

// `corner` is the child's upper left one, counted from the parent's, y down.
void PlaceChild(Node& child, Vec2 corner, Vec2 size) {
  const Rect parent = child.GetParent()->GetRect();
  const Vec2 pivot = child.GetPivot();
  child.SetLocalPosition({parent.x + corner.x + size.x * pivot.x, parent.Top() - corner.y - size.y * (1 - pivot.y)});
}

}  // namespace

void LayoutGroup::OnLateUpdate() {
  Arrange();
  if (Once) SetEnabled(false);
}

void LayoutGroup::FindChildren() {
  children.clear();
  for (const auto& child : GetNode().GetChildren()) {
    const auto* element = child->Get<LayoutElement>();
    if (child->IsActive() && !child->IsDestroyed() && !(element && element->Ignore)) children.push_back(child.get());
  }
}

void LayoutGroup::Arrange() {
  FindChildren();
  if (Kind == Kind::Grid) {
    ArrangeGrid();
  } else {
    ArrangeRow(Kind == Kind::Horizontal);
  }
}

void LayoutGroup::ArrangeRow(bool horizontal) {
  Node& node = GetNode();
  if (Equal || Fill) StretchChildren(horizontal);
  for (const Node* child : children) SettleInside(*child);
  Vec2 needed{Padding.left + Padding.right, Padding.top + Padding.bottom};
  Vec2 widest;
  Vec2 sum;
  for (const Node* child : children) {
    const Vec2 size = SizeOf(*child);
    widest = {std::max(widest.x, size.x), std::max(widest.y, size.y)};
    sum = sum + size;
  }
  const float gaps = children.empty() ? 0 : static_cast<float>(children.size() - 1);
  needed = needed + (horizontal ? Vec2{sum.x + gaps * Spacing.x, widest.y} : Vec2{widest.x, sum.y + gaps * Spacing.y});
  const Vec2 size = node.GetSize();
  node.SetSize({FitWidth ? needed.x : size.x, FitHeight ? needed.y : size.y});

  const Vec2 room = node.GetSize() - needed;
  Vec2 corner{Padding.left + (horizontal ? room.x * Align.x : 0), Padding.top + (horizontal ? 0 : room.y * Align.y)};
  for (Node* child : children) {
    const Vec2 childSize = SizeOf(*child);
    if (horizontal) {
      const float inner = node.GetSize().y - Padding.top - Padding.bottom;
      PlaceChild(*child, {corner.x, Padding.top + (inner - childSize.y) * Align.y}, childSize);
      corner.x += childSize.x + Spacing.x;
    } else {
      const float inner = node.GetSize().x - Padding.left - Padding.right;
      PlaceChild(*child, {Padding.left + (inner - childSize.x) * Align.x, corner.y}, childSize);
      corner.y += childSize.y + Spacing.y;
    }
  }
}

void LayoutGroup::StretchChildren(bool horizontal) {
  if (children.empty()) return;
  const auto count = static_cast<float>(children.size());
  const Vec2 room = GetNode().GetSize() - Vec2{Padding.left + Padding.right, Padding.top + Padding.bottom};
  const Vec2 share = (room - Spacing * (count - 1)) * (1 / count);
  for (Node* child : children) {
    Vec2 size = child->GetSize();
    if (horizontal ? Equal : Fill) size.x = horizontal ? share.x : room.x;
    if (horizontal ? Fill : Equal) size.y = horizontal ? room.y : share.y;
    child->SetSize(size);
  }
}

// The row that begins with the child `first`: as many as fit side by side.
LayoutGroup::Row LayoutGroup::FindRow(std::size_t first, float width) const {
  Row row{first + 1, SizeOf(*children[first])};
  for (; row.end < children.size(); ++row.end) {
    const Vec2 size = SizeOf(*children[row.end]);
    if (row.size.x + Spacing.x + size.x > width + 0.5f) break;
    row.size = {row.size.x + Spacing.x + size.x, std::max(row.size.y, size.y)};
  }
  return row;
}

void LayoutGroup::ArrangeGrid() {
  Node& node = GetNode();
  if (children.empty()) {
    if (FitHeight) node.SetSize({node.GetSize().x, Padding.top + Padding.bottom});
    return;
  }
  const float width = node.GetSize().x - Padding.left - Padding.right;
  if (FitHeight) {
    float height = Padding.top + Padding.bottom - Spacing.y;
    for (std::size_t first = 0; first < children.size();) {
      const Row row = FindRow(first, width);
      height += row.size.y + Spacing.y;
      first = row.end;
    }
    node.SetSize({node.GetSize().x, height});
  }
  float top = Padding.top;
  for (std::size_t index = 0; index < children.size();) {
    const Row row = FindRow(index, width);
    float left = Padding.left + (width - row.size.x) * Align.x;
    for (; index < row.end; ++index) {
      const Vec2 size = SizeOf(*children[index]);
      PlaceChild(*children[index], {left, top}, size);
      left += size.x + Spacing.x;
    }
    top += row.size.y + Spacing.y;
  }
}

void LayoutGroup::Configure(Attributes& attributes) {
  Kind = attributes.Choice<enum Kind>(
      "kind", {{"horizontal", Kind::Horizontal}, {"vertical", Kind::Vertical}, {"grid", Kind::Grid}}, Kind);
  if (const auto values = attributes.Numbers("padding", 4); !values.empty()) {
    Padding = {values[0], values[1], values[2], values[3]};
  }
  Spacing = attributes.GetVec2("spacing", Spacing);
  Align = attributes.GetVec2("align", Align);
  FitWidth = attributes.Flag("fit-width", FitWidth);
  FitHeight = attributes.Flag("fit-height", FitHeight);
  Equal = attributes.Flag("equal", Equal);
  Fill = attributes.Flag("fill", Fill);
  Once = attributes.Flag("once", Once);
}

void SizeLimit::Configure(Attributes& attributes) {
  Maximum = {attributes.Number("max-width", Maximum.x), attributes.Number("max-height", Maximum.y)};
}

void SizeLimit::Fit() {
  Node& node = GetNode();
  if (!wanted) wanted = node.GetSizeDelta();
  const Vec2 spanned = node.GetSize() - node.GetSizeDelta();
  const Vec2 size = spanned + *wanted;
  node.SetSizeDelta(Vec2{std::min(size.x, Maximum.x), std::min(size.y, Maximum.y)} - spanned);
}

void TextFitter::Fit() {
  auto* text = GetNode().Get<Text>();
  if (!text) return;
  const Vec2 size = GetNode().GetSize();
  if (FitWidth) {
    GetNode().SetSize({std::min(text->GetPreferredSize().x + Padding.x, MaxWidth), size.y});
  } else if (FitHeight) {
    GetNode().SetSize({size.x, text->GetHeightFor(size.x) + Padding.y});
  }
}

void TextFitter::Configure(Attributes& attributes) {
  FitHeight = attributes.Flag("fit-height", FitHeight);
  FitWidth = !FitHeight;
  Padding = attributes.GetVec2("padding", Padding);
}

void LayoutElement::Configure(Attributes& attributes) {
  MinHeight = attributes.Number("min-height", MinHeight);
  Ignore = attributes.Flag("ignore", Ignore);
}

}  // namespace engine
