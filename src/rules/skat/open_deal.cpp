#include "rules/skat/open_deal.h"

namespace skat {

OpenDeal::OpenDeal(Game playedGame, const CardsByPlace& cards, rules::SimPlayer soloPlayer, rules::SimPlayer leader)
    : order(&TrickOrder::Of(playedGame)), game(playedGame), solo(soloPlayer.Value), turn(leader.Value) {
  for (std::size_t seat = 0; seat < hands.size(); ++seat) hands[seat] = order->RanksOf(cards[seat]);
}

void OpenDeal::PlayRank(int rank) {
  hands[static_cast<std::size_t>(turn)] &= ~SetOf(rank);
  if (cardsInTrick == 0) suitLed = order->SuitOf(rank);
  if (cardsInTrick == 0 || (order->Above(best) & SetOf(rank))) {
    best = rank;
    winner = turn;
  }
  pointsInTrick += order->PointsOf(rank);
  turn = SeatAfter(turn);
  if (++cardsInTrick == NumCardsInTrick) EndTrick();
}

void OpenDeal::EndTrick() {
  Points[static_cast<std::size_t>(winner)] += pointsInTrick;
  ++Tricks[static_cast<std::size_t>(winner)];
  turn = winner;
  suitLed = 0;
  cardsInTrick = pointsInTrick = 0;
}

void OpenDeal::PlayOut() {
  const bool isNull = game == Game::NullGame;
  while (HandOf(turn) && !(isNull && Tricks[static_cast<std::size_t>(solo)] > 0)) PlayRank(Choose());
}

int OpenDeal::Choose() const {
  const CardSet choices = Choices();
  if (CountOf(choices) == 1) return LowestOf(choices);
  if (game == Game::Ramsch || (game == Game::NullGame && turn == solo)) return suitLed ? StayBelow() : LeadLow();
  if (game == Game::NullGame) return suitLed ? FollowAgainstNull() : LeadAgainstNull();
  return suitLed ? Follow() : Lead();
}

// ---- For points ----

bool OpenDeal::Holds(int rank) const {
  const CardSet led = suitLed ? suitLed : order->SuitOf(rank);
  int seat = SeatAfter(turn);
  for (int behind = NumCardsInTrick - 1 - cardsInTrick; behind > 0; --behind, seat = SeatAfter(seat))
    if (!AreFriends(turn, seat) && MayTake(seat, rank, led)) return false;
  return true;
}

int OpenDeal::Lead() const {
  if (turn == solo) {
    const int trump = LeadTrump();
    if (trump != NoCard) return trump;
  }
  // Trumps that needn't be led now win the lead back later.
  const CardSet plain = HandOf(turn) & ~order->Trumps();
  const CardSet hand = plain ? plain : HandOf(turn);
  CardSet sure = 0;
  for (const CardSet suit : order->Suits()) {
    const CardSet held = hand & suit;
    if (held && Holds(HighestOf(held))) sure |= SetOf(HighestOf(held));
  }
  if (sure) return order->Richest(sure);
  CardSet longest = 0;
  for (const CardSet suit : order->Suits())
    if (CountOf(hand & suit) > CountOf(longest)) longest = hand & suit;
  return order->Cheapest(longest);
}

// The solo player takes the trumps out of the other hands first.
int OpenDeal::LeadTrump() const {
  const CardSet own = HandOf(turn) & order->Trumps();
  CardSet others = 0;
  for (int seat = 0; seat < NumPlayers; ++seat)
    if (seat != turn) others |= HandOf(seat) & order->Trumps();
  if (!own || !others) return NoCard;
  if (HighestOf(own) > HighestOf(others)) return HighestOf(own);
  return CountOf(own) > CountOf(others) / 2 ? order->Cheapest(own) : NoCard;
}

int OpenDeal::Follow() const {
  const CardSet choices = Choices();
  if (AreFriends(turn, winner) && Holds(best)) return order->Richest(choices);
  CardSet sure = 0;
  for (CardSet taking = choices & order->Above(best); taking; taking = WithoutLowest(taking))
    if (Holds(LowestOf(taking))) sure |= SetOf(LowestOf(taking));
  if (sure) return order->Richest(sure);
  // The partner, who plays next, may still take the trick.
  const int next = SeatAfter(turn);
  if (!IsLast() && AreFriends(turn, next) && MayTake(next, best, suitLed)) return order->Richest(choices);
  return order->Cheapest(choices);
}

// ---- For no trick ----

int OpenDeal::LeadLow() const {
  int lowest = NoCard;
  int fewest = NumCards;
  for (const CardSet suit : order->Suits()) {
    const CardSet held = HandOf(turn) & suit;
    if (!held) continue;
    const int below = CountOf(suit & SetBelow(LowestOf(held)));
    if (below < fewest) {
      fewest = below;
      lowest = LowestOf(held);
    }
  }
  return lowest;
}

int OpenDeal::StayBelow() const {
  const CardSet choices = Choices();
  if (!(choices & suitLed)) return GetRid(choices);
  const CardSet below = choices & ~order->Above(best);
  if (below) return HighestOf(below);
  return IsLast() ? HighestOf(choices) : LowestOf(choices);
}

// The card that others can stay below most easily, preferably the only one of its suit.
int OpenDeal::GetRid(CardSet choices) const {
  int worst = NoCard;
  int most = -1;
  for (const CardSet suit : order->Suits()) {
    const CardSet held = choices & suit;
    if (!held) continue;
    const int under = 2 * CountOf(suit & SetBelow(LowestOf(held))) + CountOf(suit & SetBelow(HighestOf(held)));
    if (under <= most) continue;
    most = under;
    worst = HighestOf(held);
  }
  return worst;
}

// A card that the solo player can't stay below, else a low one of a suit that he has.
int OpenDeal::LeadAgainstNull() const {
  const CardSet hand = HandOf(turn);
  int chosen = NoCard;
  for (const CardSet suit : order->Suits()) {
    const CardSet held = hand & suit;
    const CardSet his = HandOf(solo) & suit;
    if (!held || !his) continue;
    if (LowestOf(held) < LowestOf(his)) return LowestOf(held);
    chosen = LowestOf(held);
  }
  return chosen == NoCard ? LowestOf(hand) : chosen;
}

// Keeps the low cards, which can catch the solo player.
int OpenDeal::FollowAgainstNull() const {
  const CardSet choices = Choices();
  const CardSet his = HandOf(solo) & suitLed;
  const bool isSoloNext = !IsLast() && SeatAfter(turn) == solo;
  const CardSet below = winner == solo                             ? choices & ~order->Above(best)
                        : isSoloNext && his && (choices & suitLed) ? choices & SetBelow(LowestOf(his))
                                                                   : 0;
  return HighestOf(below ? below : choices);
}

}  // namespace skat
