#include "base/text.h"

#include <algorithm>

namespace base {

std::string RemoveDuplicateSpaces(std::string_view text) {
  std::string shorter;
  std::unique_copy(text.begin(), text.end(), std::back_inserter(shorter),
                   [](char left, char right) { return left == ' ' && right == ' '; });
  return shorter;
}

}  // namespace base
