#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/error.h"

namespace base {

// Changes of a text, written as text themselves: "@@ -382,8 +481,9 @@" and lines that keep, delete or insert. Positions
// count UTF-16 units from 1, and every patch counts on those before it.
std::string MakeTextPatches(std::string_view before, std::string_view after);

class TextPatchError : public Error {
 public:
  using Error::Error;
};

struct PatchedText {
  std::string text;
  // By patch; one that fits nowhere leaves the text as it is.
  std::vector<bool> fitted;

  bool AllFitted() const;
};

// Looks for the place where a patch fits best, so that a text which differs a little is patched too. Malformed patches
// are refused with a TextPatchError.
PatchedText ApplyTextPatches(std::string_view before, std::string_view patches);

}  // namespace base
