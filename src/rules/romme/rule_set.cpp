#include "rules/romme/rule_set.h"

#include <fmt/format.h>
#include <numeric>

#include "base/collections.h"

namespace romme {

std::string ConstantPointsHandRummyRule::DisplayString() const {
  return summand > 0 ? fmt::format("+{}", summand) : std::to_string(summand);
}

std::string ConstantMultiplierHandRummyRule::DisplayString() const {
  return fmt::format("×{}", multiplier);
}

int OpponentDeadwoodScoreCalculation::GetRoundScoreForPlayer(const IRommeScoreInfo& info,
                                                             const std::vector<int>& handScores,
                                                             int playerIndex) const {
  if (playerIndex != info.RoundWinnerPlayerIndex) return -handScores.at(static_cast<std::size_t>(playerIndex));
  const int points = std::accumulate(handScores.begin(), handScores.end(), 0);
  return info.IsHandRummy ? AddHandRummyPoints(points) : points;
}

const IHandRummyRule& RommeRuleSet::DefaultHandRummyRule() {
  static const ConstantPointsHandRummyRule rule{25};
  return rule;
}

const IRommeScoreCalculation& RommeRuleSet::DefaultRommeScoreCalculation() {
  static const OpponentDeadwoodScoreCalculation calculation{DefaultHandRummyRule()};
  return calculation;
}

const RommeRuleSet::OptionsMap& RommeRuleSet::RulesetOptionsMap() {
  const auto options = [](bool isStrict) {
    return OptionsMap::mapped_type{{RommeRulesetOptions::ConstrainDiscard, isStrict},
                                   {RommeRulesetOptions::ConstrainExtension, isStrict},
                                   {RommeRulesetOptions::ReplaceJokerRule, isStrict},
                                   {RommeRulesetOptions::ScoreCalculation, &DefaultRommeScoreCalculation()}};
  };
  static const OptionsMap map{{Casual, options(false)}, {Classic, options(true)}};
  return map;
}

const std::map<std::string, int, std::less<>>& RommeRuleSet::RulesetLookup() {
  static const std::map<std::string, int, std::less<>> lookup{{Casual, 0}, {Classic, 1}};
  return lookup;
}

const std::vector<std::string>& RommeRuleSet::RulesetsConstrainingMeldExtension() {
  static const std::vector<std::string> names{Classic};
  return names;
}

int RommeRuleSet::FromString(std::string_view name) {
  const auto found = RulesetLookup().find(name);
  return found == RulesetLookup().end() ? 0 : found->second;
}

std::string RommeRuleSet::FromInt(int id) {
  for (const auto& [name, number] : RulesetLookup())
    if (number == id) return name;
  return {};
}

bool RommeRuleSet::IsMeldExtensionConstrainedByRuleset(std::string_view name) {
  const auto& names = RulesetsConstrainingMeldExtension();
  return base::Contains(names, name);
}

const RommeRuleSet::Option* RommeRuleSet::FindOption(std::string_view ruleSet, std::string_view option) {
  const auto options = RulesetOptionsMap().find(ruleSet);
  if (options == RulesetOptionsMap().end()) return nullptr;
  const auto found = options->second.find(option);
  return found == options->second.end() ? nullptr : &found->second;
}

}  // namespace romme
