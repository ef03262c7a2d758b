#include "service/hub/skat_host.h"

#include <algorithm>
#include <random>

#include "base/error.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using rules::SimAction;
using rules::SimPlayer;
using skat::SimSkatPhase;

constexpr int RoundsUnlessAsked = 3;
// A board that sends one refused move after the other is not in need of help.
constexpr int MaxReminders = 20;
// For the way of the last move from the app to here.
constexpr base::Duration SendTime = 500ms;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  if (definition.NumberOfRounds <= 0) return RoundsUnlessAsked;
  return std::min(definition.NumberOfRounds, skat::SimSkatHelper::MaxRounds);
}

// Nobody may find out the cards from their seed, so it is a long one unless a certain deal is wanted.
rules::CoreGameRandom DealerFor(const shared::CoreGameDefinition& definition) {
  if (definition.RandomSeed >= 0) return rules::CoreGameRandom(std::int32_t{definition.RandomSeed});
  std::random_device device;
  return rules::CoreGameRandom((std::uint64_t{device()} << 32) | device());
}

base::Duration TurnTime(SimSkatPhase phase) {
  switch (phase) {
    case SimSkatPhase::AnnouncingDiscardSkat:
    case SimSkatPhase::AnnouncingGameType:
    case SimSkatPhase::AnnouncingMultiplier:
      return 45s;
    case SimSkatPhase::Play:
      return 20s;
    default:
      return 15s;
  }
}

// Before the match goes on by itself: the tables of the players need the time to show what happened.
base::Duration ShowTime(SimSkatPhase phase) {
  if (phase == SimSkatPhase::DealOver) return 3500ms;
  return phase == SimSkatPhase::PlayEarlyExit ? 2s : 0s;
}

// Only said to go on, so that nobody loses his seat by it.
bool IsPause(SimSkatPhase phase) {
  return phase == SimSkatPhase::GameReady || phase == SimSkatPhase::RamschStart || phase == SimSkatPhase::RoundOver;
}

// Apps send the skat, the game and its level in one message.
bool IsAnnouncing(SimSkatPhase phase) {
  return phase == SimSkatPhase::AnnouncingDiscardSkat || phase == SimSkatPhase::AnnouncingGameType ||
         phase == SimSkatPhase::AnnouncingMultiplier;
}

std::vector<SimAction> Decode(const rules::ByteLists& encoded) {
  std::vector<SimAction> actions;
  try {
    for (const auto& bytes : encoded) actions.push_back(rules::DecodeAction(bytes));
  } catch (const base::Error&) {
    return {};
  }
  return actions;
}

}  // namespace

SkatHost::SkatHost(MatchTable& matchTable)
    : table(matchTable),
      game(RoundsOf(table.Definition()), skat::NumPlayers, table.Definition().Ruleset),
      state(game),
      random(DealerFor(table.Definition())) {}

std::vector<int> SkatHost::Undecided() const {
  std::vector<int> seats;
  if (state.IsPlayerNode()) seats = {state.CurrentPlayer().Value};
  if (state.IsSimultaneousNode()) seats = state.GetCurrentRound().SimultaneousPlayerIndices;
  std::erase_if(seats, [this](int seat) { return decisions.contains(seat); });
  return seats;
}

bool SkatHost::MayDo(int seat, SimAction action) const {
  const auto legal = state.LegalActions(SimPlayer{seat});
  return std::find(legal.begin(), legal.end(), action) != legal.end();
}

// ---- The course of the match ----

void SkatHost::GoOn() {
  const SimPlayer mover = state.CurrentPlayer();
  state.SetLastPhase();
  skat::PlayStep(state, random);
  Note();
  Publish(mover, false);
}

void SkatHost::Wait() {
  agents.reset();
  if (state.IsTerminal()) return Finish();
  if (state.IsChanceNode() || state.IsTransitionNode()) {
    next = table.After(ShowTime(state.CurrentPhase()), [this] { GoOn(); });
    return;
  }
  next = table.After(times.Timeout - times.LastApplied, [this] { EndTurn(); });
  CallAgents();
}

void SkatHost::CallAgents() {
  // The last trick still lies on the table when somebody leads to the next.
  const auto& round = state.GetCurrentRound();
  const bool leads = round.NumCardsPlayed > 0 && round.NumCardsPlayed % skat::NumCardsInTrick == 0;
  agents = table.After(leads ? 2s : 1s, [this] {
    auto seats = Undecided();
    std::erase_if(seats, [this](int seat) { return table.IsPlayedByHuman(seat); });
    DecideFor(seats);
  });
}

void SkatHost::OnPlayerChanged(int seat) {
  const auto seats = Undecided();
  if (std::find(seats.begin(), seats.end(), seat) != seats.end()) CallAgents();
}

void SkatHost::DecideFor(const std::vector<int>& seats) {
  if (seats.empty()) return;
  for (const int seat : seats) decisions[seat] = {skat::AutomaticPlayer{state, {seat}}.Choose()};
  ApplyDecisions();
}

