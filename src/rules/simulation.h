#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace rules {

// A seat at the table (0, 1, 2, ...), or one of the special values below.
struct SimPlayer {
  std::int32_t Value = 0;

  static const SimPlayer Default;
  // A random event is due.
  static const SimPlayer Chance;
  // Several seats act at once.
  static const SimPlayer Simultaneous;
  static const SimPlayer Invalid;
  // The game is over.
  static const SimPlayer Terminal;
  // The game continues with an action that needs no decision.
  static const SimPlayer Transition;

  static constexpr SimPlayer FromInt(std::int32_t value) { return {value}; }
  constexpr bool operator==(const SimPlayer&) const = default;
  std::string ToString() const;
};
inline constexpr SimPlayer SimPlayer::Default{0};
inline constexpr SimPlayer SimPlayer::Chance{-1};
inline constexpr SimPlayer SimPlayer::Simultaneous{-2};
inline constexpr SimPlayer SimPlayer::Invalid{-3};
inline constexpr SimPlayer SimPlayer::Terminal{-4};
inline constexpr SimPlayer SimPlayer::Transition{-5};

// A decision in a game; each possible one has its own number.
struct SimAction {
  std::int32_t Value = 0;

  // Also means "no card" where a number stands for a card.
  static const SimAction InvalidAction;
  // For a seat that takes no part in a simultaneous move.
  static const SimAction NotParticipatedAction;

  static constexpr SimAction FromInt(std::int32_t value) { return {value}; }
  constexpr bool operator==(const SimAction&) const = default;
  std::string ToString() const;
};
inline constexpr SimAction SimAction::InvalidAction{-1};
inline constexpr SimAction SimAction::NotParticipatedAction{-2};

namespace GenericActions {
inline constexpr std::int32_t DummyAction = 0;
}

// One entry of a state's history.
struct SimPlayerAction {
  SimPlayer Player;
  std::vector<SimAction> Actions;
};

// What kind of game a rules engine plays.
struct SimGameType {
  enum class Dynamics { Simultaneous, Sequential, MeanField };
  enum class ChanceMode { Deterministic, ExplicitStochastic, SampledStochastic };
  enum class Information { OneShot, PerfectInformation, ImperfectInformation };
  enum class Utility { ZeroSum, ConstantSum, GeneralSum, Identical };
  enum class RewardModel { Rewards, Terminal };

  std::string ShortName;
  std::string LongName;
  std::string Ruleset;
  Dynamics dynamics{};
  ChanceMode chanceMode{};
  Information information{};
  Utility utility{};
  RewardModel rewardModel{};
  std::int32_t num_players = 0;
  std::int32_t num_rounds = 0;
  bool provides_information_state_tensor = false;
  bool provides_observation_tensor = false;
};

enum class SimStateType { Terminal, Chance, Decision, Transition };
enum class SimTensorLayout { HWC, CHW };

class SimState;

// Describes a game and creates the states of its matches, which it must outlive.
class SimGame {
 public:
  explicit SimGame(SimGameType gameType) : type(std::move(gameType)) {}
  virtual ~SimGame() = default;

  virtual std::int32_t NumDistinctActions() const = 0;
  virtual std::unique_ptr<SimState> NewInitialState() const = 0;
  virtual std::int32_t NumPlayers() const = 0;
  virtual double MinUtility() const = 0;
  virtual double MaxUtility() const = 0;
  virtual double UtilitySum() const = 0;
  virtual std::vector<std::int32_t> InformationStateTensorShape() const;
  virtual std::vector<std::int32_t> ObservationTensorShape() const;
  virtual SimTensorLayout ObservationTensorLayout() const { return SimTensorLayout::CHW; }

  const SimGameType& GetGameType() const { return type; }
  std::int32_t ObservationTensorSize() const;
  std::int32_t InformationStateTensorSize() const;

 private:
  SimGameType type;
};

// The state of a match: whose move it is, what is legal, and the result so far. Actions are applied without a check, so
// callers that receive moves from a peer first look them up in `LegalActions(player)`.
class SimState {
 public:
  explicit SimState(const SimGame& game);
  virtual ~SimState() = default;

  virtual SimPlayer CurrentPlayer() const = 0;
  virtual bool IsTerminal() const = 0;
  virtual std::string ActionToString(SimPlayer player, SimAction action) const = 0;
  // Empty for a seat that is not on the move.
  virtual std::vector<SimAction> LegalActions(SimPlayer player) const;
  // The legal actions of the current player.
  virtual std::vector<SimAction> LegalActions() const = 0;
  virtual std::vector<SimAction> LegalSimultaneousActions(SimPlayer player) const = 0;
  virtual std::vector<float> ObservationTensor(SimPlayer player) const;
  virtual std::vector<float> InformationStateTensor(SimPlayer player) const;
  virtual std::vector<double> Rewards() const;
  virtual std::vector<double> Returns() const = 0;
  virtual double PlayerReward(SimPlayer player) const;
  virtual double PlayerReturn(SimPlayer player) const;
  virtual bool IsChanceNode() const { return CurrentPlayer() == SimPlayer::Chance; }
  virtual bool IsTransitionNode() const { return CurrentPlayer() == SimPlayer::Transition; }
  virtual bool IsPlayerNode() const { return CurrentPlayer().Value >= 0; }
  virtual std::string ToString() const { return {}; }

  // Replays this match on a fresh state of the same game.
  void Clone(SimState& target) const;
  void ApplyAction(SimAction action);
  // One action per seat.
  void ApplyActions(std::span<const SimAction> actions);

  bool IsSimultaneousNode() const { return CurrentPlayer() == SimPlayer::Simultaneous; }
  bool IsPlayerActing(SimPlayer player) const { return player == CurrentPlayer() || IsSimultaneousNode(); }
  // Only for a single player's turn; use `LegalActions(player)` while several seats act at once.
  bool IsActionLegalForCurrentPlayer(SimAction action) const;

  const SimGame& Game() const { return game; }
  std::int32_t MoveNumber() const { return static_cast<std::int32_t>(history.size()); }
  const std::vector<SimPlayerAction>& History() const { return history; }

 protected:
  virtual void DoApplyAction(SimAction action) = 0;
  virtual void DoApplyActions(std::span<const SimAction> actions) = 0;

  const std::int32_t NumDistinctActions;
  const std::int32_t NumPlayers;

 private:
  const SimGame& game;
  std::vector<SimPlayerAction> history;
};

}  // namespace rules
