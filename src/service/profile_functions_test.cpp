#include "service/profile_functions.h"

#include "service/accounts.h"
#include "service/leagues.h"
#include "service/test_tournaments.h"
#include "shared/domains/leagues.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MetaGameRequests;

TEST_F(MatchmakingTest, WhoLinksSeesThatTheOtherAccountIsBanned) {
  AddPlayer("anna");
  Accounts accounts(database, clock, true, false);
  ProfileFunctions profiles(*functions, accounts, ledger, "salt", "DE");
  const auto other = accounts.Answer(shared::AccountRoutes::SignInAnonymously, {}).value();
  EXPECT_FALSE(Call<GetLinkedAccountInfo>("anna", {.AccessToken = other.IdToken}).Banned);
  Attempt(store, "Test", [&] {
    store.Write(shared::PlayerProfileConstants::GetBackendProfileDocumentPath("Default/v1", other.User.UserId),
                {{"Banned", true}});
  });
  EXPECT_TRUE(Call<GetLinkedAccountInfo>("anna", {.AccessToken = other.IdToken}).Banned);
}

TEST_F(TournamentsTest, ANewNameAndANewFaceStandOnAllBoardsAtOnce) {
  Accounts accounts(database, clock, true, false);
  ProfileFunctions profiles(*functions, accounts, ledger, "salt", "DE");
  const std::string id = All().front().first;
  Call<shared::TournamentsRequests::AssignTournament>("anna", {id});
  Call<shared::TournamentsRequests::JoinTournament>("anna", {id});
  PlayGame(id, 2000, 0);
  Attempt(store, "Test", [&] {
    TurnLeagueSeasons(store, design, clock.UtcNow());
    ledger.Open("anna").Credit({{shared::ItemConstants::LeaguePoint, 5}});
  });
  Call<SetPlayerName>("anna", {.PlayerName = "Annika"});
  Call<SetAvatar>("anna", {.Avatar = "Avatar_Female_3"});
  const auto participant = Load<shared::ParticipantInfo>(
      store, shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", shared::LeagueIds::Permanent, "anna"));
  const auto group = Load<shared::FixedLeaderboard>(store, participant.LeaderboardRef.Path).Entries;
  const auto own = std::ranges::find(group, "anna", &shared::FixedLeaderboardEntry::UID);
  EXPECT_EQ(own->Name + own->Avatar, "AnnikaAvatar_Female_3");
  // Also when the board is made anew.
  for (int time = 0; time < 2; ++time) {
    const auto board = Board(id).Entries;
    const auto entry = std::ranges::find(board, "anna", &shared::TopLeaderboardEntry::Uid);
    EXPECT_EQ(entry->Name + entry->Avatar, "AnnikaAvatar_Female_3");
    clock.Step(10min);
    GoOn();
  }
}

}  // namespace
}  // namespace service
