#include "service/hub/skat_host.h"

#include <gtest/gtest.h>
#include <random>

#include "rules/skat/helper.h"
#include "rules/skat/state.h"
#include "service/hub/stepped_table.h"

namespace service {
namespace {

using skat::ActionTimeoutMessageValue;
using skat::SimSkatPhase;

// The latest turn that the seat was told of.
ActionTimeoutMessageValue TurnOf(const SteppedTable& table, int seat) {
  const auto& step = table.steps[static_cast<std::size_t>(seat)].back();
  const auto message = skat::SkatGameServerMessageUtils::GetGameServerMessage(step.Messages.back());
  return dynamic_cast<const ActionTimeoutMessageValue&>(*message.Value);
}

shared::CoreGameDefinition PracticeWith(int seed, int rounds = 1) {
  return {.Ruleset = skat::SkatRuleSet::TurnierSkat,
          .NumberOfRounds = rounds,
          .NumberOfPlayers = 3,
          .RandomSeed = seed,
          .NonHumanAiType = shared::AiType::Easy};
}

TEST(SkatHostTest, AgentsPlayWholeMatches) {
  for (const char* ruleset : {skat::SkatRuleSet::KneipenSkat, skat::SkatRuleSet::TurnierSkat}) {
    for (int seed = 0; seed < 5; ++seed) {
      SteppedTable table(ruleset, seed);
      SkatHost host(table);
      host.Start();
      for (int second = 0; second < 2000 && table.places.empty(); ++second) table.Pass(std::chrono::seconds{1});
      EXPECT_EQ(table.places.size(), 3u) << ruleset << seed;
      EXPECT_EQ(TurnOf(table, 0).Phase, SimSkatPhase::GameOver);
      EXPECT_EQ(table.missedMoves, 0);
    }
  }
}

TEST(SkatHostTest, WhoPassesInPracticeStillSeesAGame) {
  for (int seed = 0; seed < 30; ++seed) {
    SteppedTable table(PracticeWith(seed));
    table.humans = {0};
    SkatHost host(table);
    host.Start();
    while (TurnOf(table, 0).Phase <= SimSkatPhase::Bidding) table.Pass(std::chrono::seconds{1});
    EXPECT_NE(TurnOf(table, 0).Phase, SimSkatPhase::PlayEarlyExit) << seed;
  }
}

TEST(SkatHostTest, ThreeHumansGetTheirCardsThoughNoMachineCouldBid) {
  SteppedTable table(PracticeWith(1));
  table.humans = {0, 1, 2};
  SkatHost host(table);
  host.Start();
  for (int second = 0; second < 60 && TurnOf(table, 0).Phase != SimSkatPhase::Bidding; ++second)
    table.Pass(std::chrono::seconds{1});
  EXPECT_EQ(TurnOf(table, 0).Phase, SimSkatPhase::Bidding);
}

TEST(SkatHostTest, ASleepingPlayerHoldsNobodyUpForEver) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  for (int second = 0; second < 4000 && table.places.empty(); ++second) table.Pass(std::chrono::seconds{1});
  EXPECT_EQ(table.places.size(), 3u);
  EXPECT_GT(table.missedMoves, 10);
}

// Plays a whole match with a daring player at seat 0, who shows his hand whenever he may. `watch` is called after each
// of his moves, with the move and the next player that his app expected.
template <class Watch>
void PlayDaringly(const char* ruleset, int seed, Watch watch) {
  SteppedTable table(ruleset, seed);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
    const auto legal = TurnOf(table, 0).LegalActionsClientPrediction;
    auto choice = legal.begin();
    for (const char* dared : {"61", "47", "53", "43", "44"})
      if (legal.contains(dared)) choice = legal.find(dared);
    if (!legal.empty()) {
      host.OnMove(0, table.LastStep(0), {rules::EncodeAction({std::stoi(choice->first)})});
      watch(table, std::stoi(choice->first), choice->second.NextPlayerIndex);
    }
    table.Pass(std::chrono::milliseconds{500});
  }
  EXPECT_EQ(table.places.size(), 3u);
}

