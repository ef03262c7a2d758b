#pragma once

#include <string>
#include <string_view>

namespace backend {

// A JSON text for the log, without the values that open an account, even those in JSON inside a text.
std::string MaskSecrets(std::string_view json);

}  // namespace backend
