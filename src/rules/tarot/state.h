#pragma once

#include <optional>

#include "rules/random.h"
#include "rules/simulation.h"
#include "rules/tarot/messages.h"
#include "rules/tarot/round.h"

namespace tarot {

// What comes next. The events of a phase are sent as one message.
enum class SimTarotPhase {
  GameStart,
  Deal,
  BiddingStart,
  Bidding,
  CallKingStart,
  CallKing,
  DogStart,
  Dog,
  TrickStart,
  Trick,
  TrickOver,
  RoundOver,
  GameOver
};
BOOST_DESCRIBE_ENUM(SimTarotPhase, GameStart, Deal, BiddingStart, Bidding, CallKingStart, CallKing, DogStart, Dog,
                    TrickStart, Trick, TrickOver, RoundOver, GameOver)

// The numbers of all decisions. Cards come first, in the order of the deck's pictures: the Excuse, the plain suits, the
// trumps.
namespace TarotActions {
inline constexpr int Bid = TarotCoreGameSettings::NumberOfCards;
inline constexpr int Call = Bid + 6;
inline constexpr int GoOn = Call + 4;
inline constexpr int Count = GoOn + 1;

constexpr rules::SimAction Of(TarotContractType contract) {
  return {Bid + static_cast<int>(contract)};
}
constexpr rules::SimAction Of(TarotSuit calledSuit) {
  return {Call + static_cast<int>(calledSuit)};
}
}  // namespace TarotActions

// The id of a card is its number.
TarotCardVo CardOf(int number);

class SimTarotGame final : public rules::SimGame {
 public:
  SimTarotGame(int numberOfRounds, int numberOfPlayers);

  std::int32_t NumDistinctActions() const override { return TarotActions::Count; }
  std::unique_ptr<rules::SimState> NewInitialState() const override;
  std::int32_t NumPlayers() const override { return GetGameType().num_players; }
  double MinUtility() const override { return -1; }
  double MaxUtility() const override { return 1; }
  double UtilitySum() const override { return 0; }
};

// Where a match stands.
class SimTarotState final : public rules::SimState {
 public:
  explicit SimTarotState(const SimTarotGame& game);

  using SimState::LegalActions;
  rules::SimPlayer CurrentPlayer() const override;
  bool IsTerminal() const override { return phase == SimTarotPhase::GameOver; }
  std::string ActionToString(rules::SimPlayer player, rules::SimAction action) const override;
  std::vector<rules::SimAction> LegalActions() const override;
  std::vector<rules::SimAction> LegalSimultaneousActions(rules::SimPlayer) const override { return {}; }
  // By the total scores, from -1 to 1.
  std::vector<double> Returns() const override;

  SimTarotPhase CurrentPhase() const { return phase; }
  // Before the latest action.
  SimTarotPhase LastPhase() const { return lastPhase; }
  int CurrentRoundIndex() const { return roundIndex; }
  bool IsLastRound() const { return roundIndex + 1 == static_cast<int>(results.size()); }
  // The latest round, until the next one is dealt.
  const TarotRound& Round() const { return *round; }
  // One per round, including those to come.
  const std::vector<TarotRoundResult>& Results() const { return results; }

 protected:
  void DoApplyAction(rules::SimAction action) override;
  void DoApplyActions(std::span<const rules::SimAction>) override {}

 private:
  void NewDeal() { round.emplace(NumPlayers, roundIndex % NumPlayers); }
  void DealCard(int card);
  void GoOnAfterBid();
  void GoOnAfterCall();
  void StartTricks();
  void EndRound();

  SimTarotPhase phase = SimTarotPhase::GameStart;
  SimTarotPhase lastPhase = SimTarotPhase::GameStart;
  int roundIndex = 0;
  bool isRoundOver = false;
  // The number of deals in this round that nobody wanted to play.
  int passedDeals = 0;
  std::optional<TarotRound> round;
  std::vector<bool> isDealt;
  std::vector<TarotRoundResult> results;
};

// Any card that is left.
rules::SimAction ChooseDealAction(const SimTarotState& state, rules::CoreGameRandom& random);

}  // namespace tarot
