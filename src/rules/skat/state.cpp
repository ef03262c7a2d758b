#include "rules/skat/state.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>

#include "base/error.h"
#include "rules/places.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;

constexpr int BonusForGame = 50;
constexpr int BonusForLostGameOfOthers = 40;

[[noreturn]] void RefuseIn(SimSkatPhase phase, const char* what) {
  throw base::Error(fmt::format("{} is out of range in {}", what, SimSkatHelper::PhaseToString(phase)));
}

std::string ToSymbols(const std::vector<int>& cards) {
  std::string text;
  for (const int card : cards) text += SimSkatHelper::ToCardSymbol(card) + " ";
  return text;
}

std::string ToText(const SimSkatTrick& trick) {
  return fmt::format("Leader: {}, {}", trick.Leader.Value, ToSymbols(trick.GetCards()));
}

// What each seat has won or lost in all.
std::vector<int> CoinsOf(const CentSkatAccountingHelper::RoundScores& rounds, const PointPrice& price) {
  std::vector<int> coins;
  for (int seat = 0; seat < NumPlayers; ++seat) {
    const auto result =
        CentSkatAccountingHelper::GetGameResult(rounds, price.PointPerItem, 0, 0, price.Commission, seat);
    coins.push_back(result.RunningCoins);
  }
  return coins;
}

}  // namespace

const std::map<std::string, int, std::less<>>& SkatRuleSet::RulesetLookup() {
  static const std::map<std::string, int, std::less<>> lookup{{TurnierSkat, 0}, {KneipenSkat, 1}};
  return lookup;
}
int SkatRuleSet::FromString(std::string_view name) {
  const auto found = RulesetLookup().find(name);
  return found == RulesetLookup().end() ? 0 : found->second;
}
std::string SkatRuleSet::FromInt(int value) {
  for (const auto& [name, number] : RulesetLookup())
    if (number == value) return name;
  return {};
}

SimSkatGame::SimSkatGame(int numberOfRounds, int numberOfPlayers, std::string ruleset, std::optional<PointPrice> price)
    : SimGame({.ShortName = "skt",
               .LongName = "Skat",
               .Ruleset = std::move(ruleset),
               .dynamics = rules::SimGameType::Dynamics::Sequential,
               .chanceMode = rules::SimGameType::ChanceMode::ExplicitStochastic,
               .information = rules::SimGameType::Information::ImperfectInformation,
               .utility = rules::SimGameType::Utility::ZeroSum,
               .rewardModel = rules::SimGameType::RewardModel::Terminal,
               .num_players = numberOfPlayers,
               .num_rounds = numberOfRounds,
               .provides_information_state_tensor = false,
               .provides_observation_tensor = true}),
      Price(price) {
  if (numberOfRounds < 1 || numberOfRounds > SimSkatHelper::MaxRounds)
    throw base::Error(fmt::format("A match can't have {} rounds", numberOfRounds));
}

std::unique_ptr<rules::SimState> SimSkatGame::NewInitialState() const {
  return std::make_unique<SimSkatState>(*this);
}

SimSkatState::SimSkatState(const SimSkatGame& game)
    : SimState(game),
      ContraReEnabled(game.GetGameType().Ruleset == SkatRuleSet::KneipenSkat),
      RamschEnabled(ContraReEnabled),
      SeegerFabianScoringSystem(!game.Price && game.GetGameType().Ruleset == SkatRuleSet::TurnierSkat),
      price(game.Price),
      returns(skat::NumPlayers, game.UtilitySum()) {
  const int count = game.GetGameType().num_rounds;
  for (int index = 0; index < count; ++index) {
    rounds.push_back(std::make_unique<SimSkatRound>(index, index == count - 1, ContraReEnabled, RamschEnabled));
  }
}

SimPlayer SimSkatState::CurrentPlayer() const {
  return IsTerminal() ? SimPlayer::Terminal : GetCurrentRound().CurrentPlayer;
}

