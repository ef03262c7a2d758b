#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <numeric>
#include <set>

#include "base/error.h"
#include "rules/tarot/automatic_player.h"

namespace tarot {
namespace {

using namespace TarotSharedCoreGameUtils;
using testing::ElementsAre;

TarotCardVo Card(TarotSuit suit, int rank) {
  return {-1, static_cast<TarotRank>(rank), suit};
}
TarotCardVo Trump(int rank) {
  return Card(TarotSuit::Trump, rank);
}
const TarotCardVo Excuse{-1, TarotRank::Excuse, TarotSuit::Undefined};
const TarotCardVo KingOfHearts{-1, TarotRank::King, TarotSuit::Hearts};
TarotCardVo Heart(int rank) {
  return Card(TarotSuit::Hearts, rank);
}
TarotCardVo Club(int rank) {
  return Card(TarotSuit::Clubs, rank);
}

TEST(TarotCardTest, HaveTexts) {
  const TarotCardVo queen{42, TarotRank::Queen, TarotSuit::Hearts};
  EXPECT_EQ(ToString(queen), "♥Q_42");
  EXPECT_EQ(ToString(queen, false), "Q♥");
  EXPECT_EQ(ToString(Excuse, false), "E?");
  EXPECT_EQ(GetRankString(static_cast<TarotRank>(26)), "");
  EXPECT_EQ(ToString(TarotPileVo{TarotPileType::PlayerHand, 2}), "PlayerHand, 2");
  EXPECT_EQ(ToString(TarotPileVo{TarotPileType::Dog, 0}), "Dog");
}

TEST(TarotCardRulesTest, CardsHavePoints) {
  TarotCards deck;
  for (int number = 0; number < TarotCoreGameSettings::NumberOfCards; ++number) deck.push_back(CardOf(number));
  EXPECT_EQ(GetCardsScoreSum(deck), TarotCoreGameSettings::TotalScoreNumber);
  EXPECT_EQ(std::count_if(deck.begin(), deck.end(), [](const auto& card) { return IsOudler(card.Rank, card.Suit); }),
            3);
  EXPECT_EQ(CardOf(11), (TarotCardVo{11, TarotRank::Jack, TarotSuit::Diamonds}));
  EXPECT_EQ(CardOf(56), (TarotCardVo{56, TarotRank::King, TarotSuit::Clubs}));
  EXPECT_EQ(CardOf(77), (TarotCardVo{77, TarotRank::TwentyOne, TarotSuit::Trump}));
  EXPECT_EQ(GetNumberOfDealCards(0), 0);
  EXPECT_EQ(GetNumberOfDealCards(4), 18);
  EXPECT_EQ(GetNumberOfDogCards(5), 3);
}

TEST(TarotCardRulesTest, SuitIsFollowedAndTrumpsRise) {
  struct Case {
    const char* what;
    TarotCardVo card;
    TarotCards hand;
    TarotCards trick;
    bool isValid;
  };
  for (const Case& is : {
           Case{"the Excuse fits always", Excuse, {Heart(2), Excuse}, {Heart(5)}, true},
           Case{"after the Excuse all is free", Club(3), {Heart(2), Club(3)}, {Excuse}, true},
           Case{"also if it counts as a trump", Club(3), {Trump(2), Club(3)}, {Trump(0)}, true},
           Case{"a suit is followed", Club(3), {Heart(2), Club(3)}, {Excuse, Heart(5)}, false},
           Case{"over the highest trump", Trump(12), {Trump(12), Trump(18)}, {Trump(15)}, false},
           Case{"over the highest trump", Trump(18), {Trump(12), Trump(18)}, {Trump(15)}, true},
           Case{"who can't go over plays any", Trump(12), {Trump(12), Trump(13)}, {Trump(15)}, true},
           Case{"who can't follow plays a trump", Club(3), {Trump(2), Club(3)}, {Heart(5)}, false},
           Case{"over the trump of another", Trump(2), {Trump(2), Trump(9)}, {Heart(5), Trump(4)}, false},
           Case{"without trumps all is free", Club(3), {Club(3)}, {Heart(5)}, true},
       })
    EXPECT_EQ(IsValidTrickCard(is.card, is.hand, is.trick), is.isValid) << is.what;
  EXPECT_FALSE(IsValidDogCard(Trump(5)));
  EXPECT_FALSE(IsValidDogCard(KingOfHearts));
  EXPECT_TRUE(IsValidDogCard(Heart(24)));
}

TEST(TarotCardRulesTest, TheHighestCardWins) {
  EXPECT_TRUE(IsCardWinningTrick(Heart(7), {}));
  EXPECT_TRUE(IsCardWinningTrick(Heart(7), TarotCards{Excuse, Heart(5)}));
  EXPECT_FALSE(IsCardWinningTrick(Heart(7), TarotCards{Heart(5), KingOfHearts}));
  EXPECT_FALSE(IsCardWinningTrick(Club(8), TarotCards{Heart(5)}));
  EXPECT_TRUE(IsCardWinningTrick(Trump(1), TarotCards{Heart(5)}));
  EXPECT_FALSE(IsCardWinningTrick(KingOfHearts, TarotCards{Heart(5), Trump(1)}));
  EXPECT_FALSE(IsCardWinningTrick(Excuse, TarotCards{Heart(5)}));
}

TEST(TarotMessagesTest, DefaultsAreNotSent) {
  const auto written = [](const auto& value) { return base::ToJson(value, TarotJson()); };
  EXPECT_EQ(written(TarotCardVo{7, TarotRank::Undefined, TarotSuit::Undefined}), R"({"Id":7})");
  EXPECT_EQ(written(TarotCardVo{7, TarotRank::Excuse, TarotSuit::Undefined}), R"({"Id":7,"Rank":0})");
  // Seat 0 is written, and only a missing number means no seat.
  BiddingTurnStartedMessageValue turn;
  EXPECT_THAT(written(turn), testing::HasSubstr(R"("ActivePlayerIndex":0)"));
  EXPECT_EQ(base::FromJson<BiddingTurnStartedMessageValue>("{}", TarotJson()).ActivePlayerIndex, -1);
  EXPECT_THAT(written(GameSetupMessageValue{}), testing::HasSubstr(R"("IsInteractiveTutorial":false)"));
  EXPECT_EQ(base::FromJson<RoundResultMessageValue>("{}", TarotJson()).ContractMultiplier, 0);
  EXPECT_EQ(base::FromJson<PlayerCardsData>("{}", TarotJson()).PlayerIndex, -1);
}

// A round of three players in which only the given tricks are played.
class SmallRound {
 public:
  // The taker sits at seat 0 and leads.
  SmallRound(TarotContractType contract, std::vector<TarotCards> tricks) : round(3, 0) {
    for (int card = 0; card < 72; ++card) round.DealCard(Heart(2));
    for (int card = 0; card < 6; ++card) round.DealCard(Club(2));
    round.Bid(contract);
    while (!round.IsBiddingOver()) round.Bid(TarotContractType::Pass);
    round.StartTricks();
    for (const TarotCards& trick : tricks) {
      for (const TarotCardVo& card : trick) round.Play(card);
      round.EndTrick();
    }
  }
  TarotRound round;
};

TEST(TarotRoundTest, TheExcuseStaysWithItsSide) {
  SmallRound taken(TarotContractType::Small, {{Excuse, KingOfHearts, Heart(3)}});
  // The dog has 3 points, the Excuse keeps 4 of its 4.5.
  EXPECT_EQ(taken.round.Result().PointsInAttackerTricks, 7);
  EXPECT_EQ(taken.round.Result().PointsNeededToWin, 51);
  EXPECT_EQ(taken.round.Trick().TrickScore, 5.5F);
  SmallRound against(TarotContractType::GuardAgainst, {{KingOfHearts, Excuse, Heart(3)}});
  EXPECT_EQ(against.round.Result().PointsInAttackerTricks, 5.5F);
  EXPECT_EQ(against.round.Result().PointsNeededToWin, 56);
}

// One trick of five players. The taker sits at seat 0 and has called the king that seat 1 holds.
TarotRound PlayToPartner(const TarotCards& trick) {
  TarotRound round(5, 0);
  for (std::size_t seat = 0; seat < 5; ++seat) {
    for (int card = 0; card < 14; ++card) round.DealCard(trick[seat]);
    round.DealCard(seat == 1 ? KingOfHearts : Club(3));
  }
  for (int card = 0; card < 3; ++card) round.DealCard(Club(2));
  round.Bid(TarotContractType::GuardWithout);
  while (!round.IsBiddingOver()) round.Bid(TarotContractType::Pass);
  round.CallKing(TarotSuit::Hearts);
  round.StartTricks();
  for (const TarotCardVo& card : trick) round.Play(card);
  round.EndTrick();
  return round;
}

TEST(TarotRoundTest, TheExcuseDoesNotTellWhoPlaysTogether) {
  const TarotRound own = PlayToPartner({Excuse, Heart(9), Heart(2), Heart(3), Heart(4)});
  const TarotRound others = PlayToPartner({Excuse, Heart(2), Heart(9), Heart(3), Heart(4)});
  EXPECT_EQ(own.Trick().TrickScore, 2.5F);
  EXPECT_EQ(others.Trick().TrickScore, 2.5F);
  // The dog has 1.5 points. The taker keeps 4 of the trick's 6.5, and gets the other 2.5 if his partner wins it.
  EXPECT_EQ(own.Result().PointsInAttackerTricks, 8);
  EXPECT_EQ(others.Result().PointsInAttackerTricks, 5.5F);
  for (const TarotRound& round : {own, others}) EXPECT_EQ(round.Result().PointsNeededToWin, 51);
}

// A whole round of three players. Each has many copies of his card in `trick`, and one other card, which he plays last.
// The taker sits at seat 0.
TarotRoundResultData PlayToTheLastTrick(const TarotCards& trick, const TarotCards& lastTrick) {
  TarotRound round(3, 0);
  for (std::size_t seat = 0; seat < 3; ++seat) {
    for (int card = 0; card < 23; ++card) round.DealCard(trick[seat]);
    round.DealCard(lastTrick[seat]);
  }
  for (int card = 0; card < 6; ++card) round.DealCard(Club(2));
  round.Bid(TarotContractType::Small);
  while (!round.IsBiddingOver()) round.Bid(TarotContractType::Pass);
  round.StartTricks();
  for (const TarotCards& played : {trick, lastTrick}) {
    for (int card = 0; card < 3; ++card) round.Play(played[static_cast<std::size_t>(round.ActiveSeat())]);
    round.EndTrick();
  }
  return round.Result();
}

TEST(TarotRoundTest, TheTakerPaysForWhatTheOthersMake) {
  // The taker has the dog and one trick: 4.5 of 56 points. The others win the last trick, with the One of trumps in it.
  const auto last = PlayToTheLastTrick({Heart(9), Heart(2), Heart(3)}, {Trump(1), Trump(5), Club(3)});
  EXPECT_EQ(last.RoundScore, -(25 + 52 + 10));
  // The others win every trick, which leaves him 3 of 56 points.
  const auto all = PlayToTheLastTrick({Heart(2), Heart(9), Heart(3)}, {Heart(4), Heart(10), Heart(5)});
  EXPECT_EQ(all.RoundScore, -(25 + 53) - 200);
}

TEST(TarotRoundTest, FivePlayersHaveAPartner) {
  const SimTarotGame game(1, 5);
  rules::CoreGameRandom random(3);
  int partners = 0;
  for (int count = 0; count < 60; ++count) {
    SimTarotState state(game);
    while (!state.IsTerminal()) PlayStep(state, random);
    const TarotRound& round = state.Round();
    if (round.Contract().PlayerIndex < 0) continue;
    const auto& scores = state.Results()[0].RoundScores;
    const int paid = round.Result().RoundScore;
    const int partner = round.Team().PartnerPlayerIndex;
    const auto scoreOf = [&](int seat) { return scores[static_cast<std::size_t>(seat)]; };
    EXPECT_EQ(scoreOf(round.Result().DefenderPlayerIndices.front()), -paid);
    EXPECT_EQ(scoreOf(round.Contract().PlayerIndex), partner < 0 ? 4 * paid : 2 * paid);
    if (partner < 0) continue;
    ++partners;
    EXPECT_EQ(scoreOf(partner), paid);
  }
  EXPECT_GT(partners, 30);
}

// Whatever players choose, no card gets lost, the match ends, and the scores add up to 0.
TEST(TarotStateTest, KeepsEveryCardWhateverIsPlayed) {
  rules::CoreGameRandom random(9);
  for (int count = 0; count < 90; ++count) {
    const SimTarotGame game(2, 3 + count % 3);
    SimTarotState state(game);
    std::set<int> played;
    while (!state.IsTerminal()) {
      const auto actions = state.LegalActions();
      ASSERT_FALSE(actions.empty());
      const auto action = actions[static_cast<std::size_t>(random.Next(static_cast<int>(actions.size())))];
      const SimTarotPhase phase = state.CurrentPhase();
      state.ApplyAction(action);
      if (phase == SimTarotPhase::Deal) played.clear();
      if (phase == SimTarotPhase::Trick) EXPECT_TRUE(played.insert(action.Value).second);
      if (phase == SimTarotPhase::Deal || phase == SimTarotPhase::DogStart ||
          state.CurrentPhase() == SimTarotPhase::Deal)
        continue;
      std::set<int> cards = played;
      for (const TarotCardVo& card : state.Round().Dog()) cards.insert(card.Id);
      for (int seat = 0; seat < state.Round().SeatCount(); ++seat)
        for (const TarotCardVo& card : state.Round().Hand(seat)) cards.insert(card.Id);
      if (state.CurrentPhase() != SimTarotPhase::GameStart && state.Round().IsDealt()) ASSERT_EQ(cards.size(), 78u);
    }
    const auto& scores = state.Results().back().FinalScores;
    EXPECT_EQ(std::accumulate(scores.begin(), scores.end(), 0), 0);
  }
}

TEST(TarotStateTest, AfterThreeDealsThatNobodyWantsTheRoundCountsNothing) {
  const SimTarotGame game(1, 4);
  SimTarotState state(game);
  rules::CoreGameRandom random(1);
  int bids = 0;
  while (!state.IsTerminal()) {
    if (!state.IsPlayerNode()) {
      PlayStep(state, random);
      continue;
    }
    ++bids;
    state.ApplyAction(TarotActions::Of(TarotContractType::Pass));
  }
  EXPECT_EQ(bids, 12);
  EXPECT_THAT(state.Results()[0].FinalScores, ElementsAre(0, 0, 0, 0));
}

// The taker has no hearts, but the last player still has some, so even the One is safe.
TEST(TarotPlayerTest, TheOneTakesTheFirstTrickOfASuit) {
  const SimTarotGame game(1, 3);
  SimTarotState state(game);
  rules::CoreGameRandom random(1);
  const auto deal = [&](int first, int last) {
    for (int card = first; card <= last; ++card) state.ApplyAction({card});
  };
  PlayStep(state, random);
  // The leader: high hearts, spades, low trumps.
  deal(22, 42);
  deal(58, 60);
  // The taker: diamonds, clubs, and five trumps from the One to the Twenty-one.
  deal(1, 14);
  deal(43, 47);
  for (const int trump : {57, 66, 70, 74, 77}) state.ApplyAction({trump});
  // The last player: low hearts, clubs, trumps.
  deal(15, 21);
  deal(48, 56);
  deal(61, 65);
  deal(67, 69);
  // The dog.
  deal(71, 73);
  deal(75, 76);
  deal(0, 0);
  for (const auto contract : {TarotContractType::Pass, TarotContractType::GuardWithout, TarotContractType::Pass}) {
    PlayStep(state, random);
    state.ApplyAction(TarotActions::Of(contract));
  }
  PlayStep(state, random);
  const int kingOfHearts = 28;
  state.ApplyAction({kingOfHearts});
  PlayStep(state, random);
  EXPECT_EQ(CardOf(ChooseAction(state).Value), CardOf(57));
}

}  // namespace
}  // namespace tarot
