#include <gtest/gtest.h>
#include <numeric>

#include "base/error.h"
#include "rules/random.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"
#include "rules/skat/seat_view.h"
#include "rules/skat/state.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using Game = SimSkatAnnounceGameTypeAction;
using Hand = SimSkatAnnounceHandGameAction;
using Multiplier = SimSkatAnnounceMultiplierAction;
using Play = SimSkatPlayAction;
constexpr auto Continue = SimSkatTransitionAction::Continue;
constexpr auto Pass = SimSkatBiddingAction::Pass;
constexpr auto Bid = SimSkatBiddingAction::Bid;
constexpr auto Accept = SimSkatBiddingAction::Accept;

// Plays a match with named actions. In round 0 forehand is player 1, midhand player 2 and rearhand player 0.
class Table {
 public:
  explicit Table(const char* ruleset, int rounds = 1) : game(rounds, 3, ruleset), state(game) {
    Do(Continue);
    All(Continue, Continue, Continue);
    Deal();
  }
  template <class... Choices>
  void Do(Choices... choices) {
    (state.ApplyAction(ToAction(choices)), ...);
  }
  template <class First, class Second, class Third>
  void All(First first, Second second, Third third) {
    state.ApplyActions(std::vector{ToAction(first), ToAction(second), ToAction(third)});
  }
  // Deals the cards in the order of their numbers.
  void Deal() {
    Do(Continue);
    std::vector<SimAction> cards;
    for (int card = 0; card < NumCards; ++card) cards.push_back({card});
    state.ApplyActions(cards);
    Do(Continue);
  }
  const SimSkatRound& Round() const { return state.GetCurrentRound(); }

  SimSkatGame game;
  SimSkatState state;
};

TEST(SkatHelperTest, TricksTopsAndValues) {
  int points = 0;
  for (int card = 0; card < NumCards; ++card) points += SimSkatHelper::CardValue(card);
  EXPECT_EQ(points, 120);

  const auto order = [](Play card, Play first, Game game) {
    return SimSkatHelper::CardOrder(static_cast<int>(card), static_cast<int>(first), game);
  };
  const auto ace = Play::HeartsAce;
  EXPECT_GT(order(Play::DiamondsSeven, ace, Game::DiamondsTrump), order(ace, ace, Game::DiamondsTrump));
  EXPECT_LT(order(Play::HeartsTen, ace, Game::DiamondsTrump), order(ace, ace, Game::DiamondsTrump));
  EXPECT_GT(order(Play::SpadesJack, Play::SpadesTen, Game::NullGame),
            order(Play::SpadesTen, Play::SpadesTen, Game::NullGame));

  bool withJack = false;
  const auto tops = [&](std::vector<Play> cards, Game game) {
    std::vector<int> ids;
    for (const Play card : cards) ids.push_back(static_cast<int>(card));
    return SimSkatHelper::CalculateTops(ids, game, withJack);
  };
  EXPECT_EQ(tops({Play::ClubsJack, Play::SpadesJack, Play::DiamondsJack}, Game::ClubsTrump), 2);
  EXPECT_TRUE(withJack);
  EXPECT_EQ(tops({Play::HeartsJack}, Game::ClubsTrump), 2);
  EXPECT_EQ(tops({Play::ClubsAce}, Game::ClubsTrump), 4);
  EXPECT_EQ(tops({}, Game::ClubsTrump), 11);
  EXPECT_EQ(tops({}, Game::Grand), 4);

  const auto value = &SimSkatHelper::CalculateGameValue;
  EXPECT_EQ(value(1, Hand::TakeSkat, Game::ClubsTrump, Multiplier::Basic), 24);
  EXPECT_EQ(value(4, Hand::HandGame, Game::Grand, Multiplier::Ouvert), 264);
  EXPECT_EQ(value(3, Hand::HandGame, Game::NullGame, Multiplier::Ouvert), 59);
  EXPECT_THROW(value(1, Hand::TakeSkat, Game::Grand, Multiplier::Ouvert), base::Error);
  EXPECT_EQ(SimSkatHelper::TopCard(4, Game::Grand), NoCard);
  EXPECT_THROW(SimSkatHelper::TopCard(0, Game::NullGame), base::Error);
}

