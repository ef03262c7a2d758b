#include "shared/domains/matchmaking.h"

#include <gtest/gtest.h>

#include "base/error.h"
#include "shared/firebase/document_record.h"

namespace shared {
namespace {

TEST(TicketDataHelperTest, ReadsWordsAndNumbers) {
  const TicketDataHelper::Data data{{"Ftue", "TRUE"}, {"Rematch", "yes"}, {"Players", "12"}, {"Broken", "3x"}};
  EXPECT_TRUE(TicketDataHelper::GetTicketDataBool(data, "Ftue", false));
  EXPECT_FALSE(TicketDataHelper::GetTicketDataBool(data, "Rematch", true));
  EXPECT_TRUE(TicketDataHelper::GetTicketDataBool(data, "Missing", true));
  EXPECT_EQ(TicketDataHelper::GetTicketDataInt(data, "Players", 3), 12);
  EXPECT_EQ(TicketDataHelper::GetTicketDataInt(data, "Missing", 3), 3);
  EXPECT_THROW(TicketDataHelper::GetTicketDataInt(data, "Broken", 3), base::Error);
}

TEST(MatchTest, TheLastOfTwoEqualSeatsCounts) {
  Match match;
  match.PlayerOrder = {"a", "b", "a"};
  EXPECT_EQ(match.GetPlayerIndex("a"), 2);
  EXPECT_EQ(match.GetPlayerIndex("c"), -1);
}

TEST(TicketTest, SurvivesItsDocument) {
  Ticket ticket;
  ticket.Assignment.MatchId = "m";
  ticket.TicketData.Data["Ruleset"] = "r";
  ticket.PotentialTicketRewards["0"] = {{ItemConstants::SC, 200}};
  EXPECT_EQ(FromDocument<Ticket>(ToDocument(ticket)), ticket);
  EXPECT_EQ(FromDocument<Ticket>({}).RandomSeed, -1);
}

}  // namespace
}  // namespace shared
