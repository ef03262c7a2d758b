#include "service/profile_functions.h"

#include "service/accounts.h"
#include "service/leagues.h"
#include "service/test_tournaments.h"
#include "shared/domains/leagues.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MetaGameRequests;

TEST_F(MatchmakingTest, WhoLinksSeesThatTheOtherAccountIsBannedOrDeleted) {
  AddPlayer("anna");
  Accounts accounts(database, clock, true, false);
  ProfileFunctions profiles(*functions, accounts, ledger, "salt", "DE");
  const auto other = accounts.Answer(shared::AccountRoutes::SignInAnonymously, {}).value();
  EXPECT_FALSE(Call<GetLinkedAccountInfo>("anna", {.AccessToken = other.IdToken}).Banned);
  Attempt(store, "Test", [&] {
    // Services of all versions share these names.
    store.Write(shared::PlayerProfileConstants::GetBackendProfileDocumentPath("Default/v1", other.User.UserId),
                {{"Banned", true}, {"DeletedDate", clock.UtcNow()}});
  });
  const auto info = Call<GetLinkedAccountInfo>("anna", {.AccessToken = other.IdToken});
  EXPECT_TRUE(info.Banned);
  EXPECT_TRUE(info.Deleted);
}

// Anna plays in a league too.
class BoardsTest : public TournamentsTest {
 protected:
  BoardsTest() {
    Attempt(store, "Test", [&] {
      TurnLeagueSeasons(store, design, clock.UtcNow());
      ledger.Open("anna").Credit({{shared::ItemConstants::LeaguePoint, 5}});
    });
  }

  std::string NameAndFaceInLeague() {
    const auto participant = Load<shared::ParticipantInfo>(
        store, shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", shared::LeagueIds::Permanent, "anna"));
    const auto group = Load<shared::FixedLeaderboard>(store, participant.LeaderboardRef.Path).Entries;
    const auto own = std::ranges::find(group, "anna", &shared::FixedLeaderboardEntry::UID);
    return own->Name + own->Avatar;
  }

  Accounts accounts{database, clock, true, false};
  ProfileFunctions profiles{*functions, accounts, ledger, "salt", "DE"};
};

TEST_F(BoardsTest, ANewNameAndANewFaceStandOnAllBoardsAtOnce) {
  const std::string id = All().front().first;
  Call<shared::TournamentsRequests::AssignTournament>("anna", {id});
  Call<shared::TournamentsRequests::JoinTournament>("anna", {id});
  PlayGame(id, 2000, 0);
  Call<SetPlayerName>("anna", {.PlayerName = "Annika"});
  Call<SetAvatar>("anna", {.Avatar = "Avatar_Female_3"});
  EXPECT_EQ(NameAndFaceInLeague(), "AnnikaAvatar_Female_3");
  // Also when the board is made anew.
  for (int time = 0; time < 2; ++time) {
    const auto board = Board(id).Entries;
    const auto entry = std::ranges::find(board, "anna", &shared::TopLeaderboardEntry::Uid);
    EXPECT_EQ(entry->Name + entry->Avatar, "AnnikaAvatar_Female_3");
    clock.Step(10min);
    GoOn();
  }
}

// Each change on the board goes to the apps of the whole league.
TEST_F(BoardsTest, WhoRenamesHimselfWithoutAPauseIsShownLater) {
  const std::string face = ledger.Open("anna").Public().Avatar;
  for (const char* name : {"Annika", "Anna-Lena", "Annette"}) {
    Call<SetPlayerName>("anna", {.PlayerName = name});
    EXPECT_EQ(NameAndFaceInLeague(), "Annika" + face);
    clock.Step(500ms);
  }
  // Nothing can be saved, as on a full disk.
  database.Run("PRAGMA query_only = 1");
  profiles.CatchUpOnBoards();
  database.Run("PRAGMA query_only = 0");
  EXPECT_EQ(NameAndFaceInLeague(), "Annika" + face);
  profiles.CatchUpOnBoards();
  EXPECT_EQ(NameAndFaceInLeague(), "Annette" + face);
  clock.Step(1s);
  Call<SetPlayerName>("anna", {.PlayerName = "Anna"});
  EXPECT_EQ(NameAndFaceInLeague(), "Anna" + face);
}

TEST_F(BoardsTest, ADamagedProfileKeepsNobodyElsesNewNameAway) {
  const std::string face = ledger.Open("anna").Public().Avatar;
  // Adam is updated before Anna.
  AddPlayer("adam");
  for (const char* name : {"Annika", "Annette"})
    for (const char* player : {"adam", "anna"}) Call<SetPlayerName>(player, {.PlayerName = name});
  Attempt(store, "Test", [this] {
    store.Write(shared::PlayerProfileConstants::GetPublicProfileDocumentPath("Default/v1", "adam"), {{"Level", "?"}});
  });
  profiles.CatchUpOnBoards();
  EXPECT_EQ(NameAndFaceInLeague(), "Annette" + face);
}

}  // namespace
}  // namespace service
