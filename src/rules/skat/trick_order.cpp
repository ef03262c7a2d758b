#include "rules/skat/trick_order.h"

#include <algorithm>
#include <numeric>
#include <tuple>

#include "rules/skat/helper.h"

namespace skat {
namespace {

using Game = SimSkatAnnounceGameTypeAction;

constexpr std::array PointsFromNothing{0, 2, 3, 4, 10, 11};

}  // namespace

const TrickOrder& TrickOrder::Of(Game game) {
  static const std::array orders{TrickOrder{Game::DiamondsTrump}, TrickOrder{Game::HeartsTrump},
                                 TrickOrder{Game::SpadesTrump},   TrickOrder{Game::ClubsTrump},
                                 TrickOrder{Game::Grand},         TrickOrder{Game::NullGame},
                                 TrickOrder{Game::Ramsch}};
  return orders.at(static_cast<std::size_t>(game) - static_cast<std::size_t>(Game::DiamondsTrump));
}

TrickOrder::TrickOrder(Game game) {
  const auto suitOf = [game](int card) {
    return SimSkatHelper::IsTrump(card, game) ? NumSuits - 1 : SimSkatHelper::CardSuit(card);
  };
  std::iota(cards.begin(), cards.end(), std::uint8_t{0});
  std::sort(cards.begin(), cards.end(), [&](int left, int right) {
    return std::tuple{suitOf(left), SimSkatHelper::CardOrder(left, left, game)} <
           std::tuple{suitOf(right), SimSkatHelper::CardOrder(right, right, game)};
  });
  for (int rank = 0; rank < NumCards; ++rank) {
    const int card = CardAt(rank);
    const auto index = static_cast<std::size_t>(rank);
    ranks[static_cast<std::size_t>(card)] = static_cast<std::uint8_t>(rank);
    points[index] = static_cast<std::uint8_t>(SimSkatHelper::CardValue(card));
    eachSuit[static_cast<std::size_t>(suitOf(card))] |= SetOf(rank);
    const auto worth = std::find(PointsFromNothing.begin(), PointsFromNothing.end(), PointsOf(rank));
    byPoints[static_cast<std::size_t>(worth - PointsFromNothing.begin())] |= SetOf(rank);
  }
  for (int rank = 0; rank < NumCards; ++rank) {
    const auto index = static_cast<std::size_t>(rank);
    const CardSet higher = ~(SetOf(rank) | SetBelow(rank));
    suits[index] = eachSuit[static_cast<std::size_t>(suitOf(CardAt(rank)))];
    above[index] = (suits[index] | Trumps()) & higher;
  }
}

CardSet TrickOrder::RanksOf(CardSet cardNumbers) const {
  CardSet set = 0;
  for (; cardNumbers; cardNumbers = WithoutLowest(cardNumbers)) set |= SetOf(RankOf(LowestOf(cardNumbers)));
  return set;
}

int TrickOrder::TopsOf(CardSet set) const {
  // The count must stop at the last trump.
  const CardSet below = ~Trumps();
  const bool isWith = set >> (NumCards - 1);
  return Trumps() == 0 ? 0 : isWith ? std::countl_one(set & ~below) : std::countl_zero(set | below);
}

int TrickOrder::PointsOfAll(CardSet set) const {
  int sum = 0;
  for (std::size_t index = 1; index < byPoints.size(); ++index)
    sum += PointsFromNothing[index] * CountOf(set & byPoints[index]);
  return sum;
}

int TrickOrder::Richest(CardSet set) const {
  const CardSet plain = set & ~Trumps();
  const CardSet wanted = plain ? plain : set;
  for (std::size_t index = byPoints.size(); index-- > 1;)
    if (const CardSet found = wanted & byPoints[index]) return LowestOf(found);
  return LowestOf(wanted);
}

int TrickOrder::Cheapest(CardSet set) const {
  const CardSet plain = set & ~Trumps();
  const CardSet wanted = plain ? plain : set;
  for (const CardSet alike : byPoints)
    if (const CardSet found = wanted & alike) return LowestOf(found);
  return LowestOf(wanted);
}

}  // namespace skat
