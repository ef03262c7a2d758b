#include "service/tournament_boards.h"

#include "service/test_tournaments.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::TournamentsRequests;

class TournamentBoardsTest : public TournamentsTest {};

TEST_F(TournamentBoardsTest, MadeUpPlayersFillTheBoardOverTheDays) {
  const std::string id = All().front().first;
  std::size_t before = 0;
  for (int hours = 0; hours < 42; hours += 6) {
    clock.Step(6h);
    GoOn();
    EXPECT_GT(Board(id).Entries.size(), before);
    before = Board(id).Entries.size();
  }
  clock.Step(6h + 1min);
  GoOn();
  const auto board = Board(id);
  EXPECT_TRUE(board.IsClosed);
  EXPECT_EQ(board.Entries.size(), 99u);
  const auto ordered = shared::TopLeaderboardExtensions::GetOrderedEntries(board);
  EXPECT_GT(ordered.front().Score, 500);
  EXPECT_LT(ordered.back().Score, 0);
  for (const auto& entry : board.Entries) {
    EXPECT_EQ(entry.Name, ledger.Open(entry.Uid).Public().PlayerName);
    EXPECT_EQ(entry.ExtraInfo.at("GameCount"), "5");
  }
}

TEST_F(TournamentBoardsTest, WhoPlaysFirstDoesNotLeadForIt) {
  const std::string id = All().front().first;
  EXPECT_TRUE(Board(id).Entries.empty());
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  PlayGame(id, -1500, 2);
  const auto board = Board(id);
  EXPECT_GT(board.Entries.size(), 5u);
  EXPECT_LT(board.Entries.size(), 40u) << "most still have to come";
  EXPECT_GT(shared::TopLeaderboardExtensions::GetRankForUser(board, "anna"), 4);
}

TEST_F(TournamentBoardsTest, NobodyRisesByAccountsThatOnlyLose) {
  const std::string id = All().front().first;
  clock.Step(47h);
  const auto score = [&](const std::string& name, int points) {
    AddPlayer(name);
    Attempt(store, "Test", [&] { tournamentBoards.SetScore(id, ledger.Open(name), points, 5); });
    return shared::TopLeaderboardExtensions::GetRankForUser(Board(id), name);
  };
  const int rank = score("anna", 210);
  EXPECT_GT(rank, 20);
  EXPECT_EQ(score("helper-0", -1500), -1);
  for (int helper = 1; helper < 50; ++helper) score("helper-" + std::to_string(helper), -1500);
  const auto board = Board(id);
  EXPECT_EQ(board.Entries.size(), 100u);
  EXPECT_EQ(shared::TopLeaderboardExtensions::GetRankForUser(board, "anna"), rank);
  EXPECT_EQ(score("helper-7", 2000), 0) << "who was below the board can still climb it";
}

TEST_F(TournamentBoardsTest, AGameThatWasStartedAfterTheClockWasAheadIsSettled) {
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  const base::TimePoint today = clock.UtcNow();
  clock.SetUtcNow(today + 24h * 3);
  GoOn();
  clock.SetUtcNow(today);
  const std::string ticket = Sit(id);
  Wait(3s);
  GoOn();
  tables.back()->Finish({{700, 0, 0}, {0, 1, 2}});
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket});
  EXPECT_EQ(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.size(), 1u);
  EXPECT_EQ(shared::TopLeaderboardExtensions::GetRankForUser(Board(id), "anna"), 0);
}

