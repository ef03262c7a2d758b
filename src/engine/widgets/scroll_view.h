#pragma once

#include "base/event.h"
#include "engine/motion/tween.h"
#include "engine/nodes/component.h"
#include "engine/pointer.h"
#include "engine/views/parts.h"

namespace engine {

class Attributes;

// Shows a part of the node "Content", moved by drag, wheel and code. Pulled beyond its end, it springs back.
class ScrollView : public Component, public DragTarget, public WheelTarget {
 public:
  ScrollView() { UpdateEveryFrame(); }

  bool Horizontal = false;
  bool Vertical = true;
  // Content that fits rests in the middle, not at the start.
  bool Centered = false;

  // 0 to 1 for each axis; 0 is left and bottom. Content that fits is always at {0, 1}.
  base::Event<Vec2> ValueChanged;

  Vec2 GetNormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);

  Node& GetViewport() const { return GetNode(); }
  Node& GetContent() const { return *Content; }
  // False while the view file is still being read.
  bool HasContent() const { return Content.Get() != nullptr; }
  bool IsDragged() const { return dragged; }

  // Stops the movement, as a finger on it does. False when the content stood still, or nearly.
  bool Stop();
  bool OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnWheel(Vec2 steps) override;

  void Configure(Attributes& attributes);

 protected:
  void OnCreated() override;
  void OnUpdate() override;
  // How far the content is moved from the upper left corner: x to the left, y up.
  Vec2 GetOffset() const;
  void SetOffset(Vec2 offset);
  // How much lies outside of the viewport; never negative.
  Vec2 GetHidden() const;
  // The offset that the content rests at when it is scrolled to its start.
  Vec2 GetStart() const;
  // Called when a drag ends; the content glides on unless this returns true.
  virtual bool TakesOverAfterDrag(Vec2) { return false; }

  Child<Node> Content;
  Vec2 speed;

 private:
  BOOST_DESCRIBE_CLASS(ScrollView, (), (), (Content), ())
  bool dragged = false;
  // True from a drag until the content rests again. Content beyond its end springs back then; at other times, as when
  // the view opens, it is put in place at once.
  bool pulled = false;
  double lastDrag = 0;
};

// A scroll view whose content is a row of pages, each as wide as the view; it always comes to rest on one.
class PagedScroll final : public ScrollView {
 public:
  static constexpr float PageTime = 0.3f;

  PagedScroll() {
    Horizontal = true;
    Vertical = false;
  }

  base::Event<int> PageChanged;

  // The page becomes a child of the content.
  void AddPage(Node& page);
  void RemoveAllPages();
  int CountPages() const { return static_cast<int>(pages.size()); }
  int GetCurrentPage() const { return currentPage; }
  // Ignored where there is no such page.
  void ShowPage(int page, bool animated = true);
  void OnWheel(Vec2 steps) override;

 private:
  BOOST_DESCRIBE_CLASS(PagedScroll, (ScrollView), (), (), ())
  void OnLateUpdate() override;
  bool TakesOverAfterDrag(Vec2 dragSpeed) override;

  // Since the last page was turned; a touchpad reports parts of steps.
  float wheelSteps = 0;
  std::vector<Handle<Node>> pages;
  int currentPage = 0;
  Tween movement;
  // Until then, steps belong to the swipe that has turned the page.
  double swipeEnd = 0;
};

}  // namespace engine
