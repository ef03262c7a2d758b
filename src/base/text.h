#pragma once

#include <string>
#include <string_view>

namespace base {

// One space for each run of them; other white space stays.
std::string RemoveDuplicateSpaces(std::string_view text);

}  // namespace base