TEST(SkatHelperTest, ExplainsBidsAndNames) {
  const std::tuple<int, Hand, Game> bids[] = {{18, Hand::TakeSkat, Game::DiamondsTrump},
                                              {36, Hand::TakeSkat, Game::DiamondsTrump},
                                              {264, Hand::HandGame, Game::Grand},
                                              {23, Hand::Unknown, Game::Unknown}};
  for (const auto& [bid, expectedHand, expectedGame] : bids) {
    Hand hand;
    Game game;
    Multiplier multiplier;
    SimSkatHelper::GameForOverbidValue(bid, hand, game, multiplier);
    EXPECT_EQ(std::pair(hand, game), std::pair(expectedHand, expectedGame)) << bid;
  }
  using Null = SimSkatHelper::NullGameType;
  EXPECT_EQ(SimSkatHelper::IsImpossibleNullGame(false, Game::NullGame, 30), Null::OuvertAutoSelected);
  EXPECT_EQ(SimSkatHelper::IsImpossibleNullGame(true, Game::NullGame, 30), Null::OuvertUnselected);
  EXPECT_EQ(SimSkatHelper::IsImpossibleNullGame(false, Game::NullGame, 50), Null::NullDisabled);
  EXPECT_EQ(SimSkatHelper::IsImpossibleNullGame(true, Game::NullGame, 50), Null::OuvertAutoSelected);
  EXPECT_EQ(SimSkatHelper::IsImpossibleNullGame(false, Game::NullGame, 18), Null::None);

  EXPECT_EQ(SimSkatHelper::ActionToString(-1), "Unknown");
  EXPECT_EQ(SimSkatHelper::ActionToString(-2), "NotParticipatedAction");
  EXPECT_EQ(SimSkatHelper::ActionToString(43), "Bid");
  EXPECT_EQ(SimSkatHelper::ActionToString(67), "Undefined Action: 67");
  EXPECT_EQ(SimSkatHelper::ToCardSymbol(31), "\U0001F0DB");
  EXPECT_EQ(SimSkatHelper::ToCardSymbol(-1), "\U0001F0A0");
}

TEST(SkatRoundTest, SeatsRotate) {
  using Seat = SimSkatCardLocation;
  for (int round = 0; round < 4; ++round) {
    for (const Seat seat : {Seat::Forehand, Seat::Midhand, Seat::Rearhand})
      EXPECT_EQ(SimSkatHelper::PlayerIndexToLocation(SimSkatHelper::PlayerFromLocation(seat, round), round), seat);
  }
  EXPECT_EQ(SimSkatHelper::PlayerFromLocation(Seat::Forehand, 0), 1);
  EXPECT_EQ(SimSkatHelper::PlayerFromLocation(Seat::Forehand, 1), 2);
  EXPECT_EQ(SimSkatHelper::PlayerFromLocation(Seat::Unknown, 0), 0);
  EXPECT_THROW(SimSkatHelper::PlayerFromLocation(Seat::Deck, 0), base::Error);
}

TEST(SkatRoundTest, DealsThreeFourThree) {
  const Table table{SkatRuleSet::TurnierSkat};
  EXPECT_EQ(table.Round().CardsOf({1}), (std::vector{0, 1, 2, 11, 12, 13, 14, 23, 24, 25}));
  EXPECT_EQ(table.Round().CurrentCardsInSkat(), (std::vector{9, 10}));
  EXPECT_EQ(table.state.CurrentPlayer(), SimPlayer{2});
}