std::string SimSkatState::ActionToString(SimPlayer, SimAction action) const {
  return SimSkatHelper::ActionToString(action.Value);
}

std::vector<SimAction> SimSkatState::LegalActions() const {
  const SimSkatRound& round = GetCurrentRound();
  switch (phase) {
    case SimSkatPhase::GameStart:
    case SimSkatPhase::RoundStart:
      return {ToAction(SimSkatTransitionAction::Continue)};
    case SimSkatPhase::Deal:
      return SimSkatPhaseDeal::LegalActions(round);
    case SimSkatPhase::DealOver:
      return SimSkatPhaseDealOver::LegalActions();
    case SimSkatPhase::Bidding:
      return SimSkatPhaseBidding::LegalActions(round);
    case SimSkatPhase::AnnouncingGrandHand:
      return SimSkatPhaseAnnouncingGrandHand::LegalActions();
    case SimSkatPhase::AnnouncingHandGame:
      return SimSkatPhaseAnnouncingHandGame::LegalActions();
    case SimSkatPhase::AnnouncingDiscardSkat:
      return SimSkatPhaseAnnouncingDiscardSkat::LegalActions(round);
    case SimSkatPhase::AnnouncingGameType:
      return SimSkatPhaseAnnouncingGameType::LegalActions();
    case SimSkatPhase::AnnouncingMultiplier:
      return SimSkatPhaseAnnouncingMultiplier::LegalActions(round);
    case SimSkatPhase::AnnouncingRe:
      return SimSkatPhaseAnnouncingRe::LegalActions(round);
    case SimSkatPhase::Play:
      return SimSkatPhasePlay::LegalActions(round);
    case SimSkatPhase::PlayTeamGiftRest:
      return SimSkatPhasePlayTeamGiftRest::LegalActions(round);
    case SimSkatPhase::PlayTeamPlayOpen:
      return SimSkatPhasePlayTeamPlayOpen::LegalActions(round);
    case SimSkatPhase::PlayEarlyExit:
      return SimSkatPhasePlayEarlyExit::LegalActions();
    default:
      return {};
  }
}

std::vector<SimAction> SimSkatState::LegalSimultaneousActions(SimPlayer player) const {
  const SimSkatRound& round = GetCurrentRound();
  switch (phase) {
    case SimSkatPhase::GameReady:
    case SimSkatPhase::RamschStart:
    case SimSkatPhase::RoundOver:
      return SimSkatPhaseRamschStart::LegalActions(player);
    case SimSkatPhase::AnnouncingContra:
      return SimSkatPhaseAnnouncingContra::LegalActions(round, player);
    case SimSkatPhase::PlaySoloGiftRest:
      return SimSkatPhasePlaySoloGiftRest::LegalActions(round, player);
    case SimSkatPhase::PlaySoloRestIsMine:
      return SimSkatPhasePlaySoloRestIsMine::LegalActions(round, player);
    default:
      return {};
  }
}

