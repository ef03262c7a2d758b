#include <gtest/gtest.h>

#include "backend/appengine/backend_service.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/functions/ticket_functions.h"
#include "driven_app.h"
#include "engine/test_stage.h"
#include "games/skat/skat_game.h"
#include "interfaces/tables.h"
#include "match/connection/match_connection.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/match_messages.h"
#include "match/install.h"
#include "match/match_scene.h"
#include "match/matchmaking/table_exit.h"
#include "plug.h"
#include "rules/skat/messages.h"

namespace {

using match::MatchModel;

// Plays Skat without looking: the first move that is allowed, until the match is over.
class BlindPlayer final : public match::IGameplayStateChart {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args) override {
    auto& waiting = args.Editor.State("waitingForSteps");
    auto& applying = args.Editor.State("applyingNewStep");
    auto& over = args.Editor.Choice("isGameOverChoice");
    args.Editor.Initial()
        .Transition()
        .Effect([this] {
          messageBus->Publish(match::CoreGameMessages::GameStarted{});
          matchModel->SendReadyToStart();
        })
        .Target(waiting);
    waiting.Event(match::GameStateChangedEvent(args.Domain)).Target(applying);
    applying.Entry([this](const statechart::FsmArgs& stepArgs) { Apply(stepArgs.Data<rules::CoreGameStep>()); })
        .Transition()
        .Target(over);
    over.Transition().Condition([this] { return isOver; }).Target(args.Editor.Final());
    over.Transition().Target(waiting);
  }

 private:
  void Apply(const rules::CoreGameStep& step) {
    const auto last = skat::SkatGameServerMessageUtils::GetGameServerMessage(step.Messages.back());
    const auto& turn = dynamic_cast<const skat::ActionTimeoutMessageValue&>(*last.Value);
    isOver = turn.Phase == skat::SimSkatPhase::GameOver;
    if (isAsleep || step.MoveInstant || turn.LegalActionsClientPrediction.empty()) return;
    const int action = std::stoi(turn.LegalActionsClientPrediction.begin()->first);
    matchModel->SendGamePlayerMessage(
        {.PreviousStepIndex = step.Index, .Actions = rules::ByteLists{rules::EncodeAction({action})}});
  }

  base::Inject<MatchModel> matchModel;
  base::Inject<foundation::IMessageBus> messageBus;
  bool isOver = false;

 public:
  inline static bool isAsleep = false;
};

games::Game SkatWithMatches() {
  games::Game game = skat::SkatGame();
  game.Install = [](base::Container& container, const std::filesystem::path& design) {
    skat::InstallSkat(container, design);
    match::InstallMatches(container, [](base::Container& scene) {
      scene.Single<Plug, platform::IWebSocketClient>();
      scene.Single<BlindPlayer, match::IGameplayStateChart>();
    });
  };
  return game;
}

class MatchTest : public testing::Test {
 protected:
  MatchTest() {
    BlindPlayer::isAsleep = false;
    app.Start();
    EXPECT_TRUE(app.WaitFor("GuestButton"));
    app.Wait(0.5);
    app.Click("GuestButton");
    EXPECT_TRUE(app.WaitFor("HomeScreen"));
    const auto gift = app.Get<backend::MetaGameFunctions>().BuyPack("pack_welcome_gift", "", "");
    EXPECT_TRUE(app.RunUntil([&] { return gift.IsDone() && app.Chips() > 0; }));
  }

  void TapTable(std::map<std::string, std::string> options = {{"NumberOfRounds", "1"}}) {
    options.insert({"NumberOfPlayers", "3"});
    app.Get<interfaces::ITablesService>().PlayTableWithTicketData({"FixedEntryKneipenSkat", "table_1", options});
  }
  void SitDown() {
    TapTable();
    ASSERT_TRUE(app.WaitFor("MatchmakingPopup"));
    ASSERT_TRUE(app.RunUntil([this] { return Model() && Model()->LatestStepIndexConsumed >= 0; }));
  }
  // The match may bring a new level, which is celebrated first.
  bool WaitForResult() {
    const bool isOver = app.RunUntil([this] {
      if (app.Sees("LevelUpScreen")) app.Click("LevelUpScreen");
      return app.Sees("ToLobbyButton");
    });
    app.Wait(0.5);
    return isOver;
  }
  match::MatchScene& Scene() { return app.Get<match::MatchScene>(); }
  std::shared_ptr<MatchModel> Model() {
    const auto* services = Scene().GetServices();
    return services ? services->Get<MatchModel>().shared_from_this() : nullptr;
  }
  bool IsHome() { return !Scene().GetServices() && app.Sees("HomeScreen") && !app.Sees("FadeTransitionScreen"); }

