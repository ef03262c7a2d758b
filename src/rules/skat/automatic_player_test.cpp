#include "rules/skat/automatic_player.h"

#include <gtest/gtest.h>
#include <map>
#include <numeric>

#include "rules/skat/claims.h"
#include "rules/skat/helper.h"
#include "rules/skat/open_deal.h"
#include "rules/skat/phases.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using Game = SimSkatAnnounceGameTypeAction;
using Hand = SimSkatAnnounceHandGameAction;

// In round 0.
constexpr SimPlayer Forehand{1};
constexpr int FewDeals = 3;

// Plays the same match again, but these two cards have changed places.
void ReplayExchanged(const SimSkatState& state, int one, int other, SimSkatState& target) {
  for (rules::SimPlayerAction move : state.History()) {
    const SimSkatPhase phase = target.CurrentPhase();
    if (phase == SimSkatPhase::Deal || phase == SimSkatPhase::AnnouncingDiscardSkat) {
      for (SimAction& card : move.Actions)
        card.Value = card.Value == one ? other : card.Value == other ? one : card.Value;
    }
    if (move.Actions.size() > 1) {
      target.ApplyActions(move.Actions);
    } else {
      target.ApplyAction(move.Actions.front());
    }
  }
}

std::vector<int> HiddenFrom(const SimSkatRound& round, SimPlayer player) {
  std::vector<int> cards;
  for (int other = 0; other < NumPlayers; ++other)
    if (other != player.Value && other != round.OpenedPlayer.Value) round.CardsAtPlayer(other, cards);
  const auto skat = round.CurrentCardsInSkat();
  if (At(round.AnnouncedHandGame, player) != Hand::TakeSkat) cards.insert(cards.end(), skat.begin(), skat.end());
  return cards;
}

