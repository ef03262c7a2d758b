#pragma once

#include <algorithm>
#include <tuple>

#include "base/collections.h"
#include "base/error.h"
#include "rules/skat/helper.h"
#include "rules/skat/state.h"

namespace tools {

using namespace skat;
using rules::SimAction;
using rules::SimPlayer;
using Game = SimSkatAnnounceGameTypeAction;
using Location = SimSkatCardLocation;

constexpr int StrengthToPlay = 8;
constexpr int TrumpsForContra = 4;
constexpr int TrumpsForRe = 7;

template <class Value>
int BestCard(const std::vector<int>& cards, Value value) {
  return *std::max_element(cards.begin(), cards.end(), [&](int left, int right) { return value(left) < value(right); });
}

inline int Points(int card) {
  return SimSkatHelper::CardValue(card);
}

// A beginner who knows the rules, looks only at his own cards and the table, and always decides the same way. Other
// players are measured against him.
class SkatBeginner {
 public:
  SkatBeginner(const SimSkatState& state, rules::SimPlayer player);

  // One of the actions that the rules allow the seat right now.
  rules::SimAction Choose() const;

 private:
  // A game that the hand could be played as, and how good it looks; about 8 is worth playing.
  struct Plan {
    SimSkatAnnounceGameTypeAction game;
    int strength;
    int value;
  };
  std::vector<Plan> Plans() const;
  const Plan* BestPlan(const std::vector<Plan>& plans, int bid) const;

  int CountTrumps() const;

  rules::SimAction Bid() const;
  rules::SimAction Discard() const;
  rules::SimAction AnnounceGame() const;
  rules::SimAction AnswerRestIsMine() const;
  rules::SimAction Play() const;
  int PlayCard() const;
  int Lead() const;
  int Follow() const;

  bool IsSolo() const { return player == round.SoloPlayer; }
  // Low cards are good: in Null for the solo player, in Ramsch for all.
  bool AvoidsTricks() const { return round.IsRamschGame() || (round.IsNullGame() && IsSolo()); }
  bool IsLost() const;
  // Whether these cards take every trick, whatever the others hold.
  bool TakesAllTricks(const std::vector<int>& cards) const;

  const SimSkatState& state;
  const SimSkatRound& round;
  rules::SimPlayer player;
  std::vector<int> hand;
  std::vector<rules::SimAction> legal;
};

inline SkatBeginner::SkatBeginner(const SimSkatState& playedState, SimPlayer playedSeat)
    : state(playedState),
      round(playedState.GetCurrentRound()),
      player(playedSeat),
      hand(round.CardsOf(playedSeat)),
      legal(playedState.LegalActions(playedSeat)) {
  if (legal.empty()) throw base::Error("The seat is not on the move");
}

inline SimAction SkatBeginner::Choose() const {
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding:
      return Bid();
    case SimSkatPhase::AnnouncingGrandHand: {
      const auto plans = Plans();
      const bool isStrong = BestPlan(plans, 0)->game == Game::Grand;
      return isStrong ? legal.front() : legal.back();
    }
    case SimSkatPhase::AnnouncingHandGame:
      return ToAction(SimSkatAnnounceHandGameAction::TakeSkat);
    case SimSkatPhase::AnnouncingDiscardSkat:
      return Discard();
    case SimSkatPhase::AnnouncingGameType:
      return AnnounceGame();
    case SimSkatPhase::AnnouncingContra:
      return CountTrumps() >= TrumpsForContra ? legal.back() : legal.front();
    case SimSkatPhase::AnnouncingRe:
      return CountTrumps() >= TrumpsForRe ? legal.back() : legal.front();
    case SimSkatPhase::PlaySoloRestIsMine:
      return AnswerRestIsMine();
    case SimSkatPhase::PlayTeamGiftRest:
    case SimSkatPhase::PlayTeamPlayOpen:
      return legal.back();
    case SimSkatPhase::Play:
      return Play();
    default:
      // Going on to the next round, accepting a gift, announcing nothing more: always the first choice.
      return legal.front();
  }
}

inline int SkatBeginner::CountTrumps() const {
  return static_cast<int>(std::count_if(
      hand.begin(), hand.end(), [&](int card) { return SimSkatHelper::IsTrump(card, round.AnnouncedGameType); }));
}

