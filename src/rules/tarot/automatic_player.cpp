#include "rules/tarot/automatic_player.h"

#include <algorithm>
#include <array>
#include <bit>

#include "base/collections.h"

namespace tarot {
namespace {

using namespace TarotSharedCoreGameUtils;
using rules::SimAction;

// What a hand must be worth for each contract, from `Small` up. With more players a hand is smaller, and has more
// opponents.
using Limits = std::array<int, 4>;
const Limits& LimitsFor(int seats) {
  static constexpr std::array<Limits, 3> limits{Limits{48, 58, 70, 80}, Limits{37, 46, 60, 70}, Limits{26, 36, 50, 60}};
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

// A partner with the king helps most in the suit that the taker leads most.
SimAction ChooseCall(const TarotRound& round) {
  const TarotCards& hand = round.Hand(round.ActiveSeat());
  const TarotRank rank = round.CallableRank();
  TarotSuit best = TarotSuit::Diamonds;
  int longest = -1;
  for (const TarotSuit suit : TarotCoreGameSettings::PipSuits) {
    const int length = CountOf(hand, suit);
    if (Holds(hand, suit, rank) || length <= longest) continue;
    longest = length;
    best = suit;
  }
  return TarotActions::Of(best);
}

// Empties short suits, so that trumps can take their tricks, and saves points.
SimAction ChooseCardToSetAside(const TarotRound& round) {
  const TarotCards& hand = round.Hand(round.ActiveSeat());
  const auto gain = [&](const TarotCardVo& card) {
    const float safety = Holds(hand, card.Suit, TarotRank::King) ? 0.5F : 0.0F;
    return 0.1F * GetCardScoreValue(card) - safety - static_cast<float>(CountOf(hand, card.Suit));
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
    isLeading = !GetLeadingCard(trick);
    isFriendWinning = !isLeading && IsFriend(round.Trick().WinnerPlayerIndex);
  }

  SimAction Choose() {
    const TarotCards cards = round.PlayableCards();
    if (cards.size() == 1) return {cards.front().Id};
    CountUnseenCards();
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

  // He remembers what was played, so he knows what the others and the dog still have, but not who has it.
  void CountUnseenCards() {
    float count = 0;
    const auto add = [&](const TarotCards& cards) {
      count += static_cast<float>(cards.size());
      for (const TarotCardVo& card : cards)
        if (card.Rank != TarotRank::Excuse)
          unseen[static_cast<std::size_t>(card.Suit)] |= 1U << static_cast<int>(card.Rank);
    };
    for (int other = 0; other < round.SeatCount(); ++other)
      if (other != seat) add(round.Hand(other));
    if (seat != round.Contract().PlayerIndex || !round.HasDogTurn()) add(round.Dog());
    const float share = static_cast<float>(round.Hand(seat).size()) / std::max(count, 1.0F);
    chanceOfNone[0] = 1;
    for (std::size_t cards = 1; cards < chanceOfNone.size(); ++cards)
      chanceOfNone[cards] = chanceOfNone[cards - 1] * std::max(1 - share, 0.0F);
  }

  int CountUnseen(TarotSuit suit, TarotRank above = TarotRank::Excuse) const {
    return std::popcount(unseen[static_cast<std::size_t>(suit)] >> (static_cast<int>(above) + 1));
  }

  // The chance that another player has no card of the suit above the rank.
  float ChanceOfNone(int other, TarotSuit suit, TarotRank above = TarotRank::Excuse) const {
    if (round.IsKnownToLack(other, suit)) return 1;
    return chanceOfNone[static_cast<std::size_t>(CountUnseen(suit, above))];
  }

  float ChanceToBeat(int other, const TarotCardVo& card, TarotSuit led) const {
    const float chanceToTrump = IsTrump(led) ? 1 : ChanceOfNone(other, led);
    if (IsTrump(card.Suit)) return chanceToTrump * (1 - ChanceOfNone(other, TarotSuit::Trump, card.Rank));
    return 1 - ChanceOfNone(other, led, card.Rank) + chanceToTrump * (1 - ChanceOfNone(other, TarotSuit::Trump));
  }

  // The chance that his side wins the trick.
  float ChanceWith(const TarotCardVo& card) const {
    const bool isWinning = card.Rank != TarotRank::Excuse && IsCardWinningTrick(card, trick);
    if (!isWinning && !isFriendWinning) return 0;
    const int seats = round.SeatCount();
    const int first = round.SeatOfTrickCard(0);
    const auto winner = static_cast<std::size_t>((round.Trick().WinnerPlayerIndex - first + seats) % seats);
    const TarotCardVo& highest = isWinning ? card : trick[winner];
    const TarotSuit led = isLeading ? card.Suit : GetLeadingCard(trick)->Suit;
    float chance = 1;
    for (int next = 1; next < seats - static_cast<int>(trick.size()); ++next) {
      const int other = (seat + next) % seats;
      if (!IsFriend(other)) chance *= 1 - ChanceToBeat(other, highest, led);
    }
    return chance;
  }

  float GainOf(const TarotCardVo& card) const {
    // The Excuse is lost in the last trick, so it must go in the one before. Earlier it saves a better card.
    const bool isExcuse = card.Rank == TarotRank::Excuse;
    if (isExcuse && round.Hand(seat).size() == 2) return 100;
    // The Excuse and the Twenty-one bring their points in any trick.
    const bool isSafe = isExcuse || card.Rank == TarotRank::TwentyOne;
    const float points = trickPoints + (isSafe ? 0 : GetCardScoreValue(card));
    return (2 * ChanceWith(card) - 1) * points - PriceOf(card);
  }

  // What it costs to spend a card that may be useful later, or to lead it.
  float PriceOf(const TarotCardVo& card) const {
    if (card.Rank == TarotRank::Excuse) return 1;
    if (IsTrump(card.Suit)) return PriceOfTrump(card.Rank);
    if (!isLeading) return 0;
    // Long suits last longest. A court card is easily lost to a higher one.
    float price = -0.2F * static_cast<float>(CountOf(round.Hand(seat), card.Suit));
    if (card.Rank > TarotRank::Ten && CountUnseen(card.Suit, card.Rank) > 0) price += 2;
    // An opposing taker has to spend a trump.
    const int taker = round.Contract().PlayerIndex;
    if (!IsFriend(taker) && round.IsKnownToLack(taker, card.Suit)) price -= 2.5F;
    return price;
  }

  float PriceOfTrump(TarotRank rank) const {
    const int own = CountOf(round.Hand(seat), TarotSuit::Trump);
    const int others = CountUnseen(TarotSuit::Trump);
    // The One is brought home as soon as another has led.
    if (rank == TarotRank::One) return isLeading ? 8 : 0;
    // A taker with many trumps hunts for the One. Of those that are equally good for it he leads the lowest.
    const bool isOneOut = others > CountUnseen(TarotSuit::Trump, TarotRank::One);
    if (isLeading && isOneOut && 5 * own > 4 * others && seat == round.Contract().PlayerIndex)
      return 0.001F * static_cast<float>(rank) - 3;
    return 0.12F * static_cast<float>(rank);
  }

  const TarotRound& round;
  const int seat;
  TarotCards trick;
  float trickPoints = 0;
  bool isLeading = false;
  bool isFriendWinning = false;
  // One bit a rank, by suit.
  std::array<std::uint32_t, 5> unseen{};
  // The chance that a hand has none of so many cards.
  std::array<float, 22> chanceOfNone{};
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
