#include "rules/skat/automatic_player.h"

#include "base/collections.h"
#include "base/error.h"
#include "rules/skat/claims.h"
#include "rules/skat/helper.h"
#include "rules/skat/phases.h"
#include "rules/skat/round_trials.h"
#include "rules/skat/solo_trials.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using Contra = SimSkatAnnounceContraReAction;
using Game = SimSkatAnnounceGameTypeAction;
using Hand = SimSkatAnnounceHandGameAction;
using PlayAction = SimSkatPlayAction;

// The average score that a game must exceed before somebody plays it alone.
constexpr float ScoreToPlay = 0;
// The lowest bid takes less, or every fifth deal would be passed out.
constexpr float ScoreToOpen = -30;
// Even weak players try this many deals to bid and announce: bids on fewer are mere luck, and no fun to play against.
constexpr int DealsForGames = 40;
// Easy opponents play one in this many cards at random.
constexpr int CardsPerSlip = 2;
// A defender doubles if the solo player's chance is below the first, and the solo player redoubles above the second.
constexpr float ChanceForContra = 0.03F;
constexpr float ChanceForRe = 0.85F;
// In Ramsch a player passes the skat on unseen if his risk is lower than this.
constexpr float RiskToPassOn = 0.1F;

CardSet CardsIn(const std::vector<SimAction>& actions) {
  CardSet cards = 0;
  for (const SimAction action : actions)
    if (SimSkatHelper::IsCardAction(action.Value)) cards |= SetOf(action.Value);
  return cards;
}

CardSet WithoutTrumps(CardSet cards, Game game) {
  CardSet plain = 0;
  for (; cards; cards = WithoutLowest(cards))
    if (!SimSkatHelper::IsTrump(LowestOf(cards), game)) plain |= SetOf(LowestOf(cards));
  return plain;
}

// Only the solo player gains by leading trumps. The trials overrate it for the others, since they see all cards.
CardSet SensibleCards(const SimSkatRound& round, SimPlayer player) {
  const CardSet cards = CardsIn(SimSkatPhasePlay::LegalCardActions(round));
  const bool isDefender = !round.IsRamschGame() && player != round.SoloPlayer;
  const bool leads = round.CurrentTrick().CardsPlayed() == 0;
  const CardSet plain = isDefender && leads ? WithoutTrumps(cards, round.AnnouncedGameType) : 0;
  return plain ? plain : cards;
}

}  // namespace

AutomaticPlayer::AutomaticPlayer(const SimSkatState& playedState, SimPlayer playedSeat, int dealsToTry)
    : state(playedState),
      round(playedState.GetCurrentRound()),
      player(playedSeat),
      deals(dealsToTry),
      legal(playedState.LegalActions(playedSeat)) {
  if (legal.empty()) throw base::Error("The seat is not on the move");
}

SimAction AutomaticPlayer::Choose() const {
  const auto answer = [](bool isTrue, PlayAction accept, PlayAction deny) { return ToAction(isTrue ? accept : deny); };
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding:
      return Bid();
    case SimSkatPhase::AnnouncingGrandHand: {
      const SoloTrials trials{state, player, DealsForGames};
      return trials.ScoreOf({Game::Grand}, Hand::HandGame, 0) > ScoreToPlay ? legal.front() : legal.back();
    }
    case SimSkatPhase::AnnouncingHandGame:
      return TakeSkat();
    case SimSkatPhase::AnnouncingDiscardSkat:
      return Discard();
    case SimSkatPhase::AnnouncingGameType:
      return AnnounceGame();
    case SimSkatPhase::AnnouncingContra:
      return ToAction(RoundTrials{state, player, DealsForGames}.SoloChance() < ChanceForContra ? Contra::Contra
                                                                                               : Contra::PassContra);
    case SimSkatPhase::AnnouncingRe:
      return ToAction(RoundTrials{state, player, DealsForGames}.SoloChance() > ChanceForRe ? Contra::Re
                                                                                           : Contra::PassRe);
    case SimSkatPhase::Play:
      return Play();
    case SimSkatPhase::PlayTeamGiftRest:
      return answer(IsDecided(), PlayAction::AcceptGiftRest, PlayAction::DenyGiftRest);
    case SimSkatPhase::PlayTeamPlayOpen:
      return AnswerPlayOpen();
    case SimSkatPhase::PlaySoloRestIsMine:
      return answer(Claims{state, player}.TakesTheRest(round.SoloPlayer), PlayAction::AcceptRestIsMine,
                    PlayAction::DenyRestIsMine);
    default:
      // Continue, accept a gift, announce nothing more: always the first action offered.
      return legal.front();
  }
}

bool AutomaticPlayer::Allows(SimAction action) const {
  return base::Contains(legal, action);
}

// ---- Bidding and announcing ----

SimAction AutomaticPlayer::Bid() const {
  const bool isBidding = Allows(ToAction(SimSkatBiddingAction::Bid));
  const int step = round.BiddingStep + (isBidding ? 1 : 0);
  const int bid = SimSkatHelper::BiddingValue(step);
  const auto plan = SoloTrials{state, player, DealsForGames}.BestGame(Hand::TakeSkat, bid);
  return plan.score > (step == 1 ? ScoreToOpen : ScoreToPlay) ? legal.back() : legal.front();
}

