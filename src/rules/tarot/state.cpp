#include "rules/tarot/state.h"

#include <algorithm>

#include "rules/places.h"

namespace tarot {
namespace {

using rules::SimAction;
using rules::SimPlayer;

constexpr int MaxPassedDeals = 3;
constexpr int CardsInSuit = 14;
constexpr int FirstTrump = 57;

rules::SimGameType TypeOf(int rounds, int players) {
  return {.ShortName = "tarot",
          .LongName = "Tarot",
          .Ruleset = TarotRuleSet::Classic,
          .dynamics = rules::SimGameType::Dynamics::Sequential,
          .chanceMode = rules::SimGameType::ChanceMode::ExplicitStochastic,
          .information = rules::SimGameType::Information::ImperfectInformation,
          .utility = rules::SimGameType::Utility::ZeroSum,
          .rewardModel = rules::SimGameType::RewardModel::Terminal,
          .num_players = players,
          .num_rounds = rounds};
}

std::vector<SimAction> ActionsOf(const TarotCards& cards) {
  std::vector<SimAction> actions;
  actions.reserve(cards.size());
  for (const TarotCardVo& card : cards) actions.push_back({card.Id});
  return actions;
}

}  // namespace

TarotCardVo CardOf(int number) {
  if (number == 0) return {0, TarotRank::Excuse, TarotSuit::Undefined};
  if (number >= FirstTrump) return {number, static_cast<TarotRank>(number - FirstTrump + 1), TarotSuit::Trump};
  const int place = (number - 1) % CardsInSuit;
  const int pips = static_cast<int>(TarotRank::Ten);
  const int rank = place < pips ? place + 1 : static_cast<int>(TarotRank::Jack) + place - pips;
  return {number, static_cast<TarotRank>(rank), static_cast<TarotSuit>((number - 1) / CardsInSuit)};
}

SimTarotGame::SimTarotGame(int numberOfRounds, int numberOfPlayers)
    : SimGame(TypeOf(numberOfRounds, numberOfPlayers)) {}

std::unique_ptr<rules::SimState> SimTarotGame::NewInitialState() const {
  return std::make_unique<SimTarotState>(*this);
}

SimTarotState::SimTarotState(const SimTarotGame& game)
    : SimState(game), isDealt(static_cast<std::size_t>(TarotCoreGameSettings::NumberOfCards)) {
  TarotRoundResult open;
  const auto seats = static_cast<std::size_t>(NumPlayers);
  open.RoundScores = open.FinalScores = std::vector<int>(seats);
  open.RoundPlacement = open.FinalPlacement = std::vector<int>(seats, -1);
  results.resize(static_cast<std::size_t>(game.GetGameType().num_rounds), open);
  NewDeal();
}

SimPlayer SimTarotState::CurrentPlayer() const {
  switch (phase) {
    case SimTarotPhase::Deal:
      return SimPlayer::Chance;
    case SimTarotPhase::Bidding:
    case SimTarotPhase::CallKing:
    case SimTarotPhase::Dog:
    case SimTarotPhase::Trick:
      return {round->ActiveSeat()};
    case SimTarotPhase::GameOver:
      return SimPlayer::Terminal;
    default:
      return SimPlayer::Transition;
  }
}

std::string SimTarotState::ActionToString(SimPlayer, SimAction action) const {
  if (action.Value < TarotActions::Bid) return tarot::ToString(CardOf(action.Value), false);
  if (action.Value < TarotActions::Call)
    return base::NameOf(static_cast<TarotContractType>(action.Value - TarotActions::Bid));
  if (action.Value < TarotActions::GoOn)
    return GetSuitString(static_cast<TarotSuit>(action.Value - TarotActions::Call));
  return "goes on";
}

std::vector<SimAction> SimTarotState::LegalActions() const {
  std::vector<SimAction> actions;
  switch (phase) {
    case SimTarotPhase::GameOver:
      break;
    case SimTarotPhase::Deal:
      for (int card = 0; card < TarotCoreGameSettings::NumberOfCards; ++card)
        if (!isDealt[static_cast<std::size_t>(card)]) actions.push_back({card});
      break;
    case SimTarotPhase::Bidding:
      for (const TarotContractType type : round->SelectableContracts()) actions.push_back(TarotActions::Of(type));
      break;
    case SimTarotPhase::CallKing:
      for (const TarotSuit suit : TarotCoreGameSettings::PipSuits) actions.push_back(TarotActions::Of(suit));
      break;
    case SimTarotPhase::Dog:
      return ActionsOf(round->DiscardableCards());
    case SimTarotPhase::Trick:
      return ActionsOf(round->PlayableCards());
    default:
      actions.push_back({TarotActions::GoOn});
  }
  return actions;
}

std::vector<double> SimTarotState::Returns() const {
  const auto& scores = results[static_cast<std::size_t>(roundIndex)].FinalScores;
  double most = 1;
  for (const int score : scores) most = std::max<double>(most, std::abs(score));
  std::vector<double> returns;
  for (const int score : scores) returns.push_back(score / most);
  return returns;
}

void SimTarotState::DoApplyAction(SimAction action) {
  lastPhase = phase;
  switch (phase) {
    case SimTarotPhase::GameStart:
      phase = SimTarotPhase::Deal;
      return;
    case SimTarotPhase::Deal:
      return DealCard(action.Value);
    case SimTarotPhase::BiddingStart:
      phase = SimTarotPhase::Bidding;
      return;
    case SimTarotPhase::Bidding:
      round->Bid(static_cast<TarotContractType>(action.Value - TarotActions::Bid));
      return GoOnAfterBid();
    case SimTarotPhase::CallKingStart:
      phase = SimTarotPhase::CallKing;
      return;
    case SimTarotPhase::CallKing:
      round->CallKing(static_cast<TarotSuit>(action.Value - TarotActions::Call));
      return GoOnAfterCall();
    case SimTarotPhase::DogStart:
      round->TakeDog();
      phase = SimTarotPhase::Dog;
      return;
    case SimTarotPhase::Dog:
      round->LayAside(CardOf(action.Value));
      if (round->IsDogFull()) StartTricks();
      return;
    case SimTarotPhase::TrickStart:
      phase = SimTarotPhase::Trick;
      return;
    case SimTarotPhase::Trick:
      round->Play(CardOf(action.Value));
      phase = round->IsTrickFull() ? SimTarotPhase::TrickOver : SimTarotPhase::TrickStart;
      return;
    case SimTarotPhase::TrickOver:
      round->EndTrick();
      phase = round->IsOver() ? SimTarotPhase::RoundOver : SimTarotPhase::TrickStart;
      return;
    case SimTarotPhase::RoundOver:
      return EndRound();
    case SimTarotPhase::GameOver:
      return;
  }
}

void SimTarotState::DealCard(int card) {
  if (round->IsDealt()) {
    if (std::exchange(isRoundOver, false)) {
      ++roundIndex;
      passedDeals = 0;
    }
    NewDeal();
  }
  isDealt[static_cast<std::size_t>(card)] = true;
  round->DealCard(CardOf(card));
  if (!round->IsDealt()) return;
  isDealt.assign(isDealt.size(), false);
  if (round->IsUnfair()) return NewDeal();
  phase = SimTarotPhase::BiddingStart;
}

void SimTarotState::GoOnAfterBid() {
  if (!round->IsBiddingOver()) {
    phase = SimTarotPhase::BiddingStart;
  } else if (round->Contract().PlayerIndex < 0) {
    phase = ++passedDeals < MaxPassedDeals ? SimTarotPhase::Deal : SimTarotPhase::RoundOver;
  } else if (round->HasKingCall()) {
    phase = SimTarotPhase::CallKingStart;
  } else {
    GoOnAfterCall();
  }
}

void SimTarotState::GoOnAfterCall() {
  if (!round->HasDogTurn()) return StartTricks();
  phase = SimTarotPhase::DogStart;
}

void SimTarotState::StartTricks() {
  round->StartTricks();
  phase = SimTarotPhase::TrickStart;
}

// Each defender pays the taker, who gives a third of it to his partner.
void SimTarotState::EndRound() {
  const TarotRoundResultData data = round->Result();
  TarotRoundResult& result = results[static_cast<std::size_t>(roundIndex)];
  const int taker = round->Contract().PlayerIndex;
  const int partner = round->Team().PartnerPlayerIndex;
  const int pot = data.RoundScore * static_cast<int>(data.DefenderPlayerIndices.size());
  for (int seat = 0; seat < NumPlayers; ++seat) {
    const auto place = static_cast<std::size_t>(seat);
    int& score = result.RoundScores[place];
    if (taker >= 0) score = -data.RoundScore;
    if (seat == partner) score = pot / 3;
    if (seat == taker) score = partner < 0 ? pot : pot - pot / 3;
    const int before = roundIndex == 0 ? 0 : results[static_cast<std::size_t>(roundIndex) - 1].FinalScores[place];
    result.FinalScores[place] = before + score;
  }
  result.RoundPlacement = rules::PlacesWithGaps(result.RoundScores);
  result.FinalPlacement = rules::PlacesWithGaps(result.FinalScores);
  if (taker >= 0) result.RoundWinnerPlayerIndex = data.IsAttackerWinner ? taker : data.DefenderPlayerIndices.front();
  isRoundOver = true;
  phase = IsLastRound() ? SimTarotPhase::GameOver : SimTarotPhase::Deal;
}

SimAction ChooseDealAction(const SimTarotState& state, rules::CoreGameRandom& random) {
  const auto cards = state.LegalActions();
  return cards[static_cast<std::size_t>(random.Next(static_cast<int>(cards.size())))];
}

}  // namespace tarot
