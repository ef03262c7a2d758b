#include "service/profile_functions.h"

#include "service/accounts.h"
#include "service/hub/test_matchmaking.h"

namespace service {
namespace {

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

}  // namespace
}  // namespace service
