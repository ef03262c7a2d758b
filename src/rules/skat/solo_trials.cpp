#include "rules/skat/solo_trials.h"

#include <algorithm>

#include "rules/skat/discard.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimPlayer;
using Game = SimSkatAnnounceGameTypeAction;
using Hand = SimSkatAnnounceHandGameAction;

constexpr std::array Games{Game::DiamondsTrump, Game::HeartsTrump, Game::SpadesTrump,
                           Game::ClubsTrump,    Game::Grand,       Game::NullGame};
// A won game is worth more than its value, since won games decide a match.
constexpr int BonusForGame = 50;
// Who holds all Jacks is expected to play a Grand. He gains as much as in a suit game, which is safer but worth less.
constexpr float BonusForGrand = 100;
// How many cards are considered for the skat.
constexpr int CardsToTry = 6;

int ValueOf(Game game, Hand hand, int tops, int points) {
  using Multiplier = SimSkatAnnounceMultiplierAction;
  const int base = SimSkatHelper::GetBasicValue(game, hand, Multiplier::Basic);
  if (game == Game::NullGame) return base;
  const bool isSchneider = points >= PointsForSchneider || points <= AllPoints - PointsForSchneider;
  return base * (1 + tops + (hand == Hand::HandGame ? 1 : 0) + (isSchneider ? 1 : 0));
}

}  // namespace

SoloTrials::SoloTrials(const SimSkatState& state, SimPlayer soloPlayer, int count)
    : knowledge(state, soloPlayer),
      player(soloPlayer),
      forehand{SimSkatHelper::PlayerFromLocation(SimSkatCardLocation::Forehand, state.CurrentRoundIndex())} {
  auto random = knowledge.Random();
  for (int index = 0; index < count; ++index) deals.push_back(knowledge.Deal(random));
}

float SoloTrials::ScoreOn(const CardsByPlace& deal, const Plan& plan, Hand hand, int bid) const {
  CardsByPlace cards = deal;
  CardSet& own = At(cards, player);
  if (hand == Hand::TakeSkat) {
    own |= cards[SkatPlace];
    cards[SkatPlace] = plan.discards ? plan.discards : CardsToDiscard(own, plan.game);
    own &= ~cards[SkatPlace];
  }
  const TrickOrder& order = TrickOrder::Of(plan.game);
  const int tops = order.TopsOf(order.RanksOf(own | cards[SkatPlace]));
  OpenDeal round{plan.game, cards, player, forehand};
  round.PlayOut();
  const int points = At(round.Points, player) + order.PointsOfAll(order.RanksOf(cards[SkatPlace]));
  const int value = ValueOf(plan.game, hand, tops, points);
  const bool isWon = plan.game == Game::NullGame ? At(round.Tricks, player) == 0 : points >= PointsToWin;
  return static_cast<float>(isWon && value >= bid ? value + BonusForGame : -2 * std::max(value, bid) - BonusForGame);
}

float SoloTrials::ScoreOf(const Plan& plan, Hand hand, int bid) const {
  float sum = 0;
  for (const CardsByPlace& deal : deals) sum += ScoreOn(deal, plan, hand, bid);
  const TrickOrder& order = TrickOrder::Of(plan.game);
  const CardSet own = order.RanksOf(At(knowledge.Known(), player) | knowledge.Known()[SkatPlace]);
  const bool holdsJacks = plan.game == Game::Grand && !(order.Trumps() & ~own);
  return sum / static_cast<float>(deals.size()) + (holdsJacks ? BonusForGrand : 0);
}

SoloTrials::Plan SoloTrials::BestGame(Hand hand, int bid) const {
  Plan best;
  for (const Game game : Games) {
    Plan plan{game, hand == Hand::TakeSkat ? knowledge.Known()[SkatPlace] : 0};
    plan.score = ScoreOf(plan, hand, bid);
    if (best.game == Game::Unknown || plan.score > best.score) best = plan;
  }
  return best;
}

SoloTrials::Plan SoloTrials::BestDiscard(int bid) const {
  std::array<Plan, Games.size()> plans;
  const CardSet discarded = knowledge.Known()[SkatPlace];
  const CardSet own = At(knowledge.Known(), player);
  for (std::size_t index = 0; index < Games.size(); ++index) {
    Plan& plan = plans[index];
    plan.game = Games[index];
    plan.discards = CardsToDiscard(own, plan.game, NumCardsInSkat - CountOf(discarded)) | discarded;
    plan.score = ScoreOf(plan, Hand::TakeSkat, bid);
  }
  const auto isBetter = [](const Plan& left, const Plan& right) { return left.score > right.score; };
  std::sort(plans.begin(), plans.end(), isBetter);
  // With a better discard, the second-best game may still beat the best one.
  ImproveDiscard(plans[0], bid);
  ImproveDiscard(plans[1], bid);
  return std::min(plans[0], plans[1], isBetter);
}

void SoloTrials::ImproveDiscard(Plan& plan, int bid) const {
  const CardSet discarded = knowledge.Known()[SkatPlace];
  const CardSet tried = CardsToDiscard(At(knowledge.Known(), player), plan.game, CardsToTry);
  const auto attempt = [&](CardSet discards) {
    Plan other{plan.game, discards};
    other.score = ScoreOf(other, Hand::TakeSkat, bid);
    if (other.score > plan.score) plan = other;
  };
  for (CardSet first = tried; first; first = WithoutLowest(first)) {
    const CardSet card = SetOf(LowestOf(first));
    if (discarded) {
      attempt(discarded | card);
      continue;
    }
    for (CardSet second = WithoutLowest(first); second; second = WithoutLowest(second))
      attempt(card | SetOf(LowestOf(second)));
  }
}

}  // namespace skat