TEST(SkatBiddingTest, TheLastOneLeftPlays) {
  struct Case {
    std::vector<SimSkatBiddingAction> bids;
    int solo;
    PerPlayer values;
  };
  const Case cases[] = {{{Pass, Pass, Bid}, 1, {0, 18, 0}},
                        {{Bid, Accept, Bid, Pass, Bid, Accept, Pass}, 2, {22, 18, 22}},
                        {{Bid, Accept, Pass, Bid, Pass}, 0, {20, 18, 18}},
                        {{Pass, Bid, Accept, Pass}, 1, {18, 18, 0}}};
  for (const Case& bidding : cases) {
    Table table{SkatRuleSet::TurnierSkat};
    for (const auto bid : bidding.bids) {
      ASSERT_TRUE(table.state.IsActionLegalForCurrentPlayer(ToAction(bid)));
      table.Do(bid);
    }
    EXPECT_EQ(table.state.CurrentPhase(), SimSkatPhase::AnnouncingHandGame);
    EXPECT_EQ(table.Round().SoloPlayer.Value, bidding.solo);
    EXPECT_EQ(table.Round().BiddingValues, bidding.values);
  }
}

TEST(SkatBiddingTest, NobodyBidsBeyondTheHighest) {
  Table table{SkatRuleSet::TurnierSkat};
  for (int step = 1; step <= 63; ++step) table.Do(Bid, Accept);
  EXPECT_EQ(table.Round().SoloPlayer, SimPlayer{1});
  EXPECT_EQ(table.state.NextBiddingValue(0), 0);

  Table other{SkatRuleSet::TurnierSkat};
  other.Do(Accept);
  EXPECT_EQ(other.state.CurrentPhase(), SimSkatPhase::Bidding);
  EXPECT_THROW(other.Do(Continue), base::Error);
}

TEST(SkatBiddingTest, AllPassedMeansRamschOnlyInThePub) {
  Table pub{SkatRuleSet::KneipenSkat};
  pub.Do(Pass, Pass, Pass);
  EXPECT_EQ(pub.state.CurrentPhase(), SimSkatPhase::RamschStart);
  EXPECT_EQ(pub.state.CurrentPlayer(), SimPlayer::Simultaneous);
  Table tournament{SkatRuleSet::TurnierSkat};
  tournament.Do(Pass, Pass, Pass);
  EXPECT_EQ(tournament.state.LegalActions(), std::vector{ToAction(Continue)});
  tournament.Do(Continue);
  EXPECT_TRUE(tournament.state.IsTerminal());
  EXPECT_EQ(tournament.Round().RoundScores(), PerPlayer{});
  EXPECT_THROW(tournament.Do(Continue), base::Error);
}

TEST(SkatPhasesTest, ARamschRoundFollowsALostContra) {
  Table table{SkatRuleSet::KneipenSkat, 2};
  // Midhand bids 18, forehand holds and then passes at 20: forehand may double, and so may rearhand, since 20 was bid.
  table.Do(Bid, Accept, Bid, Pass, Pass, Hand::TakeSkat, Play::HeartsNine, Play::HeartsQueen, Game::Grand,
           Multiplier::Basic);
  ASSERT_EQ(table.state.CurrentPhase(), SimSkatPhase::AnnouncingContra);
  EXPECT_EQ(table.Round().SimultaneousPlayerIndices, (std::vector{0, 1}));
  EXPECT_TRUE(table.state.LegalActions(SimPlayer{2}).empty());
  using Contra = SimSkatAnnounceContraReAction;
  table.All(Contra::PassContra, Contra::Contra, Contra::Unknown);
  table.Do(Contra::PassRe);
  ASSERT_EQ(table.state.CurrentPlayer(), SimPlayer{1});
  table.Do(Play::DiamondsSeven, Play::GiftRest, Continue);
  EXPECT_FALSE(table.Round().SoloPlayerWonRound);
  EXPECT_LT(table.Round().Score(), 0);

  table.All(Continue, Continue, Continue);
  table.Deal();
  ASSERT_EQ(table.state.CurrentPhase(), SimSkatPhase::AnnouncingGrandHand);
  const auto decline = SimSkatAnnounceGrandHandAction::Ramsch;
  table.Do(decline, decline, decline);
  EXPECT_EQ(table.state.CurrentPlayer(), SimPlayer::Simultaneous);
  table.All(Continue, Continue, Continue);
  EXPECT_EQ(table.state.CurrentPlayer(), SimPlayer{2});
  // The next player holds a Jack, which he can't pass on.
  table.Do(Hand::HandGame, Hand::TakeSkat);
  for (const SimAction action : table.state.LegalActions()) EXPECT_FALSE(SimSkatHelper::IsJack(action.Value));
}

