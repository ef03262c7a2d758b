#include "service/hub/turn_host.h"

#include <algorithm>
#include <random>

#include "base/collections.h"
#include "base/error.h"
#include "rules/messages.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using rules::SimAction;
using rules::SimPlayer;

// A board that keeps sending refused moves gets no more answers.
constexpr int MaxAnswers = 20;
// For the last move to arrive from the app.
constexpr base::Duration SendTime = 500ms;

}  // namespace

TurnHost::TurnHost(MatchTable& matchTable)
    : table(matchTable),
      stepCounts(static_cast<std::size_t>(table.SeatCount())),
      turnSteps(stepCounts),
      answers(stepCounts) {}

std::vector<SimAction> TurnHost::Read(const rules::ByteLists& encoded) const {
  std::vector<SimAction> actions;
  try {
    for (const auto& bytes : encoded) actions.push_back(rules::DecodeAction(bytes));
  } catch (const base::Error&) {
    return {};
  }
  return actions;
}

std::vector<int> TurnHost::Undecided() const {
  std::vector<int> seats;
  for (int seat = 0; seat < table.SeatCount(); ++seat)
    if (!decisions.contains(seat) && !State().LegalActions(SimPlayer{seat}).empty()) seats.push_back(seat);
  return seats;
}

bool TurnHost::MayDo(int seat, SimAction action) const {
  const auto legal = State().LegalActions(SimPlayer{seat});
  return base::Contains(legal, action);
}

void TurnHost::GoOn() {
  const SimPlayer mover = State().CurrentPlayer();
  // A whole deal is one step.
  do {
    BeforeMove();
    PlayByItself();
    StartTurn();
    Note(turn);
  } while (mover == SimPlayer::Chance && State().IsChanceNode());
  Publish(mover, false);
}

void TurnHost::Wait() {
  agents.reset();
  next.reset();
  if (State().IsTerminal()) return End();
  if (State().IsChanceNode() || State().IsTransitionNode()) {
    next = table.After(ViewingTime(), [this] { GoOn(); });
    return;
  }
  // In a pause nobody loses anything by being late.
  const base::TimePoint end = IsPause() ? turn.End : turn.LastSend + SendTime;
  next = table.After(end - turn.Start, [this] { EndTurn(); });
  CallAgents();
}

bool TurnHost::IsAwaited(int seat) const {
  return table.IsPlayedByHuman(seat) && (table.HasCome(seat) || !IsPause());
}

void TurnHost::CallAgents() {
  agents = table.After(ThinkingTime(), [this] {
    auto seats = Undecided();
    if (!IsPlayedByService()) std::erase_if(seats, [this](int seat) { return IsAwaited(seat); });
    DecideFor(seats);
  });
}

void TurnHost::OnPlayerChanged(int seat) {
  const auto seats = Undecided();
  const bool isOnTheMove = State().IsPlayerNode() || State().IsSimultaneousNode();
  if (isOnTheMove && base::Contains(seats, seat)) CallAgents();
}

void TurnHost::DecideFor(const std::vector<int>& seats) {
  if (seats.empty()) return;
  for (const int seat : seats) decisions[seat] = {ChooseFor(seat)};
  ApplyDecisions();
}

void TurnHost::EndTurn() {
  const auto late = Undecided();
  if (late.empty()) return;
  if (table.Now() > turn.End + SleepTime) return RepeatTurn();
  if (!IsPause())
    for (const int seat : late) MissTurn(seat);
  for (const int seat : late) decisions[seat] = {ChooseForLate(seat)};
  ApplyDecisions();
}

// The machine has slept: nobody could play in this turn.
void TurnHost::RepeatTurn() {
  StartTurn();
  answers.assign(answers.size(), 0);
  for (const int seat : Undecided()) Answer(seat);
  Wait();
}

