#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "base/guid.h"
#include "base/time.h"
#include "shared/design/money.h"

namespace shared {

// What can fill a placeholder. The type matters: "{id:int}" takes only a 32-bit integer.
using RouteValue =
    std::variant<std::string, std::int32_t, std::int64_t, bool, Decimal, double, float, base::TimePoint, base::Guid>;

// A copy of a route template whose placeholders are being filled.
class RouteTemplateDraft {
 public:
  explicit RouteTemplateDraft(std::string draft) : draftTemplate(std::move(draft)) {}

  // Fills every placeholder of the key: "{key}", and "{key:kind}" for the kind of the value.
  RouteTemplateDraft& Populate(std::string_view key, const RouteValue& value);
  RouteTemplateDraft& Populate(const std::map<std::string, RouteValue>& parameters);

  bool IsReady() const { return draftTemplate.find_first_of("{}") == std::string::npos; }
  // The filled text. Throws while a placeholder is left.
  std::string Create() const;

 private:
  std::string draftTemplate;
};

// An address or route with named placeholders, such as "TrackEvent/{eventType}".
class RouteTemplate {
 public:
  explicit RouteTemplate(std::string routeTemplate) : Template(std::move(routeTemplate)) {}
  RouteTemplateDraft Draft() const { return RouteTemplateDraft{Template}; }

  const std::string Template;
};

struct AccessTokenHelper {
  // The claims of a token as JSON text, unverified: only for tokens that were issued to the caller. None when it isn't
  // a token; throws when its middle part is unreadable.
  static std::optional<std::string> Decode(std::string_view accessToken);
};

}  // namespace shared