TEST(SkatPhasesTest, AGrandHandInARamschRoundIsNoRamsch) {
  SimSkatRound round{1, false, true, true};
  round.Ramsch = true;
  round.SetPlayerForehand();
  round.CardLocations.fill(SimSkatCardLocation::Forehand);
  SimSkatPhase phase = SimSkatPhase::AnnouncingGrandHand;
  SimSkatPhaseAnnouncingGrandHand::ApplyAction(round, ToAction(SimSkatAnnounceGrandHandAction::GrandHand), phase);
  EXPECT_EQ(phase, SimSkatPhase::AnnouncingMultiplier);
  EXPECT_FALSE(round.IsRamschGame());
  EXPECT_EQ(round.NumTopsAnnounced, 4);
}

// Midhand, player 2, plays alone; forehand leads the Jack of Spades.
Table TableWithSoloPlayer(const char* ruleset, Game game, Hand hand = Hand::TakeSkat,
                          Multiplier multiplier = Multiplier::Basic) {
  Table table{ruleset};
  table.Do(Bid, Pass, Pass, hand);
  if (hand == Hand::TakeSkat) table.Do(Play::HeartsNine, Play::HeartsEight);
  table.Do(game, multiplier, Play::SpadesJack);
  return table;
}

TEST(SkatEarlyExitTest, WhoClaimsTheRestInThePubMustTakeIt) {
  for (const char* ruleset : {SkatRuleSet::KneipenSkat, SkatRuleSet::TurnierSkat}) {
    Table table = TableWithSoloPlayer(ruleset, Game::Grand);
    table.Do(Play::RequestRestIsMine);
    EXPECT_EQ(table.Round().OpenedPlayer, SimPlayer{2});
    table.All(Play::AcceptRestIsMine, Play::DenyRestIsMine, Play::Unknown);
    EXPECT_EQ(table.state.CurrentPlayer(), SimPlayer{2});
    EXPECT_FALSE(table.state.IsActionLegalForCurrentPlayer(ToAction(Play::RequestRestIsMine)));
    table.Do(Play::HeartsJack, Play::ClubsJack);
    const bool isPub = ruleset == std::string{SkatRuleSet::KneipenSkat};
    EXPECT_EQ(table.state.CurrentPhase(), isPub ? SimSkatPhase::PlayEarlyExit : SimSkatPhase::Play);
    EXPECT_EQ(table.Round().Score() < 0, isPub);
  }
}

TEST(SkatEarlyExitTest, ADefenderWhoClaimsTheRestMustTakeItToo) {
  Table table = TableWithSoloPlayer(SkatRuleSet::TurnierSkat, Game::Grand);
  table.Do(Play::HeartsJack, Play::DiamondsJack);
  ASSERT_EQ(table.state.CurrentPlayer(), SimPlayer{1});
  table.Do(Play::RequestPlayOpen, Play::AcceptPlayOpen, Play::DenyPlayOpen);
  ASSERT_EQ(table.state.CurrentPlayer(), SimPlayer{1});
  // The solo player wins this trick, and with it all cards that are still in the hands.
  table.Do(Play::DiamondsSeven, Play::DiamondsTen, Play::SpadesSeven);
  EXPECT_EQ(table.state.CurrentPhase(), SimSkatPhase::PlayEarlyExit);
  EXPECT_TRUE(table.Round().SoloPlayerWonRound);
  EXPECT_EQ(table.Round().PointsSolo(), 120 - 6);
}

