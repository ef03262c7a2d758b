#pragma once

#include <functional>

#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text.h"

namespace shell {

enum class ScrollRectAxis { Horizontal, Vertical };

struct ScrollRectExtensions {
  // Brings a node of the content to the middle of the view. At once with a duration of 0.
  static void ScrollToCenter(engine::ScrollView& scrollView, const engine::Node& target, float duration,
                             ScrollRectAxis axis, float centerOffset = 0,
                             std::function<void()> onScrollingComplete = nullptr);
  // The box around one node's corners, seen from another.
  static engine::Rect TransformBoundsTo(const engine::Node& source, const engine::Node& target);
  // A way in units of the view as a change of the normalized position; 0 when nothing is hidden.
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

// Lets a scroll view only scroll while something is hidden.
class ScrollRectScrollDisabler final : public engine::Component {
 public:
  ScrollRectScrollDisabler() { UpdateEveryFrame(); }

 private:
  void OnFirstFrame() override;
  void OnUpdate() override;
  bool initialHorizontal = false;
  bool initialVertical = false;
};

// Stands in a scroll view and shows how much of it is seen, and where. Away while nothing is hidden.
class ScrollBar final : public engine::Component {
 public:
  ScrollBar() { UpdateEveryFrame(); }

 private:
  void OnUpdate() override;

  engine::Child<engine::Node> Track, Thumb;
  BOOST_DESCRIBE_CLASS(ScrollBar, (), (), (), (Track, Thumb))
};

// Stands on the scroll view of a popup's text. The node "Panel" around it grows with the text, until
// the text is as high as the view file allows.
class PopupTextWidget final : public engine::Component {
 public:
  PopupTextWidget() { UpdateEveryFrame(); }
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;
  void OnUpdate() override;

  engine::Child<engine::Text> MessageText;
  engine::Node* panel = nullptr;
  // As they were drawn.
  float panelHeight = 0;
  float textHeight = 0;
  float mostTextHeight = 0;
  BOOST_DESCRIBE_CLASS(PopupTextWidget, (), (), (), (MessageText))
};

}  // namespace shell
