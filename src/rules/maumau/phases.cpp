#include "rules/maumau/phases.h"

#include <array>

#include "rules/maumau/helper.h"

namespace maumau {

using rules::SimAction;
using rules::SimPlayer;

namespace {

SimMauMauCardLocation& LocationOf(SimMauMauRoundData& round, int card) {
  return round.CardLocations.at(static_cast<std::size_t>(card));
}

bool IsPlayable(int card, const SimMauMauRoundData& round) {
  using namespace SimMauMauHelper;
  const int top = round.TopDiscardCard;
  if (round.NumberOfStackedDraw2Cards >= 1) return GetCardRank(card) == GetCardRank(top);
  if (round.LastNominatedSuit != SimMauMauSuitValue::Unknown)
    return IsCardPlayableOnNominateSuitCard(card, round.LastNominatedSuit, round.GameVariant);
  return GetCardRank(card) == GetCardRank(top) || GetCardSuit(card) == GetCardSuit(top) ||
         IsNominateSuitCard(card, round.GameVariant);
}

void PlayCard(SimMauMauRoundData& round, SimMauMauPhase& phase, int card) {
  const int playerIndex = round.CurrentPlayer.Value;
  round.SkippedPlayerIndex = SimPlayer::Invalid.Value;
  round.LastNominatedSuit = SimMauMauSuitValue::Unknown;
  LocationOf(round, card) = SimMauMauCardLocation::Discard;
  round.TopDiscardCard = card;
  if (round.NumberOfCardsAtPlayer(playerIndex) == 0) return SimMauMauHelper::HandleRoundOver(round, phase);
  if (SimMauMauHelper::HasPlayerAnnouncedLastCard(round))
    return SimMauMauHelper::HandleTopCardStateOnDiscardPile(card, round, phase);
  SimMauMauHelper::HandleDrawCards(round, phase, DrawCardReason::ForgotAnnounceLastCard, playerIndex);
}

void DrawInsteadOfPlaying(SimMauMauRoundData& round, SimMauMauPhase& phase) {
  const int playerIndex = round.CurrentPlayer.Value;
  const auto reason =
      round.NumberOfStackedDraw2Cards >= 1 ? DrawCardReason::HasNoDraw2CardsOption : DrawCardReason::HasNoPlayableCard;
  SimMauMauHelper::HandleDrawCards(round, phase, reason, playerIndex);
  round.ResetAnnounceLastCard(playerIndex);
}

void GoOnAfterDraw(SimMauMauRoundData& round, SimMauMauPhase& phase) {
  if (!round.IsDrawPileEmpty()) return SimMauMauHelper::HandleNextPhaseAfterCardsDrawn(round, phase);
  if (round.NumberOfCardsAtLocation(SimMauMauCardLocation::Discard) <= 1)
    return SimMauMauHelper::HandleRoundOver(round, phase);
  phase = SimMauMauPhase::Reshuffle;
  round.CurrentPlayer = SimPlayer::Transition;
}

// The game goes on by itself.
struct TransitionPhase {
  static void LegalActions(const SimMauMauRoundData&, std::vector<SimAction>& actions) {
    actions.push_back(SimMauMauHelper::ActionOf(SimMauMauTransitionAction::Continue));
  }
};

// One chance action per card: the card itself.
struct SimMauMauPhaseDeal {
  // A fixed deal offers its whole list each time; `ChooseDealAction` takes the cards in order.
  static void LegalActions(const SimMauMauRoundData& round, std::vector<SimAction>& actions) {
    if (round.fakeSet) {
      actions = round.fakeSet->cardSet;
      return;
    }
    for (int card = 0; card < NumCardsFullDeck; ++card)
      if (round.CardLocations[static_cast<std::size_t>(card)] == SimMauMauCardLocation::Draw) actions.push_back({card});
  }

  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction action) {
    const SimMauMauCardLocation location = round.DealLocation(round.NumCardsDealt++);
    LocationOf(round, action.Value) = location;
    if (location != SimMauMauCardLocation::Discard) return;
    round.TopDiscardCard = action.Value;
    phase = SimMauMauPhase::DealOver;
    round.CurrentPlayer = SimPlayer::Transition;
  }
};

struct SimMauMauPhaseDealOver : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    round.CurrentPlayer = {round.DealingPlayerIndex};
    SimMauMauHelper::HandleTopCardStateOnDiscardPile(round.TopDiscardCard, round, phase);
  }
};

struct SimMauMauPhasePlay {
  static void LegalActions(const SimMauMauRoundData& round, std::vector<SimAction>& actions) {
    const auto hand = SimMauMauHelper::PlayerIndexToLocation(round.CurrentPlayer.Value);
    int cardsOnHand = 0;
    for (int card = 0; card < NumCardsFullDeck; ++card) {
      if (round.CardLocations[static_cast<std::size_t>(card)] != hand) continue;
      ++cardsOnHand;
      if (IsPlayable(card, round)) actions.push_back({card});
    }
    if (!actions.empty() && cardsOnHand == MauMauGameplayProperties::NumCardsOnHandForAnnounceLastCard)
      actions.push_back(SimMauMauHelper::ActionOf(SimMauMauPlayAction::AnnounceLastCard));
    actions.push_back(SimMauMauHelper::ActionOf(SimMauMauPlayAction::DrawCard));
  }

  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction action) {
    round.HasDirectionChanged = false;
    if (SimMauMauHelper::IsCardAction(action.Value)) return PlayCard(round, phase, action.Value);
    if (SimMauMauHelper::IsAnnounceLastCardAction(action.Value))
      return round.SetAnnounceLastCard(round.CurrentPlayer.Value, true);
    if (SimMauMauHelper::IsDrawCardAction(action.Value)) DrawInsteadOfPlaying(round, phase);
  }
};

