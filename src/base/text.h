#pragma once

#include <string>
#include <string_view>

namespace base {

// Replaces each run of spaces with one space; other white space stays.
std::string RemoveDuplicateSpaces(std::string_view text);

}  // namespace base
