#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <set>

#include "base/error.h"
#include "base/json.h"
#include "rules/maumau/automatic_player.h"
#include "rules/maumau/helper.h"
#include "rules/maumau/model_text.h"
#include "rules/maumau/phases.h"
#include "rules/maumau/rule_set.h"
#include "rules/maumau/seat_view.h"

namespace maumau {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using testing::ElementsAre;
using Rank = SimMauMauRankValue;
using Suit = SimMauMauSuitValue;
using Phase = SimMauMauPhase;
using enum SimMauMauPlayAction;

constexpr int Announce = 52;
constexpr int Draw = 53;
constexpr SimAction Continue{59};

std::vector<int> Numbers(const std::vector<SimAction>& actions) {
  std::vector<int> numbers;
  for (const SimAction action : actions) numbers.push_back(action.Value);
  return numbers;
}

// A round in the middle of play. Cards that are placed in no hand and no pile are out of play.
struct Table {
  explicit Table(int players, const char* ruleSet = MauMauRuleSet::German32)
      : round(0, false, players, ruleSet, 7, MauMauFakeCardSetFactory{}) {
    round.CardLocations.fill(SimMauMauCardLocation::Unknown);
    round.CurrentPlayer = {0};
  }

  Table& Place(SimMauMauCardLocation location, const std::vector<SimMauMauPlayAction>& cards) {
    for (const auto card : cards) round.CardLocations[static_cast<std::size_t>(card)] = location;
    return *this;
  }
  Table& Hand(int player, const std::vector<SimMauMauPlayAction>& cards) {
    return Place(SimMauMauHelper::PlayerIndexToLocation(player), cards);
  }
  Table& Top(SimMauMauPlayAction card) {
    round.TopDiscardCard = static_cast<int>(card);
    return Place(SimMauMauCardLocation::Discard, {card});
  }
  std::vector<int> Legal() const {
    std::vector<SimAction> actions;
    PhaseRulesOf(phase)->legalActions(round, actions);
    return Numbers(actions);
  }
  template <class Action>
  void Apply(Action action) {
    PhaseRulesOf(phase)->applyAction(round, phase, SimMauMauHelper::ActionOf(action));
  }
  // Continues to the next decision, and returns the phases on the way.
  std::vector<Phase> GoOn() {
    std::vector<Phase> phases;
    while (round.CurrentPlayer == SimPlayer::Transition) {
      phases.push_back(phase);
      Apply(Continue.Value);
    }
    return phases;
  }

