// Plays Tarot in the app as far as players do: the deal, the bids and the call of a king.
#include <gtest/gtest.h>

#include "driven_player.h"
#include "games/tarot/logic/install.h"
#include "games/tarot/tarot_game.h"
#include "interfaces/player_profile.h"
#include "match/connection/match_model.h"
#include "match/install.h"
#include "plug.h"

namespace {

using Options = std::map<std::string, std::string>;

games::Game TarotWithPlug() {
  games::Game game = tarot::TarotGame();
  game.Install = [](base::Container& container, const std::filesystem::path& design) {
    tarot::InstallTarot(container, design);
    match::InstallMatches(container, [](base::Container& scene) {
      scene.Single<Plug, platform::IWebSocketClient>();
      tarot::InstallTarotMatch(scene);
    });
  };
  return game;
}

class TarotMatchTest : public testing::Test {
 protected:
  TarotMatchTest() {
    Start();
    EXPECT_TRUE(app.EnterLobby());
  }

  // Also counts how often the player is asked to bid.
  void Start() {
    app.Start();
    app.Get<foundation::IUiSystem>().UiOpened.Subscribe(listener, [this](const auto& view, const auto&) {
      if (view.UiViewName == "BiddingPopup") ++questions;
    });
  }

  static void SitDown(interfaces::ITablesService& tables, int players, Options options = {}) {
    const std::string count = std::to_string(players);
    options.insert({{"Ruleset", "tarot-classic"}, {"NumberOfRounds", "2"}, {"NumberOfPlayers", count}});
    tables.PlayTableWithTicketData({"FixedEntry_" + count, "table_1", options});
  }
  void SitDown(int players, Options options = {}) {
    SitDown(app.Get<interfaces::ITablesService>(), players, std::move(options));
  }
  bool WaitForBid() {
    return app.WaitFor("BiddingPopup") && app.RunUntil([this] { return MayPress("ContractButton1"); });
  }
  bool MayPress(const std::string& button) { return app.Sees(button) && app.Find(button).AllowsInteraction(); }
  bool IsHome() {
    return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen") && !app.Sees("FadeTransitionScreen");
  }
  void Save(const std::string& name) { engine::SaveTestPicture(app.Screen(), "tarot_match_" + name); }