TEST_F(TournamentBoardsTest, WhoJoinedBeforeTheClockWasAheadPlaysOnAndIsPaidOnce) {
  const auto chips = [](const shared::TournamentResult& result) {
    return shared::ItemListExtensions::GetAmount(result.Rewards, shared::ItemConstants::SC);
  };
  for (const int days : {3, 400}) {
    for (const bool isPaidEarly : {false, true}) {
      const auto all = All();
      const auto& [id, tournament] = *std::find_if(all.begin(), all.end(), [&](const auto& entry) {
        return shared::TournamentExtensions::JoinPossible(entry.second, clock.UtcNow());
      });
      SCOPED_TRACE(id + " and " + std::to_string(days) + " days");
      Call<AssignTournament>("anna", {id});
      Call<JoinTournament>("anna", {id});
      PlayGame(id, 0, 2);
      const int spent = Spent("anna");
      const base::TimePoint today = clock.UtcNow();
      clock.SetUtcNow(today + 24h * days);
      GoOn();
      const int early = chips(Call<FinishTournament>("anna", {id}).TournamentResult);
      EXPECT_GT(early, 0);
      if (isPaidEarly) Call<ClaimTournamentReward>("anna", {id});
      clock.SetUtcNow(today + 1min);
      GoOn();

      Call<AssignTournament>("anna", {id});
      EXPECT_THROW(Call<ClaimTournamentReward>("anna", {id}), Refusal) << "it still runs";
      EXPECT_GE(shared::TopLeaderboardExtensions::GetRankForUser(Board(id), "anna"), 0) << "her score still counts";
      for (int game = 1; game < 5; ++game) PlayGame(id, 2000, 0);
      clock.Step(tournament.EndTime + 1min - clock.UtcNow());
      GoOn();
      const auto result = Call<FinishTournament>("anna", {id}).TournamentResult;
      EXPECT_EQ(result.FinalRank, 0);
      Call<ClaimTournamentReward>("anna", {id});
      const shared::TournamentResult best{.Rewards = definition.Rewards.at(0).Rewards};
      EXPECT_EQ(chips(result), chips(best) - (isPaidEarly ? early : 0));
      EXPECT_EQ(spent - Spent("anna"), chips(best));
    }
  }
}

TEST_F(TournamentBoardsTest, WhoWasPaidTooEarlyIsPaidOnceAlthoughHeComesBackLate) {
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  PlayGame(id, 2000, 0);
  const base::TimePoint today = clock.UtcNow();
  clock.SetUtcNow(today + 24h * 3);
  GoOn();
  EXPECT_FALSE(Call<FinishTournament>("anna", {id}).TournamentResult.Rewards.empty());
  Call<ClaimTournamentReward>("anna", {id});
  const int spent = Spent("anna");
  clock.SetUtcNow(today);
  for (int days = 0; days < 14; ++days) {
    GoOn();
    clock.Step(24h);
  }
  ASSERT_TRUE(tournaments.IsForgotten(id));

  EXPECT_TRUE(Call<FinishTournament>("anna", {id}).TournamentResult.Rewards.empty());
  Call<ClaimTournamentReward>("anna", {id});
  EXPECT_EQ(Spent("anna"), spent);
  EXPECT_EQ(Count("anna", shared::BasePlayerStatistics::ListTournamentsWon), 1);
  const std::string board = shared::TournamentsConstants::GetLeaderboardPath("Default/v1", id);
  EXPECT_TRUE(store.ReadCollection(board + "/Prizes").empty()) << "nothing is kept for ever";
  EXPECT_FALSE(store.Contains(board));
}

TEST_F(TournamentBoardsTest, AMadeUpPlayerWhoCantBeReadKeepsNobodyFromHisPrize) {
  const std::string id = All().front().first;
  Ruin("PublicProfile", MachinePlayers::Pick(id, 1).front());
  clock.Step(49h);
  GoOn();
  EXPECT_TRUE(Board(id).IsClosed);
}

TEST_F(TournamentBoardsTest, ABoardOpensAgainAlthoughAPlayersRecordCantBeRead) {
  const std::string id = All().front().first;
  AddPlayer("ben");
  for (const char* name : {"anna", "ben"}) {
    Call<AssignTournament>(name, {id});
    Call<JoinTournament>(name, {id});
  }
  const base::TimePoint today = clock.UtcNow();
  clock.SetUtcNow(today + 24h * 3);
  GoOn();
  Ruin("Tournaments/ListTournaments/Participants/ben/Progress", id);
  clock.SetUtcNow(today);
  PlayGame(id, 700, 0);
  EXPECT_EQ(shared::TopLeaderboardExtensions::GetRankForUser(Board(id), "anna"), 0);
}

}  // namespace
}  // namespace service
