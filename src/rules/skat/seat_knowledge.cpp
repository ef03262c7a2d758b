#include "rules/skat/seat_knowledge.h"

#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimPlayer;
using Hand = SimSkatAnnounceHandGameAction;

// Very few are needed.
constexpr int MaxTries = 100;

// The last player who took the skat knows what is in it, since he discarded it.
bool KnowsSkat(const SimSkatRound& round, SimPlayer player) {
  const auto seatOf = [&](int seat) { return SimSkatHelper::PlayerIndexToLocation(seat, round.CurrentRound); };
  if (At(round.AnnouncedHandGame, player) != Hand::TakeSkat) return false;
  for (int other = 0; other < NumPlayers; ++other)
    if (seatOf(other) > seatOf(player.Value) && At(round.AnnouncedHandGame, {other}) == Hand::TakeSkat) return false;
  return true;
}

bool IsOpen(const SimSkatState& state, int player) {
  const SimSkatRound& round = state.GetCurrentRound();
  if (player == round.OpenedPlayer.Value) return true;
  // An open hand is shown only after the others have decided whether to double.
  return player == round.SoloPlayer.Value && round.AnnouncedMultiplier == SimSkatAnnounceMultiplierAction::Ouvert &&
         state.CurrentPhase() >= SimSkatPhase::Play;
}

CardSet CardsLike(int first, SimSkatAnnounceGameTypeAction game) {
  CardSet cards = 0;
  const bool isTrump = SimSkatHelper::IsTrump(first, game);
  for (int card = 0; card < NumCards; ++card) {
    const bool isAlike = isTrump || SimSkatHelper::CardSuit(card) == SimSkatHelper::CardSuit(first);
    if (SimSkatHelper::IsTrump(card, game) == isTrump && isAlike) cards |= SetOf(card);
  }
  return cards;
}

}  // namespace

SeatKnowledge::SeatKnowledge(const SimSkatState& state, SimPlayer player) {
  possible.fill(~CardSet{0});
  LookAtCards(state, player);
  LookAtTricks(state.GetCurrentRound());
}

void SeatKnowledge::LookAtCards(const SimSkatState& state, SimPlayer player) {
  const SimSkatRound& round = state.GetCurrentRound();
  const auto look = [&](std::size_t place, const std::vector<int>& cards, bool isKnown) {
    (isKnown ? known[place] : unseen) |= SetOf(cards);
    if (!isKnown) room[place] = static_cast<int>(cards.size());
  };
  for (int seat = 0; seat < NumPlayers; ++seat)
    look(static_cast<std::size_t>(seat), round.CardsOf({seat}), seat == player.Value || IsOpen(state, seat));
  look(SkatPlace, round.CurrentCardsInSkat(), KnowsSkat(round, player));
}

// A player who didn't follow suit has no card of it left.
void SeatKnowledge::LookAtTricks(const SimSkatRound& round) {
  for (int index = 0; index <= round.CurrentTrickIndex(); ++index) {
    const SimSkatTrick& trick = round.Tricks[static_cast<std::size_t>(index)];
    if (trick.CardsPlayed() < 2) continue;
    const CardSet led = CardsLike(trick.FirstCard(), round.AnnouncedGameType);
    for (int position = 1; position < trick.CardsPlayed(); ++position) {
      const int seat = trick.PlayerAtPosition(position);
      if (!(led & SetOf(trick.CardPlayedByPlayer(seat)))) possible[static_cast<std::size_t>(seat)] &= ~led;
    }
  }
}

rules::CoreGameRandom SeatKnowledge::Random() const {
  std::uint64_t seed = unseen;
  for (const CardSet cards : known) seed = seed * 0x100000001b3 ^ cards;
  return rules::CoreGameRandom{seed};
}

CardsByPlace SeatKnowledge::Deal(rules::CoreGameRandom& random) const {
  CardsByPlace cards;
  for (int tries = 0; tries < MaxTries; ++tries)
    if (TryToDeal(cards, random)) break;
  return cards;
}

// Cards with the fewest possible places come first. The more room a place has, the likelier it gets the card.
bool SeatKnowledge::TryToDeal(CardsByPlace& cards, rules::CoreGameRandom& random) const {
  cards = known;
  auto left = room;
  const auto canLie = [&](int card, std::size_t place) { return (Possible(place) & SetOf(card)) != 0; };
  const auto deal = [&](int card) {
    int free = 0;
    for (std::size_t place = 0; place < left.size(); ++place) free += canLie(card, place) ? left[place] : 0;
    if (free == 0) return false;
    int target = random.Next(free);
    std::size_t place = 0;
    while (!canLie(card, place) || (target -= left[place]) >= 0) ++place;
    cards[place] |= SetOf(card);
    --left[place];
    return true;
  };
  for (int places = 1; places <= NumPlayers; ++places) {
    for (CardSet rest = unseen; rest; rest = WithoutLowest(rest)) {
      const int card = LowestOf(rest);
      int count = 0;
      for (std::size_t place = 0; place < left.size(); ++place) count += canLie(card, place) ? 1 : 0;
      if (count == places && !deal(card)) return false;
    }
  }
  return true;
}

}  // namespace skat
