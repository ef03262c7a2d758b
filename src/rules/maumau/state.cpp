#include "rules/maumau/state.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>

#include "base/error.h"
#include "rules/maumau/helper.h"
#include "rules/maumau/phases.h"
#include "rules/places.h"

namespace maumau {

using rules::SimAction;
using rules::SimGameType;
using rules::SimPlayer;

namespace {

void RequireContinue(SimAction action) {
  if (!SimMauMauHelper::IsContinueAction(action.Value))
    throw base::Error(fmt::format("Only Continue goes on here, not {}", SimMauMauHelper::ActionToString(action.Value)));
}

}  // namespace

SimMauMauGame::SimMauMauGame(int numberOfRounds, int numberOfPlayers, std::string ruleSet,
                             MauMauFakeCardSetFactory factory, bool firstMatch)
    : SimGame({.ShortName = "maum",
               .LongName = "MauMau and Crazy Eights",
               .Ruleset = std::move(ruleSet),
               .dynamics = SimGameType::Dynamics::Sequential,
               .chanceMode = SimGameType::ChanceMode::ExplicitStochastic,
               .information = SimGameType::Information::ImperfectInformation,
               .utility = SimGameType::Utility::ZeroSum,
               .rewardModel = SimGameType::RewardModel::Terminal,
               .num_players = numberOfPlayers,
               .num_rounds = numberOfRounds,
               .provides_information_state_tensor = false,
               .provides_observation_tensor = true}),
      fakeCardSetFactory(std::move(factory)),
      isFtue(firstMatch) {
  if (numberOfRounds < 1) throw base::Error(fmt::format("A match of {} rounds", numberOfRounds));
  if (numberOfPlayers < 2 || numberOfPlayers > 4)
    throw base::Error(fmt::format("A match of {} seats", numberOfPlayers));
}

std::unique_ptr<rules::SimState> SimMauMauGame::NewInitialState() const {
  return std::make_unique<SimMauMauState>(*this, 0);
}

SimMauMauState::SimMauMauState(const SimMauMauGame& ofGame, std::uint64_t seed)
    : SimState(ofGame), returns(static_cast<std::size_t>(ofGame.NumPlayers())), isFtue(ofGame.isFtue) {
  const SimGameType& type = ofGame.GetGameType();
  rounds.reserve(static_cast<std::size_t>(type.num_rounds));
  for (int round = 0; round < type.num_rounds; ++round) {
    rounds.emplace_back(round, round == type.num_rounds - 1, NumPlayers, type.Ruleset,
                        seed + static_cast<std::uint64_t>(round), ofGame.fakeCardSetFactory);
  }
}

SimPlayer SimMauMauState::CurrentPlayer() const {
  return IsTerminal() ? SimPlayer::Terminal : GetCurrentRound().CurrentPlayer;
}

std::string SimMauMauState::ActionToString(SimPlayer, SimAction action) const {
  return SimMauMauHelper::ActionToString(action.Value);
}

std::vector<SimAction> SimMauMauState::LegalActions() const {
  std::vector<SimAction> actions;
  if (phase == SimMauMauPhase::GameStart || phase == SimMauMauPhase::RoundStart)
    actions.push_back(SimMauMauHelper::ActionOf(SimMauMauTransitionAction::Continue));
  if (const PhaseRules* rules = PhaseRulesOf(phase)) rules->legalActions(GetCurrentRound(), actions);
  return actions;
}

std::vector<SimAction> SimMauMauState::LegalSimultaneousActions(SimPlayer player) const {
  if (player.Value < 0 || (phase != SimMauMauPhase::GameReady && phase != SimMauMauPhase::RoundOver)) return {};
  return {SimMauMauHelper::ActionOf(SimMauMauTransitionAction::Continue)};
}

SimMauMauCardLocation SimMauMauState::CurrentCardLocation(int card) const {
  return GetCurrentRound().CardLocations.at(static_cast<std::size_t>(card));
}

void SimMauMauState::CardsAtPlayer(int playerIndex, int roundIndex, std::vector<int>& result) const {
  GetRound(roundIndex).CardsAtPlayer(playerIndex, result);
}

MauMauGameScores SimMauMauState::GameScores() const {
  const std::vector<int> zeros(static_cast<std::size_t>(NumPlayers));
  MauMauGameScores scores{zeros, {rounds.size(), shared::CoreGameRoundScore{zeros}}, {}};
  for (const SimMauMauRoundData& round : rounds) {
    if (!round.ScoreComplete) break;
    scores.TotalRoundScores[static_cast<std::size_t>(round.RoundIndex)].Scores = round.RoundScores();
    std::transform(scores.TotalGameScores.begin(), scores.TotalGameScores.end(), round.RoundScores().begin(),
                   scores.TotalGameScores.begin(), std::plus{});
  }
  scores.Places = rules::PlacesWithoutGaps(scores.TotalGameScores);
  return scores;
}

void SimMauMauState::DoApplyAction(SimAction action) {
  const SimMauMauPhase before = phase;
  if (const PhaseRules* rules = PhaseRulesOf(phase)) {
    rules->applyAction(CurrentRound(), phase, action);
  } else if (phase == SimMauMauPhase::GameStart) {
    ApplyGameStartAction(action);
  } else if (phase == SimMauMauPhase::RoundStart) {
    ApplyRoundStartAction(action);
  } else if (phase == SimMauMauPhase::GameOver) {
    throw base::Error("Cannot act in terminal states");
  }
  lastPhase = before;
}

void SimMauMauState::DoApplyActions(std::span<const SimAction>) {
  const SimMauMauPhase before = phase;
  if (phase == SimMauMauPhase::GameReady) {
    ApplyGameReadyActions();
  } else if (phase == SimMauMauPhase::RoundOver) {
    ApplyRoundOverActions();
  } else {
    throw base::Error("No phase for all seats at once: " + SimMauMauHelper::PhaseToString(phase));
  }
  lastPhase = before;
}

void SimMauMauState::ApplyGameStartAction(SimAction action) {
  RequireContinue(action);
  phase = SimMauMauPhase::GameReady;
  CurrentRound().SetSimultaneousPlayerAll();
}

void SimMauMauState::ApplyGameReadyActions() {
  phase = SimMauMauPhase::RoundStart;
  CurrentRound().CurrentPlayer = SimPlayer::Transition;
}

void SimMauMauState::ApplyRoundStartAction(SimAction action) {
  RequireContinue(action);
  phase = SimMauMauPhase::Deal;
  CurrentRound().CurrentPlayer = SimPlayer::Chance;
}

void SimMauMauState::ApplyRoundOverActions() {
  if (IsLastRound()) {
    phase = SimMauMauPhase::GameOver;
    return;
  }
  ++currentRoundIndex;
  phase = SimMauMauPhase::RoundStart;
}

SimAction ChooseDealAction(const SimMauMauState& state, rules::CoreGameRandom& random) {
  const std::vector<SimAction> cards = state.LegalActions();
  if (state.GetCurrentRound().fakeSet) return cards.at(static_cast<std::size_t>(state.CurrentNumberOfCardsDealt()));
  return cards.at(static_cast<std::size_t>(random.Next(static_cast<int>(cards.size()))));
}

}  // namespace maumau