TEST(SkatHostTest, AppsKnowWhoIsNextUnlessTheRoundIsOver) {
  int lastCards = 0;
  for (int seed = 0; seed < 4; ++seed) {
    PlayDaringly(skat::SkatRuleSet::KneipenSkat, seed, [&](const SteppedTable& table, int action, int next) {
      if (!skat::SimSkatHelper::IsCardAction(action) || action >= skat::NumCards) return;
      const auto turn = TurnOf(table, 0);
      if (turn.Phase == SimSkatPhase::AnnouncingDiscardSkat || turn.Phase == SimSkatPhase::AnnouncingGameType) return;
      const bool goesOn = turn.Phase == SimSkatPhase::Play;
      lastCards += goesOn ? 0 : 1;
      EXPECT_EQ(next, goesOn ? turn.CurrentPlayerIndices.at(0) : rules::SimPlayer::Invalid.Value);
    });
  }
  EXPECT_GT(lastCards, 0);
}

template <class Value>
std::vector<Value> MessagesOf(const std::vector<rules::CoreGameStep>& steps) {
  std::vector<Value> found;
  for (const auto& step : steps) {
    for (const auto& bytes : step.Messages) {
      const auto message = skat::SkatGameServerMessageUtils::GetGameServerMessage(bytes);
      if (const auto* value = dynamic_cast<const Value*>(message.Value.get())) found.push_back(*value);
    }
  }
  return found;
}

TEST(SkatHostTest, AnOpenHandIsShownAfterItCouldBeDoubled) {
  int shown = 0;
  for (int seed = 0; seed < 12 && shown == 0; ++seed) {
    std::vector<rules::CoreGameStep> told;
    PlayDaringly(skat::SkatRuleSet::KneipenSkat, seed,
                 [&](const SteppedTable& table, int, int) { told = table.steps[1]; });
    for (const auto& announced : MessagesOf<skat::AnnouncingMultiplierActionMessageValue>(told))
      EXPECT_TRUE(announced.SoloPlayerCards.empty());
    for (const auto& revealed : MessagesOf<skat::RevealSoloPlayerCardsMessageValue>(told))
      shown += static_cast<int>(revealed.SoloPlayerCards.size());
  }
  EXPECT_GT(shown, 0);
}

TEST(SkatHostTest, RivalsTakeTheirTimeAndLeaveAFullTrickToBeSeen) {
  using namespace std::chrono_literals;
  SteppedTable table(skat::SkatRuleSet::TurnierSkat, 2);
  std::set<base::Duration> pauses;
  base::TimePoint last = table.Now();
  bool isTrickFull = false;
  table.onPublished = [&] {
    const auto played = MessagesOf<skat::PlayCardActionMessageValue>({table.steps[0].back()});
    const base::Duration pause = table.Now() - std::exchange(last, table.Now());
    if (!played.empty()) pauses.insert(pause);
    if (!played.empty() && isTrickFull) EXPECT_GE(pause, 2s);
    isTrickFull = !played.empty() && played.front().TrickInfo.AllCardsPlayed();
  };
  SkatHost host(table);
  host.Start();
  while (table.places.empty()) table.Pass(50ms);
  EXPECT_GT(pauses.size(), 5u);
}

bool IsPresent(int card) {
  return skat::SimSkatHelper::CardValue(card) >= 10;
}
bool IsSpare(int action) {
  return skat::SimSkatHelper::IsCardAction(action) && !skat::SimSkatHelper::IsJack(action) && !IsPresent(action);
}