TEST(SkatEarlyExitTest, ATrickEndsWhatMustNotCostOneOrNotLoseOne) {
  Table null = TableWithSoloPlayer(SkatRuleSet::TurnierSkat, Game::NullGame);
  null.Do(Play::SpadesQueen, Play::ClubsSeven);
  EXPECT_EQ(null.state.CurrentPhase(), SimSkatPhase::PlayEarlyExit);
  EXPECT_EQ(null.Round().Score(), -46);

  Table open = TableWithSoloPlayer(SkatRuleSet::TurnierSkat, Game::Grand, Hand::HandGame, Multiplier::Ouvert);
  open.Do(Play::HeartsJack, Play::ClubsJack);
  EXPECT_EQ(open.state.CurrentPhase(), SimSkatPhase::PlayEarlyExit);
  EXPECT_LT(open.Round().Score(), 0);
}

TEST(SkatEarlyExitTest, AGiftIsAskedForOnceCardsArePlayed) {
  Table table = TableWithSoloPlayer(SkatRuleSet::TurnierSkat, Game::Grand);
  EXPECT_TRUE(table.state.IsActionLegalForCurrentPlayer(ToAction(Play::GiftRest)));
  table.Do(Play::HeartsJack, Play::DiamondsJack, Play::DiamondsSeven, Play::DiamondsTen, Play::DiamondsAce);
  table.Do(Play::SpadesSeven, Play::SpadesEight);
  ASSERT_EQ(table.state.CurrentPlayer(), SimPlayer{2});
  EXPECT_TRUE(table.state.IsActionLegalForCurrentPlayer(ToAction(Play::RequestGiftRest)));
  table.Do(Play::RequestGiftRest);
  table.All(Play::AcceptGiftRest, Play::DenyGiftRest, Play::Unknown);
  EXPECT_EQ(table.state.CurrentPlayer(), SimPlayer{2});
  EXPECT_FALSE(table.state.IsActionLegalForCurrentPlayer(ToAction(Play::RequestGiftRest)));
}

// What the score of a finished round depends on. Player 0 plays alone.
struct Score {
  Game game = Game::ClubsTrump;
  Hand hand = Hand::TakeSkat;
  Multiplier announced = Multiplier::Basic;
  int tops = 1;
  int points = 61;
  int bid = 18;
  SimSkatAnnounceContraReAction contra = SimSkatAnnounceContraReAction::Unknown;
  std::vector<Play> skat = {};

  std::unique_ptr<SimSkatRound> Count() const {
    auto round = std::make_unique<SimSkatRound>(0, false, true, true);
    round->SoloPlayer = {0};
    round->AnnouncedGameType = game;
    round->AnnouncedHandGame[0] = hand;
    round->AnnouncedMultiplier = announced;
    round->AnnouncedContraRe = contra;
    round->NumTopsAnnounced = tops;
    for (int top = 0; top < tops && game != Game::NullGame; ++top)
      round->SoloPlayerTopsCards.push_back(SimSkatHelper::TopCard(top, game));
    for (const Play card : skat) round->CardLocations[static_cast<std::size_t>(card)] = SimSkatCardLocation::Skat;
    while (SimSkatHelper::BiddingValue(round->BiddingStep) < bid) ++round->BiddingStep;
    round->Points = {points - round->PointsInSkat(), 120 - points, 0};
    round->ScoreUp();
    return round;
  }
};

