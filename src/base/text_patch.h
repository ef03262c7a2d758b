#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace base {

// Changes to a text, written as text themselves: "@@ -382,8 +481,9 @@" and lines that keep, delete or insert. Positions
// count UTF-16 units from 1, and each patch assumes that those before it have been applied.
std::string MakeTextPatches(std::string_view before, std::string_view after);

class TextPatchError : public Error {
 public:
  using Error::Error;
};

struct PatchedText {
  std::string text;
  // One for each patch. A patch that fits nowhere leaves the text as it is.
  std::vector<bool> fitted;

  bool AllFitted() const;
};

// Applies each patch where it fits best, so that a slightly different text can be patched too. Throws a TextPatchError
// if a patch is malformed.
PatchedText ApplyTextPatches(std::string_view before, std::string_view patches);

}  // namespace base