  DrivenApp app{SkatWithMatches()};
};

TEST_F(MatchTest, LeadsFromTheLobbyThroughAMatchAndOnToTheNext) {
  SitDown();
  app.Wait(0.5);
  EXPECT_FALSE(app.Sees("MatchmakingPopup")) << "the table is free";
  EXPECT_EQ(Model()->PublicProfiles.size(), 3u);
  ASSERT_TRUE(WaitForResult());
  EXPECT_TRUE(Model()->Match.GameStatus.GameOver);
  const std::string first = Model()->Match.Id;
  app.Click("RematchButton");
  ASSERT_TRUE(app.RunUntil([&] { return Model() && !Model()->Match.Id.empty() && Model()->Match.Id != first; }));
  ASSERT_TRUE(WaitForResult());
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([this] { return IsHome(); }));
}

TEST_F(MatchTest, ACancelledSearchCostsNothing) {
  const int before = app.Chips();
  TapTable();
  ASSERT_TRUE(app.WaitFor("CancelButton"));
  app.Wait(1);
  engine::SaveTestPicture(app.Screen(), "matchmaking");
  app.Click("CancelButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  app.Wait(1);
  EXPECT_EQ(app.Chips(), before);
}

TEST_F(MatchTest, ASearchTellsThatTheServiceIsGoneAndGoesOnWithIt) {
  TapTable();
  ASSERT_TRUE(app.WaitFor("CancelButton"));
  // Lets the service answer first: without a ticket there is no search to go on with.
  app.Wait(0.5);
  app.StopService();
  ASSERT_TRUE(app.WaitFor("ReconnectingContainer"));
  engine::SaveTestPicture(app.Screen(), "matchmaking_lost");
  app.StartService();
  ASSERT_TRUE(app.RunUntil([this] { return Model() && Model()->LatestStepIndexConsumed >= 0; }));
  app.Wait(0.5);
  EXPECT_FALSE(app.Sees("CoreGameConnectionPopup"));
}

TEST_F(MatchTest, WhoCancelsWithoutTheServiceCanPlayAgainAtOnce) {
  const int before = app.Chips();
  TapTable();
  ASSERT_TRUE(app.WaitFor("CancelButton"));
  app.Wait(1);
  app.StopService();
  app.Click("CancelButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  app.StartService();
  // The service has found a match for him meanwhile.
  app.Wait(40);
  SitDown();
  const auto table = app.Get<interfaces::ITableGroupProvider>().GetTableDefinition("FixedEntryKneipenSkat", "table_1");
  EXPECT_EQ(before - app.Chips(), table->EntryCost.at(0).Amount) << "pays for one match only";
}

TEST_F(MatchTest, SomebodyWhoSleepsLosesHisSeatAndChooses) {
  BlindPlayer::isAsleep = true;
  SitDown();
  ASSERT_TRUE(app.WaitFor("CoreGameInactivePopup"));
  ASSERT_TRUE(app.WaitFor("CoreGameKickedOutPopup"));
  app.Wait(0.5);
  app.Click("BackToLobbyButton");
  EXPECT_TRUE(app.RunUntil([this] { return IsHome(); }));
}

TEST_F(MatchTest, ComesBackAfterTheAppWasClosed) {
  BlindPlayer::isAsleep = true;
  SitDown();
  const std::string id = Model()->Match.Id;
  app.Start();
  ASSERT_TRUE(app.WaitFor("ConfirmButton"));
  BlindPlayer::isAsleep = false;
  app.Wait(0.5);
  app.Click("ConfirmButton");
  ASSERT_TRUE(app.RunUntil([&] { return Model() && Model()->LatestStepIndexConsumed >= 0; }));
  EXPECT_EQ(Model()->Match.Id, id);
  EXPECT_TRUE(WaitForResult());
}

TEST_F(MatchTest, WhoComesBackTooLateReadsItOnce) {
  BlindPlayer::isAsleep = true;
  for (const auto absence : {std::chrono::hours{1}, std::chrono::hours{24}}) {
    SitDown();
    const int before = app.Chips();
    app.app.reset();
    for (int second = 0; second < 600; ++second) {
      app.clock.Step(std::chrono::seconds{1});
      app.service->DoWhatIsDue();
    }
    app.clock.Step(absence);
    app.service->DoWhatIsDue();
    app.StopService();
    app.StartService();
    app.Start();
    // The clock jumps in the first frame. During WaitFor() that would count as waiting for too long.
    app.Step();
    ASSERT_TRUE(app.WaitFor("AlertPopup")) << absence.count() << " hours";
    EXPECT_NE(app.Find("MessageText").Get<engine::Text>()->GetText().find("verloren"), std::string::npos);
    EXPECT_EQ(app.Chips(), before);
    app.Start();
    ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
    app.Wait(2);
    EXPECT_FALSE(app.Sees("AlertPopup"));
  }
}

TEST_F(MatchTest, GoesOnWhenThePlugIsBackIn) {
  SitDown();
  app.Wait(10);
  auto& plug = Scene().GetServices()->Get<Plug>();
  const int steps = Model()->LatestStepIndexConsumed;
  plug.Pull();
  ASSERT_TRUE(app.WaitFor("ReconnectingContainer"));
  app.Wait(30);
  EXPECT_EQ(Model()->LatestStepIndexConsumed, steps);
  plug.PutIn();
  ASSERT_TRUE(app.RunUntil([&] { return Model()->LatestStepIndexConsumed > steps + 1; }));
  app.Wait(0.5);
  EXPECT_FALSE(app.Sees("CoreGameConnectionPopup"));
  EXPECT_TRUE(WaitForResult());
}

TEST_F(MatchTest, TellsThatTheMatchIsGoneWithItsService) {
  BlindPlayer::isAsleep = true;
  SitDown();
  app.StopService();
  ASSERT_TRUE(app.WaitFor("ReconnectingContainer"));
  app.StartService();
  ASSERT_TRUE(app.WaitFor("ReconnectTimeoutContainer"));
  app.Wait(0.5);
  const int before = app.Chips();
  app.Click("ReloadButton");
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_TRUE(app.RunUntil([&] { return app.Chips() > before; })) << "nobody pays for a lost match";
}

TEST_F(MatchTest, LeadsHomeWhenTheServiceIsGoneAsItEnds) {
  SitDown();
  struct : base::Owner {
  } listener;
  app.Get<foundation::IMessageBus>().Subscribe<match::MatchmakingMessages::MatchOver>(
      listener, [this](const auto&) { app.StopService(); });
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
}

TEST_F(MatchTest, AnotherDeviceTakesTheSeat) {
  BlindPlayer::isAsleep = true;
  SitDown();
  const auto id = Model()->Match.Id;
  auto& backend = app.Get<backend::IBackendService>();
  match::HubClient other(app.Get<platform::IWebSocketClient>(),
                         Scene().GetServices()->Get<match::MatchConnection>().GetHubUrl(),
                         [&] { return backend.GetHttpRequestHeaders(id); },
                         {.OnError = [](const std::string&) {},
                          .OnReconnecting = [] { ADD_FAILURE() << "the two throw each other out"; },
                          .OnReconnected = [] {},
                          .OnClosed = [](bool) {}});
  const auto connected = other.Connect();
  EXPECT_TRUE(app.WaitFor("ReconnectTimeoutContainer"));
  app.Wait(30);
  EXPECT_TRUE(app.Sees("ReconnectTimeoutContainer"));
  EXPECT_TRUE(connected.IsDone());
}

TEST_F(MatchTest, TheLastWordReachesTheService) {
  BlindPlayer::isAsleep = true;
  SitDown();
  const shared::Ticket ticket = Model()->Ticket;
  for (int step = 0; step < 5; ++step) Model()->AcknowledgeStep(step);
  Model()->SendGamePlayerMessage({.MessageType = rules::CoreGamePlayerMessageType::IndicateLeft});
  const auto closed = Model()->CloseConnection();
  ASSERT_TRUE(app.RunUntil([&] { return closed.IsDone(); }));
  const auto reply = app.Get<backend::TicketFunctions>().GetMatch(ticket);
  ASSERT_TRUE(app.RunUntil([&] { return reply.IsDone(); }));
  EXPECT_EQ(reply.Result()->Payload->Match->GameStatus.PlayerStatus.at(ticket.Author),
            static_cast<int>(rules::CoreGamePlayerStatus::HumanReplacedByAgent));
}

TEST_F(MatchTest, LeavesAtAnyMoment) {
  for (const double seconds : {0.0, 0.3, 0.7, 2.9, 3.1, 3.3, 4.0}) {
    TapTable();
    app.Wait(seconds);
    ASSERT_TRUE(Scene().GetServices());
    if (const std::string& ticket = Model()->Ticket.Id; !ticket.empty())
      app.Get<interfaces::ITicketService>().ResolveTicket(ticket, true, "LeaveTable").Forget();
    Scene().GetServices()->Get<match::TableExit>().SwitchToLobby("LeaveTable").Forget();
    ASSERT_TRUE(app.RunUntil([this] { return IsHome(); })) << seconds;
    app.Wait(0.5);
    EXPECT_FALSE(app.Sees("ErrorReloadPopup")) << seconds;
  }
}

}  // namespace