TEST(SkatScoringTest, CountsWhatWasPlayedAnnouncedAndBid) {
  using Contra = SimSkatAnnounceContraReAction;
  struct Case {
    Score score;
    int expected;
    Multiplier level;
    int overbid;
  };
  const Case cases[] = {
      {{.hand = Hand::HandGame}, 36, Multiplier::Basic, 0},
      {{.hand = Hand::HandGame, .contra = Contra::Contra}, 72, Multiplier::Basic, 0},
      {{.hand = Hand::HandGame, .contra = Contra::Re}, 144, Multiplier::Basic, 0},
      {{.game = Game::DiamondsTrump, .points = 60}, -36, Multiplier::Basic, 0},
      {{.game = Game::DiamondsTrump, .bid = 20}, -54, Multiplier::Basic, 3},
      {{.game = Game::NullGame, .points = 0, .bid = 24}, -48, Multiplier::Basic, 1},
      {{.game = Game::NullGame, .points = 0, .bid = 23}, 23, Multiplier::Basic, 0},
      {{.game = Game::Grand, .hand = Hand::HandGame, .tops = 4, .points = 120}, 216, Multiplier::Schwarz, 0},
      {{.points = 0}, -96, Multiplier::Schwarz, 0},
      {{.hand = Hand::HandGame, .announced = Multiplier::SchneiderAnnounced, .points = 89},
       -120,
       Multiplier::SchneiderAnnounced,
       0},
      {{.hand = Hand::HandGame, .announced = Multiplier::SchneiderAnnounced, .points = 90},
       60,
       Multiplier::SchneiderAnnounced,
       0},
      // The second Jack is in the skat, which nobody has seen.
      {{.hand = Hand::HandGame, .skat = {Play::SpadesJack, Play::ClubsSeven}}, 48, Multiplier::Basic, 0},
      {{.hand = Hand::HandGame, .tops = 0, .skat = {Play::ClubsJack, Play::HeartsSeven}}, 36, Multiplier::Basic, 0}};
  for (std::size_t index = 0; index < std::size(cases); ++index) {
    const auto round = cases[index].score.Count();
    EXPECT_EQ(round->Score(), cases[index].expected) << index;
    EXPECT_EQ(round->WinLevelReached, cases[index].level) << index;
    EXPECT_EQ(round->OverBidMultiplier, cases[index].overbid) << index;
  }
}

TEST(SkatScoringTest, RamschPunishesTheMostPoints) {
  struct Case {
    PerPlayer points;
    PerPlayer tricks;
    int passedOn;
    PerPlayer expected;
  };
  const Case cases[] = {{{50, 40, 30}, {4, 3, 3}, 0, {-50, 0, 0}},    {{70, 50, 0}, {6, 4, 0}, 0, {-140, 0, 0}},
                        {{50, 40, 30}, {4, 3, 3}, 2, {-200, 0, 0}},   {{0, 120, 0}, {0, 10, 0}, 1, {0, 240, 0}},
                        {{60, 0, 60}, {5, 0, 5}, 0, {-120, 0, -120}}, {{40, 40, 40}, {4, 3, 3}, 0, {-40, -40, -40}}};
  for (const Case& ramsch : cases) {
    SimSkatRound round{0, false, true, true};
    round.AnnouncedGameType = Game::Ramsch;
    round.Points = ramsch.points;
    round.NumTricksWon = ramsch.tricks;
    for (int player = 0; player < ramsch.passedOn; ++player) At(round.AnnouncedHandGame, {player}) = Hand::HandGame;
    round.CalculateRoundScoreValueRamsch();
    EXPECT_EQ(round.RoundScores(), ramsch.expected);
  }
}

