#pragma once

#include <string>
#include <string_view>

namespace base {

// As a value in the query of an address: "Karl-Heinz & Co" becomes "Karl-Heinz%20%26%20Co".
std::string ToUrlValue(std::string_view text);

// Scheme, host and port as they are written, in small letters: "https://example.com:8080". Empty for anything else than
// a complete address.
std::string OriginOf(std::string_view url);

}  // namespace base
