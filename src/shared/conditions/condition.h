#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "shared/conditions/value_registry.h"
#include "shared/firebase/document_record.h"

namespace shared {

// A condition as it is stored with a message.
struct Condition : FirestoreData {
  Condition() { V = 1; }
  // Version 0 had the function as text only; older readers still look there.
  void Upgrade(std::uint32_t version);
  void Downgrade();

  // A literal, or the name of a value.
  std::string LeftSide;
  shared::FunctionType FunctionType = shared::FunctionType::Undefined;
  std::string RightSide;
  std::string Id;
  std::string Function;
};
BOOST_DESCRIBE_STRUCT(Condition, (FirestoreData), (LeftSide, FunctionType, RightSide, Id, Function))

// A condition whose operands are resolved, ready to be evaluated.
template <class TContext>
class CompiledCondition {
 public:
  using ValuePointer = typename ValueRegistry<TContext>::ValuePointer;

  CompiledCondition(ValuePointer left, FunctionType conditionFunction, ValuePointer right)
      : leftSideValue(std::move(left)), function(conditionFunction), rightSideValue(std::move(right)) {}
  CompiledCondition(const ValueRegistry<TContext>& registry, const Condition& rawCondition)
      : CompiledCondition(registry.GetValue(rawCondition.LeftSide), rawCondition.FunctionType,
                          registry.GetValue(rawCondition.RightSide)) {}

  bool Evaluate(const TContext& context) const {
    if (leftSideValue->IsAsync() || rightSideValue->IsAsync()) {
      if (context.ValidationMode) throw base::Error("Failed evaluating async value");
      return false;
    }
    if (const auto answer = AnswerByKind(context)) return *answer;
    return CompareContents(leftSideValue->Kind(), leftSideValue->GetValue(context), function, RightContent(context));
  }

  // Also reads values that must be awaited. The context must outlive the task.
  base::Task<bool> EvaluateAsync(base::Owner& owner, const TContext& context) const {
    return EvaluateAsync(owner, *this, context);
  }

  static bool EvaluateAll(const TContext& context, const std::vector<CompiledCondition>& conditions) {
    return std::all_of(conditions.begin(), conditions.end(),
                       [&](const CompiledCondition& condition) { return condition.Evaluate(context); });
  }

  // One after the other, up to the first that does not hold.
  static base::Task<bool> EvaluateAllAsync([[maybe_unused]] base::Owner& owner, const TContext& context,
                                           std::vector<CompiledCondition> conditions) {
    for (const CompiledCondition& condition : conditions) {
      if (!co_await condition.EvaluateAsync(owner, context)) co_return false;
    }
    co_return true;
  }

 private:
  static base::Task<bool> EvaluateAsync(base::Owner&, CompiledCondition condition, const TContext& context) {
    if (const auto answer = condition.AnswerByKind(context)) co_return *answer;
    const ValueContent left = co_await condition.leftSideValue->GetValueAsync(context);
    if (!condition.NeedsRightContent())
      co_return CompareContents(condition.leftSideValue->Kind(), left, condition.function, {});
    const ValueContent right = co_await condition.rightSideValue->GetValueAsync(context);
    co_return CompareContents(condition.leftSideValue->Kind(), left, condition.function, right);
  }

  std::optional<bool> AnswerByKind(const TContext& context) const {
    return CompareKinds(context, leftSideValue->Kind(), function, rightSideValue->Kind());
  }
  bool NeedsRightContent() const { return function != FunctionType::Exists && function != FunctionType::DoesNotExist; }
  ValueContent RightContent(const TContext& context) const {
    return NeedsRightContent() ? rightSideValue->GetValue(context) : ValueContent{};
  }

  ValuePointer leftSideValue;
  FunctionType function;
  ValuePointer rightSideValue;
};

}  // namespace shared
