#include "rules/tarot/automatic_player.h"

#include <algorithm>
#include <array>

#include "base/collections.h"

namespace tarot {
namespace {

using namespace TarotSharedCoreGameUtils;
using rules::SimAction;

// What a hand must be worth for each contract, from `Small` up. With more players a hand is smaller, and has more
// opponents.
using Limits = std::array<int, 4>;
const Limits& LimitsFor(int seats) {
  static constexpr std::array<Limits, 3> limits{Limits{48, 60, 76, 88}, Limits{37, 48, 60, 72}, Limits{26, 46, 58, 70}};
  return limits[static_cast<std::size_t>(std::clamp(seats, 3, 5) - 3)];
}

int CountOf(const TarotCards& cards, TarotSuit suit) {
  return static_cast<int>(
      std::count_if(cards.begin(), cards.end(), [suit](const auto& card) { return card.Suit == suit; }));
}

bool Holds(const TarotCards& cards, TarotSuit suit, TarotRank rank) {
  return std::any_of(cards.begin(), cards.end(),
                     [&](const auto& card) { return card.Suit == suit && card.Rank == rank; });
}

int WorthOfTrumps(const TarotCards& hand) {
  const int trumps = CountOf(hand, TarotSuit::Trump);
  int worth = trumps >= 4 ? 2 * trumps : 0;
  for (const TarotCardVo& card : hand)
    if (IsTrump(card.Suit) && card.Rank >= TarotRank::Fifteen) worth += 2;
  if (Holds(hand, TarotSuit::Trump, TarotRank::TwentyOne)) worth += 8;
  if (Holds(hand, TarotSuit::Undefined, TarotRank::Excuse)) worth += 8;
  // The One is safe among many other trumps.
  if (Holds(hand, TarotSuit::Trump, TarotRank::One)) worth += std::clamp(2 * (trumps - 3), 0, 9);
  return worth;
}

int WorthOfSuit(const TarotCards& hand, TarotSuit suit) {
  const int length = CountOf(hand, suit);
  if (length == 0) return 5;
  const bool hasKing = Holds(hand, suit, TarotRank::King);
  const bool hasQueen = Holds(hand, suit, TarotRank::Queen);
  int worth = length == 1 ? 3 : std::max(0, length - 4) * 3;
  if (hasKing) worth += 6;
  if (hasQueen) worth += hasKing ? 4 : 3;
  if (Holds(hand, suit, TarotRank::Knight)) worth += 2;
  if (Holds(hand, suit, TarotRank::Jack)) worth += 1;
  return worth;
}

SimAction ChooseBid(const TarotRound& round) {
  const TarotCards& hand = round.Hand(round.ActiveSeat());
  int worth = WorthOfTrumps(hand);
  for (const TarotSuit suit : TarotCoreGameSettings::PipSuits) worth += WorthOfSuit(hand, suit);
  TarotContractType bid = TarotContractType::Pass;
  const Limits& limits = LimitsFor(round.SeatCount());
  for (std::size_t index = 0; index < limits.size(); ++index)
    if (worth >= limits[index])
      bid = static_cast<TarotContractType>(static_cast<int>(TarotContractType::Small) + index);
  const auto choice = round.SelectableContracts();
  const bool isHigher = base::Contains(choice, bid);
  return TarotActions::Of(isHigher ? bid : TarotContractType::Pass);
}

// A partner with the king guards the suit that the taker is short of.
SimAction ChooseCall(const TarotRound& round) {
  const TarotCards& hand = round.Hand(round.ActiveSeat());
  const TarotRank rank = round.CallableRank();
  TarotSuit best = TarotSuit::Diamonds;
  int shortest = TarotCoreGameSettings::NumberOfCards;
  for (const TarotSuit suit : TarotCoreGameSettings::PipSuits) {
    const int length = CountOf(hand, suit);
    if (Holds(hand, suit, rank) || length >= shortest) continue;
    shortest = length;
    best = suit;
  }
  return TarotActions::Of(best);
}

// Saves points, and empties short suits, so that trumps can take their tricks.
SimAction ChooseCardToSetAside(const TarotRound& round) {
  const TarotCards& hand = round.Hand(round.ActiveSeat());
  const auto gain = [&](const TarotCardVo& card) {
    const float safety = Holds(hand, card.Suit, TarotRank::King) ? 3.0F : 0.0F;
    return 1.5F * GetCardScoreValue(card) - safety - 2.0F * static_cast<float>(CountOf(hand, card.Suit));
  };
  const TarotCards cards = round.DiscardableCards();
  return {std::max_element(cards.begin(), cards.end(), [&](const auto& left, const auto& right) {
            return gain(left) < gain(right);
          })->Id};
}

// Estimates what a card of the active player is worth to his side in the current trick.
class TrickPlayer {
 public:
  explicit TrickPlayer(const TarotRound& playedRound) : round(playedRound), seat(round.ActiveSeat()) {
    if (!round.IsTrickFull()) trick = round.Trick().Cards;
    trickPoints = GetCardsScoreSum(trick);
    isLast = static_cast<int>(trick.size()) == round.SeatCount() - 1;
    isFriendWinning = !trick.empty() && IsFriend(round.Trick().WinnerPlayerIndex);
  }

