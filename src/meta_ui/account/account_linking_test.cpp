#include <gtest/gtest.h>

#include "engine/widgets/button.h"
#include "interfaces/sign_in_views.h"
#include "interfaces/ui_catalog.h"
#include "meta/account_linking_service.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

class AccountLinkingTest : public LobbyTest {};

TEST_F(AccountLinkingTest, ThePlayerKeepsOneOfTwoAccounts) {
  Start({}, {});
  std::string kept;
  interfaces::AccountLinkingPopupUiData data;
  data.CurrentAccountData = {
      {.PlayerName = "Gast_6354", .Level = 2, .JoinDate = base::FromUnixMilliseconds(1'785'628'800'000)},
      {{"item_sc", 4200}},
      [&] { kept += "current "; }};
  data.OtherAccountData = {{.PlayerName = "Annika",
                            .Level = 24,
                            .VipRankInfo = {3, 350},
                            .JoinDate = base::FromUnixMilliseconds(1'710'201'600'000),
                            .Avatar = "Avatar_Female_1",
                            .LeagueDivision = {{"Permanent", 2}}},
                           {{"item_hc", 7}, {"item_sc", 128450}},
                           [&] { kept += "other "; }};
  const auto open = [&] {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().AccountLikingPopup, interfaces::UiCanvasList::Popups, data);
    scene.Wait(0.5);
  };
  const auto read = [&](const char* tile, const char* text) {
    return scene.Find(tile).FindBelow(text)->Get<engine::Text>()->GetText();
  };
  open();
  scene.stage.SavePicture("account_linking");
  EXPECT_EQ(read("OtherAccountTile", "CurrentAccountJoinedDateText"), "Dabei seit 12.03.2024");
  EXPECT_EQ(read("CurrentAccountTile", "CurrentAccountChipsBalanceText"), "4.200");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_EQ(kept, "");
  open();
  scene.Find("OtherAccountTile").FindBelow("CurrentAccountButton")->Get<engine::Button>()->Click();
  EXPECT_EQ(kept, "other ");
}

// The outside account already opens another account. The test plays the sign-in, step by step.
class TwoAccountsTest : public LobbyTest {
 protected:
  TwoAccountsTest() {
    backend.buildTimeSettings.GooglePlayServicesEnabled = true;
    own.Instance<platform::LocalPlayGames, platform::IPlayGames>(playGames);
  }

  // Gets as far as the popup where the player chooses between the two.
  void Meet() {
    Start({.PlayerName = "Anna"}, {{"item_sc", 4200}});
    scene.GetUi().Open(Get<interfaces::UiCatalog>().BlimpScreen, interfaces::UiCanvasList::Blimps);
    service = own.Create<meta::AccountLinkingService>();
    Other().acceptsCredentials = true;
    backend.signIn.refusals = {shared::AccountErrors::CredentialAlreadyInUse};
    Reply(base::ToJson(shared::MetaGameRequests::GetLinkedAccountInfo::ResponsePayload{{.PlayerName = "Bert"}}));
    service->LinkGooglePlay();
    scene.Wait(1);
    ASSERT_NE(scene.finger.Find("AccountLikingPopup"), nullptr);
  }
  void Keep(const char* tile) {
    scene.Find(tile).FindBelow("CurrentAccountButton")->Get<engine::Button>()->Click();
    scene.Wait(1);
  }
  void Reply(std::string payload) {
    shared::BackendResponseInternal envelope;
    envelope.Payload = std::move(payload);
    backend.http.Reply(200, base::ToJson(envelope));
  }
  backend::ScriptedSignIn& Other() {
    return static_cast<backend::ScriptedSignIn&>(Get<platform::ISecondSignIn>().Client());
  }

  platform::LocalPlayGames playGames{{.answer = platform::LocalSocialSettings::Answer::SignedIn}};
  base::Container own{&scene.container};
  std::unique_ptr<meta::AccountLinkingService> service;
};

TEST_F(TwoAccountsTest, TheOutsideAccountMovesToTheOneThatIsKept) {
  Meet();
  backend.signIn.acceptsCredentials = true;
  Reply("{}");
  Reply("{}");
  Keep("CurrentAccountTile");
  EXPECT_EQ(Other().providerCalls, "enter unlink ");
  EXPECT_EQ(backend.signIn.providerCalls, "link link enter ");
  EXPECT_NE(backend.http.requests.back().Body.find(R"("ProviderId":"playgames.google.com")"), std::string::npos);
  EXPECT_EQ(app.reloads, 0);
}

TEST_F(TwoAccountsTest, AFailedMoveLeavesBothAsTheyWere) {
  Meet();
  backend.signIn.refusals = {"out of reach"};
  Keep("CurrentAccountTile");
  EXPECT_EQ(Other().providerCalls, "enter unlink link ") << "it is given back";
  EXPECT_EQ(backend.signIn.user->UserId, User);
  EXPECT_EQ(app.reloads, 0);
  EXPECT_EQ(backend.blocker.count, 0);
}

TEST_F(TwoAccountsTest, AFailedSwitchLeavesThePlayerSignedIn) {
  Meet();
  Keep("OtherAccountTile");
  EXPECT_EQ(backend.signIn.user->UserId, User);
  EXPECT_EQ(app.reloads, 1);
}

}  // namespace
}  // namespace meta_ui