SimAction AutomaticPlayer::TakeSkat() const {
  if (round.IsRamschGame()) {
    const bool isSafe = RoundTrials{state, player, DealsForGames}.RiskInRamsch() < RiskToPassOn;
    return ToAction(isSafe ? Hand::HandGame : Hand::TakeSkat);
  }
  return ToAction(Hand::TakeSkat);
}

SimAction AutomaticPlayer::Discard() const {
  if (round.IsRamschGame()) return {RoundTrials{state, player, deals}.BestDiscardInRamsch(CardsIn(legal))};
  const int bid = SimSkatHelper::BiddingValue(round.BiddingStep);
  const auto plan = SoloTrials{state, player, DealsForGames}.BestDiscard(bid);
  return {LowestOf(plan.discards & CardsIn(legal))};
}

SimAction AutomaticPlayer::AnnounceGame() const {
  const int bid = SimSkatHelper::BiddingValue(round.BiddingStep);
  return ToAction(SoloTrials{state, player, DealsForGames}.BestGame(At(round.AnnouncedHandGame, player), bid).game);
}

// ---- Playing ----

// Points don't decide a Null game: a defender gives it up if the solo player wins in every trial.
bool AutomaticPlayer::IsDecided() const {
  if (round.IsNullGame()) return RoundTrials{state, player, DealsForGames}.SoloChance() == 1;
  return Claims{state, player}.IsDecided();
}

// The solo player has lost, and pays the same whether he takes all remaining points or none.
bool AutomaticPlayer::HasNothingToGain() const {
  if (player != round.SoloPlayer || round.IsNullGame() || round.IsRamschGame()) return false;
  const bool knowsSkat = At(round.AnnouncedHandGame, player) == Hand::TakeSkat;
  const int least = knowsSkat ? round.PointsSolo() : round.PointsSoloForOthers();
  const int most = AllPoints - PointsOfDefenders(round);
  return most < PointsForSolo(round) && round.LevelWith(least) == round.LevelWith(most);
}

// He leads, and can prove that each trick to come is his.
bool AutomaticPlayer::HoldsTheRest() const {
  const bool isForPoints = !round.IsNullGame() && !round.IsRamschGame();
  return isForPoints && round.CurrentTrick().CardsPlayed() == 0 && Claims{state, player}.TakesTheRest(player);
}

SimAction AutomaticPlayer::Play() const {
  // Playing the last card is quicker than asking anything.
  const bool isLastCard = round.CardsOf(player).size() == 1;
  if (!isLastCard && Allows(ToAction(PlayAction::RequestRestIsMine)) && HoldsTheRest())
    return ToAction(PlayAction::RequestRestIsMine);
  if (!isLastCard && Allows(ToAction(PlayAction::RequestGiftRest)) && HasNothingToGain())
    return ToAction(PlayAction::RequestGiftRest);
  return ChooseCard();
}

SimAction AutomaticPlayer::ChooseCard() const {
  // The proof only holds if he leads his highest cards, trumps first. The trials may all miss the deal that punishes
  // another lead.
  const TrickOrder& order = TrickOrder::Of(round.AnnouncedGameType);
  if (HoldsTheRest()) return {order.CardAt(HighestOf(order.RanksOf(CardsIn(legal))))};
  return {RoundTrials{state, player, deals}.BestCard(SensibleCards(round, player))};
}

// The partner answers before the cards are shown, the solo player after that.
SimAction AutomaticPlayer::AnswerPlayOpen() const {
  const Claims claims{state, player};
  const SimPlayer claimer = round.OpenedPlayer;
  const bool isTrue = player != round.SoloPlayer ? claims.MayBelievePartner()
                      : round.IsNullGame()       ? claims.IsCaughtBy(claimer)
                                                 : claims.TakesTheRest(claimer);
  return ToAction(isTrue ? PlayAction::AcceptPlayOpen : PlayAction::DenyPlayOpen);
}

SimAction ChooseInPractice(const SimSkatState& state, SimPlayer player, rules::CoreGameRandom& random) {
  if (state.CurrentPhase() != SimSkatPhase::Play || random.Next(CardsPerSlip) > 0)
    return AutomaticPlayer{state, player, 1}.Choose();
  CardSet cards = SensibleCards(state.GetCurrentRound(), player);
  for (int skipped = random.Next(CountOf(cards)); skipped > 0; --skipped) cards = WithoutLowest(cards);
  return {LowestOf(cards)};
}

void PlayStep(SimSkatState& state, rules::CoreGameRandom& random, int deals) {
  if (state.IsChanceNode()) {
    std::vector<SimAction> cards = state.LegalActions();
    random.Shuffle(cards);
    state.ApplyActions(cards);
  } else if (state.IsTransitionNode()) {
    state.ApplyAction(state.LegalActions().front());
  } else if (state.IsPlayerNode()) {
    state.ApplyAction(AutomaticPlayer{state, state.CurrentPlayer(), deals}.Choose());
  } else {
    std::vector<SimAction> actions(NumPlayers, SimAction::NotParticipatedAction);
    for (const int seat : state.GetCurrentRound().SimultaneousPlayerIndices)
      actions[static_cast<std::size_t>(seat)] = AutomaticPlayer{state, {seat}, deals}.Choose();
    state.ApplyActions(actions);
  }
}

}  // namespace skat
