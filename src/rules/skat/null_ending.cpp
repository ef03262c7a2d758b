#include "rules/skat/null_ending.h"

namespace skat {
namespace {

// The others lead their lowest cards: for each of them the solo player needs a lower one.
bool StaysBelow(CardSet own, CardSet against) {
  for (; own && against; own = WithoutLowest(own), against = WithoutLowest(against))
    if (LowestOf(own) > LowestOf(against)) return false;
  return true;
}

}  // namespace

bool NullEnding::IsWon(const Hands& hands, const Trick& trick, int turn) {
  if (trick.cardsPlayed == NumCardsInTrick) return trick.winner != solo && IsWon(hands, {}, trick.winner);
  if (++positions > MostPositions) return false;
  const bool isSolo = turn == solo;
  if (trick.cardsPlayed == 0 && !isSolo && IsSafe(hands)) return true;
  for (CardSet choices = ChoicesOf(hands, trick, turn); choices; choices = WithoutLowest(choices))
    if (IsWonAfter(LowestOf(choices), hands, trick, turn) == isSolo) return isSolo;
  return !isSolo;
}

bool NullEnding::IsWonAfter(int rank, Hands hands, Trick trick, int turn) {
  hands[static_cast<std::size_t>(turn)] &= ~SetOf(rank);
  if (trick.cardsPlayed == 0) trick.suitLed = order.SuitOf(rank);
  if (trick.cardsPlayed == 0 || (order.Above(trick.best) & SetOf(rank))) {
    trick.best = rank;
    trick.winner = turn;
  }
  ++trick.cardsPlayed;
  return IsWon(hands, trick, (turn + 1) % NumPlayers);
}

bool NullEnding::IsSafe(const Hands& hands) const {
  const CardSet own = hands[static_cast<std::size_t>(solo)];
  for (const CardSet suit : order.Suits())
    for (int seat = 0; seat < NumPlayers; ++seat)
      if (seat != solo && !StaysBelow(own & suit, hands[static_cast<std::size_t>(seat)] & suit)) return false;
  return true;
}

// Cards with no other player's card between them are alike: one of them is enough.
CardSet NullEnding::ChoicesOf(const Hands& hands, const Trick& trick, int turn) const {
  const CardSet hand = hands[static_cast<std::size_t>(turn)];
  const CardSet choices = hand & trick.suitLed ? hand & trick.suitLed : hand;
  if (turn == solo && trick.cardsPlayed > 0) return ChoicesOfSolo(choices, trick);
  const CardSet others = (hands[0] | hands[1] | hands[2] | (trick.best == NoCard ? 0 : SetOf(trick.best))) & ~hand;
  CardSet distinct = 0;
  for (const CardSet suit : order.Suits()) {
    int last = NoCard;
    for (CardSet held = choices & suit; held; held = WithoutLowest(held)) {
      const int rank = LowestOf(held);
      if (last == NoCard || (others & (SetOf(rank) - SetOf(last)))) distinct |= SetOf(rank);
      last = rank;
    }
  }
  return distinct;
}

// The solo player keeps his lower cards, unless he must go above the others and hope that a later card beats his.
CardSet NullEnding::ChoicesOfSolo(CardSet choices, const Trick& trick) const {
  if (choices & trick.suitLed) {
    const CardSet below = choices & ~order.Above(trick.best);
    return below ? SetOf(HighestOf(below)) : choices;
  }
  CardSet highest = 0;
  for (const CardSet suit : order.Suits())
    if (choices & suit) highest |= SetOf(HighestOf(choices & suit));
  return highest;
}

}  // namespace skat
