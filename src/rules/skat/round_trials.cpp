#include "rules/skat/round_trials.h"

#include <algorithm>

#include "rules/skat/claims.h"
#include "rules/skat/discard.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimPlayer;

// Winning counts far more than the points.
constexpr float WorthOfWinning = 100;
constexpr float WorthOfSchneider = 10;

}  // namespace

RoundTrials::RoundTrials(const SimSkatState& state, SimPlayer thinker, int count)
    : round(state.GetCurrentRound()), player(thinker), pointsToWin(PointsForSolo(round)) {
  const SeatKnowledge knowledge{state, player};
  auto random = knowledge.Random();
  for (int index = 0; index < count; ++index) {
    deals.push_back(knowledge.Deal(random));
    if (index % 2 == 0) DiscardForSolo(knowledge, deals.back());
  }
}

// A player who took the skat has hardly discarded the cards that he needs most. But some do, so only every other deal
// is corrected.
void RoundTrials::DiscardForSolo(const SeatKnowledge& knowledge, CardsByPlace& deal) const {
  if (round.IsRamschGame() || At(round.AnnouncedHandGame, round.SoloPlayer) != SimSkatAnnounceHandGameAction::TakeSkat)
    return;
  CardSet& hand = At(deal, round.SoloPlayer);
  const CardSet exchanged = deal[SkatPlace] & knowledge.Possible(static_cast<std::size_t>(round.SoloPlayer.Value));
  const CardSet all = hand | exchanged;
  const CardSet discards = CardsToDiscard(all, round.AnnouncedGameType, CountOf(exchanged));
  hand = all & ~discards;
  deal[SkatPlace] = (deal[SkatPlace] & ~exchanged) | discards;
}

OpenDeal RoundTrials::Continue(const CardsByPlace& deal) const {
  const SimSkatTrick& trick = round.CurrentTrick();
  const int forehand = SimSkatHelper::PlayerFromLocation(SimSkatCardLocation::Forehand, round.CurrentRound);
  const SimPlayer leader = round.NumCardsPlayed == 0 ? SimPlayer{forehand} : trick.Leader;
  OpenDeal open{round.AnnouncedGameType, deal, round.IsRamschGame() ? SimPlayer::Invalid : round.SoloPlayer, leader};
  for (const int card : round.CardsInIncompleteTricks()) open.Play(card);
  open.Points = round.Points;
  open.Tricks = round.NumTricksWon;
  return open;
}

int RoundTrials::PointsOfSolo(const OpenDeal& end, const CardsByPlace& deal) const {
  const TrickOrder& order = TrickOrder::Of(round.AnnouncedGameType);
  return At(end.Points, round.SoloPlayer) + order.PointsOfAll(order.RanksOf(deal[SkatPlace]));
}

bool RoundTrials::IsWon(const OpenDeal& end, int points) const {
  return round.IsNullGame() ? At(end.Tricks, round.SoloPlayer) == 0 : points >= pointsToWin;
}

float RoundTrials::WorthOf(const OpenDeal& end, const CardsByPlace& deal) const {
  if (round.IsRamschGame()) return WorthInRamsch(end);
  if (round.IsNullGame()) return IsWon(end, 0) ? WorthOfWinning : -static_cast<float>(end.CardsLeft());
  const int points = PointsOfSolo(end, deal);
  float worth = static_cast<float>(points);
  if (IsWon(end, points)) worth += WorthOfWinning;
  if (points >= PointsForSchneider) worth += WorthOfSchneider;
  if (points <= AllPoints - PointsForSchneider) worth -= WorthOfSchneider;
  return worth;
}

// Only the player with the most points pays, unless he takes all tricks.
bool RoundTrials::PaysForRamsch(const OpenDeal& end) const {
  return At(end.Points, player) == *std::max_element(end.Points.begin(), end.Points.end()) &&
         At(end.Tricks, player) < NumTricks;
}

float RoundTrials::WorthInRamsch(const OpenDeal& end) const {
  const auto own = static_cast<float>(At(end.Points, player));
  if (At(end.Tricks, player) == NumTricks) return own;
  return PaysForRamsch(end) ? -own : -own / 10;
}

// `playOut` tries a card on a deal, plays on to the end, and returns what the result is worth.
template <class Try>
int RoundTrials::BestOf(CardSet choices, Try playOut) const {
  if (CountOf(choices) == 1) return LowestOf(choices);
  int best = NoCard;
  float most = 0;
  for (; choices; choices = WithoutLowest(choices)) {
    const int card = LowestOf(choices);
    float worth = 0;
    for (const CardsByPlace& deal : deals) worth += playOut(card, deal);
    if (best != NoCard && worth <= most) continue;
    best = card;
    most = worth;
  }
  return best;
}

int RoundTrials::BestCard(CardSet choices) const {
  const bool isDefender = !round.IsRamschGame() && player != round.SoloPlayer;
  return BestOf(choices, [&](int card, const CardsByPlace& deal) {
    OpenDeal next = Continue(deal);
    next.Play(card);
    next.PlayOut();
    return isDefender ? -WorthOf(next, deal) : WorthOf(next, deal);
  });
}

int RoundTrials::BestDiscardInRamsch(CardSet choices) const {
  return BestOf(choices, [&](int card, CardsByPlace deal) {
    CardSet& hand = At(deal, player);
    hand &= ~SetOf(card);
    if (CountOf(hand) > NumTricks) hand &= ~CardsToDiscard(hand, round.AnnouncedGameType, 1);
    OpenDeal next = Continue(deal);
    next.PlayOut();
    return WorthInRamsch(next);
  });
}

float RoundTrials::RiskInRamsch() const {
  int lost = 0;
  for (const CardsByPlace& deal : deals) {
    OpenDeal end = Continue(deal);
    end.PlayOut();
    lost += PaysForRamsch(end) ? 1 : 0;
  }
  return static_cast<float>(lost) / static_cast<float>(deals.size());
}

float RoundTrials::SoloChance() const {
  int won = 0;
  for (const CardsByPlace& deal : deals) {
    OpenDeal end = Continue(deal);
    end.PlayOut();
    won += IsWon(end, PointsOfSolo(end, deal)) ? 1 : 0;
  }
  return static_cast<float>(won) / static_cast<float>(deals.size());
}

}  // namespace skat
