// Two players on one machine have the same outside account.
#include "interfaces/account_linking.h"

#include <gtest/gtest.h>

#include "backend/firebase/firebase_service.h"
#include "driven_app.h"
#include "games/skat/skat_game.h"
#include "interfaces/player_profile.h"

namespace {

class AccountLinkingTest : public testing::Test {
 protected:
  AccountLinkingTest() { app.accounts.StandInAccount = "card fan"; }

  std::string Enter(const std::string& player) {
    app.Start(player);
    EXPECT_TRUE(app.EnterLobby());
    return UserId();
  }
  std::string UserId() { return app.Get<backend::IFirebaseService>().GetCurrentUserId(); }
  bool IsLinked() { return app.Get<backend::IFirebaseService>().IsSignedInWithFacebook(); }
  void Link() { app.Get<interfaces::IAccountLinkingService>().LinkFacebook(); }
  void Keep(const char* tile) {
    ASSERT_TRUE(app.WaitFor("AccountLikingPopup"));
    app.Wait(0.5);
    app.GetFinger().Tap(*app.Find(tile).FindBelow("CurrentAccountButton"));
  }

  DrivenApp app{skat::SkatGame()};
};

TEST_F(AccountLinkingTest, BelongsToWhomThePlayerKeeps) {
  const std::string anna = Enter("anna");
  Link();
  ASSERT_TRUE(app.RunUntil([this] { return IsLinked(); }));

  const std::string bert = Enter("bert");
  EXPECT_NE(bert, anna);
  Link();
  Keep("CurrentAccountTile");
  ASSERT_TRUE(app.RunUntil([this] { return IsLinked(); }));
  EXPECT_EQ(UserId(), bert);

  EXPECT_EQ(Enter("anna"), anna);
  EXPECT_FALSE(IsLinked()) << "it has moved";
  Link();
  Keep("OtherAccountTile");
  ASSERT_TRUE(app.RunUntil([&] { return app.Sees("HomeScreen") && UserId() == bert; }));
  EXPECT_TRUE(IsLinked());
}

}  // namespace
