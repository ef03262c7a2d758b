#include "service/hub/skat_host.h"

#include <algorithm>
#include <charconv>

#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"
#include "rules/skat/phases.h"
#include "rules/skat/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using skat::SimSkatPhase;

constexpr int RoundsUnlessAsked = 3;
// Players need time to see a full trick.
constexpr base::Duration TrickTime = 1500ms;
// Ends the search for a practice deal with a game: where only humans sit, no deal has one if all of them pass.
constexpr int MostPracticeDeals = 100;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  if (definition.NumberOfRounds <= 0) return RoundsUnlessAsked;
  return std::min(definition.NumberOfRounds, skat::SimSkatHelper::MaxRounds);
}

// A table may say how many deals its machine players try for each decision: the fewer, the easier they are to beat.
int DealsToTry(const std::string& aiType) {
  int deals = 0;
  const bool isNumber = std::from_chars(aiType.data(), aiType.data() + aiType.size(), deals).ec == std::errc{};
  return isNumber ? std::clamp(deals, 1, skat::AutomaticPlayer::MostDeals) : skat::AutomaticPlayer::MostDeals;
}

// Whether there is a game even if all humans pass.
bool HasGame(const MatchTable& table, const skat::SimSkatGame& game, std::uint64_t seed) {
  skat::SimSkatState trial{game};
  rules::CoreGameRandom random{seed};
  while (trial.CurrentPhase() < SimSkatPhase::Bidding) skat::PlayStep(trial, random);
  while (trial.CurrentPhase() == SimSkatPhase::Bidding) {
    if (table.IsPlayedByHuman(trial.CurrentPlayer().Value)) {
      trial.ApplyAction(skat::ToAction(skat::SimSkatBiddingAction::Pass));
    } else {
      skat::PlayStep(trial, random, 1);
    }
  }
  return trial.CurrentPhase() != SimSkatPhase::PlayEarlyExit;
}

// A practice match has one round. Whoever passes there still sees a game: under tournament rules, every sixth deal
// would bring none.
std::uint64_t SeedOf(const MatchTable& table, const skat::SimSkatGame& game) {
  std::uint64_t seed = SeedFor(table.Definition());
  if (table.Definition().NonHumanAiType != shared::AiType::Easy) return seed;
  for (int deal = 1; deal < MostPracticeDeals && !HasGame(table, game, seed); ++deal) ++seed;
  return seed;
}

bool IsAnnouncing(SimSkatPhase phase) {
  return phase == SimSkatPhase::AnnouncingDiscardSkat || phase == SimSkatPhase::AnnouncingGameType ||
         phase == SimSkatPhase::AnnouncingMultiplier;
}

bool HasWon(const skat::SimSkatRound& round, int seat) {
  const bool isSolo = seat == round.SoloPlayer.Value;
  if (!round.IsRamschGame()) return round.SoloPlayer != rules::SimPlayer::Invalid && isSolo == round.SoloPlayerWonRound;
  if (round.DurchmarschPlayer != rules::SimPlayer::Invalid) return seat == round.DurchmarschPlayer.Value;
  return skat::At(round.RoundScores(), {seat}) >= 0;
}

// The counters that a round raises for one seat.
std::vector<std::string> CountersOf(const skat::SimSkatRound& round, int seat) {
  using Statistics = skat::SkatPlayerStatistics;
  using Game = skat::SimSkatAnnounceGameTypeAction;
  std::vector<std::string> counters;
  const bool hasWon = HasWon(round, seat);
  if (hasWon) counters.emplace_back(shared::BasePlayerStatistics::RoundsWon);
  if (round.IsRamschGame() || seat != round.SoloPlayer.Value) return counters;
  counters.emplace_back(Statistics::SoloPlayerGamesPlayed);
  if (hasWon) counters.emplace_back(Statistics::SoloPlayerGamesWon);
  counters.emplace_back(round.IsNullGame()                       ? Statistics::NullAnnounced
                        : round.AnnouncedGameType == Game::Grand ? Statistics::GrandAnnounced
                                                                 : Statistics::ColorAnnounced);
  if (skat::At(round.AnnouncedHandGame, {seat}) == skat::SimSkatAnnounceHandGameAction::HandGame)
    counters.emplace_back(Statistics::HandAnnounced);
  return counters;
}

}  // namespace

SkatHost::SkatHost(MatchTable& matchTable)
    : TurnHost(matchTable),
      game(RoundsOf(table.Definition()), skat::NumPlayers, table.Definition().Ruleset, table.PriceOfPoints()),
      state(game),
      random(SeedOf(table, game)),
      dealsToTry(DealsToTry(table.Definition().NonHumanAiType)) {}

void SkatHost::PlayByItself() {
  skat::PlayStep(state, random);
}

bool SkatHost::HelpsHuman(int seat) const {
  const skat::SimSkatRound& round = state.GetCurrentRound();
  const int solo = round.SoloPlayer.Value;
  if (round.SoloPlayer == rules::SimPlayer::Invalid || round.IsRamschGame() || seat == solo) return false;
  return !table.IsPlayedByHuman(solo) && table.IsPlayedByHuman(skat::SimSkatHelper::OtherTeamPlayerIndex(seat, solo));
}

