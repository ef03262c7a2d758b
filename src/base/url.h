#pragma once

#include <string>
#include <string_view>

namespace base {

// Escapes a value for the query of a URL: "Karl-Heinz & Co" becomes "Karl-Heinz%20%26%20Co".
std::string ToUrlValue(std::string_view text);

// Scheme, host and port in lower case: "https://example.com:8080". Empty for anything but a complete URL.
std::string OriginOf(std::string_view url);

}  // namespace base
