#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "rules/maumau/values.h"
#include "rules/simulation.h"

namespace maumau {

class MauMauFakeCardSetFactory;
class SimMauMauState;
struct MauMauCoreGameClientPrediction;
struct SimMauMauRoundData;

// The rules: questions about cards, which clients ask too, and the effects of cards and draws on a round. An unknown
// rule set has the special cards of the German ones.
namespace SimMauMauHelper {

// Cards. The number -1 means "no card", which has neither rank nor suit.
constexpr int Card(SimMauMauRankValue rank, SimMauMauSuitValue suit) {
  return static_cast<int>(rank) + 13 * static_cast<int>(suit);
}
constexpr SimMauMauRankValue GetCardRank(int card) {
  return card < 0 ? SimMauMauRankValue::Unknown : static_cast<SimMauMauRankValue>(card % 13);
}
constexpr SimMauMauSuitValue GetCardSuit(int card) {
  return card < 0 ? SimMauMauSuitValue::Unknown : static_cast<SimMauMauSuitValue>(card / 13);
}
SimMauMauCardLocation PlayerIndexToLocation(int playerIndex);

// Actions.
template <class Action>
constexpr rules::SimAction ActionOf(Action action) {
  return {static_cast<int>(action)};
}
constexpr bool IsCardAction(int action) {
  return action >= 0 && action < 52;
}
constexpr bool IsDrawCardAction(int action) {
  return action == static_cast<int>(SimMauMauPlayAction::DrawCard);
}
constexpr bool IsAnnounceLastCardAction(int action) {
  return action == static_cast<int>(SimMauMauPlayAction::AnnounceLastCard);
}
constexpr bool IsContinueAction(int action) {
  return action == static_cast<int>(SimMauMauTransitionAction::Continue);
}
SimMauMauNominateSuitAction GetNominateSuitActionFromSuitValue(SimMauMauSuitValue suit);
SimMauMauSuitValue GetSuitValueFromNominateSuitAction(int action);
std::string ActionToString(int action);
std::string PhaseToString(SimMauMauPhase phase);
// Whether the player may play any card at all.
bool IsLegalCardAction(const std::map<std::string, MauMauCoreGameClientPrediction>& predictions);

// Rule sets.
int GetNumberOfCardsByGameVariant(const std::string& ruleSet, const MauMauFakeCardSetFactory& factory);
bool IsRuleSetCard(int card, std::string_view ruleSet);
int DealingCardsPerPlayer(int numberOfPlayers, std::string_view ruleSet);
constexpr int DealingPlayerIndex(int numberOfPlayers, int roundIndex) {
  return roundIndex % numberOfPlayers;
}
SimMauMauRankValue GetDraw2CardsRankValue(std::string_view ruleSet);
SimMauMauRankValue GetSkipNextPlayerRankValue(std::string_view ruleSet);
SimMauMauRankValue GetReverseDirectionRankValue(std::string_view ruleSet);
SimMauMauRankValue GetNominateSuitRank(std::string_view ruleSet);
bool IsDraw2CardsCard(int card, std::string_view ruleSet);
bool IsSkipNextPlayerCard(int card, std::string_view ruleSet);
bool IsReverseDirectionCard(int card, std::string_view ruleSet);
bool IsNominateSuitCard(int card, std::string_view ruleSet);
bool HasEffect(int card, std::string_view ruleSet);
// While a wish for the suit is in force.
bool IsCardPlayableOnNominateSuitCard(int card, SimMauMauSuitValue suit, std::string_view ruleSet);

// Scores.
int GetCardValue(int card, std::string_view ruleSet);
int GetCardValueSum(const std::vector<int>& cards, std::string_view ruleSet);
constexpr int CalculateScoreIndex(int score) {
  return score;
}
// The place of each seat in a round, 0 for the highest score. Seats with equal scores share the better place and leave
// a gap after it.
std::vector<int> GetSortedIndices(const std::vector<int>& scores);

// The first round of a player's first match.
bool IsFtueRules(const SimMauMauState& state);

// Also true for a player with more than one card, who has nothing to announce.
bool HasPlayerAnnouncedLastCard(const SimMauMauRoundData& round);
bool IsAnnounceLastCardActionRequired(const SimMauMauRoundData& round, int playerIndex);

// The card takes effect as if the current player had just played it.
void HandleTopCardStateOnDiscardPile(int card, SimMauMauRoundData& round, SimMauMauPhase& phase);
void HandleDrawCards(SimMauMauRoundData& round, SimMauMauPhase& phase, DrawCardReason reason, int playerIndex);
int GetNumberOfCardsToDraw(const SimMauMauRoundData& round);
void HandleNextPhaseAfterCardsDrawn(SimMauMauRoundData& round, SimMauMauPhase& phase);
void HandleRoundOver(SimMauMauRoundData& round, SimMauMauPhase& phase);

}  // namespace SimMauMauHelper
}  // namespace maumau