  SimMauMauRoundData round;
  Phase phase = Phase::Play;
};

TEST(MauMauPlayTest, OffersWhatFitsTheTopCard) {
  struct Case {
    const char* what;
    const char* ruleSet;
    SimMauMauPlayAction top;
    int stackedDraw2Cards;
    Suit wish;
    std::vector<SimMauMauPlayAction> hand;
    std::vector<int> legal;
  };
  const int heartsJack = static_cast<int>(HeartsJack);
  for (const Case& is : {
           Case{"rank, suit and wish cards",
                MauMauRuleSet::German32,
                SpadesTen,
                0,
                Suit::Unknown,
                {DiamondsTen, HeartsKing, HeartsJack, SpadesAce},
                {static_cast<int>(DiamondsTen), heartsJack, static_cast<int>(SpadesAce), Draw}},
           Case{"a chain takes only its own rank",
                MauMauRuleSet::German32,
                HeartsSeven,
                1,
                Suit::Unknown,
                {HeartsTen, HeartsJack, ClubsSeven},
                {static_cast<int>(ClubsSeven), Draw}},
           Case{"no wish on a German wish",
                MauMauRuleSet::German52,
                ClubsJack,
                0,
                Suit::Spades,
                {SpadesJack, SpadesAce, ClubsAce},
                {static_cast<int>(SpadesAce), Draw}},
           Case{"wishes on wishes in Crazy Eights",
                MauMauRuleSet::CrazyEights,
                ClubsEight,
                0,
                Suit::Spades,
                {HeartsEight, SpadesAce, ClubsAce},
                {static_cast<int>(HeartsEight), static_cast<int>(SpadesAce), Draw}},
           Case{"two cards, one fits",
                MauMauRuleSet::German32,
                SpadesTen,
                0,
                Suit::Unknown,
                {SpadesAce, HeartsAce},
                {static_cast<int>(SpadesAce), Announce, Draw}},
           Case{"two cards, none fits",
                MauMauRuleSet::German32,
                SpadesTen,
                0,
                Suit::Unknown,
                {ClubsAce, HeartsAce},
                {Draw}},
       }) {
    Table table(2, is.ruleSet);
    table.Top(is.top).Hand(0, is.hand);
    table.round.NumberOfStackedDraw2Cards = is.stackedDraw2Cards;
    table.round.LastNominatedSuit = is.wish;
    EXPECT_EQ(table.Legal(), is.legal) << is.what;
  }
}

TEST(MauMauPlayTest, SpecialCardsTakeEffect) {
  struct Case {
    SimMauMauPlayAction card;
    const char* ruleSet;
    int players;
    Phase shown;
    int next;
  };
  for (const Case& is : {Case{HeartsEight, MauMauRuleSet::German32, 3, Phase::SkipNextPlayer, 2},
                         Case{HeartsQueen, MauMauRuleSet::CrazyEights, 3, Phase::SkipNextPlayer, 2},
                         Case{HeartsNine, MauMauRuleSet::German32, 3, Phase::ReverseDirection, 2},
                         Case{HeartsNine, MauMauRuleSet::German32, 2, Phase::ReverseDirection, 1},
                         Case{HeartsAce, MauMauRuleSet::CrazyEights, 4, Phase::ReverseDirection, 3},
                         Case{HeartsSeven, MauMauRuleSet::German52, 3, Phase::Draw2Cards, 1},
                         Case{HeartsTwo, MauMauRuleSet::CrazyEights, 3, Phase::Draw2Cards, 1}}) {
    Table table(is.players, is.ruleSet);
    table.Top(HeartsTen).Hand(0, {is.card, SpadesKing, SpadesTen});
    table.Apply(is.card);
    EXPECT_EQ(table.GoOn(), std::vector{is.shown}) << is.ruleSet;
    EXPECT_EQ(table.round.CurrentPlayer.Value, is.next) << is.ruleSet;
    EXPECT_EQ(table.phase, Phase::Play);
  }
}

TEST(MauMauPlayTest, AWishHoldsUntilTheNextCard) {
  Table table(3);
  table.Top(HeartsTen).Hand(0, {SpadesJack, SpadesKing, SpadesTen}).Hand(1, {ClubsAce, HeartsAce, SpadesAce});
  table.Apply(SpadesJack);
  EXPECT_EQ(table.round.CurrentPlayer, SimPlayer{0});
  EXPECT_THAT(table.Legal(), ElementsAre(55, 56, 57, 58));
  table.Apply(SimMauMauNominateSuitAction::Clubs);
  EXPECT_THAT(table.GoOn(), ElementsAre(Phase::SuitNominated));
  EXPECT_EQ(table.round.CurrentPlayer, SimPlayer{1});
  EXPECT_THAT(table.Legal(), ElementsAre(static_cast<int>(ClubsAce), Draw));
  table.Apply(ClubsAce);
  EXPECT_EQ(table.round.LastNominatedSuit, Suit::Unknown);
}

// Three stacked cards cost six: four come from the draw pile, the other two from the reshuffled discard pile.
TEST(MauMauPlayTest, OwedCardsSurviveTheReshuffle) {
  Table table(2);
  table.Place(SimMauMauCardLocation::Discard, {HeartsKing, HeartsQueen, SpadesKing, SpadesQueen})
      .Top(HeartsSeven)
      .Place(SimMauMauCardLocation::Draw, {ClubsTen, ClubsKing, ClubsQueen, ClubsAce})
      .Hand(0, {DiamondsTen, HeartsAce, SpadesAce})
      .Hand(1, {DiamondsKing});
  table.round.NumberOfStackedDraw2Cards = 3;
  table.Apply(DrawCard);
  EXPECT_EQ(table.round.NumberOfLeftOverCards, 2);
  EXPECT_THAT(table.GoOn(), ElementsAre(Phase::DrawCards, Phase::Reshuffle, Phase::ReshuffleVisualization,
                                        Phase::ReshuffleOver, Phase::DrawCards));
  EXPECT_EQ(table.round.NumberOfCardsAtPlayer(0), 9);
  EXPECT_EQ(table.round.NumberOfCardsAtLocation(SimMauMauCardLocation::Draw), 2);
  EXPECT_EQ(table.round.NumberOfStackedDraw2Cards, 0);
  // The same seat plays on, and the seven is an ordinary card now.
  EXPECT_EQ(table.round.CurrentPlayer, SimPlayer{0});
  EXPECT_THAT(table.Legal(), testing::Contains(static_cast<int>(HeartsAce)));
}

TEST(MauMauPlayTest, WhoForgetsToAnnounceDrawsBeforeTheCardTakesEffect) {
  for (const bool announces : {true, false}) {
    Table table(3);
    table.Top(HeartsTen).Hand(0, {HeartsEight, SpadesAce}).Place(SimMauMauCardLocation::Draw, {ClubsTen, ClubsKing});
    if (announces) table.Apply(AnnounceLastCard);
    EXPECT_EQ(table.round.CurrentPlayer, SimPlayer{0});
    table.Apply(HeartsEight);
    EXPECT_EQ(table.GoOn().front(), announces ? Phase::SkipNextPlayer : Phase::DrawCards);
    EXPECT_EQ(table.round.NumberOfCardsAtPlayer(0), announces ? 1 : 2);
    EXPECT_EQ(table.round.CurrentPlayer, SimPlayer{2});
  }
}

TEST(MauMauPlayTest, ARoundEndsWithTheLastCardOrWithoutAnyToDraw) {
  Table out(2);
  out.Top(HeartsTen).Hand(0, {HeartsEight}).Hand(1, {ClubsJack, ClubsAce});
  out.Apply(HeartsEight);
  EXPECT_EQ(out.phase, Phase::RoundOver);
  EXPECT_THAT(out.round.SimultaneousPlayerIndices, ElementsAre(0, 1));
  EXPECT_THAT(out.round.RoundScores(), ElementsAre(0, -31));
  EXPECT_THAT(out.round.RoundCardAmounts(), ElementsAre(0, 2));

  Table dry(2);
  dry.Top(HeartsTen).Hand(0, {ClubsEight}).Hand(1, {ClubsJack}).Place(SimMauMauCardLocation::Draw, {ClubsAce});
  dry.Apply(DrawCard);
  dry.Apply(Continue.Value);
  EXPECT_EQ(dry.phase, Phase::RoundOver);
  EXPECT_THAT(dry.round.RoundScores(), ElementsAre(-26, -20));
}

// Replays draw the same cards only if every draw shuffles the whole rest of the pile.
TEST(MauMauDealTest, EachDrawnCardAdvancesTheGeneratorByThePile) {
  SimMauMauRoundData round(0, true, 2, MauMauRuleSet::German52, 3, MauMauFakeCardSetFactory{});
  rules::CoreGameRandom expected(3);
  for (int step = 0; step < 52 + 51; ++step) expected.AdvanceRng();
  EXPECT_THAT(round.GetRandomCardsFromDeck(2), testing::SizeIs(2));
  EXPECT_EQ(round.random.GetInternalState(), expected.GetInternalState());
}

void Deal(SimMauMauState& state) {
  rules::CoreGameRandom random(5);
  while (state.CurrentPhase() != Phase::DealOver) PlayStep(state, random);
}

TEST(MauMauDealTest, DealsByRuleSet) {
  struct Case {
    const char* ruleSet;
    int players;
    int hand;
    int drawPile;
  };
  for (const Case& is : {Case{MauMauRuleSet::German32, 4, 5, 11}, Case{MauMauRuleSet::German32, 2, 5, 21},
                         Case{MauMauRuleSet::German52, 2, 7, 37}, Case{MauMauRuleSet::CrazyEights, 3, 5, 36}}) {
    const SimMauMauGame game(1, is.players, is.ruleSet);
    SimMauMauState state(game, 1);
    Deal(state);
    const SimMauMauRoundData& round = state.GetCurrentRound();
    for (int player = 0; player < is.players; ++player) EXPECT_EQ(round.NumberOfCardsAtPlayer(player), is.hand);
    EXPECT_EQ(round.NumberOfCardsAtLocation(SimMauMauCardLocation::Draw), is.drawPile);
    EXPECT_EQ(state.CurrentCardLocation(round.TopDiscardCard), SimMauMauCardLocation::Discard);
  }
}

TEST(MauMauDealTest, FixedDealsEndWithTheirListInEveryRuleSet) {
  for (const char* ruleSet : {MauMauRuleSet::German32, MauMauRuleSet::German52, MauMauRuleSet::CrazyEights}) {
    const SimMauMauGame game(1, 2, ruleSet, MauMauFakeCardSetFactory("Reshuffle_TwoCardsLeftOver"));
    SimMauMauState state(game, 1);
    Deal(state);
    std::vector<int> dealer, other;
    state.CardsAtPlayer(0, 0, dealer);
    state.CardsAtPlayer(1, 0, other);
    EXPECT_THAT(dealer, ElementsAre(19, 34));
    EXPECT_THAT(other, ElementsAre(31, 44));
    EXPECT_EQ(state.GetCurrentRound().TopDiscardCard, 38);
    EXPECT_EQ(state.CurrentNumberOfCardsDealt(), 20);
    EXPECT_EQ(state.GetCurrentRound().NumberOfCardsAtLocation(SimMauMauCardLocation::Draw), 15);
  }
  // Seventeen cards are too few for four hands of five, and still the last one opens the discard pile.
  const SimMauMauGame crowded(1, 4, MauMauRuleSet::German32,
                              MauMauFakeCardSetFactory("Reshuffle_TwoCardsLeftOver_EmptyDrawPile"));
  SimMauMauState state(crowded, 1);
  Deal(state);
  EXPECT_EQ(state.GetCurrentRound().TopDiscardCard, 38);
  EXPECT_THROW(MauMauFakeCardSetFactory("Nonsense"), base::Error);
  EXPECT_THROW(MauMauFakeCardSetFactory().GetFakeCardSet(), base::Error);
}

// Whole matches: nobody gets stuck, no card is lost, a clone draws the same cards, and each seat sees its own cards
// only.
class MauMauMatchTest : public testing::TestWithParam<std::tuple<std::string, int, const char*>> {};

std::vector<std::string> AllRuleSets() {
  std::vector<std::string> names;
  for (const auto& [name, number] : MauMauRuleSet::RulesetLookup()) names.push_back(name);
  return names;
}

void ExpectHonestView(const SimMauMauState& state, int player) {
  const MauMauClientDataModel view = ViewOfSeat(state, player, {"ann", "bob", "cem", "dana"}, 15'000);
  const SimMauMauRoundData& round = state.GetCurrentRound();
  std::vector<int> hand;
  round.CardsAtPlayer(player, hand);
  ASSERT_EQ(view.CurrentRound().CardsOnHand, hand);
  ASSERT_EQ(view.IsLocalPlayersTurn(), state.IsPlayerActing({player}));
  ASSERT_EQ(view.LegalActionsClientPrediction.size(), state.LegalActions(SimPlayer{player}).size());
  if (round.CardsToDrawPlayerIndex != player)
    ASSERT_THAT(*view.CurrentRound().DrawCardsInfo.DrawnCards, testing::Each(-1));
}

TEST_P(MauMauMatchTest, EndsAndCanBeReplayed) {
  const auto& [ruleSet, players, fakeSet] = GetParam();
  const SimMauMauGame game(3, players, ruleSet, MauMauFakeCardSetFactory(fakeSet));
  for (int seed = 0; seed < 2; ++seed) {
    SimMauMauState state(game, seed);
    rules::CoreGameRandom random(seed);
    const int cards = 52 - state.GetCurrentRound().NumberOfCardsAtLocation(SimMauMauCardLocation::Unknown);
    std::optional<int> predicted;
    while (!state.IsTerminal()) {
      ASSERT_LT(state.MoveNumber(), 20'000);
      if (state.IsPlayerNode()) {
        if (predicted) ASSERT_EQ(state.CurrentPlayer().Value, *predicted);
        const int player = state.CurrentPlayer().Value;
        ExpectHonestView(state, player);
        ExpectHonestView(state, (player + 1) % players);
        const SimAction action = ChooseAction(state, random);
        ASSERT_TRUE(state.IsActionLegalForCurrentPlayer(action));
        const auto view = ViewOfSeat(state, player, {}, 0);
        predicted = view.LegalActionsClientPrediction.at(std::to_string(action.Value)).NextPlayerIndex;
        state.ApplyAction(action);
      } else {
        if (!state.IsTransitionNode()) predicted.reset();
        PlayStep(state, random);
      }
      ASSERT_EQ(52 - state.GetCurrentRound().NumberOfCardsAtLocation(SimMauMauCardLocation::Unknown), cards);
    }
    SimMauMauState clone(game, seed);
    state.Clone(clone);
    for (int round = 0; round < 3; ++round) {
      ASSERT_EQ(clone.GetRound(round).CardLocations, state.GetRound(round).CardLocations);
      ASSERT_EQ(clone.GetRound(round).random.GetInternalState(), state.GetRound(round).random.GetInternalState());
    }
    EXPECT_THAT(state.GameScores().Places, testing::Contains(0));
    const MauMauClientDataModel view = ViewOfSeat(state, 0, {}, 0);
    EXPECT_TRUE(view.CurrentRound().ScoreInfo.IsGameOver);
    EXPECT_EQ(base::FromJson<MauMauClientDataModel>(base::ToJson(view)), view);
  }
}

INSTANTIATE_TEST_SUITE_P(RuleSets, MauMauMatchTest,
                         testing::Combine(testing::ValuesIn(AllRuleSets()), testing::Values(2, 3, 4),
                                          testing::Values("", "Reshuffle_NoCardsLeftOver")));

// If a part of the seed determined the draws, a cheater could try all its values.
TEST(MauMauMatchTest, EveryBitOfTheSeedCountsInEveryRound) {
  const SimMauMauGame game(3, 2, MauMauRuleSet::German32);
  std::set<std::vector<int>> draws;
  std::size_t rounds = 0;
  for (std::uint64_t seed = 4; seed != 0; seed *= 2) {
    const SimMauMauState state(game, seed);
    for (int index = 0; index < state.GetNumberOfRounds(); ++index, ++rounds)
      draws.insert(SimMauMauRoundData{state.GetRound(index)}.GetRandomCardsFromDeck(32));
  }
  EXPECT_EQ(draws.size(), rounds);
}

TEST(MauMauMatchTest, APlanWinsMoreOftenThanChance) {
  constexpr int Rounds = 300;
  int won = 0;
  for (int seed = 0; seed < Rounds; ++seed) {
    const SimMauMauGame game(1, 2, MauMauRuleSet::German32);
    SimMauMauState state(game, seed);
    rules::CoreGameRandom random(static_cast<std::uint64_t>(seed));
    const int planner = seed % 2;
    while (!state.IsTerminal()) {
      if (state.CurrentPlayer().Value == planner) {
        state.ApplyAction(ChooseWithPlan(state, random));
      } else {
        PlayStep(state, random);
      }
    }
    won += state.GameScores().Places[static_cast<std::size_t>(planner)] == 0;
  }
  EXPECT_GT(won, Rounds * 54 / 100);
}

TEST(MauMauMatchTest, WhoWishesForASuitCanServeIt) {
  int wishes = 0;
  for (int seed = 0; seed < 100; ++seed) {
    const SimMauMauGame game(1, 3, seed % 2 == 0 ? MauMauRuleSet::German32 : MauMauRuleSet::CrazyEights);
    SimMauMauState state(game, seed);
    rules::CoreGameRandom random(seed);
    for (; !state.IsTerminal(); PlayStep(state, random)) {
      if (state.CurrentPhase() != Phase::NominateSuit) continue;
      const auto wish = SimMauMauHelper::GetSuitValueFromNominateSuitAction(ChooseWithPlan(state, random).Value);
      std::vector<int> hand;
      state.CardsAtPlayer(state.CurrentPlayer().Value, 0, hand);
      std::erase_if(hand, [&](int card) {
        return SimMauMauHelper::IsNominateSuitCard(card, state.GetCurrentRound().GameVariant);
      });
      if (hand.empty()) continue;
      ++wishes;
      EXPECT_TRUE(
          std::any_of(hand.begin(), hand.end(), [&](int card) { return SimMauMauHelper::GetCardSuit(card) == wish; }));
    }
  }
  EXPECT_GT(wishes, 50);
}

TEST(MauMauMatchTest, SeatsDoNotSeeWhatIsDealtToOthers) {
  const SimMauMauGame game(1, 2, MauMauRuleSet::German32);
  SimMauMauState state(game, 1);
  rules::CoreGameRandom random(5);
  std::vector<int> seen(2);
  while (state.CurrentPhase() != Phase::DealOver) {
    PlayStep(state, random);
    if (state.LastPhase() != Phase::Deal) continue;
    for (int player : {0, 1})
      if (LatestActionSeenBy(state, player) != SimAction::InvalidAction) ++seen[static_cast<std::size_t>(player)];
  }
  EXPECT_THAT(seen, ElementsAre(6, 6));
}

TEST(MauMauModelTextTest, AClientRefusesToFollowAnotherTable) {
  const SimMauMauGame game(1, 2, MauMauRuleSet::German32);
  SimMauMauState state(game, 1);
  rules::CoreGameRandom random(5);
  ModelText host, client;
  const ModelChange first = host.Write(ViewOfSeat(state, 0, {"Jörg", "Zoë"}, 0));
  EXPECT_EQ(client.Read(first), ViewOfSeat(state, 0, {"Jörg", "Zoë"}, 0));
  PlayStep(state, random);
  ModelChange second = host.Write(ViewOfSeat(state, 0, {"Jörg", "Zoë"}, 0));
  EXPECT_THROW(ModelText{}.Read(second), base::Error);
  // A wrong digest alone is only logged.
  second.Hash.front() ^= 1;
  EXPECT_EQ(client.Read(second).LastPhase, Phase::GameStart);
}

TEST(MauMauModelTextTest, AClientFollowsAWholeMatch) {
  const SimMauMauGame game(2, 3, MauMauRuleSet::German32);
  SimMauMauState state(game, 4);
  rules::CoreGameRandom random(4);
  ModelText host, client;
  while (!state.IsTerminal()) {
    PlayStep(state, random);
    const MauMauClientDataModel view = ViewOfSeat(state, 2, {"ann", "bob", "cem"}, 15'000);
    ASSERT_EQ(client.Read(host.Write(view)), view) << state.MoveNumber();
  }
}

TEST(MauMauMatchTest, RanksRoundsWithGapsAndGamesWithout) {
  EXPECT_THAT(SimMauMauHelper::GetSortedIndices({0, -10, -10, -25}), ElementsAre(0, 1, 1, 3));
  const SimMauMauGame game(1, 4, MauMauRuleSet::German32);
  SimMauMauState state(game, 1);
  EXPECT_THAT(state.GameScores().Places, ElementsAre(0, 0, 0, 0));
  EXPECT_THROW(state.ApplyAction({53}), base::Error);
  EXPECT_THROW(state.ApplyActions(std::vector{Continue}), base::Error);
}

TEST(MauMauHelperTest, NamesActionsAndValuesCards) {
  using namespace SimMauMauHelper;
  EXPECT_EQ(ActionToString(static_cast<int>(SpadesTwo)), "SpadesTwo");
  EXPECT_EQ(ActionToString(51), "ClubsAce");
  EXPECT_EQ(ActionToString(58), "Clubs");
  EXPECT_EQ(ActionToString(59), "Continue");
  EXPECT_EQ(ActionToString(-2), "NotParticipatedAction");
  EXPECT_EQ(ActionToString(60), "Undefined Action: 60");
  EXPECT_EQ(GetCardValueSum({-1, 6, 12}, MauMauRuleSet::German52), 26);
  EXPECT_EQ(GetCardValueSum({-1, 6, 12}, MauMauRuleSet::CrazyEights), 51);
  EXPECT_THROW(GetCardValue(3, "skat"), base::Error);
  EXPECT_TRUE(IsLegalCardAction({{"53", {}}, {"12", {}}}));
  EXPECT_FALSE(IsLegalCardAction({{"53", {}}, {"x", {}}}));
  EXPECT_EQ(MauMauRuleSet::FromString("maumau-german52"), 1);
  EXPECT_EQ(MauMauRuleSet::FromString("chess"), 0);
  EXPECT_EQ(MauMauRuleSet::FromInt(2), "maumau-crazyeights");
  EXPECT_EQ(MauMauRuleSet::FromInt(7), "");
}

}  // namespace
}  // namespace maumau
