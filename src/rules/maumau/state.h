#pragma once

#include <memory>
#include <string>
#include <vector>

#include "rules/maumau/fake_card_set.h"
#include "rules/maumau/round.h"
#include "rules/simulation.h"
#include "shared/domains/matchmaking.h"

namespace maumau {

// A match of some rounds under one rule set.
class SimMauMauGame final : public rules::SimGame {
 public:
  SimMauMauGame(int numberOfRounds, int numberOfPlayers, std::string ruleSet,
                MauMauFakeCardSetFactory fakeCardSetFactory = MauMauFakeCardSetFactory{}, bool isFtue = false);

  std::int32_t NumDistinctActions() const override { return 0; }
  // Always draws the same cards. The host of a match creates the state itself, with a seed of its own.
  std::unique_ptr<rules::SimState> NewInitialState() const override;
  std::int32_t NumPlayers() const override { return GetGameType().num_players; }
  double MinUtility() const override { return -1; }
  double MaxUtility() const override { return 1; }
  double UtilitySum() const override { return 0; }
  std::vector<std::int32_t> ObservationTensorShape() const override { return {0}; }

  const MauMauFakeCardSetFactory fakeCardSetFactory;
  // The first match of a player.
  const bool isFtue;
};

struct MauMauGameScores {
  // By seat, over the completed rounds.
  std::vector<int> TotalGameScores;
  // One per round of the match; zeros for the rounds to come.
  std::vector<shared::CoreGameRoundScore> TotalRoundScores;
  // By seat, 0 for the highest total. No place is left out after equal totals.
  std::vector<int> Places;
};

// Where a match stands.
class SimMauMauState final : public rules::SimState {
 public:
  static constexpr int NumRanks52Cards = 13;
  static constexpr int NumRanks32Cards = 8;
  static constexpr int NumSuits = 4;
  static constexpr int NumCardsFullDeck = maumau::NumCardsFullDeck;
  static constexpr int NumCardsCrazyEights = 52;
  static constexpr int NumCardsGerman52 = 52;
  static constexpr int NumCardsGerman32 = 32;
  static constexpr int NumActions = 0;
  static constexpr int ObservationTensorSize = 0;

  SimMauMauState(const SimMauMauGame& game, std::uint64_t seed);

  using SimState::LegalActions;
  rules::SimPlayer CurrentPlayer() const override;
  bool IsTerminal() const override { return phase == SimMauMauPhase::GameOver; }
  std::string ActionToString(rules::SimPlayer player, rules::SimAction action) const override;
  std::vector<rules::SimAction> LegalActions() const override;
  std::vector<rules::SimAction> LegalSimultaneousActions(rules::SimPlayer player) const override;
  // Nothing but zeros; the result is in GameScores.
  std::vector<double> Returns() const override { return returns; }

  const SimMauMauRoundData& GetCurrentRound() const { return GetRound(currentRoundIndex); }
  const SimMauMauRoundData& GetRound(int roundIndex) const { return rounds.at(static_cast<std::size_t>(roundIndex)); }
  int GetNumberOfRounds() const { return static_cast<int>(rounds.size()); }
  int CurrentRoundIndex() const { return currentRoundIndex; }
  SimMauMauPhase CurrentPhase() const { return phase; }
  // Before the latest action.
  SimMauMauPhase LastPhase() const { return lastPhase; }
  bool IsLastRound() const { return GetNumberOfRounds() == currentRoundIndex + 1; }
  bool IsFtue() const { return isFtue; }
  SimMauMauCardLocation CurrentCardLocation(int card) const;
  int CurrentNumberOfCardsDealt() const { return GetCurrentRound().NumCardsDealt; }
  void CardsAtPlayer(int playerIndex, int roundIndex, std::vector<int>& result) const;
  std::vector<int> RoundScores(int roundIndex) const { return GetRound(roundIndex).RoundScores(); }
  std::vector<int> RoundCardAmounts(int roundIndex) const { return GetRound(roundIndex).RoundCardAmounts(); }
  MauMauGameScores GameScores() const;

 protected:
  void DoApplyAction(rules::SimAction action) override;
  void DoApplyActions(std::span<const rules::SimAction> actions) override;

 private:
  SimMauMauRoundData& CurrentRound() { return rounds[static_cast<std::size_t>(currentRoundIndex)]; }
  void ApplyGameStartAction(rules::SimAction action);
  void ApplyGameReadyActions();
  void ApplyRoundStartAction(rules::SimAction action);
  void ApplyRoundOverActions();

  SimMauMauPhase phase = SimMauMauPhase::GameStart;
  SimMauMauPhase lastPhase = SimMauMauPhase::Unknown;
  int currentRoundIndex = 0;
  const std::vector<double> returns;
  const bool isFtue;
  std::vector<SimMauMauRoundData> rounds;
};

// The next card to deal: from the fixed deal if there is one, else any that is left.
rules::SimAction ChooseDealAction(const SimMauMauState& state, rules::CoreGameRandom& random);

}  // namespace maumau
