#pragma once

#include <fmt/format.h>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "shared/conditions/condition_value.h"
#include "shared/conditions/literals.h"

namespace shared {

// Resolves the operands of conditions: the names that the application has given its values, and literals such as "3",
// "true", "2024.8.0" or "items://item_sc 100". Everything else is a text. Thread-safe.
template <class TContext>
class ValueRegistry {
 public:
  using Value = ConditionValue<TContext>;
  using ValuePointer = std::shared_ptr<const Value>;

  explicit ValueRegistry(const std::map<std::string, Value>& predefinedValues = {}) {
    for (const auto& [name, value] : predefinedValues) cache.emplace(name, std::make_shared<const Value>(value));
  }

  // Never null.
  ValuePointer GetValue(const std::string& name) const {
    if (name.empty()) return nullValue;
    const std::scoped_lock guard{lock};
    ValuePointer& value = cache[name];
    if (!value) value = std::make_shared<const Value>(ParseLiteral(name));
    return value;
  }

  // The value as text for display; none for items and absent texts.
  std::optional<std::string> ToText(const Value& value, const TContext& context) const {
    return RenderContent(value.Kind(), value.GetValue(context));
  }

 private:
  Value ParseLiteral(const std::string& text) const {
    if (const auto number = ParseNumber(text)) return {ValueKind::Number, ValueContent{*number}};
    if (const auto flag = ParseBoolean(text)) return {ValueKind::Boolean, ValueContent{*flag}};
    if (const auto date = DefaultDateTimeConverter::TryDeserialize(text)) {
      return {ValueKind::Date, ValueContent{static_cast<double>((*date - base::NoTime).count())}};
    }
    if (const auto version = DefaultVersionConverter::TryDeserialize(text)) {
      return {ValueKind::Version, ValueContent{static_cast<double>(*version)}};
    }
    if (auto items = ItemArrayConverter::TryDeserialize(text)) {
      return {ValueKind::ItemArray, ValueContent{std::move(*items)}};
    }
    return {ValueKind::String, ValueContent{text}};
  }

  std::optional<std::string> RenderContent(ValueKind kind, const ValueContent& content) const {
    if (const auto* text = std::get_if<std::string>(&content)) return *text;
    if (const auto* flag = std::get_if<bool>(&content)) return *flag ? "True" : "False";
    const auto* number = std::get_if<double>(&content);
    if (!number) return kind < ValueKind::String ? std::optional<std::string>{"missing"} : std::nullopt;
    const auto whole = static_cast<std::int64_t>(*number);
    if (kind == ValueKind::Date) return DefaultDateTimeConverter::Serialize(base::NoTime + base::Duration{whole});
    if (kind == ValueKind::Version) return DefaultVersionConverter::TrySerialize(whole).value_or("error");
    return fmt::format("{}", *number);
  }

  const ValuePointer nullValue = std::make_shared<const Value>(ValueKind::Null, ValueContent{});
  mutable std::mutex lock;
  mutable std::map<std::string, ValuePointer> cache;
};

}  // namespace shared
