#include "rules/skat/claims.h"

#include <algorithm>
#include <numeric>

namespace skat {
namespace {

using rules::SimPlayer;

CardSet WithoutHighest(CardSet cards) {
  return cards ? cards & ~SetOf(HighestOf(cards)) : cards;
}

}  // namespace

int PointsOfDefenders(const SimSkatRound& round) {
  return std::accumulate(round.Points.begin(), round.Points.end(), 0) - round.PointsSoloForOthers();
}

int PointsForSolo(const SimSkatRound& round) {
  using Multiplier = SimSkatAnnounceMultiplierAction;
  // After a refused claim he needs all remaining points.
  if (round.NeedToWinFollowUpTricksPlayer == round.SoloPlayer) return AllPoints - PointsOfDefenders(round);
  if (round.AnnouncedMultiplier >= Multiplier::SchwarzAnnounced) return AllPoints;
  return round.AnnouncedMultiplier == Multiplier::SchneiderAnnounced ? PointsForSchneider : PointsToWin;
}

Claims::Claims(const SimSkatState& state, SimPlayer seeingPlayer)
    : round(state.GetCurrentRound()), order(TrickOrder::Of(round.AnnouncedGameType)), player(seeingPlayer) {
  const SeatKnowledge knowledge{state, player};
  for (std::size_t seat = 0; seat < holdings.size(); ++seat) {
    const SimPlayer owner{static_cast<int>(seat)};
    holdings[seat].cards = order.RanksOf(knowledge.Known()[seat] | knowledge.Possible(seat));
    holdings[seat].count = static_cast<int>(round.CardsOf(owner).size());
    holdings[seat].isBehind = round.CurrentTrick().CardPlayedByPlayer(owner.Value) == NoCard;
  }
  for (const int card : round.CardsInIncompleteTricks()) {
    const int rank = order.RankOf(card);
    if (best == NoCard) suitLed = order.SuitOf(rank);
    if (best == NoCard || (order.Above(best) & SetOf(rank))) best = rank;
  }
}

std::vector<Claims::Holding> Claims::OthersThan(SimPlayer claimer) const {
  std::vector<Holding> others;
  for (int seat = 0; seat < NumPlayers; ++seat)
    if (seat != claimer.Value) others.push_back(At(holdings, {seat}));
  return others;
}

bool Claims::TakesTheRest(SimPlayer claimer) const {
  if (round.IsNullGame()) return TakesNone(claimer);
  const CardSet hand = At(holdings, claimer).cards;
  const auto others = OthersThan(claimer);
  const auto holds = [&](CardSet left, const std::vector<Holding>& against) {
    return std::all_of(against.begin(), against.end(), [&](const Holding& other) { return TakesAll(left, other); });
  };
  if (best == NoCard) return holds(hand, others);
  for (CardSet choices = hand & suitLed ? hand & suitLed : hand; choices; choices = WithoutLowest(choices)) {
    const int card = LowestOf(choices);
    if (!TakesTrick(card, others)) continue;
    // A player who must follow suit plays his lowest card, and keeps the dangerous ones.
    auto later = others;
    for (Holding& other : later) {
      if (!other.isBehind) continue;
      --other.count;
      if (!other.MustFollow(suitLed)) continue;
      const CardSet following = other.cards & suitLed;
      other.cards &= ~following;
      other.cards |= WithoutLowest(following);
    }
    if (holds(hand & ~SetOf(card), later)) return true;
  }
  return false;
}

bool Claims::TakesTrick(int rank, const std::vector<Holding>& others) const {
  if (!(order.Above(best) & SetOf(rank))) return false;
  return std::none_of(others.begin(), others.end(), [&](const Holding& other) {
    const CardSet choices = other.MustFollow(suitLed) ? other.cards & suitLed : other.cards;
    return other.isBehind && (choices & order.Above(rank));
  });
}

// The claimer leads his highest cards, trumps first, and the other plays his lowest ones. As long as the other can
// follow, his highest possible card must be beaten.
bool Claims::TakesAll(CardSet hand, const Holding& other) const {
  for (const CardSet suit : order.Suits()) {
    CardSet own = hand & suit;
    const CardSet against = other.cards & suit;
    const int followed = std::min(CountOf(own), CountOf(against));
    for (int trick = 1; trick < followed; ++trick) own = WithoutHighest(own);
    if (followed > 0 && HighestOf(own) < HighestOf(against)) return false;
  }
  const CardSet trumps = order.Trumps();
  return !(hand & ~trumps) || CountOf(other.cards & trumps) <= CountOf(hand & trumps);
}

// Tries each hand that the hidden player may hold: all unseen cards except those in the skat.
bool Claims::TakesNone(SimPlayer claimer) const {
  NullEnding::Hands hands{};
  for (std::size_t seat = 0; seat < hands.size(); ++seat) hands[seat] = holdings[seat].cards;
  const SimPlayer hidden{3 - claimer.Value - player.Value};
  const CardSet possible = At(holdings, hidden).cards;
  const int inSkat = CountOf(possible) - At(holdings, hidden).count;

  const SimSkatTrick& played = round.CurrentTrick();
  const NullEnding::Trick trick{suitLed, best, played.WinningPlayer(round.AnnouncedGameType), played.CardsPlayed()};
  NullEnding ending{claimer.Value};
  const auto isHeld = [&](CardSet skat) {
    At(hands, hidden) = possible & ~skat;
    return ending.IsWon(hands, trick, claimer.Value);
  };
  if (inSkat == 0) return isHeld(0);
  for (CardSet one = possible; one; one = WithoutLowest(one)) {
    for (CardSet other = one; other; other = WithoutLowest(other)) {
      const CardSet skat = SetOf(LowestOf(one)) | SetOf(LowestOf(other));
      if (CountOf(skat) == inSkat && !isHeld(skat)) return false;
    }
  }
  return true;
}

bool Claims::MayBelievePartner() const {
  if (round.IsNullGame()) return true;
  const SimPlayer partner{3 - player.Value - round.SoloPlayer.Value};
  const CardSet his = At(holdings, partner).cards;
  const CardSet own = At(holdings, player).cards;
  // Sooner or later the highest trump takes a trick.
  const CardSet trumps = (his | own) & order.Trumps();
  if (trumps && (SetOf(HighestOf(trumps)) & own)) return false;
  return best == NoCard || (his & order.Above(best));
}

bool Claims::IsDecided() const {
  const int needed = PointsForSolo(round);
  return round.PointsSoloForOthers() >= needed || PointsOfDefenders(round) > AllPoints - needed;
}

bool Claims::IsCaughtBy(SimPlayer claimer) const {
  const SimPlayer partner{3 - claimer.Value - player.Value};
  const CardSet own = At(holdings, player).cards;
  const Holding& other = At(holdings, partner);
  if (best != NoCard || CountOf(other.cards) > other.count) return false;
  for (CardSet lead = At(holdings, claimer).cards; lead; lead = WithoutLowest(lead)) {
    const int card = LowestOf(lead);
    const CardSet following = own & order.SuitOf(card);
    const CardSet covering = other.cards & order.SuitOf(card);
    if (!following || LowestOf(following) < card) continue;
    if (!covering || LowestOf(covering) < LowestOf(following)) return true;
  }
  return false;
}

}  // namespace skat
