#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/skat/accounting.h"
#include "rules/skat/phases.h"
#include "rules/skat/round.h"
#include "shared/domains/matchmaking.h"

namespace skat {

struct SkatRuleSet {
  // Skat as in tournaments: bonuses for games won, nothing else.
  static constexpr const char* TurnierSkat = "skat-turnier";
  // Skat as in pubs: Contra, Re and Ramsch.
  static constexpr const char* KneipenSkat = "skat-kneipe";

  static const std::map<std::string, int, std::less<>>& RulesetLookup();
  // 0 for an unknown name, and an empty name for an unknown number.
  static int FromString(std::string_view name);
  static std::string FromInt(int value);
};

// How a table settles a match.
struct SkatAccountingMode {
  static constexpr const char* FixedEntry = "fixed-entry";
  static constexpr const char* CentSkat = "cent-skat";
  static constexpr const char* ListTournament = "list-tournament";
};

class SimSkatGame final : public rules::SimGame {
 public:
  // With a `price`, the points are paid: whoever gets the most coins wins, and no bonuses are added.
  SimSkatGame(int numberOfRounds, int numberOfPlayers, std::string ruleset, std::optional<PointPrice> price = {});

  const std::optional<PointPrice> Price;

  std::int32_t NumDistinctActions() const override { return NumActions; }
  std::unique_ptr<rules::SimState> NewInitialState() const override;
  std::int32_t NumPlayers() const override { return skat::NumPlayers; }
  double MinUtility() const override { return -1; }
  double MaxUtility() const override { return 1; }
  double UtilitySum() const override { return 0; }
  std::vector<std::int32_t> ObservationTensorShape() const override { return {skat::ObservationTensorSize}; }
};

// A whole match of three players.
class SimSkatState final : public rules::SimState {
 public:
  explicit SimSkatState(const SimSkatGame& game);

  const bool ContraReEnabled;
  const bool RamschEnabled;
  const bool SeegerFabianScoringSystem;

  using SimState::LegalActions;
  rules::SimPlayer CurrentPlayer() const override;
  bool IsTerminal() const override { return phase == SimSkatPhase::GameOver; }
  std::string ActionToString(rules::SimPlayer player, rules::SimAction action) const override;
  std::vector<rules::SimAction> LegalActions() const override;
  std::vector<rules::SimAction> LegalSimultaneousActions(rules::SimPlayer player) const override;
  std::vector<float> ObservationTensor(rules::SimPlayer) const override { return {}; }
  std::vector<double> Returns() const override { return returns; }
  std::string ToString() const override;

  bool IsKneipenRuleset() const;
  SimSkatPhase CurrentPhase() const { return phase; }
  // The phase at the last call of `SetLastPhase()`, to detect a change.
  SimSkatPhase LastPhase() const { return lastPhase; }
  void SetLastPhase() { lastPhase = phase; }

  int CurrentRoundIndex() const { return currentRoundIndex; }
  const SimSkatRound& GetRound(int roundIndex) const { return *rounds.at(static_cast<std::size_t>(roundIndex)); }
  const SimSkatRound& GetCurrentRound() const { return GetRound(currentRoundIndex); }

  void CardsAtPlayer(int playerIndex, int roundIndex, std::vector<int>& result) const;
  SimSkatCardLocation CurrentCardLocation(int card) const;
  bool IsFinalTrick() const { return GetCurrentRound().CurrentTrickIndex() == NumTricks - 1; }
  // The moment to show the hand of the solo player.
  bool IsFirstTrickAfterOuvertAnnounced() const;

  void CurrentBiddingLocations(SimSkatCardLocation& biddingLocation, SimSkatCardLocation& listeningLocation) const;
  bool BiddingLocationsChanged() const;
  bool ListeningLocationsChanged() const;
  PerPlayer BiddingValues(int roundIndex) const { return GetRound(roundIndex).BiddingValues; }
  int NextBiddingValue(int roundIndex) const;

  SimSkatAnnounceGameTypeAction AnnouncedGameType(int round) const { return GetRound(round).AnnouncedGameType; }
  SimSkatAnnounceMultiplierAction AnnouncedMultiplier(int round) const { return GetRound(round).AnnouncedMultiplier; }
  const auto& AnnouncedHandGame(int round) const { return GetRound(round).AnnouncedHandGame; }
  SimSkatAnnounceContraReAction AnnouncedContraRe(int round) const { return GetRound(round).AnnouncedContraRe; }
  rules::SimPlayer SoloPlayer(int round) const { return GetRound(round).SoloPlayer; }
  rules::SimPlayer OpenedPlayer(int round) const { return GetRound(round).OpenedPlayer; }
  rules::SimPlayer JungfrauPlayer(int round) const { return GetRound(round).JungfrauPlayer; }
  rules::SimPlayer DurchmarschPlayer(int round) const { return GetRound(round).DurchmarschPlayer; }

  // The trick of the last card played, and the last complete trick.
  rules::SimPlayer TrickBeforeLeader() const { return GetCurrentRound().CurrentTrickBefore().Leader; }
  std::vector<int> TrickBeforeCards() const { return GetCurrentRound().CurrentTrickBefore().GetCards(); }
  rules::SimPlayer PreviousTrickLeader() const { return GetCurrentRound().PreviousTrick().Leader; }
  std::vector<int> PreviousTrickCards() const { return GetCurrentRound().PreviousTrick().GetCards(); }
  rules::SimPlayer PreviousTrickWinner() const { return GetCurrentRound().PreviousTrick().Winner; }

  PerPlayer RoundScores(int roundIndex) const { return GetRound(roundIndex).RoundScores(); }
  // The totals with their bonuses, and the places: 0 for the first; equal players share a place.
  void GameScores(std::vector<int>& totalGameScores, std::vector<shared::CoreGameRoundScore>& totalRoundScores,
                  std::vector<int>& winsMinusLosesScores, std::vector<int>& opponentLosesScores,
                  std::vector<int>& places) const;

 private:
  void DoApplyAction(rules::SimAction action) override;
  void DoApplyActions(std::span<const rules::SimAction> actions) override;
  void StartRound();
  SimSkatRound& Round() { return *rounds[static_cast<std::size_t>(currentRoundIndex)]; }

  const std::optional<PointPrice> price;
  SimSkatPhase lastPhase = SimSkatPhase::GameStart;
  SimSkatPhase phase = SimSkatPhase::GameStart;
  int currentRoundIndex = 0;
  std::vector<double> returns;
  std::vector<std::unique_ptr<SimSkatRound>> rounds;
};

}  // namespace skat
