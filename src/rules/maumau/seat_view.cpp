#include "rules/maumau/seat_view.h"

#include "rules/maumau/helper.h"
#include "rules/maumau/phases.h"

namespace maumau {

using rules::SimAction;
using rules::SimPlayer;

namespace {

// Plays the action on a copy of the round, up to the next decision.
int NextPlayerAfter(SimAction action, SimMauMauRoundData round, SimMauMauPhase phase) {
  const PhaseRules* rules = PhaseRulesOf(phase);
  if (!rules) return SimPlayer::Invalid.Value;
  rules->applyAction(round, phase, action);
  while (round.CurrentPlayer == SimPlayer::Transition && (rules = PhaseRulesOf(phase)))
    rules->applyAction(round, phase, SimMauMauHelper::ActionOf(SimMauMauTransitionAction::Continue));
  return PhaseRulesOf(phase) ? round.CurrentPlayer.Value : SimPlayer::Invalid.Value;
}

MauMauCoreGameScoreInfo ScoresOf(const SimMauMauState& state, const SimMauMauRoundData& round) {
  MauMauGameScores game = state.GameScores();
  return {.RoundScores = round.RoundScores(),
          .RoundPlacement = SimMauMauHelper::GetSortedIndices(round.RoundScores()),
          .RoundCardAmounts = round.RoundCardAmounts(),
          .GameScores = std::move(game.TotalGameScores),
          .GamePlaces = std::move(game.Places),
          .RoundScoreComplete = round.ScoreComplete,
          .IsGameOver = state.IsTerminal(),
          .Points = round.Points};
}

std::vector<int> DrawnCardsSeenBy(int playerIndex, const SimMauMauRoundData& round) {
  if (round.CardsToDrawPlayerIndex == playerIndex) return round.DrawnCards;
  return std::vector<int>(round.DrawnCards.size(), SimAction::InvalidAction.Value);
}

MauMauCoreGameRoundInfo RoundOfSeat(const SimMauMauState& state, const SimMauMauRoundData& round, int playerIndex) {
  MauMauCoreGameRoundInfo info;
  info.LastDealLocation = round.DealLocation(round.NumCardsDealt - 1);
  info.NumberOfCardsDealt = round.NumCardsDealt;
  round.CardsAtPlayer(playerIndex, info.CardsOnHand);
  for (int player = 0; player < round.NumberOfPlayers; ++player)
    info.NumCardsOnPlayerHands.push_back(round.NumberOfCardsAtPlayer(player));
  info.NumberOfCardsOnDrawPile = round.NumberOfCardsAtLocation(SimMauMauCardLocation::Draw);
  info.GameVariant = round.GameVariant;
  info.IsFtueRulesOnboarding = state.IsFtue() && round.RoundIndex == 0;
  info.TopDiscardCard = round.TopDiscardCard;
  info.HasDirectionChanged = round.HasDirectionChanged;
  info.IsReverseTurnDirection = round.IsReverseTurnDirection;
  info.SkipPlayerInfo = {round.SkippedPlayerIndex};
  info.Draw2CardsInfo = {round.Draw2CardsPlayerIndex, round.NumberOfStackedDraw2Cards};
  info.DrawCardsInfo = {round.CardsToDrawPlayerIndex, DrawnCardsSeenBy(playerIndex, round), round.DrawCardReason};
  info.ReverseDirectionInfo = {round.ReverseDirectionPlayerIndex, round.HasDirectionChanged,
                               round.IsReverseTurnDirection};
  info.NominatedSuitInfo = {round.NominateSuitPlayerIndex, round.LastNominatedSuit};
  info.ScoreInfo = ScoresOf(state, round);
  info.LastCardAnnouncedList = round.LastCardAnnouncedList;
  return info;
}

std::vector<int> PlayersOnTheMove(const SimMauMauState& state) {
  if (state.IsPlayerNode()) return {state.CurrentPlayer().Value};
  return state.IsSimultaneousNode() ? state.GetCurrentRound().SimultaneousPlayerIndices : std::vector<int>{};
}

}  // namespace

MauMauClientDataModel ViewOfSeat(const SimMauMauState& state, int playerIndex,
                                 const std::vector<std::string>& playerOrder, int nextTimeoutMs) {
  const SimMauMauRoundData& current = state.GetCurrentRound();
  MauMauClientDataModel model;
  for (int round = 0; round <= state.CurrentRoundIndex(); ++round)
    model.Round.push_back(RoundOfSeat(state, state.GetRound(round), playerIndex));
  model.PlayerOrder = playerOrder;
  model.RoundIndex = state.CurrentRoundIndex();
  model.NumberOfRounds = state.GetNumberOfRounds();
  model.LocalPlayerIndex = playerIndex;
  model.NumberOfPlayers = current.NumberOfPlayers;
  model.LastPhase = state.LastPhase();
  model.Phase = state.CurrentPhase();
  model.CurrentPlayerIndices = PlayersOnTheMove(state);
  for (const SimAction action : state.LegalActions(SimPlayer{playerIndex}))
    model.LegalActionsClientPrediction[std::to_string(action.Value)] = {
        NextPlayerAfter(action, current, state.CurrentPhase()), nextTimeoutMs};
  return model;
}

SimAction LatestActionSeenBy(const SimMauMauState& state, int playerIndex) {
  if (state.History().empty()) return SimAction::InvalidAction;
  const SimAction action = state.History().back().Actions.at(0);
  if (state.LastPhase() != SimMauMauPhase::Deal) return action;
  const SimMauMauRoundData& round = state.GetCurrentRound();
  const SimMauMauCardLocation location = round.DealLocation(round.NumCardsDealt - 1);
  const bool isVisible =
      location == SimMauMauCardLocation::Discard || location == SimMauMauHelper::PlayerIndexToLocation(playerIndex);
  return isVisible ? action : SimAction::InvalidAction;
}

}  // namespace maumau
