#include "rules/simulation.h"

#include <fmt/format.h>
#include <functional>
#include <numeric>

#include "base/collections.h"
#include "base/error.h"

namespace rules {
namespace {

std::int32_t SizeOf(const std::vector<std::int32_t>& shape) {
  return shape.empty() ? 0 : std::accumulate(shape.begin(), shape.end(), 1, std::multiplies<>{});
}

double EntryOf(const std::vector<double>& values, SimPlayer player) {
  if (player.Value < 0 || static_cast<std::size_t>(player.Value) >= values.size())
    throw base::Error(fmt::format("No seat {}", player.Value));
  return values[static_cast<std::size_t>(player.Value)];
}

}  // namespace

std::string SimPlayer::ToString() const {
  return fmt::format("P:{}", Value);
}
std::string SimAction::ToString() const {
  return fmt::format("A:{}", Value);
}

std::vector<std::int32_t> SimGame::InformationStateTensorShape() const {
  throw base::Error("InformationStateTensorShape unimplemented.");
}
std::vector<std::int32_t> SimGame::ObservationTensorShape() const {
  throw base::Error("ObservationTensorShape unimplemented.");
}
std::int32_t SimGame::ObservationTensorSize() const {
  return SizeOf(ObservationTensorShape());
}
std::int32_t SimGame::InformationStateTensorSize() const {
  return SizeOf(InformationStateTensorShape());
}

SimState::SimState(const SimGame& stateGame)
    : NumDistinctActions(stateGame.NumDistinctActions()), NumPlayers(stateGame.NumPlayers()), game(stateGame) {}

std::vector<SimAction> SimState::LegalActions(SimPlayer player) const {
  if (IsTerminal() || !IsPlayerActing(player)) return {};
  return IsSimultaneousNode() ? LegalSimultaneousActions(player) : LegalActions();
}

std::vector<float> SimState::ObservationTensor(SimPlayer) const {
  return std::vector<float>(static_cast<std::size_t>(game.ObservationTensorSize()));
}
std::vector<float> SimState::InformationStateTensor(SimPlayer) const {
  return std::vector<float>(static_cast<std::size_t>(game.InformationStateTensorSize()));
}

std::vector<double> SimState::Rewards() const {
  return IsTerminal() ? Returns() : std::vector<double>(static_cast<std::size_t>(NumPlayers));
}
double SimState::PlayerReward(SimPlayer player) const {
  return EntryOf(Rewards(), player);
}
double SimState::PlayerReturn(SimPlayer player) const {
  return EntryOf(Returns(), player);
}

void SimState::Clone(SimState& target) const {
  for (const SimPlayerAction& entry : history) {
    if (entry.Actions.size() > 1) {
      target.ApplyActions(entry.Actions);
    } else {
      target.ApplyAction(entry.Actions.at(0));
    }
  }
}

void SimState::ApplyAction(SimAction action) {
  const SimPlayer player = CurrentPlayer();
  DoApplyAction(action);
  history.push_back({player, {action}});
}

// The entry names the player on the move afterwards, since no single player was on the move before.
void SimState::ApplyActions(std::span<const SimAction> actions) {
  DoApplyActions(actions);
  history.push_back({CurrentPlayer(), {actions.begin(), actions.end()}});
}

bool SimState::IsActionLegalForCurrentPlayer(SimAction action) const {
  const auto legal = LegalActions(CurrentPlayer());
  return base::Contains(legal, action);
}

}  // namespace rules
