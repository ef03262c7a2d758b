#include "shared/wire/route_template.h"

#include <algorithm>
#include <fmt/chrono.h>
#include <fmt/format.h>

#include "base/codec.h"
#include "base/error.h"

namespace shared {
namespace {

// What replaces "{key:kind}" (typed) and "{key}" (plain) for one value.
struct FilledText {
  std::string_view kind;
  std::string typed;
  std::string plain;
};

struct TextOf {
  FilledText operator()(const std::string& value) const { return {"", "", value}; }
  FilledText operator()(std::int32_t value) const { return Same("int", fmt::format("{}", value)); }
  FilledText operator()(std::int64_t value) const { return Same("long", fmt::format("{}", value)); }
  FilledText operator()(bool value) const { return {"bool", value ? "true" : "false", value ? "True" : "False"}; }
  FilledText operator()(const Decimal& value) const { return Same("decimal", value.ToText()); }
  FilledText operator()(double value) const { return Same("double", fmt::format("{}", value)); }
  FilledText operator()(float value) const { return Same("float", fmt::format("{}", value)); }
  FilledText operator()(base::TimePoint value) const {
    return Same("datetime", fmt::format("{:%m/%d/%Y %H:%M:%S}", fmt::gmtime(value)));
  }
  FilledText operator()(const base::Guid& value) const { return Same("guid", value.ToText()); }

 private:
  static FilledText Same(std::string_view kind, std::string text) { return {kind, text, text}; }
};

void ReplaceAll(std::string& text, std::string_view wanted, std::string_view replacement) {
  for (std::size_t place = 0; (place = text.find(wanted, place)) != std::string::npos; place += replacement.size()) {
    text.replace(place, wanted.size(), replacement);
  }
}

}  // namespace

RouteTemplateDraft& RouteTemplateDraft::Populate(std::string_view key, const RouteValue& value) {
  const FilledText text = std::visit(TextOf{}, value);
  if (!text.kind.empty()) ReplaceAll(draftTemplate, fmt::format("{{{}:{}}}", key, text.kind), text.typed);
  ReplaceAll(draftTemplate, fmt::format("{{{}}}", key), text.plain);
  return *this;
}

RouteTemplateDraft& RouteTemplateDraft::Populate(const std::map<std::string, RouteValue>& parameters) {
  for (const auto& [key, value] : parameters) Populate(key, value);
  return *this;
}

std::string RouteTemplateDraft::Create() const {
  if (!IsReady()) throw base::Error(fmt::format("Template not fully populated ('{}')", draftTemplate));
  return draftTemplate;
}

std::optional<std::string> AccessTokenHelper::Decode(std::string_view accessToken) {
  const auto first = accessToken.find('.');
  const auto second = first == std::string_view::npos ? first : accessToken.find('.', first + 1);
  if (second == std::string_view::npos) return std::nullopt;

  std::string claims{accessToken.substr(first + 1, second - first - 1)};
  std::replace(claims.begin(), claims.end(), '-', '+');
  std::replace(claims.begin(), claims.end(), '_', '/');
  if (const std::size_t rest = claims.size() % 4; rest >= 2) claims.append(4 - rest, '=');
  const auto bytes = base::FromBase64(claims);
  if (!bytes) throw base::Error("The claims of the access token are unreadable");
  return std::string{base::AsText(*bytes)};
}

}  // namespace shared
