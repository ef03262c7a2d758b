#include "service/hub/tarot_host.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "service/hub/stepped_table.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using Keys = tarot::TarotGameServerMessageKey;
using tarot::TarotContractType;

// The messages that a seat got; null for a step without one.
std::vector<rules::GameServerMessage> MessagesOf(const std::vector<rules::CoreGameStep>& steps) {
  std::vector<rules::GameServerMessage> messages;
  for (const auto& step : steps) {
    messages.emplace_back();
    if (!step.Messages.empty())
      messages.back() = rules::DecodeMessage<rules::GameServerMessage>(step.Messages.at(0), tarot::TarotJson());
  }
  return messages;
}
rules::GameServerMessage LastOf(const SteppedTable& table, int seat) {
  return MessagesOf({table.steps[static_cast<std::size_t>(seat)].back()}).front();
}

void Bid(TarotHost& host, const SteppedTable& table, int seat, TarotContractType contract) {
  auto value = std::make_shared<tarot::BiddingTurnPlayerSelectionMessageValue>();
  value->SelectedContract = contract;
  host.OnMove(seat, table.LastStep(seat),
              {rules::EncodeMessage(rules::ClientMessage{tarot::ClientMessageKey::BiddingTurnPlayerSelection, value},
                                    tarot::TarotJson())});
}

int HiddenCardsIn(const tarot::TarotCards& cards) {
  return static_cast<int>(std::count_if(cards.begin(), cards.end(),
                                        [](const auto& card) { return card.Rank == tarot::TarotRank::Undefined; }));
}

TEST(TarotHostTest, EverySeatFollowsAWholeMatch) {
  for (int seats = 3; seats <= 5; ++seats) {
    SteppedTable table("tarot-classic", 4, seats);
    TarotHost host(table);
    host.Start();
    for (int count = 0; count < 20000 && LastOf(table, 0).Key != Keys::RoundResult; ++count) table.Pass(250ms);
    EXPECT_TRUE(table.places.empty()) << "two more rounds";
    for (int count = 0; count < 20000; ++count) {
      table.Pass(250ms);
      const auto last = LastOf(table, 0);
      const auto* result = dynamic_cast<const tarot::RoundResultMessageValue*>(last.Value.get());
      if (!result || !result->IsGameOver) continue;
      EXPECT_EQ(result->RoundResults.back().FinalPlacement, table.places);
      break;
    }
    ASSERT_EQ(table.places.size(), static_cast<std::size_t>(seats));
    for (int seat = 0; seat < seats; ++seat) {
      const auto& steps = table.steps[static_cast<std::size_t>(seat)];
      const auto messages = MessagesOf(steps);
      int tricks = 0;
      bool isTaker = false;
      for (std::size_t index = 0; index < steps.size(); ++index) {
        const auto& message = messages[index];
        tricks += message.Key == Keys::TrickTurnFinished;
        if (const auto* deal = dynamic_cast<const tarot::RoundSetupMessageValue*>(message.Value.get())) {
          for (const auto& hand : deal->PlayerCardsData)
            EXPECT_EQ(HiddenCardsIn(hand.PlayerCards),
                      hand.PlayerIndex == seat ? 0 : static_cast<int>(hand.PlayerCards.size()));
          EXPECT_EQ(HiddenCardsIn(deal->DogCards), static_cast<int>(deal->DogCards.size()));
        }
        // His cards are played for him: his app must not wait for them, nor ask whether he is there.
        const bool isPlayed = message.Key == Keys::DogTurnStarted || message.Key == Keys::TrickTurnStarted;
        const auto* turn = dynamic_cast<const rules::IActivePlayerIndexProvider*>(message.Value.get());
        if (isPlayed) EXPECT_NE(turn->ActivePlayerIndex, seat);
        if (isPlayed) EXPECT_LT(steps[index].NextPlayerIndex, 0);
        if (const auto* dog = dynamic_cast<const tarot::DogTurnStartedMessageValue*>(turn)) {
          EXPECT_EQ(dog->DogCards.size(), seats == 5 ? 3u : 6u);
          EXPECT_EQ(HiddenCardsIn(dog->DogCards), 0);
          isTaker = dog->ActivePlayerIndex < 0;
        }
        if (const auto* aside = dynamic_cast<const tarot::DogTurnCardsDiscardedMessageValue*>(message.Value.get()))
          EXPECT_EQ(HiddenCardsIn(aside->DogCards), isTaker ? 0 : static_cast<int>(aside->DogCards.size()));
        if (const auto* call = dynamic_cast<const tarot::CallKingTurnCardSelectedMessageValue*>(message.Value.get()))
          EXPECT_EQ(call->SelectedCard.Id, -1);
      }
      EXPECT_EQ(tricks % tarot::TarotSharedCoreGameUtils::GetNumberOfDealCards(seats), 0);
      EXPECT_GT(tricks, 0);
    }
  }
}