// Counts the aces and tens that easy machine players throw into tricks of the solo player, though they have cards to
// spare. A human at seat 0 bids all he may, or nothing.
int CountPresentsToSolo(int seed, const std::set<int>& humans, bool bids) {
  SteppedTable table(PracticeWith(seed, 3));
  table.humans = humans;
  std::array<ActionTimeoutMessageValue, 3> turns;
  int solo = -1;
  int presents = 0;
  const auto watch = [&](const skat::PlayCardActionMessageValue& played) {
    const int seat = played.PlayerIndex;
    if (seat == solo || humans.contains(seat) || played.TrickInfo.WinnerIndex != solo) return;
    const auto& choices = turns[static_cast<std::size_t>(seat)].LegalActionsClientPrediction;
    const bool couldSave = std::any_of(choices.begin(), choices.end(),
                                       [](const auto& choice) { return IsSpare(std::stoi(choice.first)); });
    presents += couldSave && IsPresent(static_cast<int>(played.PlayAction)) ? 1 : 0;
  };
  table.onPublished = [&] {
    const std::vector step{table.steps[0].back()};
    for (const auto& announced : MessagesOf<skat::AnnouncingMultiplierActionMessageValue>(step))
      solo = announced.PlayerIndex;
    for (const auto& played : MessagesOf<skat::PlayCardActionMessageValue>(step)) watch(played);
    for (int seat = 0; seat < 3; ++seat) turns[static_cast<std::size_t>(seat)] = TurnOf(table, seat);
  };
  SkatHost host(table);
  host.Start();
  for (int answered = -1; table.places.empty(); table.Pass(std::chrono::milliseconds{500})) {
    if (humans.empty() || std::exchange(answered, table.LastStep(0)) == table.LastStep(0)) continue;
    std::set<int> legal;
    for (const auto& [action, next] : turns[0].LegalActionsClientPrediction) legal.insert(std::stoi(action));
    if (legal.empty()) continue;
    const bool dares = bids && turns[0].Phase == SimSkatPhase::Bidding;
    host.OnMove(0, table.LastStep(0), {rules::EncodeAction({dares ? *legal.rbegin() : *legal.begin()})});
  }
  return presents;
}

TEST(SkatHostTest, NobodyLosesByAnEasyPartner) {
  for (const int seed : {2, 6, 10, 14, 19}) EXPECT_EQ(CountPresentsToSolo(seed, {0}, false), 0) << seed;
  // Easy players still give such presents to a human, and to each other when no human plays.
  EXPECT_GT(CountPresentsToSolo(1, {0}, true), 0);
  EXPECT_GT(CountPresentsToSolo(3, {}, false), 0);
}

TEST(SkatHostTest, WhoDecidesMovesButNotWhoIsReady) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  int moves = 0;
  SimSkatPhase asked{};
  std::map<SimSkatPhase, int> movesIn;
  table.onPublished = [&] {
    int all = 0;
    for (const auto& [seat, count] : table.moves) all += count;
    movesIn[asked] += all - std::exchange(moves, all);
    asked = TurnOf(table, 0).Phase;
  };
  SkatHost host(table);
  host.Start();
  while (table.places.empty()) table.Pass(std::chrono::seconds{1});
  for (const auto phase : {SimSkatPhase::Bidding, SimSkatPhase::AnnouncingContra, SimSkatPhase::Play})
    EXPECT_GT(movesIn[phase], 0) << base::NameOf(phase);
  for (const auto phase : {SimSkatPhase::GameReady, SimSkatPhase::Deal, SimSkatPhase::RoundOver})
    EXPECT_EQ(movesIn[phase], 0) << base::NameOf(phase);
}

TEST(SkatHostTest, EveryTurnOfTheBiddingIsTold) {
  SteppedTable table(skat::SkatRuleSet::TurnierSkat, 2);
  SkatHost host(table);
  host.Start();
  while (table.places.empty()) table.Pass(std::chrono::seconds{1});
  const auto bids = MessagesOf<skat::BiddingActionMessageValue>(table.steps[0]);
  const auto turns = MessagesOf<skat::BiddingStartedMessageValue>(table.steps[0]);
  ASSERT_EQ(turns.size(), bids.size());
  for (std::size_t turn = 1; turn < turns.size(); ++turn) {
    EXPECT_EQ(bids[turn].PlayerIndex, turns[turn].PlayerIndex);
    const auto& now = turns[turn].BiddingInfo;
    const auto& before = turns[turn - 1].BiddingInfo;
    if (now->BiddingLocationChanged) EXPECT_NE(now->BiddingLocation, before->BiddingLocation);
    if (now->ListeningLocationChanged) EXPECT_NE(now->ListeningLocation, before->ListeningLocation);
  }
}

