#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

// One difference between two texts: the common text before it, what was deleted and what was inserted. The last one in
// a list may consist of common text only.
struct TextChange {
  std::u32string kept;
  std::u32string deleted;
  std::u32string inserted;
};

// Finds a short list of small changes. After one second of work, the rest counts as replaced.
std::vector<TextChange> CompareTexts(std::u32string_view before, std::u32string_view after);

// Joins neighbouring changes if the common text between them is too short to be worth keeping.
void JoinSmallChanges(std::vector<TextChange>& changes);

}  // namespace base