// ---- Bidding and announcing ----

inline std::vector<SkatBeginner::Plan> SkatBeginner::Plans() const {
  const auto count = [&](auto condition) {
    return static_cast<int>(std::count_if(hand.begin(), hand.end(), condition));
  };
  const int jacks = count(SimSkatHelper::IsJack);
  const int aces =
      count([](int card) { return SimSkatHelper::CardRank(card) == static_cast<int>(SimSkatRankValue::Ace); });
  const auto valueOf = [&](Game game) {
    bool hasJackOfClubs = false;
    const int tops = SimSkatHelper::CalculateTops(hand, game, hasJackOfClubs);
    return SimSkatHelper::CalculateGameValue(tops, SimSkatAnnounceHandGameAction::TakeSkat, game,
                                             SimSkatAnnounceMultiplierAction::Basic);
  };

  std::vector<Plan> plans;
  for (const Game game : {Game::DiamondsTrump, Game::HeartsTrump, Game::SpadesTrump, Game::ClubsTrump}) {
    const int trumps = count([game](int card) { return SimSkatHelper::IsTrump(card, game); });
    plans.push_back({game, trumps + aces + (jacks + 1) / 2, valueOf(game)});
  }
  plans.push_back({Game::Grand, (jacks + aces) * 2 - 2, valueOf(Game::Grand)});
  const int low = count([](int card) { return SimSkatHelper::NullOrder(SimSkatHelper::CardRank(card)) <= 3; });
  plans.push_back({Game::NullGame, low, valueOf(Game::NullGame)});
  return plans;
}

// The most valuable of the strong games, or the strongest when none is strong enough. Games that are worth the bid come
// before all others.
inline const SkatBeginner::Plan* SkatBeginner::BestPlan(const std::vector<Plan>& plans, int bid) const {
  const auto rank = [bid](const Plan& plan) {
    const bool isStrong = plan.strength >= StrengthToPlay;
    return std::tuple{plan.value >= bid, isStrong, isStrong ? plan.value : plan.strength};
  };
  return &*std::max_element(plans.begin(), plans.end(),
                            [&](const Plan& left, const Plan& right) { return rank(left) < rank(right); });
}

inline SimAction SkatBeginner::Bid() const {
  const bool isBidding = legal.back() == ToAction(SimSkatBiddingAction::Bid);
  const int bid = SimSkatHelper::BiddingValue(round.BiddingStep + (isBidding ? 1 : 0));
  const auto plans = Plans();
  const Plan& plan = *BestPlan(plans, bid);
  return plan.value >= bid && plan.strength >= StrengthToPlay ? legal.back() : legal.front();
}

inline SimAction SkatBeginner::AnnounceGame() const {
  const auto plans = Plans();
  return ToAction(BestPlan(plans, SimSkatHelper::BiddingValue(round.BiddingStep))->game);
}

inline SimAction SkatBeginner::Discard() const {
  const auto plans = Plans();
  const Game game = round.IsRamschGame() ? Game::Ramsch : BestPlan(plans, 0)->game;
  const auto worth = [&](int card) {
    const int order = SimSkatHelper::CardOrder(card, card, game);
    if (game == Game::NullGame || game == Game::Ramsch) return order;
    if (SimSkatHelper::IsTrump(card, game)) return -100 - order;
    const auto suitLength = std::count_if(hand.begin(), hand.end(), [&](int other) {
      return SimSkatHelper::CardSuit(other) == SimSkatHelper::CardSuit(card) && !SimSkatHelper::IsJack(other);
    });
    const bool isAce = SimSkatHelper::CardRank(card) == static_cast<int>(SimSkatRankValue::Ace);
    return (isAce ? -50 : Points(card)) - static_cast<int>(suitLength) * 4;
  };
  std::vector<int> cards;
  for (const SimAction action : legal) cards.push_back(action.Value);
  return {BestCard(cards, worth)};
}

// ---- Playing ----

inline bool SkatBeginner::IsLost() const {
  if (!IsSolo() || round.IsNullGame() || round.IsRamschGame()) return false;
  int pointsOfOthers = 0;
  for (int seat = 0; seat < NumPlayers; ++seat) {
    if (seat != player.Value) pointsOfOthers += At(round.Points, {seat});
  }
  return pointsOfOthers > AllPoints - PointsToWin;
}

