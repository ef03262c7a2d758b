#include "shared/conditions/condition_value.h"

#include <array>
#include <cmath>
#include <fmt/format.h>

#include "base/error.h"
#include "base/record.h"

namespace shared {
namespace {

constexpr double EqualityTolerance = 1e-06;

bool IsNumeric(ValueKind kind) {
  return kind == ValueKind::Number || kind == ValueKind::Date || kind == ValueKind::Version;
}

// "Does not contain" and "does not exist" negate their opposites, even where those are false only because of the
// operands' types. So a number "does not contain" anything.
FunctionType WithoutNegation(FunctionType function) {
  if (function == FunctionType::DoesNotContain) return FunctionType::Contains;
  if (function == FunctionType::DoesNotExist) return FunctionType::Exists;
  return function;
}

// The wording of error messages; empty for an unknown function.
std::string_view PhraseOf(FunctionType function) {
  switch (function) {
    case FunctionType::Equals:
      return "is equal to";
    case FunctionType::DoesNotEqual:
      return "is not equal to";
    case FunctionType::LessThan:
      return "is less than";
    case FunctionType::LessOrEquals:
      return "is less or equal to";
    case FunctionType::GreaterThan:
      return "is greater then";
    case FunctionType::GreaterOrEquals:
      return "is greater or equal to";
    case FunctionType::Contains:
      return "contains";
    case FunctionType::StartsWith:
      return "starts with";
    case FunctionType::EndsWith:
      return "ends with";
    case FunctionType::Exists:
      return "exists";
    default:
      return {};
  }
}

bool IsSupported(ValueKind kind, FunctionType function) {
  switch (function) {
    case FunctionType::Exists:
      return kind != ValueKind::Null;
    case FunctionType::Equals:
    case FunctionType::DoesNotEqual:
      return kind == ValueKind::Boolean || kind == ValueKind::String || IsNumeric(kind);
    case FunctionType::Contains:
    case FunctionType::StartsWith:
    case FunctionType::EndsWith:
      return kind == ValueKind::String;
    default:
      return IsNumeric(kind);
  }
}

bool CompareNumbers(double left, FunctionType function, double right) {
  switch (function) {
    case FunctionType::Equals:
      return std::abs(left - right) < EqualityTolerance;
    case FunctionType::DoesNotEqual:
      return std::abs(left - right) > EqualityTolerance;
    case FunctionType::LessThan:
      return left < right;
    case FunctionType::LessOrEquals:
      return left <= right;
    case FunctionType::GreaterThan:
      return left > right;
    case FunctionType::GreaterOrEquals:
      return left >= right;
    default:
      return false;
  }
}

bool SearchText(std::string_view text, FunctionType function, std::string_view wanted) {
  if (text.empty() || wanted.empty()) return false;
  if (function == FunctionType::StartsWith) return text.starts_with(wanted);
  if (function == FunctionType::EndsWith) return text.ends_with(wanted);
  return text.find(wanted) != std::string_view::npos;
}

bool Compare(ValueKind kind, const ValueContent& left, FunctionType function, const ValueContent& right) {
  const bool isPresent = left.index() != 0;
  if (function == FunctionType::Exists) return isPresent;
  // Absent texts are equal; any comparison with an absent number or flag is false.
  if (kind != ValueKind::String && (!isPresent || right.index() == 0)) return false;
  if (IsNumeric(kind)) return CompareNumbers(std::get<double>(left), function, std::get<double>(right));
  if (function == FunctionType::Equals) return left == right;
  if (function == FunctionType::DoesNotEqual) return left != right;

  const auto* text = std::get_if<std::string>(&left);
  const auto* wanted = std::get_if<std::string>(&right);
  return text && wanted && SearchText(*text, function, *wanted);
}

}  // namespace

std::string_view GetTypeName(ValueKind kind) {
  static constexpr std::array<std::string_view, 7> names{"boolean", "number", "date", "version",
                                                         "string",  "Item[]", "null"};
  return names.at(static_cast<std::size_t>(kind));
}

ValueContent GetValidationValue(ValueKind kind) {
  if (kind == ValueKind::Boolean) return false;
  if (IsNumeric(kind)) return 0.0;
  return {};
}

std::optional<bool> CompareKinds(const ValueContext& context, ValueKind left, FunctionType function, ValueKind right) {
  const FunctionType positive = WithoutNegation(function);
  const bool refused = positive != function;
  const std::string_view phrase = PhraseOf(positive);
  if (phrase.empty()) {
    if (context.ValidationMode) throw base::Error(fmt::format("Unsupported operator '{}'", base::NameOf(function)));
    return refused;
  }
  if (!IsSupported(left, positive)) {
    if (context.ValidationMode)
      throw base::Error(fmt::format("'{}' is not supported for {}", phrase, GetTypeName(left)));
    return refused;
  }
  const bool fits = positive == FunctionType::Exists || left == right || (IsNumeric(left) && IsNumeric(right));
  if (fits) return std::nullopt;
  if (context.ValidationMode) {
    throw base::Error(fmt::format("{} is not compatible with {}", GetTypeName(left), GetTypeName(right)));
  }
  return refused;
}

bool CompareContents(ValueKind kind, const ValueContent& left, FunctionType function, const ValueContent& right) {
  const FunctionType positive = WithoutNegation(function);
  return Compare(kind, left, positive, right) != (positive != function);
}

}  // namespace shared
