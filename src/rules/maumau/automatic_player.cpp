#include "rules/maumau/automatic_player.h"

#include <algorithm>
#include <array>

#include "base/collections.h"
#include "rules/maumau/helper.h"

namespace maumau {

using rules::SimAction;

namespace {

using SuitCounts = std::array<int, SimMauMauState::NumSuits>;

// One announcement in this many is forgotten.
constexpr int CallsPerSlip = 10;

// Whether a wish card fits never depends on its suit, so it counts for none.
SuitCounts CountSuits(const SimMauMauState& state) {
  std::vector<int> hand;
  state.CardsAtPlayer(state.CurrentPlayer().Value, state.CurrentRoundIndex(), hand);
  std::erase_if(
      hand, [&](int card) { return SimMauMauHelper::IsNominateSuitCard(card, state.GetCurrentRound().GameVariant); });
  SuitCounts cards{};
  for (const int card : hand) ++cards[static_cast<std::size_t>(SimMauMauHelper::GetCardSuit(card))];
  return cards;
}

// Legal actions begin with the playable cards, in order.
std::vector<SimAction> PlayableCards(const std::vector<SimAction>& actions) {
  const auto end = std::find_if(actions.begin(), actions.end(),
                                [](SimAction action) { return !SimMauMauHelper::IsCardAction(action.Value); });
  return {actions.begin(), end};
}

bool MustAnnounce(const SimMauMauState& state, const std::vector<SimAction>& actions) {
  constexpr SimAction announce = SimMauMauHelper::ActionOf(SimMauMauPlayAction::AnnounceLastCard);
  // The announcement stays legal after it was made.
  return base::Contains(actions, announce) &&
         !state.GetCurrentRound().HasPlayerAnnouncedLastCard(state.CurrentPlayer().Value);
}

int GetWorth(const SimMauMauRoundData& round, int card, const SuitCounts& suits) {
  const bool isNeighbourClose = round.NumberOfCardsAtPlayer(round.GetNextPlayer().Value) <= 2;
  const bool hitsNeighbour = SimMauMauHelper::IsDraw2CardsCard(card, round.GameVariant) ||
                             SimMauMauHelper::IsSkipNextPlayerCard(card, round.GameVariant);
  int worth = 2 * suits[static_cast<std::size_t>(SimMauMauHelper::GetCardSuit(card))];
  if (SimMauMauHelper::IsNominateSuitCard(card, round.GameVariant)) worth -= 20;
  if (hitsNeighbour) worth += isNeighbourClose ? 10 : -1;
  return worth;
}

SimAction WishForLongestSuit(const SimMauMauState& state) {
  const SuitCounts cards = CountSuits(state);
  const auto longest = std::max_element(cards.begin(), cards.end()) - cards.begin();
  return SimMauMauHelper::ActionOf(
      SimMauMauHelper::GetNominateSuitActionFromSuitValue(static_cast<SimMauMauSuitValue>(longest)));
}

}  // namespace

SimAction ChooseAction(const SimMauMauState& state, rules::CoreGameRandom& random) {
  if (state.CurrentPhase() == SimMauMauPhase::NominateSuit) return WishForLongestSuit(state);
  const std::vector<SimAction> actions = state.LegalActions();
  const std::vector<SimAction> cards = PlayableCards(actions);
  if (cards.empty()) return actions.at(0);
  if (MustAnnounce(state, actions)) return SimMauMauHelper::ActionOf(SimMauMauPlayAction::AnnounceLastCard);
  return cards[static_cast<std::size_t>(random.Next(static_cast<int>(cards.size())))];
}

SimAction ChooseWithPlan(const SimMauMauState& state, rules::CoreGameRandom& random) {
  if (state.CurrentPhase() == SimMauMauPhase::NominateSuit) return WishForLongestSuit(state);
  const std::vector<SimAction> actions = state.LegalActions();
  const std::vector<SimAction> cards = PlayableCards(actions);
  if (cards.empty()) return actions.at(0);
  if (MustAnnounce(state, actions) && random.Next(CallsPerSlip) > 0)
    return SimMauMauHelper::ActionOf(SimMauMauPlayAction::AnnounceLastCard);
  const SuitCounts suits = CountSuits(state);
  const SimMauMauRoundData& round = state.GetCurrentRound();
  return *std::max_element(cards.begin(), cards.end(), [&](SimAction left, SimAction right) {
    return GetWorth(round, left.Value, suits) < GetWorth(round, right.Value, suits);
  });
}

void PlayStep(SimMauMauState& state, rules::CoreGameRandom& random) {
  const SimAction confirm = SimMauMauHelper::ActionOf(SimMauMauTransitionAction::Continue);
  if (state.IsSimultaneousNode()) {
    const auto seats = static_cast<std::size_t>(state.Game().NumPlayers());
    state.ApplyActions(std::vector<SimAction>(seats, confirm));
  } else if (state.IsTransitionNode()) {
    state.ApplyAction(confirm);
  } else {
    state.ApplyAction(state.IsChanceNode() ? ChooseDealAction(state, random) : ChooseAction(state, random));
  }
}

}  // namespace maumau
