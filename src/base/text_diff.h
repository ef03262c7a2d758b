#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

// One difference between two texts: what both have in front of it, what went and what came. The last one of a list may
// only keep.
struct TextChange {
  std::u32string kept;
  std::u32string deleted;
  std::u32string inserted;
};

// Few and small changes; after a second of work on a hopeless case the rest counts as replaced.
std::vector<TextChange> CompareTexts(std::u32string_view before, std::u32string_view after);

// Joins neighbours where the text kept between them is shorter than what it costs to keep it.
void JoinSmallChanges(std::vector<TextChange>& changes);

}  // namespace base