struct SimMauMauPhaseNominateSuit {
  static void LegalActions(const SimMauMauRoundData&, std::vector<SimAction>& actions) {
    for (const auto suit : {SimMauMauNominateSuitAction::Diamonds, SimMauMauNominateSuitAction::Hearts,
                            SimMauMauNominateSuitAction::Spades, SimMauMauNominateSuitAction::Clubs})
      actions.push_back(SimMauMauHelper::ActionOf(suit));
  }

  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction action) {
    round.LastNominatedSuit = SimMauMauHelper::GetSuitValueFromNominateSuitAction(action.Value);
    round.NominateSuitPlayerIndex = round.CurrentPlayer.Value;
    phase = SimMauMauPhase::SuitNominated;
    round.CurrentPlayer = SimPlayer::Transition;
  }
};

struct SimMauMauPhaseSuitNominated : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    round.CurrentPlayer = {round.NominateSuitPlayerIndex};
    round.SetNextPlayer();
    phase = SimMauMauPhase::Play;
  }
};

struct SimMauMauPhaseSkipNextPlayer : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    round.CurrentPlayer = {round.SkippedPlayerIndex};
    round.SetNextPlayer();
    phase = SimMauMauPhase::Play;
  }
};

struct SimMauMauPhaseReverseDirection : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    round.CurrentPlayer = {round.ReverseDirectionPlayerIndex};
    phase = SimMauMauPhase::Play;
  }
};

struct SimMauMauPhaseDraw2Cards : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    round.CurrentPlayer = {round.Draw2CardsPlayerIndex};
    phase = SimMauMauPhase::Play;
  }
};

struct SimMauMauPhaseDrawCards : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    GoOnAfterDraw(round, phase);
    round.ResetAnnounceLastCard(round.CardsToDrawPlayerIndex);
    if (round.DrawCardReason == DrawCardReason::HasNoDraw2CardsOption) round.NumberOfStackedDraw2Cards = 0;
  }
};

struct SimMauMauPhaseReshuffle : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    for (SimMauMauCardLocation& location : round.CardLocations)
      if (location == SimMauMauCardLocation::Discard) location = SimMauMauCardLocation::Draw;
    LocationOf(round, round.TopDiscardCard) = SimMauMauCardLocation::Discard;
    phase = SimMauMauPhase::ReshuffleVisualization;
    round.CurrentPlayer = SimPlayer::Transition;
  }
};

struct SimMauMauPhaseReshuffleVisualization : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    phase = SimMauMauPhase::ReshuffleOver;
    round.CurrentPlayer = SimPlayer::Transition;
  }
};

struct SimMauMauPhaseReshuffleOver : TransitionPhase {
  static void ApplyAction(SimMauMauRoundData& round, SimMauMauPhase& phase, SimAction) {
    if (round.NumberOfLeftOverCards < 1) return SimMauMauHelper::HandleNextPhaseAfterCardsDrawn(round, phase);
    SimMauMauHelper::HandleDrawCards(round, phase, round.DrawCardReason, round.CardsToDrawPlayerIndex);
  }
};

template <class Phase>
constexpr PhaseRules RulesFrom{&Phase::LegalActions, &Phase::ApplyAction};

}  // namespace

const PhaseRules* PhaseRulesOf(SimMauMauPhase phase) {
  static constexpr std::array rules{RulesFrom<SimMauMauPhaseDeal>,
                                    RulesFrom<SimMauMauPhaseDealOver>,
                                    RulesFrom<SimMauMauPhasePlay>,
                                    RulesFrom<SimMauMauPhaseNominateSuit>,
                                    RulesFrom<SimMauMauPhaseSuitNominated>,
                                    RulesFrom<SimMauMauPhaseSkipNextPlayer>,
                                    RulesFrom<SimMauMauPhaseReverseDirection>,
                                    RulesFrom<SimMauMauPhaseDraw2Cards>,
                                    RulesFrom<SimMauMauPhaseDrawCards>,
                                    RulesFrom<SimMauMauPhaseReshuffle>,
                                    RulesFrom<SimMauMauPhaseReshuffleVisualization>,
                                    RulesFrom<SimMauMauPhaseReshuffleOver>};
  const int index = static_cast<int>(phase) - static_cast<int>(SimMauMauPhase::Deal);
  if (index < 0 || index >= static_cast<int>(rules.size())) return nullptr;
  return &rules[static_cast<std::size_t>(index)];
}

}  // namespace maumau