void SimSkatState::DoApplyAction(SimAction action) {
  SimSkatRound& round = Round();
  switch (phase) {
    case SimSkatPhase::GameStart:
      if (!Is(action, SimSkatTransitionAction::Continue)) RefuseIn(phase, "This action");
      phase = SimSkatPhase::GameReady;
      return round.SetSimultaneousPlayerAll();
    case SimSkatPhase::RoundStart:
      if (!Is(action, SimSkatTransitionAction::Continue)) RefuseIn(phase, "This action");
      return StartRound();
    case SimSkatPhase::DealOver:
      return SimSkatPhaseDealOver::ApplyAction(round, action, phase);
    case SimSkatPhase::Bidding:
      return SimSkatPhaseBidding::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingGrandHand:
      return SimSkatPhaseAnnouncingGrandHand::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingHandGame:
      return SimSkatPhaseAnnouncingHandGame::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingDiscardSkat:
      return SimSkatPhaseAnnouncingDiscardSkat::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingGameType:
      return SimSkatPhaseAnnouncingGameType::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingMultiplier:
      return SimSkatPhaseAnnouncingMultiplier::ApplyAction(round, action, phase);
    case SimSkatPhase::AnnouncingRe:
      return SimSkatPhaseAnnouncingRe::ApplyAction(round, action, phase);
    case SimSkatPhase::Play:
      return SimSkatPhasePlay::ApplyAction(round, action, phase);
    case SimSkatPhase::PlayTeamGiftRest:
      return SimSkatPhasePlayTeamGiftRest::ApplyAction(round, action, phase);
    case SimSkatPhase::PlayTeamPlayOpen:
      return SimSkatPhasePlayTeamPlayOpen::ApplyAction(round, action, phase);
    case SimSkatPhase::PlayEarlyExit:
      return SimSkatPhasePlayEarlyExit::ApplyAction(round, action, phase);
    case SimSkatPhase::RoundOver:
      return;
    case SimSkatPhase::GameOver:
      throw base::Error("Cannot act in terminal states");
    default:
      RefuseIn(phase, "A single action");
  }
}

void SimSkatState::DoApplyActions(std::span<const SimAction> actions) {
  SimSkatRound& round = Round();
  switch (phase) {
    case SimSkatPhase::RoundOver:
      ++currentRoundIndex;
      [[fallthrough]];
    case SimSkatPhase::GameReady:
      phase = SimSkatPhase::RoundStart;
      Round().CurrentPlayer = SimPlayer::Transition;
      return;
    case SimSkatPhase::Deal:
      return SimSkatPhaseDeal::ApplyActions(round, actions, phase);
    case SimSkatPhase::RamschStart:
      return SimSkatPhaseRamschStart::ApplyActions(round, actions, phase);
    case SimSkatPhase::AnnouncingContra:
      return SimSkatPhaseAnnouncingContra::ApplyActions(round, actions, phase);
    case SimSkatPhase::PlaySoloGiftRest:
      return SimSkatPhasePlaySoloGiftRest::ApplyActions(round, actions, phase);
    case SimSkatPhase::PlaySoloRestIsMine:
      return SimSkatPhasePlaySoloRestIsMine::ApplyActions(round, actions, phase, IsKneipenRuleset());
    default:
      RefuseIn(phase, "An action of all");
  }
}

// After a Re, or a Contra that the solo player lost, the next round is a Ramsch round.
void SimSkatState::StartRound() {
  SimSkatRound& round = Round();
  if (RamschEnabled && currentRoundIndex > 0) {
    const SimSkatRound& previous = GetRound(currentRoundIndex - 1);
    round.Ramsch =
        previous.AnnouncedContraRe == SimSkatAnnounceContraReAction::Re ||
        (previous.AnnouncedContraRe == SimSkatAnnounceContraReAction::Contra && !previous.SoloPlayerWonRound);
  }
  phase = SimSkatPhase::Deal;
  round.CurrentPlayer = SimPlayer::Chance;
}

std::string SimSkatState::ToString() const {
  const SimSkatRound& round = GetCurrentRound();
  std::string text =
      fmt::format("Phase: {} \nCurrent Player: {} \n", SimSkatHelper::PhaseToString(phase), CurrentPlayer().Value);
  constexpr const char* Places[] = {"Deck:     ", "Forehand: ", "Midhand: ", "Rearhand: ", "Skat:     "};
  for (int place = 0; place < 5; ++place)
    text += Places[place] + ToSymbols(round.CardsAt(static_cast<SimSkatCardLocation>(place))) + "\n";
  text += " \n";
  if (phase != SimSkatPhase::Play && phase != SimSkatPhase::RoundOver) return text;
  text += fmt::format("Last trick won by player {}\nSolo Player: {}\nCurrent Trick: {}\n", PreviousTrickWinner().Value,
                      round.SoloPlayer.Value, ToText(round.CurrentTrick()));
  if (round.CurrentTrickIndex() > 0) text += fmt::format("Last Trick: {}\n", ToText(round.PreviousTrick()));
  return text;
}

