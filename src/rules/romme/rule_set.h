#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "rules/core_game.h"
#include "shared/design/tables.h"

namespace romme {

// What the winner gets for a hand rummy, a whole hand laid down in one turn.
class IHandRummyRule {
 public:
  virtual ~IHandRummyRule() = default;
  virtual std::string DisplayString() const = 0;
  virtual int AddPoints(int points) const = 0;
  virtual int RemovePoints(int points) const = 0;
};

class ConstantPointsHandRummyRule final : public IHandRummyRule {
 public:
  explicit ConstantPointsHandRummyRule(int points) : summand(points) {}
  std::string DisplayString() const override;
  int AddPoints(int points) const override { return points + summand; }
  int RemovePoints(int points) const override { return points - summand; }

 private:
  int summand;
};

class ConstantMultiplierHandRummyRule final : public IHandRummyRule {
 public:
  explicit ConstantMultiplierHandRummyRule(int factor) : multiplier(factor) {}
  std::string DisplayString() const override;
  int AddPoints(int points) const override { return points * multiplier; }
  int RemovePoints(int points) const override { return multiplier == 0 ? 0 : points / multiplier; }

 private:
  int multiplier;
};

struct IRommeScoreInfo : rules::ICoreGameScoreInfo {
  bool IsHandRummy = false;
};
BOOST_DESCRIBE_STRUCT(IRommeScoreInfo, (rules::ICoreGameScoreInfo), (IsHandRummy))

// How a rule set turns the cards left in the hands into scores.
class IRommeScoreCalculation {
 public:
  virtual ~IRommeScoreCalculation() = default;
  virtual const IHandRummyRule& HandRummyRule() const = 0;
  // `handScores` has the points left in each hand.
  virtual int GetRoundScoreForPlayer(const IRommeScoreInfo& info, const std::vector<int>& handScores,
                                     int playerIndex) const = 0;
  int AddHandRummyPoints(int points) const { return HandRummyRule().AddPoints(points); }
  int RemoveHandRummyPoints(int points) const { return HandRummyRule().RemovePoints(points); }
};

// The winner gets what the others have left.
class OpponentDeadwoodScoreCalculation final : public IRommeScoreCalculation {
 public:
  explicit OpponentDeadwoodScoreCalculation(const IHandRummyRule& rule) : handRummyRule(rule) {}
  const IHandRummyRule& HandRummyRule() const override { return handRummyRule; }
  int GetRoundScoreForPlayer(const IRommeScoreInfo& info, const std::vector<int>& handScores,
                             int playerIndex) const override;

 private:
  const IHandRummyRule& handRummyRule;
};

struct RommeRulesetOptions {
  static constexpr const char* ConstrainDiscard = "ConstrainDiscard";
  static constexpr const char* ConstrainExtension = "ConstrainExtension";
  static constexpr const char* ReplaceJokerRule = "ReplaceJokerRule";
  static constexpr const char* ScoreCalculation = "ScoreCalculation";
};

// The names of the rule sets, and their options.
struct RommeRuleSet {
  static constexpr const char* Casual = "romme-casual";
  static constexpr const char* Classic = "romme-classic";

  using Option = std::variant<bool, const IRommeScoreCalculation*>;
  using OptionsMap = std::map<std::string, std::map<std::string, Option, std::less<>>, std::less<>>;

  static const IHandRummyRule& DefaultHandRummyRule();
  static const IRommeScoreCalculation& DefaultRommeScoreCalculation();
  static const OptionsMap& RulesetOptionsMap();
  static const std::map<std::string, int, std::less<>>& RulesetLookup();
  static const std::vector<std::string>& RulesetsConstrainingMeldExtension();

  // 0 for an unknown name.
  static int FromString(std::string_view name);
  // Empty for an unknown number.
  static std::string FromInt(int id);
  static bool IsMeldExtensionConstrainedByRuleset(std::string_view name);

  // None if the rule set or the option is missing, or if the option is of another type.
  template <class T>
  static std::optional<T> TryGetRulesetOption(std::string_view ruleSet, std::string_view option) {
    const Option* value = FindOption(ruleSet, option);
    const T* typed = value ? std::get_if<T>(value) : nullptr;
    return typed ? std::optional{*typed} : std::nullopt;
  }

 private:
  static const Option* FindOption(std::string_view ruleSet, std::string_view option);
};

struct RommeAccountingMode {
  static constexpr const char* FixedEntry = "fixed-entry";
  static constexpr const char* ListTournament = "list-tournament";
};

// The counters of a player's profile.
struct RommePlayerStatistics {
  static constexpr const char* HandRummyPlayed = "HandRummyPlayed";
  // The spelling mistake is part of every stored profile.
  static constexpr const char* PointsPerGame = "PoinsPerGame";
  static constexpr const char* HighestPointsPerGame = "HighestPointsPerGame";
  static constexpr const char* AverageMeldsPerGame = "AverageMeldsPerGame";
  static constexpr const char* AverageTurnsToDeclare = "AverageTurnsToDeclare";
  static constexpr const char* AverageNumberOfSequences = "AverageNumberOfSequences";
  static constexpr const char* AverageNumberOfSets = "AverageNumberOfSets";

  // Nothing is counted by rule set.
  static std::string GetFavoriteRuleSet(const std::map<std::string, int>&, const std::string& defaultRuleSet) {
    return defaultRuleSet;
  }
};

struct RommeTableDefinition : shared::TableDefinition {
  bool operator==(const RommeTableDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(RommeTableDefinition, (shared::TableDefinition), ())

}  // namespace romme