void SkatHost::EndTurn() {
  const auto late = Undecided();
  if (!IsPause(state.CurrentPhase()))
    for (const int seat : late) table.MissMove(seat);
  DecideFor(late);
}

void SkatHost::ApplyDecisions() {
  if (!Undecided().empty()) return;
  const SimPlayer mover = state.CurrentPlayer();
  const bool isByHuman =
      std::all_of(decisions.begin(), decisions.end(), [](const auto& entry) { return entry.second.isByHuman; });
  if (state.IsPlayerNode()) {
    Play(decisions.at(mover.Value).action);
    // An agent announces all at once, as apps do.
    while (IsAnnouncing(state.LastPhase()) && IsAnnouncing(state.CurrentPhase()))
      Play(skat::AutomaticPlayer{state, mover}.Choose());
  } else {
    std::vector<SimAction> actions(skat::NumPlayers, SimAction::NotParticipatedAction);
    for (const auto& [seat, decision] : decisions) actions[static_cast<std::size_t>(seat)] = decision.action;
    state.SetLastPhase();
    state.ApplyActions(actions);
    Note();
  }
  Publish(mover, isByHuman);
}

void SkatHost::Play(SimAction action) {
  state.SetLastPhase();
  state.ApplyAction(action);
  Note();
}

void SkatHost::OnMove(int seat, int previousStepIndex, const rules::ByteLists& encoded) {
  // The next step comes anyway: with the start of the match, or when the others have decided.
  if (state.History().empty() || decisions.contains(seat)) return;
  const auto actions = Decode(encoded);
  const bool isOld = previousStepIndex < turnSteps[static_cast<std::size_t>(seat)];
  if (isOld || actions.empty() || !MayDo(seat, actions.front())) return Remind(seat);
  if (state.IsSimultaneousNode()) {
    decisions[seat] = {actions.front(), true};
    return ApplyDecisions();
  }
  for (std::size_t index = 0; index < actions.size() && MayDo(seat, actions[index]); ++index) {
    Play(actions[index]);
    if (!IsAnnouncing(state.CurrentPhase())) break;
  }
  Publish(SimPlayer{seat}, true);
}

void SkatHost::Finish() {
  next.reset();
  MatchResult result;
  std::vector<int> winsMinusLosses;
  std::vector<int> lossesOfOthers;
  state.GameScores(result.Scores, result.RoundScores, winsMinusLosses, lossesOfOthers, result.Places);
  table.Finish(std::move(result));
}

// ---- What the players hear ----

void SkatHost::StartTurn() {
  const base::Duration length = TurnTime(state.CurrentPhase());
  times.LastApplied = table.Now();
  times.Timeout = times.LastApplied + length;
  times.Next = times.Timeout - SendTime;
  times.NextTimeoutMs = static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(length).count());
}

void SkatHost::Note() {
  StartTurn();
  for (int seat = 0; seat < skat::NumPlayers; ++seat) {
    auto& told = news[static_cast<std::size_t>(seat)];
    // It ends with the turn that this move has ended.
    if (!told.empty()) told.pop_back();
    auto latest = skat::MessagesForSeat(state, seat, table.PlayerOrder(), times);
    told.insert(told.end(), std::make_move_iterator(latest.begin()), std::make_move_iterator(latest.end()));
  }
}

rules::CoreGameStep SkatHost::NewStep() const {
  rules::CoreGameStep step;
  step.NextPlayerIndex = state.CurrentPlayer().Value;
  if (state.IsSimultaneousNode())
    step.NextSimultaneousPlayerIndices = state.GetCurrentRound().SimultaneousPlayerIndices;
  return step;
}

void SkatHost::Publish(SimPlayer mover, bool isByHuman) {
  std::vector<rules::CoreGameStep> copies;
  for (std::size_t seat = 0; seat < skat::NumPlayers; ++seat) {
    rules::CoreGameStep& step = copies.emplace_back(NewStep());
    step.PlayerIndex = mover.Value;
    step.WasRequestedByHuman = isByHuman;
    for (const auto& message : news[seat])
      step.Messages.push_back(skat::SkatGameServerMessageUtils::GetSerializedMessage(message));
    news[seat].clear();
    turnSteps[seat] = stepCounts[seat]++;
  }
  decisions.clear();
  reminders = 0;
  table.Publish(std::move(copies));
  Wait();
}

void SkatHost::Remind(int seat) {
  if (++reminders > MaxReminders) return;
  const auto turn = skat::MessagesForSeat(state, seat, table.PlayerOrder(), times).back();
  rules::CoreGameStep step = NewStep();
  step.Messages = {skat::SkatGameServerMessageUtils::GetSerializedMessage(turn)};
  ++stepCounts[static_cast<std::size_t>(seat)];
  table.PublishTo(seat, std::move(step));
}

}  // namespace service
