#include "rules/maumau/automatic_player.h"

#include <algorithm>
#include <array>

#include "rules/maumau/helper.h"

namespace maumau {

using rules::SimAction;

namespace {

SimAction WishForLongestSuit(const SimMauMauState& state) {
  std::vector<int> hand;
  state.CardsAtPlayer(state.CurrentPlayer().Value, state.CurrentRoundIndex(), hand);
  std::array<int, SimMauMauState::NumSuits> cards{};
  for (const int card : hand) ++cards[static_cast<std::size_t>(SimMauMauHelper::GetCardSuit(card))];
  const auto longest = std::max_element(cards.begin(), cards.end()) - cards.begin();
  return SimMauMauHelper::ActionOf(
      SimMauMauHelper::GetNominateSuitActionFromSuitValue(static_cast<SimMauMauSuitValue>(longest)));
}

}  // namespace

SimAction ChooseAction(const SimMauMauState& state, rules::CoreGameRandom& random) {
  if (state.CurrentPhase() == SimMauMauPhase::NominateSuit) return WishForLongestSuit(state);
  const std::vector<SimAction> actions = state.LegalActions();
  const auto cardsEnd = std::find_if(actions.begin(), actions.end(),
                                     [](SimAction action) { return !SimMauMauHelper::IsCardAction(action.Value); });
  if (cardsEnd == actions.begin()) return actions.at(0);
  // The announcement stays legal after it was made.
  if (SimMauMauHelper::IsAnnounceLastCardAction(cardsEnd->Value) &&
      !state.GetCurrentRound().HasPlayerAnnouncedLastCard(state.CurrentPlayer().Value))
    return *cardsEnd;
  const auto cards = static_cast<int>(cardsEnd - actions.begin());
  return actions[static_cast<std::size_t>(random.Next(cards))];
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