// Three players dare all that is allowed, but fall asleep when `phase` begins. Returns what is done for them.
template <class Message, class Action>
std::set<Action> DoneForSleepers(SimSkatPhase phase, Action Message::* action, int firstSeed = 0, int lastSeed = 19) {
  std::set<Action> done;
  for (int seed = firstSeed; seed <= lastSeed && done.empty(); ++seed) {
    SteppedTable table(skat::SkatRuleSet::KneipenSkat, seed);
    table.humans = {0, 1, 2};
    SkatHost host(table);
    host.Start();
    bool haveSlept = false;
    std::array<int, 3> seen{-1, -1, -1};
    for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
      const int seat = turn % 3;
      table.Pass(std::chrono::milliseconds{500});
      if (std::exchange(seen[static_cast<std::size_t>(seat)], table.LastStep(seat)) == table.LastStep(seat)) continue;
      const auto now = TurnOf(table, seat);
      const auto& legal = now.LegalActionsClientPrediction;
      if (haveSlept && now.Phase != phase) break;
      haveSlept = now.Phase == phase;
      if (haveSlept || legal.empty()) continue;
      // The highest number dares most: it bids, doubles and answers with Re. The highest game would be Null, in which a
      // machine player never gives away the rest.
      const auto& dared = now.Phase == SimSkatPhase::AnnouncingGameType ? *legal.begin() : *legal.rbegin();
      host.OnMove(seat, table.LastStep(seat), {rules::EncodeAction({std::stoi(dared.first)})});
    }
    for (const auto& message : MessagesOf<Message>(table.steps[0])) done.insert(message.*action);
  }
  return done;
}

TEST(SkatHostTest, NobodyTakesARiskInHisSleep) {
  using namespace skat;
  EXPECT_EQ(DoneForSleepers(SimSkatPhase::Bidding, &BiddingActionMessageValue::BiddingAction),
            std::set{SimSkatBiddingAction::Pass});
  EXPECT_EQ(DoneForSleepers(SimSkatPhase::AnnouncingGrandHand,
                            &AnnouncingGrandHandActionMessageValue::AnnounceGrandHandAction),
            std::set{SimSkatAnnounceGrandHandAction::Ramsch});
  EXPECT_EQ(DoneForSleepers(SimSkatPhase::AnnouncingContra, &AnnouncingContraActionMessageValue::ContraAction),
            std::set{SimSkatAnnounceContraReAction::PassContra});
  EXPECT_EQ(DoneForSleepers(SimSkatPhase::AnnouncingRe, &AnnouncingReActionMessageValue::ReAction),
            std::set{SimSkatAnnounceContraReAction::PassRe});
  // With this seed, a machine player in his place would give away the rest of a game.
  EXPECT_TRUE(DoneForSleepers(SimSkatPhase::Play, &PlayRequestGiftRestActionMessageValue::PlayerIndex, 6, 6).empty());
}

TEST(SkatHostTest, WhoComesBackInHisTurnIsToldSo) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.OnReconnected(0);
  EXPECT_EQ(table.LastStep(0), -1);
  host.Start();
  while (TurnOf(table, 0).LegalActionsClientPrediction.empty()) table.Pass(std::chrono::seconds{1});
  const auto turn = TurnOf(table, 0);
  const int others = table.LastStep(1);
  host.OnReconnected(0);
  EXPECT_EQ(table.steps[0].back().Messages.size(), 1u);
  EXPECT_EQ(TurnOf(table, 0).TimeoutTimeStamp, turn.TimeoutTimeStamp);
  EXPECT_EQ(table.LastStep(1), others);
}