inline bool SkatBeginner::TakesAllTricks(const std::vector<int>& cards) const {
  const auto order = [&](int card) { return SimSkatHelper::TrumpOrder(card, round.AnnouncedGameType); };
  int strongestOutside = -1;
  for (int card = 0; card < NumCards; ++card) {
    const bool isPlayed = round.CardLocations[static_cast<std::size_t>(card)] == Location::Trick;
    if (!isPlayed && !base::Contains(cards, card)) strongestOutside = std::max(strongestOutside, order(card));
  }
  return std::all_of(cards.begin(), cards.end(), [&](int card) { return order(card) > strongestOutside; });
}

inline SimAction SkatBeginner::AnswerRestIsMine() const {
  // Whoever claims the rest has laid his cards open.
  const bool isTrue = !round.IsNullGame() && TakesAllTricks(round.CardsOf(round.OpenedPlayer));
  return ToAction(isTrue ? SimSkatPlayAction::AcceptRestIsMine : SimSkatPlayAction::DenyRestIsMine);
}

inline SimAction SkatBeginner::Play() const {
  const auto mayDo = [&](SimSkatPlayAction action) { return base::Contains(legal, ToAction(action)); };
  const bool leads = round.CurrentTrick().CardsPlayed() == 0;
  const bool mayClaim = mayDo(SimSkatPlayAction::RequestRestIsMine) && !round.IsNullGame() && leads && hand.size() > 1;
  if (mayClaim && TakesAllTricks(hand)) return ToAction(SimSkatPlayAction::RequestRestIsMine);
  if (IsLost() && mayDo(SimSkatPlayAction::RequestGiftRest)) return ToAction(SimSkatPlayAction::RequestGiftRest);
  return {PlayCard()};
}

inline int SkatBeginner::PlayCard() const {
  return round.CurrentTrick().CardsPlayed() == 0 ? Lead() : Follow();
}

inline int SkatBeginner::Lead() const {
  const auto strength = [&](int card) { return SimSkatHelper::CardOrder(card, card, round.AnnouncedGameType); };
  if (AvoidsTricks() || round.IsNullGame()) return BestCard(hand, [&](int card) { return -strength(card); });
  // The solo player draws trumps, the defenders play their aces.
  return BestCard(hand, [&](int card) {
    const bool isTrump = SimSkatHelper::IsTrump(card, round.AnnouncedGameType);
    return strength(card) + (isTrump == IsSolo() ? 20 : 0);
  });
}

inline int SkatBeginner::Follow() const {
  const SimSkatTrick& trick = round.CurrentTrick();
  const auto strength = [&](int card) {
    return SimSkatHelper::CardOrder(card, trick.FirstCard(), round.AnnouncedGameType);
  };
  const int best = BestCard(trick.GetCards(), strength);
  std::vector<int> cards;
  std::vector<int> winning;
  for (const SimAction action : legal) {
    if (!SimSkatHelper::IsCardAction(action.Value)) continue;
    cards.push_back(action.Value);
    if (strength(action.Value) > strength(best)) winning.push_back(action.Value);
  }
  if (AvoidsTricks()) {
    // The highest card that doesn't take the trick, else the lowest.
    return BestCard(cards, [&](int card) {
      return strength(card) < strength(best) ? 100 + SimSkatHelper::CardOrder(card, card, round.AnnouncedGameType)
                                             : -strength(card);
    });
  }
  const bool partnerWins = !IsSolo() && trick.CardPlayedByPlayer(round.SoloPlayer.Value) != best;
  const bool isLast = trick.CardsPlayed() == NumCardsInTrick - 1;
  if (partnerWins && (isLast || trick.CardPlayedByPlayer(round.SoloPlayer.Value) != NoCard))
    return BestCard(cards, Points);
  if (!winning.empty() && !partnerWins)
    return BestCard(winning, [&](int card) { return isLast ? Points(card) * 20 - strength(card) : strength(card); });
  return BestCard(cards, [&](int card) { return -Points(card) * 20 - strength(card); });
}

}  // namespace tools