TEST(TarotHostTest, APlayerBidsInHisTurnAndNothingElse) {
  SteppedTable table("tarot-classic", 4, 4);
  table.humans = {0};
  TarotHost host(table);
  host.Start();
  Bid(host, table, 0, TarotContractType::Guard);
  EXPECT_TRUE(LastOf(table, 0).Key.empty()) << "the cards are still dealt";
  table.Pass(1s);
  table.Pass(7s);
  const auto turn = LastOf(table, 0);
  ASSERT_EQ(turn.Key, Keys::BiddingTurnStarted);
  const auto& offered = dynamic_cast<const tarot::BiddingTurnStartedMessageValue&>(*turn.Value);
  EXPECT_EQ(offered.SelectableContracts.size(), 5u);
  EXPECT_EQ(offered.TimeStampTimeOut - offered.TimeStampNow, 20s);

  const int others = table.LastStep(1);
  for (const int contract : {0, 6, -1, 2'147'483'647}) {
    Bid(host, table, 0, static_cast<TarotContractType>(contract));
    EXPECT_EQ(LastOf(table, 0).Key, Keys::BiddingTurnStarted) << contract;
  }
  host.OnMove(0, table.LastStep(0), {{1, 2, 3}});
  host.OnReconnected(0);
  EXPECT_EQ(LastOf(table, 0).Key, Keys::BiddingTurnStarted) << "its popup opens again";
  EXPECT_EQ(table.LastStep(1), others);
  Bid(host, table, 0, TarotContractType::GuardAgainst);
  EXPECT_EQ(LastOf(table, 1).Key, Keys::BiddingTurnContractSelected);

  // From here on the service plays his cards.
  for (int count = 0; count < 2000 && LastOf(table, 0).Key != Keys::RoundResult; ++count) {
    Bid(host, table, 0, TarotContractType::Pass);
    table.Pass(500ms);
  }
  EXPECT_EQ(LastOf(table, 0).Key, Keys::RoundResult);
  EXPECT_EQ(table.missedMoves, 0);
  EXPECT_EQ(table.moves[0], 1) << "his bid alone";
}

TEST(TarotHostTest, ARoundIsDecidedFromItsLastBidToTheNextDeal) {
  SteppedTable table("tarot-classic", 4, 5);
  TarotHost host(table);
  std::optional<MatchResult> foreseen;
  int rounds = 0;
  table.onPublished = [&] {
    const std::string key = LastOf(table, 0).Key;
    const auto result = host.ResultAfterRound();
    if (key == Keys::BiddingTurnStarted || key == Keys::CallKingTurnStarted) EXPECT_FALSE(result) << key;
    if (key == Keys::TrickTurnFinished) foreseen = result;
    if (key != Keys::RoundResult) return;
    ASSERT_TRUE(result && foreseen);
    EXPECT_EQ(result->RoundScores.size(), static_cast<std::size_t>(++rounds));
    EXPECT_EQ(result->Scores, foreseen->Scores);
    EXPECT_EQ(result->Scores, host.Match().Results().at(result->RoundScores.size() - 1).FinalScores);
  };
  host.Start();
  for (int count = 0; count < 20000 && rounds < 3; ++count) table.Pass(250ms);
  EXPECT_EQ(rounds, 3);
}

TEST(TarotHostTest, NobodyWinsByPassing) {
  // With this seed nobody but the human gets a good hand in any of the three deals.
  SteppedTable table({.Ruleset = "tarot-classic", .NumberOfRounds = 1, .NumberOfPlayers = 4, .RandomSeed = 136});
  table.humans = {0};
  TarotHost host(table);
  host.Start();
  for (int count = 0; count < 200 && table.places.empty(); ++count) table.Pass(1s);
  EXPECT_EQ(table.places, (std::vector<int>{3, 3, 3, 3}));
}

TEST(TarotHostTest, PartnersWinTogether) {
  // With this seed the second player takes the game, and the first has the king that he calls.
  SteppedTable table({.Ruleset = "tarot-classic", .NumberOfRounds = 1, .NumberOfPlayers = 5, .RandomSeed = 5});
  TarotHost host(table);
  host.Start();
  for (int count = 0; count < 200 && table.places.empty(); ++count) table.Pass(1s);
  EXPECT_EQ(table.places, (std::vector<int>{0, 0, 2, 2, 2}));
}

TEST(TarotHostTest, WhoIsLatePasses) {
  SteppedTable table("tarot-classic", 4, 3);
  table.humans = {0};
  TarotHost host(table);
  host.Start();
  table.Pass(1s);
  table.Pass(7s);
  ASSERT_EQ(LastOf(table, 0).Key, Keys::BiddingTurnStarted);
  table.Pass(20s);
  EXPECT_EQ(LastOf(table, 0).Key, Keys::BiddingTurnStarted) << "what he chose last may be on its way";
  table.Pass(500ms);
  const auto bid = LastOf(table, 1);
  EXPECT_EQ(dynamic_cast<const tarot::BiddingTurnContractSelectedMessageValue&>(*bid.Value).SelectedContract,
            TarotContractType::Pass);
  EXPECT_EQ(table.missedMoves, 0) << "he sees it first";
  table.Pass(2s);
  EXPECT_EQ(table.missedMoves, 1);
}

}  // namespace
}  // namespace service
