#pragma once

#include <filesystem>
#include <string>

namespace base {
class Container;
}

namespace meta {

// Binds what every game has around its matches. A game adds its tables, rules, avatars, regions and market.
// `deviceCulture`: "de_DE". The player's folder keeps what he has paid for until it is booked.
void InstallMeta(base::Container& container, const std::string& deviceCulture,
                 const std::filesystem::path& playerFolder);

}  // namespace meta