TEST(SkatAutomaticPlayerTest, DecidesByWhatItsSeatMayKnow) {
  std::map<SimSkatPhase, int> compared;
  for (int seed = 0; seed < 8; ++seed) {
    const SimSkatGame game{1, 3, seed % 2 == 0 ? SkatRuleSet::KneipenSkat : SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    for (; !state.IsTerminal(); PlayStep(state, random, FewDeals)) {
      if (!state.IsPlayerNode()) continue;
      const SimPlayer player = state.CurrentPlayer();
      const auto hidden = HiddenFrom(state.GetCurrentRound(), player);
      if (hidden.size() < 2) continue;
      SimSkatState exchanged{game};
      ReplayExchanged(state, hidden.front(), hidden.back(), exchanged);
      const SimAction choice = AutomaticPlayer{state, player, FewDeals}.Choose();
      ASSERT_EQ(AutomaticPlayer(exchanged, player, FewDeals).Choose(), choice) << state.ToString();
      ++compared[state.CurrentPhase()];
    }
  }
  EXPECT_GT(compared[SimSkatPhase::Bidding], 10);
  EXPECT_GT(compared[SimSkatPhase::Play], 50);
}

TEST(SkatAutomaticPlayerTest, TheSameSeedMakesTheSameMatch) {
  const SimSkatGame game{2, 3, SkatRuleSet::KneipenSkat};
  SimSkatState first{game};
  SimSkatState second{game};
  for (SimSkatState* state : {&first, &second}) {
    rules::CoreGameRandom random{4};
    while (!state->IsTerminal()) PlayStep(*state, random, FewDeals);
  }
  ASSERT_EQ(first.MoveNumber(), second.MoveNumber());
  for (std::size_t move = 0; move < first.History().size(); ++move)
    EXPECT_EQ(first.History()[move].Actions, second.History()[move].Actions);
}

SimAction AnyCard(const SimSkatRound& round, rules::CoreGameRandom& random) {
  const auto cards = SimSkatPhasePlay::LegalCardActions(round);
  return cards[static_cast<std::size_t>(random.Next(static_cast<int>(cards.size())))];
}

// Forehand plays alone from the hand, and all play random cards until it is his turn with `cardsLeft` cards. False if
// the round ends before.
bool PlayUntil(SimSkatState& state, rules::CoreGameRandom& random, Game announced, std::size_t cardsLeft) {
  const SimSkatRound& round = state.GetCurrentRound();
  while (state.CurrentPhase() != SimSkatPhase::Bidding) PlayStep(state, random);
  while (state.CurrentPhase() == SimSkatPhase::Bidding)
    state.ApplyAction(state.CurrentPlayer() == Forehand ? state.LegalActions().back() : state.LegalActions().front());
  state.ApplyAction(ToAction(Hand::HandGame));
  state.ApplyAction(ToAction(announced));
  state.ApplyAction(ToAction(SimSkatAnnounceMultiplierAction::Basic));
  while (state.CurrentPhase() == SimSkatPhase::Play) {
    if (state.CurrentPlayer() == Forehand && round.CardsOf(Forehand).size() == cardsLeft) return true;
    // Low cards make a Null game last.
    const bool isCareful = announced == Game::NullGame && state.CurrentPlayer() == Forehand;
    state.ApplyAction(isCareful ? SimSkatPhasePlay::LegalCardActions(round).front() : AnyCard(round, random));
  }
  return false;
}

// Searches every way in which a round with open cards can end.
class Ending {
 public:
  Ending(Game playedGame, SimPlayer soloPlayer) : game(playedGame), solo(soloPlayer) {}

  // Whether the solo player can take all tricks, or in Null none, whatever the others do.
  bool IsHeld(const std::array<std::vector<int>, NumPlayers>& hands, SimSkatTrick trick, SimPlayer turn) const {
    if (trick.CardsPlayed() == NumCardsInTrick) {
      const SimPlayer winner{trick.WinningPlayer(game)};
      if ((winner == solo) == (game == Game::NullGame)) return false;
      trick = SimSkatTrick{winner};
      turn = winner;
    }
    if (At(hands, turn).empty()) return true;
    const auto isHeldAfter = [&](int card) {
      auto left = hands;
      std::erase(At(left, turn), card);
      SimSkatTrick next = trick;
      next.PlayCard(card, turn.Value);
      return IsHeld(left, next, {(turn.Value + 1) % NumPlayers});
    };
    const auto cards = SimSkatHelper::FollowingCards(At(hands, turn), trick.FirstCard(), game);
    return turn == solo ? std::any_of(cards.begin(), cards.end(), isHeldAfter)
                        : std::all_of(cards.begin(), cards.end(), isHeldAfter);
  }

 private:
  Game game;
  SimPlayer solo;
};

std::array<std::vector<int>, NumPlayers> HandsOf(const SimSkatRound& round) {
  std::array<std::vector<int>, NumPlayers> hands;
  for (int seat = 0; seat < NumPlayers; ++seat) At(hands, {seat}) = round.CardsOf({seat});
  return hands;
}

// Whether the claim holds, wherever the cards are that the defender doesn't see.
bool IsProved(const SimSkatState& state, SimPlayer defender) {
  const SimSkatRound& round = state.GetCurrentRound();
  const SimPlayer partner{3 - defender.Value - round.SoloPlayer.Value};
  std::vector<int> unseen = round.CurrentCardsInSkat();
  round.CardsAtPlayer(partner.Value, unseen);
  const CardSet possible = SeatKnowledge{state, defender}.Possible(static_cast<std::size_t>(partner.Value));
  auto hands = HandsOf(round);
  const std::size_t count = At(hands, partner).size();
  const Ending ending{round.AnnouncedGameType, round.SoloPlayer};
  for (unsigned choice = 0; choice < 1U << unseen.size(); ++choice) {
    auto& hand = At(hands, partner);
    hand.clear();
    for (std::size_t index = 0; index < unseen.size(); ++index)
      if (choice >> index & 1) hand.push_back(unseen[index]);
    if (hand.size() != count || (SetOf(hand) & ~possible)) continue;
    if (!ending.IsHeld(hands, round.CurrentTrick(), round.SoloPlayer)) return false;
  }
  return true;
}

TEST(SkatClaimsTest, WhoClaimsTheRestIsBelievedWhenItIsProved) {
  for (const Game announced : {Game::HeartsTrump, Game::Grand, Game::NullGame}) {
    int proved = 0;
    int refused = 0;
    for (int seed = 0; seed < 300; ++seed) {
      const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
      SimSkatState state{game};
      rules::CoreGameRandom random{seed};
      if (!PlayUntil(state, random, announced, seed % 3 + 1U)) continue;
      state.ApplyAction(ToAction(SimSkatPlayAction::RequestRestIsMine));
      for (const int defender : state.GetCurrentRound().SimultaneousPlayerIndices) {
        const bool isProved = IsProved(state, {defender});
        const bool isBelieved = Claims{state, {defender}}.TakesTheRest(Forehand);
        EXPECT_TRUE(isProved || !isBelieved) << seed << state.ToString();
        proved += isProved ? 1 : 0;
        refused += isProved && !isBelieved ? 1 : 0;
      }
    }
    EXPECT_GT(proved, 20);
    EXPECT_EQ(refused, 0);
  }
}

TEST(SkatClaimsTest, APartnerAgreesUnlessHisCardsOrThePointsSpeakAgainstIt) {
  std::map<SimSkatPlayAction, int> answers;
  for (int seed = 0; seed < 60; ++seed) {
    for (const auto request : {SimSkatPlayAction::RequestGiftRest, SimSkatPlayAction::RequestPlayOpen}) {
      const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
      SimSkatState state{game};
      rules::CoreGameRandom random{seed};
      if (!PlayUntil(state, random, Game::ClubsTrump, seed % 6 + 2U)) continue;
      const SimSkatRound& round = state.GetCurrentRound();
      state.ApplyAction(SimSkatPhasePlay::LegalCardActions(round).front());
      if (state.CurrentPhase() != SimSkatPhase::Play || round.CurrentPlayer == Forehand) continue;
      state.ApplyAction(ToAction(request));
      const auto answer = static_cast<SimSkatPlayAction>(AutomaticPlayer{state, round.CurrentPlayer}.Choose().Value);
      ++answers[answer];
      const int solo = At(round.Points, Forehand);
      const int others = std::accumulate(round.Points.begin(), round.Points.end(), 0) - solo;
      if (request == SimSkatPlayAction::RequestGiftRest)
        EXPECT_EQ(answer == SimSkatPlayAction::AcceptGiftRest, solo > 60 || others > 59) << state.ToString();
      // His partner can't take all tricks while he holds the Jack of Clubs.
      if (request == SimSkatPlayAction::RequestPlayOpen && (SetOf(round.CardsOf(round.CurrentPlayer)) >> 31))
        EXPECT_EQ(answer, SimSkatPlayAction::DenyPlayOpen);
    }
  }
  using enum SimSkatPlayAction;
  for (const auto answer : {AcceptGiftRest, DenyGiftRest, AcceptPlayOpen, DenyPlayOpen}) EXPECT_GT(answers[answer], 2);
}

TEST(SkatAutomaticPlayerTest, SomebodyPlaysNearlyEveryDeal) {
  int passed = 0;
  for (int seed = 0; seed < 100; ++seed) {
    const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    while (state.CurrentPhase() <= SimSkatPhase::Bidding) PlayStep(state, random);
    if (state.GetCurrentRound().SoloPlayer == SimPlayer::Invalid) ++passed;
  }
  EXPECT_LT(passed, 10);
}

TEST(SkatAutomaticPlayerTest, DefendersLeadNoTrumpsWhileTheyHoldOtherCards) {
  int leads = 0;
  for (int seed = 0; seed < 60; ++seed) {
    const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    for (; !state.IsTerminal(); PlayStep(state, random, 1)) {
      const SimSkatRound& round = state.GetCurrentRound();
      const SimPlayer player = round.CurrentPlayer;
      if (state.CurrentPhase() != SimSkatPhase::Play || round.IsNullGame() || player == round.SoloPlayer) continue;
      if (round.CurrentTrick().CardsPlayed() > 0 || Claims{state, player}.TakesTheRest(player)) continue;
      const auto cards = round.CardsOf(player);
      const auto isTrump = [&](int card) { return SimSkatHelper::IsTrump(card, round.AnnouncedGameType); };
      if (std::all_of(cards.begin(), cards.end(), isTrump)) continue;
      ++leads;
      EXPECT_FALSE(isTrump(AutomaticPlayer(state, player, 1).Choose().Value)) << state.ToString();
      EXPECT_FALSE(isTrump(ChooseInPractice(state, player, random).Value)) << state.ToString();
    }
  }
  EXPECT_GT(leads, 100);
}

// In the trials the solo player once led his Jacks until none was left to win the lead back.
TEST(SkatAutomaticPlayerTest, TrialsWinAGrandWithFourJacksAndALongSuit) {
  // Two digits for each suit, clubs first: he has all of them but the ace.
  const CardsByPlace cards{0xbf808080, 0x4003007f, 0x001c7f00, 0x00600000};
  OpenDeal deal{Game::Grand, cards, {0}, {0}};
  deal.PlayOut();
  EXPECT_GE(deal.Points[0], PointsToWin);
}

TEST(SkatAutomaticPlayerTest, TheLastCardIsPlayedWithoutAQuestion) {
  for (int seed = 0; seed < 30; ++seed) {
    const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    ASSERT_TRUE(PlayUntil(state, random, Game::Grand, 1));
    EXPECT_TRUE(SimSkatHelper::IsCardAction(AutomaticPlayer(state, Forehand).Choose().Value));
  }
}

TEST(SkatAutomaticPlayerTest, WhoHasProofOfTheRestPlaysByIt) {
  for (const Game announced : {Game::HeartsTrump, Game::Grand}) {
    const Ending ending{announced, Forehand};
    int proved = 0;
    for (int seed = 0; seed < 400; ++seed) {
      const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
      SimSkatState state{game};
      rules::CoreGameRandom random{seed};
      if (!PlayUntil(state, random, announced, seed % 3 + 2U)) continue;
      if (AutomaticPlayer{state, Forehand, 1}.Choose() != ToAction(SimSkatPlayAction::RequestRestIsMine)) continue;
      ++proved;
      const SimSkatRound& round = state.GetCurrentRound();
      while (state.CurrentPhase() == SimSkatPhase::Play) {
        const bool isHis = round.CurrentPlayer == Forehand;
        state.ApplyAction(isHis ? AutomaticPlayer{state, Forehand, 1}.ChooseCard() : AnyCard(round, random));
        if (isHis) ASSERT_TRUE(ending.IsHeld(HandsOf(round), round.CurrentTrick(), round.CurrentPlayer)) << seed;
      }
    }
    EXPECT_GT(proved, 10);
  }
}

TEST(SkatAutomaticPlayerTest, GivesUpOnlyWhenNoCardToComeMakesItCheaper) {
  int givenUp = 0;
  for (int seed = 0; seed < 300; ++seed) {
    const SimSkatGame game{1, 3, SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    if (!PlayUntil(state, random, Game::ClubsTrump, seed % 4 + 2U)) continue;
    if (AutomaticPlayer{state, Forehand, FewDeals}.Choose() != ToAction(SimSkatPlayAction::RequestGiftRest)) continue;
    ++givenUp;
    SimSkatState playedOn{game};
    ReplayExchanged(state, NoCard, NoCard, playedOn);
    while (playedOn.CurrentPhase() == SimSkatPhase::Play)
      playedOn.ApplyAction(AnyCard(playedOn.GetCurrentRound(), random));
    state.ApplyAction(ToAction(SimSkatPlayAction::RequestGiftRest));
    PlayStep(state, random);
    ASSERT_TRUE(state.GetCurrentRound().ScoreComplete);
    EXPECT_EQ(state.GetCurrentRound().Score(), playedOn.GetCurrentRound().Score()) << seed;
  }
  EXPECT_GT(givenUp, 10);
}

}  // namespace
}  // namespace skat