void TurnHost::ApplyDecisions() {
  if (!Undecided().empty()) return;
  if (!IsPause())
    for (const auto& [seat, decision] : decisions) table.CountMove(seat, decision.isByHuman);
  const SimPlayer mover = State().CurrentPlayer();
  const bool isByHuman =
      std::all_of(decisions.begin(), decisions.end(), [](const auto& entry) { return entry.second.isByHuman; });
  if (State().IsPlayerNode()) {
    Play(decisions.at(mover.Value).action);
    while (IsUnfinished()) Play(ChooseFor(mover.Value));
  } else {
    std::vector<SimAction> actions(stepCounts.size(), SimAction::NotParticipatedAction);
    for (const auto& [seat, decision] : decisions) actions[static_cast<std::size_t>(seat)] = decision.action;
    BeforeMove();
    State().ApplyActions(actions);
    StartTurn();
    Note(turn);
  }
  Publish(mover, isByHuman);
}

void TurnHost::Play(SimAction action) {
  BeforeMove();
  State().ApplyAction(action);
  StartTurn();
  Note(turn);
}

void TurnHost::OnMove(int seat, int previousStepIndex, const rules::ByteLists& encoded) {
  // The next step comes anyway: with the start of the match, or when the others have decided.
  if (State().History().empty() || decisions.contains(seat)) return;
  const auto actions = Read(encoded);
  const bool isOld = previousStepIndex < turnSteps[static_cast<std::size_t>(seat)];
  if (isOld || actions.empty() || !MayDo(seat, actions.front())) return Answer(seat);
  if (State().IsSimultaneousNode()) {
    decisions[seat] = {actions.front(), true};
    return ApplyDecisions();
  }
  table.CountMove(seat, true);
  for (std::size_t index = 0; index < actions.size() && MayDo(seat, actions[index]); ++index) {
    Play(actions[index]);
    if (!IsUnfinished()) break;
  }
  Publish(SimPlayer{seat}, true);
}

void TurnHost::StartTurn() {
  const auto length = base::FromSeconds(base::ToSeconds(TurnTime()) * table.Definition().MoveTimeoutFactor);
  turn.Start = table.Now();
  turn.End = turn.Start + length;
  turn.LastSend = turn.End + ExtraTime();
  turn.LengthMs = static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(length).count());
}

rules::CoreGameStep TurnHost::NewStep() const {
  rules::CoreGameStep step;
  // Nobody waits for a player whose cards are played for him.
  step.NextPlayerIndex = IsPlayedByService() ? SimPlayer::Transition.Value : State().CurrentPlayer().Value;
  if (State().IsSimultaneousNode()) step.NextSimultaneousPlayerIndices = Undecided();
  return step;
}

void TurnHost::Publish(SimPlayer mover, bool isByHuman) {
  decisions.clear();
  answers.assign(answers.size(), 0);
  std::vector<rules::CoreGameStep> copies;
  for (std::size_t seat = 0; seat < stepCounts.size(); ++seat) {
    rules::CoreGameStep& step = copies.emplace_back(NewStep());
    step.PlayerIndex = mover.Value;
    step.WasRequestedByHuman = isByHuman;
    Tell(static_cast<int>(seat), step);
    turnSteps[seat] = stepCounts[seat]++;
  }
  table.Publish(std::move(copies));
  Wait();
}

// His board needs to know that it is his turn.
void TurnHost::OnReconnected(int seat) {
  const auto seats = Undecided();
  const bool isHisTurn = !State().History().empty() && (State().IsPlayerNode() || State().IsSimultaneousNode()) &&
                         base::Contains(seats, seat);
  if (isHisTurn) Answer(seat);
}

void TurnHost::Answer(int seat) {
  if (++answers[static_cast<std::size_t>(seat)] > MaxAnswers) return;
  rules::CoreGameStep step = NewStep();
  Remind(seat, turn, step);
  ++stepCounts[static_cast<std::size_t>(seat)];
  table.PublishTo(seat, std::move(step));
}

std::uint64_t SeedFor(const shared::CoreGameDefinition& definition) {
  if (definition.RandomSeed >= 0) return static_cast<std::uint64_t>(definition.RandomSeed);
  std::random_device device;
  return (std::uint64_t{device()} << 32) | device();
}

}  // namespace service