bool SimSkatState::IsKneipenRuleset() const {
  return Game().GetGameType().Ruleset == SkatRuleSet::KneipenSkat;
}

void SimSkatState::CardsAtPlayer(int playerIndex, int roundIndex, std::vector<int>& result) const {
  GetRound(roundIndex).CardsAtPlayer(playerIndex, result);
}

SimSkatCardLocation SimSkatState::CurrentCardLocation(int card) const {
  return GetCurrentRound().CardLocations.at(static_cast<std::size_t>(card));
}

bool SimSkatState::IsFirstTrickAfterOuvertAnnounced() const {
  const SimSkatRound& round = GetCurrentRound();
  return round.NumCardsPlayed < NumCardsInTrick && round.AnnouncedMultiplier == SimSkatAnnounceMultiplierAction::Ouvert;
}

void SimSkatState::CurrentBiddingLocations(SimSkatCardLocation& biddingLocation,
                                           SimSkatCardLocation& listeningLocation) const {
  biddingLocation = GetCurrentRound().BiddingLocation;
  listeningLocation = GetCurrentRound().ListeningLocation;
}
bool SimSkatState::BiddingLocationsChanged() const {
  return GetCurrentRound().BiddingLocation != GetCurrentRound().LastBiddingLocation;
}
bool SimSkatState::ListeningLocationsChanged() const {
  return GetCurrentRound().ListeningLocation != GetCurrentRound().LastListeningLocation;
}
int SimSkatState::NextBiddingValue(int roundIndex) const {
  return SimSkatHelper::BiddingValue(GetRound(roundIndex).BiddingStep + 1);
}

void SimSkatState::GameScores(std::vector<int>& totalGameScores,
                              std::vector<shared::CoreGameRoundScore>& totalRoundScores,
                              std::vector<int>& winsMinusLosesScores, std::vector<int>& opponentLosesScores,
                              std::vector<int>& places) const {
  const std::vector<int> zeros(skat::NumPlayers);
  totalGameScores = winsMinusLosesScores = opponentLosesScores = places = zeros;
  totalRoundScores.assign(rounds.size(), {zeros});
  PerPlayer wins{};
  PerPlayer losses{};
  PerPlayer lossesOfOthers{};
  for (std::size_t index = 0; index <= static_cast<std::size_t>(currentRoundIndex); ++index) {
    const SimSkatRound& round = *rounds[index];
    if (!round.ScoreComplete) break;
    const PerPlayer& scores = round.RoundScores();
    totalRoundScores[index].Scores.assign(scores.begin(), scores.end());
    std::transform(scores.begin(), scores.end(), totalGameScores.begin(), totalGameScores.begin(), std::plus<>{});
    round.CountUpSoloPlayerWins(wins);
    round.CountUpSoloPlayerLoses(losses);
    round.CountUpOpponentLoses(lossesOfOthers);
  }

  std::vector<int> keys;
  for (std::size_t player = 0; player < skat::NumPlayers; ++player) {
    if (SeegerFabianScoringSystem) {
      winsMinusLosesScores[player] = (wins[player] - losses[player]) * BonusForGame;
      opponentLosesScores[player] = lossesOfOthers[player] * BonusForLostGameOfOthers;
      totalGameScores[player] += winsMinusLosesScores[player] + opponentLosesScores[player];
    }
    keys.push_back(SimSkatHelper::CalculateScoreIndex(totalGameScores[player], wins[player],
                                                      static_cast<int>(rounds.size()) - losses[player]));
  }
  places = rules::PlacesWithoutGaps(price ? CoinsOf(totalRoundScores, *price) : keys);
}

}  // namespace skat
