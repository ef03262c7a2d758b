#pragma once

#include <string>

namespace base {
class Container;
}

namespace meta {

// Binds what every game has around its matches. A game adds its tables, rules, avatars, regions and market.
// `deviceCulture`: "de_DE".
void InstallMeta(base::Container& container, const std::string& deviceCulture);

}  // namespace meta