// Opponents are as easy as the table says, but a human's partner always plays his best.
rules::SimAction SkatHost::ChooseFor(int seat) {
  if (HelpsHuman(seat)) return skat::AutomaticPlayer{state, {seat}}.Choose();
  if (table.Definition().NonHumanAiType == shared::AiType::Easy) return skat::ChooseInPractice(state, {seat}, random);
  return skat::AutomaticPlayer{state, {seat}, dealsToTry}.Choose();
}

// Nobody becomes the soloist, plays for more, or ends the game early while he looks away.
rules::SimAction SkatHost::ChooseForLate(int seat) {
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding:
      return skat::ToAction(skat::SimSkatBiddingAction::Pass);
    case SimSkatPhase::AnnouncingGrandHand:
      return skat::ToAction(skat::SimSkatAnnounceGrandHandAction::Ramsch);
    case SimSkatPhase::AnnouncingContra:
      return skat::ToAction(skat::SimSkatAnnounceContraReAction::PassContra);
    case SimSkatPhase::AnnouncingRe:
      return skat::ToAction(skat::SimSkatAnnounceContraReAction::PassRe);
    case SimSkatPhase::Play:
      return skat::AutomaticPlayer{state, {seat}, dealsToTry}.ChooseCard();
    default:
      return ChooseFor(seat);
  }
}

// The skat, the game and its level are one decision for a player.
bool SkatHost::IsUnfinished() const {
  const SimSkatPhase last = state.LastPhase();
  return IsAnnouncing(state.CurrentPhase()) && (IsAnnouncing(last) || last == SimSkatPhase::AnnouncingGrandHand);
}

MatchResult SkatHost::Result() const {
  MatchResult result;
  std::vector<int> winsMinusLosses;
  std::vector<int> lossesOfOthers;
  state.GameScores(result.Scores, result.RoundScores, winsMinusLosses, lossesOfOthers, result.Places);
  for (int index = 0; index <= state.CurrentRoundIndex() && state.GetRound(index).ScoreComplete; ++index) {
    const skat::SimSkatRound& round = state.GetRound(index);
    auto& details = result.RoundDetails.emplace_back();
    for (int seat = 0; seat < skat::NumPlayers; ++seat) {
      details[std::to_string(seat)] = CountersOf(round, seat);
      details[TricksOfRound].push_back(std::to_string(skat::At(round.NumTricksWon, {seat})));
    }
  }
  return result;
}

base::Duration SkatHost::TurnTime() const {
  if (IsAnnouncing(state.CurrentPhase())) return 45s;
  return state.CurrentPhase() == SimSkatPhase::Play ? 20s : 15s;
}

// Agents think longer when they have more to choose from, and when the bidding is higher.
base::Duration SkatHost::ThinkingTime() const {
  const auto& round = state.GetCurrentRound();
  if (IsAnnouncing(state.CurrentPhase())) return 3s;
  if (state.CurrentPhase() == SimSkatPhase::Bidding) return 600ms + std::min(round.BiddingStep, 8) * 150ms;
  if (state.CurrentPhase() != SimSkatPhase::Play) return 1s;
  const base::Duration thinking = 400ms + skat::SimSkatPhasePlay::LegalCardActions(round).size() * 150ms;
  // The last trick still lies on the table when somebody leads to the next.
  const bool hasFullTrick = round.NumCardsPlayed > 0 && round.NumCardsPlayed % skat::NumCardsInTrick == 0;
  return hasFullTrick ? thinking + TrickTime : thinking;
}

base::Duration SkatHost::ViewingTime() const {
  if (state.CurrentPhase() == SimSkatPhase::DealOver) return 3500ms;
  return state.CurrentPhase() == SimSkatPhase::PlayEarlyExit ? 2s : 0s;
}

bool SkatHost::IsPause() const {
  const SimSkatPhase phase = state.CurrentPhase();
  return phase == SimSkatPhase::GameReady || phase == SimSkatPhase::RamschStart || phase == SimSkatPhase::RoundOver;
}

std::vector<rules::GameServerMessage> SkatHost::MessagesFor(int seat, const Turn& turn) const {
  return skat::MessagesForSeat(state, seat, table.PlayerOrder(), {turn.Start, turn.End, turn.LastSend, turn.LengthMs});
}

void SkatHost::Note(const Turn& turn) {
  for (int seat = 0; seat < skat::NumPlayers; ++seat) {
    auto& told = news[static_cast<std::size_t>(seat)];
    // The last message was for the turn that this move has ended.
    if (!told.empty()) told.pop_back();
    auto latest = MessagesFor(seat, turn);
    told.insert(told.end(), std::make_move_iterator(latest.begin()), std::make_move_iterator(latest.end()));
  }
}

void SkatHost::Tell(int seat, rules::CoreGameStep& step) {
  for (const auto& message : std::exchange(news[static_cast<std::size_t>(seat)], {}))
    step.Messages.push_back(skat::SkatGameServerMessageUtils::GetSerializedMessage(message));
}

void SkatHost::Remind(int seat, const Turn& turn, rules::CoreGameStep& step) {
  step.Messages = {skat::SkatGameServerMessageUtils::GetSerializedMessage(MessagesFor(seat, turn).back())};
}

}  // namespace service