// Every match of machine players ends, all their moves are legal, and all rounds are scored.
TEST(SkatMatchTest, WholeMatchesKeepTheirBooks) {
  for (const char* ruleset : {SkatRuleSet::KneipenSkat, SkatRuleSet::TurnierSkat}) {
    const SimSkatGame game{12, 3, ruleset};
    SimSkatState state{game};
    rules::CoreGameRandom random{5};
    std::map<SimSkatPhase, int> phases;
    while (!state.IsTerminal()) {
      ++phases[state.CurrentPhase()];
      ASSERT_LT(state.MoveNumber(), 12 * 100);
      const SimPlayer player = state.CurrentPlayer();
      const auto legal = state.LegalActions(player);
      PlayStep(state, random);
      if (player.Value < 0) continue;
      const SimAction action = state.History().back().Actions.front();
      ASSERT_NE(std::find(legal.begin(), legal.end(), action), legal.end()) << state.ActionToString(player, action);
    }
    EXPECT_GT(phases[SimSkatPhase::Play], 200);
    for (int round = 0; round < 12; ++round) EXPECT_TRUE(state.GetRound(round).ScoreComplete);

    SimSkatState clone{game};
    state.Clone(clone);
    EXPECT_EQ(clone.ToString(), state.ToString());
    std::vector<int> scores, wins, losses, places;
    std::vector<shared::CoreGameRoundScore> rounds;
    clone.GameScores(scores, rounds, wins, losses, places);
    EXPECT_EQ(rounds.size(), 12u);
    const auto best = std::max_element(scores.begin(), scores.end()) - scores.begin();
    EXPECT_EQ(places[static_cast<std::size_t>(best)], 0);
  }
}

// Takes any legal move, like a peer who only looks for a hole in the rules.
void PlayAnything(SimSkatState& state, rules::CoreGameRandom& random) {
  if (!state.IsPlayerNode() && !state.IsSimultaneousNode()) return PlayStep(state, random);
  std::vector<SimAction> actions(NumPlayers, SimAction::NotParticipatedAction);
  int deciding = 0;
  for (int player = 0; player < NumPlayers; ++player) {
    const auto legal = state.LegalActions(SimPlayer{player});
    if (legal.empty()) continue;
    ++deciding;
    At(actions, {player}) = legal[static_cast<std::size_t>(random.Next(static_cast<int>(legal.size())))];
  }
  ASSERT_GT(deciding, 0) << state.ToString();
  if (state.IsSimultaneousNode()) return state.ApplyActions(actions);
  ASSERT_EQ(deciding, 1);
  state.ApplyAction(At(actions, state.CurrentPlayer()));
}

TEST(SkatMatchTest, NoLegalMoveLeadsAstray) {
  std::map<SimSkatPhase, int> phases;
  int wholeRounds = 0;
  for (int seed = 0; seed < 60; ++seed) {
    const SimSkatGame game{5, 3, seed % 2 == 0 ? SkatRuleSet::KneipenSkat : SkatRuleSet::TurnierSkat};
    SimSkatState state{game};
    rules::CoreGameRandom random{seed};
    while (!state.IsTerminal()) {
      ++phases[state.CurrentPhase()];
      ASSERT_LT(state.MoveNumber(), 5 * 200) << state.ToString();
      state.SetLastPhase();
      ASSERT_NO_FATAL_FAILURE(PlayAnything(state, random));
      for (int seat = 0; seat < NumPlayers; ++seat) {
        const auto messages = MessagesForSeat(state, seat, {}, {});
        const auto& turn = dynamic_cast<const ActionTimeoutMessageValue&>(*messages.back().Value);
        ASSERT_EQ(turn.LegalActionsClientPrediction.size(), state.LegalActions(SimPlayer{seat}).size());
      }
    }
    for (int index = 0; index < 5; ++index) {
      const SimSkatRound& round = state.GetRound(index);
      ASSERT_TRUE(round.ScoreComplete);
      ASSERT_LE(std::abs(round.Score()), SimSkatHelper::MaxGameResult);
      if (round.NumCardsPlayed < NumCardsInTricks || !round.PointsIncludeSkat || round.RestIsMinePlayed) continue;
      ++wholeRounds;
      EXPECT_EQ(std::accumulate(round.Points.begin(), round.Points.end(), 0), 120) << state.ToString();
    }
  }
  EXPECT_GT(wholeRounds, 20);
  // Every phase has come up.
  EXPECT_EQ(phases.size(), static_cast<std::size_t>(SimSkatPhase::GameOver));
}

}  // namespace
}  // namespace skat
