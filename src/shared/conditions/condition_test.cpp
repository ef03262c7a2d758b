#include "shared/conditions/condition.h"

#include <gtest/gtest.h>

#include "base/clock.h"

namespace shared {
namespace {

struct Context : ValueContext {
  mutable int reads = 0;
};
using Value = ConditionValue<Context>;
using Compiled = CompiledCondition<Context>;

ValueRegistry<Context> MakeRegistry() {
  const auto reading = [](ValueContent content) {
    return [content](const Context& context) {
      ++context.reads;
      return content;
    };
  };
  return ValueRegistry<Context>({
      {"Level", Value(ValueKind::Number, Value::Getter(reading(7.0)))},
      {"City", Value(ValueKind::String, Value::Getter(reading("Altenburg")))},
      {"Club", Value(ValueKind::String, Value::Getter(reading({})))},
      {"Rank", Value(ValueKind::Number, Value::Getter(reading({})))},
      {"Paid", Value(ValueKind::Boolean, Value::Getter(reading(true)))},
      {"Later", Value(ValueKind::Boolean,
                      Value::AsyncGetter([](const Context&) { return base::Task<ValueContent>::FromResult(true); }))},
  });
}

Condition Make(const char* left, FunctionType function, const char* right) {
  Condition condition;
  condition.LeftSide = left;
  condition.FunctionType = function;
  condition.RightSide = right;
  return condition;
}

struct Case {
  const char* left;
  FunctionType function;
  const char* right;
  // The answer, and the error of the dry run.
  bool answer;
  const char* error = "";
};

TEST(ConditionTest, AnswersAndRefuses) {
  using enum FunctionType;
  const auto registry = MakeRegistry();
  for (const Case& test : std::vector<Case>{
           {"Level", Equals, " 7 ", true},
           {"Level", Equals, "7.0000005", true},
           {"Level", DoesNotEqual, "8", true},
           {"Level", GreaterThan, "6.9", true},
           {"Level", LessOrEquals, "6", false},
           {"Level", LessThan, "2024.8.0", true},
           {"1,000", Equals, "1e3", true},
           {"2024.8.0", GreaterThan, "2024.7.9999", true},
           {"2024.8.0", LessThan, "202480", false},
           {"Rank", DoesNotEqual, "3", false},
           {"Rank", Exists, "", false},
           {"Rank", DoesNotExist, "", true},
           {"Paid", Equals, "TRUE", true},
           {"Paid", Equals, "1", false, "boolean is not compatible with number"},
           {"Paid", GreaterThan, "1", false, "'is greater then' is not supported for boolean"},
           {"City", Equals, "altenburg", false},
           {"City", Contains, "burg", true},
           {"City", StartsWith, "Alt", true},
           {"City", EndsWith, "Alt", false},
           {"City", Contains, "", false, "string is not compatible with null"},
           {"City", DoesNotContain, "", true, "string is not compatible with null"},
           {"Club", Equals, "Club", true},
           {"Club", DoesNotEqual, "City", true},
           {"Level", DoesNotContain, "7", true, "'contains' is not supported for number"},
           {"Unknown key", Equals, "Unknown key", true},
           {"items://chips 10", Exists, "", true},
           {"items://chips 10", Equals, "items://chips 10", false, "'is equal to' is not supported for Item[]"},
           {"", Exists, "", false, "'exists' is not supported for null"},
           {"", DoesNotExist, "", true, "'exists' is not supported for null"},
           {"Later", DoesNotExist, "", false, "Failed evaluating async value"},
           {"Level", Undefined, "7", false, "Unsupported operator 'Undefined'"},
           {"Level", static_cast<FunctionType>(13), "7", false, "Unsupported operator '13'"}}) {
    const Compiled condition{registry, Make(test.left, test.function, test.right)};
    const std::string name = fmt::format("{} {} {}", test.left, base::NameOf(test.function), test.right);
    EXPECT_EQ(condition.Evaluate(Context{}), test.answer) << name;

    Context dryRun;
    dryRun.ValidationMode = true;
    std::string error;
    try {
      condition.Evaluate(dryRun);
    } catch (const base::Error& problem) {
      error = problem.what();
    }
    EXPECT_EQ(error, test.error) << name;
    EXPECT_EQ(dryRun.reads, 0) << name;
  }
}

TEST(ConditionTest, StopsAtTheFirstThatDoesNotHold) {
  const auto registry = MakeRegistry();
  const std::vector<Compiled> conditions{{registry, Make("Paid", FunctionType::Equals, "false")},
                                         {registry, Make("Level", FunctionType::Exists, "")}};
  const Context context;
  EXPECT_FALSE(Compiled::EvaluateAll(context, conditions));
  EXPECT_EQ(context.reads, 1);
  EXPECT_TRUE(Compiled::EvaluateAll(context, {}));
}

TEST(ConditionTest, AwaitsWhatCannotBeReadAtOnce) {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  struct : base::Owner {
  } owner;
  const auto registry = MakeRegistry();
  const Context context;
  const std::vector<Compiled> conditions{{registry, Make("Later", FunctionType::Equals, "true")},
                                         {registry, Make("City", FunctionType::EndsWith, "burg")}};
  EXPECT_TRUE(Compiled::EvaluateAllAsync(owner, context, conditions).Result());
}

TEST(ConditionTest, OldRecordsAreUpgradedAndStayReadableForOldReaders) {
  const auto read =
      FromDocument<Condition>({{"LeftSide", "Level"}, {"Function", "greater or equals"}, {"RightSide", "3"}});
  EXPECT_EQ(read.FunctionType, FunctionType::GreaterOrEquals);
  EXPECT_TRUE(read.IsUpgraded);
  const DocumentMap stored = ToDocument(Make("Level", FunctionType::DoesNotExist, ""));
  EXPECT_EQ(stored.at("Function"), DocumentValue("does not exist"));
  EXPECT_EQ(stored.at("FunctionType"), DocumentValue(12));
  EXPECT_THROW(FromDocument<Condition>({{"Function", "Equals"}}), base::Error);
  EXPECT_THROW(ToDocument(Condition{}), base::Error);
}

TEST(ConditionTest, VersionsAndItemsReadBack) {
  const DefaultVersionConverter versions;
  for (const auto& [text, back] : std::map<std::string, std::optional<std::string>>{{"2024.8.0", "2024.8.0"},
                                                                                    {"2024.10000.0", "2025.0.0"},
                                                                                    {"1999.1.0", std::nullopt},
                                                                                    {"2024.8", std::nullopt},
                                                                                    {"2024.8.x", std::nullopt},
                                                                                    {"10000.0.0", std::nullopt}}) {
    const auto number = versions.TryDeserialize(text);
    EXPECT_EQ(number ? versions.TrySerialize(*number) : std::nullopt, back) << text;
  }
  const auto items = ItemArrayConverter::TryDeserialize("items://chips 100,,gold x,gems 5");
  EXPECT_EQ(items, (std::vector<Item>{{"chips", 100}, {"gems", 5}}));
  EXPECT_EQ(ItemArrayConverter::TrySerialize(*items), "items://chips 100,gems 5");
  EXPECT_EQ(ItemArrayConverter::TryDeserialize("items:"), std::nullopt);
  EXPECT_EQ(ItemArrayConverter::TryDeserialize("items://"), std::vector<Item>{});
}

}  // namespace
}  // namespace shared
