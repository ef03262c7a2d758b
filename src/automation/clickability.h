#pragma once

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
// Tries the pivot of the component's node, then a grid of points over it; one point that reaches it is enough.
ClickableResult GetRaycastClickResult(const engine::Component& component);
// "Element 'Root/Play' is obscured by 'Root/Popups/AlertPopup'"
std::string ExplainNotClickable(const engine::Node* node, const ClickableResult& result);
// Logs why, and throws.
[[noreturn]] void HandleResultIsNotClickable(const RunTimeTester& tester, const engine::Node* node,
                                             const ClickableResult& result);

// "Root/Popups/AlertPopup/OkButton"
std::string GetObjectPath(const engine::Node& node);

}  // namespace automation