TEST(SkatHostTest, BeginnersHaveMoreTime) {
  SteppedTable table({.Ruleset = skat::SkatRuleSet::KneipenSkat,
                      .NumberOfRounds = 3,
                      .NumberOfPlayers = 3,
                      .RandomSeed = 1,
                      .MoveTimeoutFactor = 1.5F});
  SkatHost host(table);
  host.Start();
  EXPECT_EQ(TurnOf(table, 0).TimeoutTimeStamp - table.Now(), std::chrono::milliseconds{22500});
}

TEST(SkatHostTest, WhatIsSentInTheLastMomentCounts) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  while (TurnOf(table, 0).Phase != SimSkatPhase::Bidding || TurnOf(table, 0).LegalActionsClientPrediction.empty())
    table.Pass(std::chrono::seconds{1});
  const auto turn = TurnOf(table, 0);
  EXPECT_EQ(turn.NextTimeStamp - turn.TimeoutTimeStamp, std::chrono::seconds{1}) << "apps still ask";
  table.Pass(turn.NextTimeStamp - table.Now());
  const int bid = std::stoi(turn.LegalActionsClientPrediction.rbegin()->first);
  host.OnMove(0, table.LastStep(0), {rules::EncodeAction({bid})});
  EXPECT_TRUE(table.steps[0].back().WasRequestedByHuman);
  EXPECT_EQ(table.missedMoves, 0);
}

TEST(SkatHostTest, NobodyWaitsForWhoOnlyHasToGoOn) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  ASSERT_EQ(TurnOf(table, 0).Phase, SimSkatPhase::GameReady);
  table.Pass(TurnOf(table, 0).TimeoutTimeStamp - table.Now());
  EXPECT_NE(TurnOf(table, 0).Phase, SimSkatPhase::GameReady);
}

// Whatever a player sends, he gets an answer, the others are not disturbed, and the match comes to its end.
TEST(SkatHostTest, NonsenseIsRefused) {
  std::mt19937 random{7};
  const auto pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
  for (int seed = 0; seed < 5; ++seed) {
    SteppedTable table(skat::SkatRuleSet::KneipenSkat, seed);
    table.humans = {0, 1, 2};
    SkatHost host(table);
    host.OnMove(0, -1, {{66, 0, 0, 0}});
    host.Start();
    for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
      table.Pass(std::chrono::milliseconds{200});
      const int seat = pick(3);
      const auto legal = TurnOf(table, seat).LegalActionsClientPrediction;
      const auto others = table.steps[static_cast<std::size_t>((seat + 1) % 3)].size();
      const int last = table.LastStep(seat);
      const int nonsense = pick(80) - 5;
      if (!legal.contains(std::to_string(nonsense))) {
        host.OnMove(seat, last, {rules::EncodeAction({nonsense}), {1, 2}});
        EXPECT_EQ(table.steps[static_cast<std::size_t>((seat + 1) % 3)].size(), others);
      }
      if (legal.empty()) continue;
      const int action = std::stoi(std::next(legal.begin(), pick(static_cast<int>(legal.size())))->first);
      // Answers a step from before this turn.
      host.OnMove(seat, last - 50, {rules::EncodeAction({action})});
      host.OnMove(seat, table.LastStep(seat), {rules::EncodeAction({action}), rules::EncodeAction({pick(67)})});
    }
    EXPECT_EQ(table.places.size(), 3u) << seed;
  }
}

TEST(SkatHostTest, WhoReadsTheResultMissesNoMove) {
  SteppedTable table(skat::SkatRuleSet::KneipenSkat, 1);
  table.humans = {0};
  SkatHost host(table);
  host.Start();
  for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
    const auto asked = TurnOf(table, 0);
    const auto& legal = asked.LegalActionsClientPrediction;
    if (!legal.empty() && asked.Phase != SimSkatPhase::RoundOver)
      host.OnMove(0, table.LastStep(0), {rules::EncodeAction({std::stoi(legal.begin()->first)})});
    table.Pass(std::chrono::milliseconds{500});
  }
  EXPECT_EQ(table.missedMoves, 0);
}

}  // namespace
}  // namespace service
