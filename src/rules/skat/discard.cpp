#include "rules/skat/discard.h"

#include "rules/skat/trick_order.h"

namespace skat {
namespace {

using Game = SimSkatAnnounceGameTypeAction;

// Points are safe in the skat, and short suits can be trumped; aces and trumps stay.
int WorthInSkat(int rank, CardSet hand, const TrickOrder& order) {
  const CardSet suit = order.SuitOf(rank);
  const int points = order.PointsOf(rank);
  if (suit == order.Trumps()) return -100 - rank;
  return (order.Above(rank) & suit ? points : -50) - 4 * CountOf(hand & suit);
}

// For a player who wants no trick, a card is more dangerous the more lower cards the others have.
int DangerOf(int rank, CardSet hand, const TrickOrder& order) {
  const CardSet below = order.SuitOf(rank) & SetBelow(rank);
  return 2 * CountOf(below & ~hand) - 3 * CountOf(below & hand);
}

}  // namespace

CardSet CardsToDiscard(CardSet cards, Game game, int count) {
  const TrickOrder& order = TrickOrder::Of(game);
  const bool avoidsTricks = game == Game::NullGame || game == Game::Ramsch;
  CardSet hand = order.RanksOf(cards);
  // Jacks can't be discarded in Ramsch.
  const CardSet kept = game == Game::Ramsch ? order.Trumps() : 0;
  CardSet discards = 0;
  for (int index = 0; index < count && (hand & ~kept); ++index) {
    int best = NoCard;
    int most = 0;
    for (CardSet rest = hand & ~kept; rest; rest = WithoutLowest(rest)) {
      const int rank = LowestOf(rest);
      const int worth = avoidsTricks ? DangerOf(rank, hand, order) : WorthInSkat(rank, hand, order);
      if (best != NoCard && worth <= most) continue;
      best = rank;
      most = worth;
    }
    hand &= ~SetOf(best);
    discards |= SetOf(order.CardAt(best));
  }
  return discards;
}

}  // namespace skat