  SimAction Choose() const {
    const TarotCards cards = round.PlayableCards();
    const TarotCardVo* best = &cards.front();
    float most = GainOf(*best);
    for (const TarotCardVo& card : cards) {
      const float gain = GainOf(card);
      if (gain <= most) continue;
      best = &card;
      most = gain;
    }
    return {best->Id};
  }

 private:
  bool IsFriend(int other) const {
    const int taker = round.Contract().PlayerIndex;
    const int partner = round.Team().PartnerPlayerIndex;
    if (seat == taker) return other == partner && round.IsPartnerKnown();
    if (seat == partner) return other == taker;
    return other != taker && (other != partner || !round.IsPartnerKnown());
  }

  float GainOf(const TarotCardVo& card) const {
    if (card.Rank == TarotRank::Excuse) return GainOfExcuse();
    const float points = trickPoints + GetCardScoreValue(card);
    return (2 * ChanceWith(card) - 1) * points - PriceOf(card);
  }

  // The Excuse is lost in the last trick, so it must go in the one before. Earlier it saves a better card.
  float GainOfExcuse() const {
    const auto cardsLeft = round.Hand(seat).size();
    if (cardsLeft == 2) return 100;
    return (isFriendWinning ? trickPoints : -trickPoints) - 1.0F;
  }

  // The chance that his side wins the trick.
  float ChanceWith(const TarotCardVo& card) const {
    if (!IsCardWinningTrick(card, trick)) {
      if (isLast) return isFriendWinning ? 1.0F : 0.0F;
      return isFriendWinning ? 0.65F : 0.2F;
    }
    if (isLast || (IsTrump(card.Suit) && card.Rank == TarotRank::TwentyOne)) return 1;
    if (IsTrump(card.Suit)) return 0.35F + 0.03F * static_cast<float>(card.Rank);
    if (card.Rank == TarotRank::King) return WasSuitPlayed(card.Suit) ? 0.5F : 0.8F;
    return 0.25F;
  }

  bool WasSuitPlayed(TarotSuit suit) const { return trick.empty() && round.WasSuitLed(suit); }

  // What it costs to spend a trump that may be useful later.
  float PriceOf(const TarotCardVo& card) const {
    if (!IsTrump(card.Suit)) return 0;
    if (card.Rank == TarotRank::One) return isLast ? 0 : 3;
    const bool pullsTrumps =
        trick.empty() && seat == round.Contract().PlayerIndex && CountOf(round.Hand(seat), TarotSuit::Trump) > 6;
    return 0.08F * static_cast<float>(card.Rank) + (pullsTrumps ? -1.0F : 0.5F);
  }

  const TarotRound& round;
  const int seat;
  TarotCards trick;
  float trickPoints = 0;
  bool isLast = false;
  bool isFriendWinning = false;
};

}  // namespace

SimAction ChooseAction(const SimTarotState& state) {
  switch (state.CurrentPhase()) {
    case SimTarotPhase::Bidding:
      return ChooseBid(state.Round());
    case SimTarotPhase::CallKing:
      return ChooseCall(state.Round());
    case SimTarotPhase::Dog:
      return ChooseCardToSetAside(state.Round());
    default:
      return TrickPlayer(state.Round()).Choose();
  }
}

void PlayStep(SimTarotState& state, rules::CoreGameRandom& random) {
  if (state.IsChanceNode()) return state.ApplyAction(ChooseDealAction(state, random));
  if (state.IsTransitionNode()) return state.ApplyAction({TarotActions::GoOn});
  state.ApplyAction(ChooseAction(state));
}

}  // namespace tarot
