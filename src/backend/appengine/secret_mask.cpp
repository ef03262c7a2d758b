#include "backend/appengine/secret_mask.h"

#include <array>
#include <boost/json/serialize.hpp>

#include "base/collections.h"
#include "base/json.h"

namespace backend {
namespace {

constexpr std::array<std::string_view, 6> SecretMembers{"AccessToken", "IdToken",  "RefreshToken",
                                                        "GuestToken",  "DeviceId", "Checksum"};

void Mask(boost::json::value& value) {
  if (auto* object = value.if_object()) {
    for (auto& member : *object) {
      const std::string_view name = member.key();
      if (base::Contains(SecretMembers, name)) {
        member.value() = "";
      } else {
        Mask(member.value());
      }
    }
  } else if (auto* array = value.if_array()) {
    for (auto& element : *array) Mask(element);
  } else if (auto* text = value.if_string(); text && (text->starts_with('{') || text->starts_with('['))) {
    *text = MaskSecrets(*text);
  }
}

}  // namespace

std::string MaskSecrets(std::string_view json) {
  try {
    boost::json::value value = base::ParseJson(json);
    Mask(value);
    return boost::json::serialize(value);
  } catch (const base::JsonError&) {
    return "(unreadable)";
  }
}

}  // namespace backend
