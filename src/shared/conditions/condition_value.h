#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/task.h"
#include "base/time.h"
#include "shared/design/item.h"

// The condition language that picks who gets a message: "VIP rank", "greater than", "3".
namespace shared {

enum class FunctionType {
  Undefined,
  Equals,
  DoesNotEqual,
  LessThan,
  LessOrEquals,
  GreaterThan,
  GreaterOrEquals,
  Contains,
  DoesNotContain,
  StartsWith,
  EndsWith,
  Exists,
  DoesNotExist
};
BOOST_DESCRIBE_ENUM(FunctionType, Undefined, Equals, DoesNotEqual, LessThan, LessOrEquals, GreaterThan, GreaterOrEquals,
                    Contains, DoesNotContain, StartsWith, EndsWith, Exists, DoesNotExist)

// A date is a number of 100 ns steps since the year 1, a version is major * 10000^2 + minor * 10000 + patch. So
// numbers, dates and versions compare with each other.
enum class ValueKind { Boolean, Number, Date, Version, String, ItemArray, Null };

// The first alternative stands for "absent".
using ValueContent = std::variant<std::monostate, bool, double, std::string, std::vector<Item>>;

// What the values read from. Each use of the condition language derives a context of its own.
struct ValueContext {
  // A dry run that finds malformed conditions: getters are not called, and what cannot be compared is an error instead
  // of "false".
  bool ValidationMode = false;
};

std::string_view GetTypeName(ValueKind kind);
ValueContent GetValidationValue(ValueKind kind);

// The answer when it follows from the kinds of the operands alone; none when their contents decide.
std::optional<bool> CompareKinds(const ValueContext& context, ValueKind left, FunctionType function, ValueKind right);
// `kind` is that of the left operand.
bool CompareContents(ValueKind kind, const ValueContent& left, FunctionType function, const ValueContent& right);

// For values that tell how long ago something was.
inline std::optional<double> GetTotalDays(std::optional<base::TimePoint> time, base::TimePoint utcNow) {
  if (!time) return std::nullopt;
  return std::chrono::duration<double, std::chrono::days::period>(utcNow - *time).count();
}

// One operand: a constant, or something that is read from the context each time.
template <class TContext>
class ConditionValue {
 public:
  using Getter = std::function<ValueContent(const TContext&)>;
  using AsyncGetter = std::function<base::Task<ValueContent>(const TContext&)>;

  ConditionValue(ValueKind valueKind, ValueContent constant) : kind(valueKind), source(std::move(constant)) {}
  ConditionValue(ValueKind valueKind, Getter getter) : kind(valueKind), source(std::move(getter)) {}
  ConditionValue(ValueKind valueKind, AsyncGetter getter) : kind(valueKind), source(std::move(getter)) {}

  ValueKind Kind() const { return kind; }
  bool IsAsync() const { return std::holds_alternative<AsyncGetter>(source); }

  // Absent for a value that must be awaited.
  ValueContent GetValue(const TContext& context) const {
    if (const auto* constant = std::get_if<ValueContent>(&source)) return *constant;
    if (context.ValidationMode) return GetValidationValue(kind);
    const auto* getter = std::get_if<Getter>(&source);
    return getter ? (*getter)(context) : ValueContent{};
  }

  base::Task<ValueContent> GetValueAsync(const TContext& context) const {
    const auto* getter = std::get_if<AsyncGetter>(&source);
    if (!getter || context.ValidationMode) return base::Task<ValueContent>::FromResult(GetValue(context));
    return (*getter)(context);
  }

 private:
  ValueKind kind;
  std::variant<ValueContent, Getter, AsyncGetter> source;
};

}  // namespace shared
