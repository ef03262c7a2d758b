#pragma once

#include <functional>
#include <string>

#include "engine/widgets/button.h"

namespace automation {

class RunTimeTester;

// Whether a finger could press something, and what is in the way.
struct ClickableResult {
  bool IsClickable = false;
  engine::Node* Obscurer = nullptr;
  bool ButtonIsNull = false;
  bool ButtonInteractive = true;
  bool ButtonEnabled = true;
  bool ButtonObjectActiveInHierarchy = true;
  // Too small for a finger.
  bool SizeIssue = false;
  // Where a finger reaches it.
  engine::Vec2 Place;
};

ClickableResult CheckIsButtonClickable(const engine::Button* button);
// Tries the pivot of the node, then a grid of points over it; one point where it is reached is enough.
ClickableResult TryPlaces(const engine::Node& node, const std::function<bool(const engine::Node& hit)>& isReached);
// A button, card or list takes no press that lands on another one inside it.
template <class T>
ClickableResult GetRaycastClickResult(const T& component) {
  return TryPlaces(component.GetNode(),
                   [&component](const engine::Node& hit) { return hit.GetInParents<T>() == &component; });
}
// "Element 'Root/Play' is obscured by 'Root/Popups/AlertPopup'"
std::string ExplainNotClickable(const engine::Node* node, const ClickableResult& result);
// Logs why, and throws.
[[noreturn]] void HandleResultIsNotClickable(const RunTimeTester& tester, const engine::Node* node,
                                             const ClickableResult& result);

// "Root/Popups/AlertPopup/OkButton"
std::string GetObjectPath(const engine::Node& node);

}  // namespace automation
