#include "rules/custom_hash.h"

#include "base/codec.h"

namespace rules {

std::string GetCustomHashCode(std::string_view text) {
  return base::ToBase64(base::Md5(base::AsBytes(text)));
}

}  // namespace rules
