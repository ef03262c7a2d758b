#pragma once

#include <functional>

#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text.h"

namespace shell {

enum class ScrollRectAxis { Horizontal, Vertical };

struct ScrollRectExtensions {
  // Scrolls a node of the content to the middle of the view; immediately with a duration of 0.
  static void ScrollToCenter(engine::ScrollView& scrollView, const engine::Node& target, float duration,
                             ScrollRectAxis axis, float centerOffset = 0,
                             std::function<void()> onScrollingComplete = nullptr);
  // The bounding box of `source` in the coordinates of `target`.
  static engine::Rect TransformBoundsTo(const engine::Node& source, const engine::Node& target);
  // Converts a distance in the view to a change of the normalized position; 0 when nothing is hidden.
  static float NormalizeScrollDistance(const engine::ScrollView& scrollView, ScrollRectAxis axis, float distance);
};

// Every time the view is shown, it starts at position 0, or at 1 on an inverted axis.
class ScrollRectPositionResetter final : public engine::Component {
 public:
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override { Reset(); }
  void OnEnabled() override { Reset(); }
  void Reset();
  bool invertHorizontal = false;
  bool invertVertical = false;
};

// Lets a scroll view scroll only while something is hidden.
class ScrollRectScrollDisabler final : public engine::Component {
 public:
  ScrollRectScrollDisabler() { UpdateEveryFrame(); }

 private:
  void OnFirstFrame() override;
  void OnUpdate() override;
  bool initialHorizontal = false;
  bool initialVertical = false;
};

// Goes inside a scroll view, and shows which part of it is visible. Disappears while nothing is hidden.
class ScrollBar final : public engine::Component {
 public:
  ScrollBar() { UpdateEveryFrame(); }

 private:
  void OnUpdate() override;

  engine::Child<engine::Node> Track, Thumb;
  BOOST_DESCRIBE_CLASS(ScrollBar, (), (), (), (Track, Thumb))
};

// For the scroll view of a popup's text: the node "Panel" around it grows with the text, as far as the view file
// allows.
class PopupTextWidget final : public engine::Component {
 public:
  PopupTextWidget() { UpdateEveryFrame(); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;
  void OnUpdate() override;

  engine::Child<engine::Text> MessageText;
  engine::Node* panel = nullptr;
  // The sizes in the view file.
  float panelHeight = 0;
  float textHeight = 0;
  float mostTextHeight = 0;
  BOOST_DESCRIBE_CLASS(PopupTextWidget, (), (), (), (MessageText))
};

}  // namespace shell