  struct : base::Owner {
  } listener;
  int questions = 0;
  DrivenApp app{TarotWithPlug()};
};

class TarotTableTest : public TarotMatchTest, public testing::WithParamInterface<int> {};

TEST_P(TarotTableTest, LeadsFromTheLobbyThroughTheBidsAndBack) {
  const int players = GetParam();
  const std::string size = std::to_string(players);
  SitDown(players);
  ASSERT_TRUE(WaitForBid());
  Save("bid_" + size);
  app.Click("ContractButton5");
  EXPECT_FALSE(app.Sees("BiddingPopup"));
  app.Wait(0.3);
  Save("said_" + size);
  if (players == 5) {
    ASSERT_TRUE(app.WaitFor("CallKingPopup"));
    app.Wait(0.5);
    Save("call");
    app.Click("CallKingButton2");
    EXPECT_FALSE(app.Sees("CallKingPopup"));
    app.Wait(1.5);
    Save("called");
  }
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  Save("strip_" + size);
  // The next round brings the cards back, and the question.
  ASSERT_TRUE(WaitForBid());
  EXPECT_FALSE(app.Sees("LobbyButton"));
  app.Click("ContractButton5");
  if (players == 5 && app.WaitFor("CallKingButton1")) {
    app.Wait(0.5);
    app.Click("CallKingButton1");
  }
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  app.Wait(120);
  Save("over_" + size);
  EXPECT_FALSE(app.Sees("CoreGameConnectionPopup")) << "the match is over, and the way out is still there";
  EXPECT_EQ(questions, 2);
  app.Click("LobbyButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  app.Wait(1);
  EXPECT_FALSE(app.Sees("ConfirmPopup"));
  const auto& profile = *app.Get<interfaces::IPlayerProfileService>().MyPublicProfile();
  EXPECT_EQ(profile.GetStatistic("GamesFinished"), 1) << "there was nothing left to lose";
}

INSTANTIATE_TEST_SUITE_P(All, TarotTableTest, testing::Values(3, 4, 5));

TEST_F(TarotMatchTest, IsDealtAnewWhenEverybodyPasses) {
  SitDown(4, {{"RandomSeedKey", "16"}});
  ASSERT_TRUE(WaitForBid());
  app.Click("ContractButton1");
  ASSERT_TRUE(WaitForBid());
  EXPECT_FALSE(app.Sees("LobbyButton"));
  EXPECT_EQ(questions, 2);
  Save("new_deal");
}

TEST_F(TarotMatchTest, WhoIsTooLateHasPassed) {
  // Somebody else bids: otherwise there is a new deal, and another question.
  SitDown(4, {{"RandomSeedKey", "1"}});
  ASSERT_TRUE(WaitForBid());
  ASSERT_TRUE(app.RunUntil([this] { return !app.Sees("BiddingPopup"); }));
  app.Wait(0.5);
  Save("too_late");
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  EXPECT_FALSE(app.Sees("BiddingPopup"));
  app.Wait(5);
  ASSERT_TRUE(app.Sees("IamBackButton")) << "the table plays on, but it doesn't answer for him";
  Save("asked");
  app.Click("IamBackButton");
  app.Wait(1);
  EXPECT_FALSE(app.Sees("IamBackButton")) << "nobody lets him wait";
  Save("back_in_time");
  ASSERT_TRUE(WaitForBid());
  EXPECT_FALSE(app.Sees("IamBackButton"));
}

TEST_F(TarotMatchTest, WhoGoesAfterTheFirstRoundHasPlayedIt) {
  SitDown(4);
  ASSERT_TRUE(WaitForBid());
  app.Click("ContractButton5");
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  app.Click("LobbyButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  const auto& profile = *app.Get<interfaces::IPlayerProfileService>().MyPublicProfile();
  EXPECT_EQ(profile.GetStatistic("GamesFinished"), 1);
  EXPECT_EQ(profile.GetStatistic("GamesAbandoned"), 0);
  EXPECT_EQ(profile.GetStatistic("RoundsPlayed"), 1);
}

TEST_F(TarotMatchTest, LeavingTheDealLeavesNothingBehind) {
  SitDown(4);
  ASSERT_TRUE(app.WaitFor("OpenRulesButton"));
  app.Wait(2);
  app.Click("OptionsMenuButton");
  ASSERT_TRUE(app.WaitFor("LeaveTableButton"));
  app.Wait(0.5);
  app.Click("LeaveTableButton");
  ASSERT_TRUE(app.WaitFor("ConfirmButton"));
  app.Wait(0.5);
  Save("leave");
  app.Click("ConfirmButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  app.Wait(10);
  EXPECT_FALSE(app.Sees("BiddingPopup"));
  SitDown(3);
  EXPECT_TRUE(WaitForBid());
}

// On two screens, as when both play on one machine.
TEST_F(TarotMatchTest, TwoAppsSitAtOneTable) {
  static engine::Screen& screen = *new engine::Screen("Second", 1920, 1080);
  screen.SetDrawsEveryFrame(false);
  const auto other = std::make_unique<games::App>(
      screen, app.loop,
      games::AppOptions{.Game = app.game,
                        .FindService = [this] { return *shared::ReadServiceInfo(app.folder); },
                        .PlayerFolder = app.folder + "/players/bert",
                        .DeviceLocale = "de_DE"});
  engine::Finger finger{other->GetStage(), other->GetLoop().GetPointer()};
  const auto waitFor = [&](const std::function<bool()>& condition) {
    return app.RunUntil([&] {
      // Both apps share a clock, which measures a frame from the last one of either. Without this step, no time would
      // pass for the other app.
      if (!app.IsBusy()) app.clock.Step(std::chrono::milliseconds{16});
      do {
        other->GetLoop().RunFrame();
      } while (DrivenApp::WaitsForService(*other));
      return condition();
    });
  };
  ASSERT_TRUE(waitFor([&] { return finger.Find("GuestButton"); }));
  ASSERT_TRUE(waitFor([&, end = app.clock.UnscaledTime() + 1] { return app.clock.UnscaledTime() > end; }));
  finger.Tap(*finger.Find("GuestButton"));
  ASSERT_TRUE(waitFor([&] { return finger.Find("HomeScreen"); }));

  SitDown(app.Get<interfaces::ITablesService>(), 3);
  SitDown(other->GetScene().Get<interfaces::ITablesService>(), 3);
  int bids = 0;
  const auto bid = [&bids](engine::Finger hand) {
    const engine::Node* pass = hand.Find("ContractButton1");
    if (!pass || !pass->AllowsInteraction()) return;
    hand.Tap(*pass);
    ++bids;
  };
  ASSERT_TRUE(waitFor([&] {
    bid(finger);
    bid(app.GetFinger());
    return bids == 2;
  }));
  const auto matchOf = [](games::App& one) {
    return one.GetScene().Get<match::MatchScene>().GetServices()->Get<match::MatchModel>().Match;
  };
  EXPECT_EQ(matchOf(*app.app).Id, matchOf(*other).Id);
  EXPECT_EQ(matchOf(*other).HumanIds.size(), 2u);
}

TEST_F(TarotMatchTest, AnswersAfterTheLineWasCutInHisTurn) {
  SitDown(4);
  ASSERT_TRUE(WaitForBid());
  auto& plug = app.Get<match::MatchScene>().GetServices()->Get<Plug>();
  plug.Pull();
  ASSERT_TRUE(app.WaitFor("ReconnectingContainer"));
  Save("cut");
  plug.PutIn();
  ASSERT_TRUE(app.RunUntil([this] { return !app.Sees("CoreGameConnectionPopup"); }));
  ASSERT_TRUE(WaitForBid());
  app.Click("ContractButton5");
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  EXPECT_EQ(questions, 2) << "he is reminded";
}

TEST_F(TarotMatchTest, WhoComesBackWhileTheTablePlaysMayWatch) {
  SitDown(4, {{"RandomSeedKey", "1"}});
  ASSERT_TRUE(WaitForBid());
  auto& plug = app.Get<match::MatchScene>().GetServices()->Get<Plug>();
  plug.Pull();
  app.Wait(40);
  plug.PutIn();
  bool isAsked = false;
  ASSERT_TRUE(app.RunUntil([&] {
    isAsked = isAsked || app.Sees("IamBackButton");
    return app.Sees("LobbyButton");
  }));
  app.Wait(5);
  EXPECT_FALSE(isAsked || app.Sees("IamBackButton"));
}

TEST_F(TarotMatchTest, IsAskedAgainAfterTheAppWasClosed) {
  SitDown(4);
  ASSERT_TRUE(WaitForBid());
  Start();
  ASSERT_TRUE(app.WaitFor("ConfirmButton"));
  app.Wait(0.5);
  app.Click("ConfirmButton");
  ASSERT_TRUE(WaitForBid());
  Save("back");
  app.Click("ContractButton5");
  ASSERT_TRUE(app.WaitFor("LobbyButton"));
  EXPECT_EQ(questions, 2) << "once in each run of the app";
}

}  // namespace
