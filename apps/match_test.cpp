#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

#include "backend/appengine/backend_service.h"
#include "backend/functions/meta_game_functions.h"
#include "backend/functions/ticket_functions.h"
#include "driven_app.h"
#include "engine/test_stage.h"
#include "foundation/ui_presenter.h"
#include "games/skat/skat_game.h"
#include "interfaces/inventory.h"
#include "interfaces/tables.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "match/connection/match_connection.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/match_messages.h"
#include "match/gameplay/match_views.h"
#include "match/install.h"
#include "match/match_scene.h"
#include "match/matchmaking/table_exit.h"
#include "rules/skat/messages.h"
#include "shared/design/item_list.h"
#include "shell/widgets/buttons.h"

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

// Stand in for the game's own screens.
class TableScreen final : public foundation::UiPresenterWith<match::CoreGameScreenUiData> {
  void OnSetUiData() override { fadeTransitionService->StopTransition(); }
  bool BackButtonPressed() override { return true; }
  base::Inject<interfaces::IFadeTransitionService> fadeTransitionService;
  BOOST_DESCRIBE_CLASS(TableScreen, (), (), (), ())
};
class ResultScreen final : public foundation::UiPresenterWith<match::MatchEndPopupUiData> {
  void OnLoaded() override {
    ToLobbyButton->Clicked.Subscribe(*this, [this] { UiData->PressedBackToLobbyAction(); });
    RematchButton->Clicked.Subscribe(*this, [this] { UiData->PressedRematchAction(); });
  }
  engine::Child<shell::GenericButton> ToLobbyButton, RematchButton;
  BOOST_DESCRIBE_CLASS(ResultScreen, (), (), (), (ToLobbyButton, RematchButton))
};

games::Game SkatWithMatches() {
  games::Game game = skat::SkatGame();
  game.Install = [](base::Container& container, const std::filesystem::path& design) {
    skat::InstallSkat(container, design);
    match::InstallMatches(container, "Skat_",
                          [](base::Container& scene) { scene.Single<BlindPlayer, match::IGameplayStateChart>(); });
  };
  game.AddWidgets = [](engine::WidgetRegistry& registry) {
    skat::AddSkatWidgets(registry);
    registry.Add<TableScreen>("TableScreen");
    registry.Add<ResultScreen>("ResultScreen");
  };
  return game;
}

// The project's assets with the views above.
void FillAssets(const std::filesystem::path& folder) {
  namespace fs = std::filesystem;
  fs::create_directories(folder);
  for (const auto& entry : fs::directory_iterator("assets")) {
    if (entry.path().filename() != "views") fs::create_symlink(fs::absolute(entry), folder / entry.path().filename());
  }
  fs::copy("assets/views", folder / "views", fs::copy_options::recursive);
  std::ofstream(folder / "views/skat/CoreGameScreen.xml")
      << R"(<View presenter="TableScreen"><Use view="kit/Felt"/></View>)";
  std::ofstream(folder / "views/skat/MatchEndPopup.xml") << R"(<View presenter="ResultScreen"><Use view="kit/Felt"/>
    <Use id="ToLobbyButton" view="kit/PrimaryButton" box="300 500 340 92"/>
    <Use id="RematchButton" view="kit/PrimaryButton" box="900 500 340 92"/></View>)";
}

class MatchTest : public testing::Test {
 protected:
  MatchTest() {
    BlindPlayer::isAsleep = false;
    app.assetFolder = app.folder + "/assets";
    FillAssets(app.assetFolder);
    app.Start();
    EXPECT_TRUE(app.WaitFor("GuestButton"));
    app.Wait(0.5);
    app.Click("GuestButton");
    EXPECT_TRUE(app.WaitFor("HomeScreen"));
    const auto gift = app.Get<backend::MetaGameFunctions>().BuyPack("pack_welcome_gift", "", "");
    EXPECT_TRUE(app.RunUntil([&] { return gift.IsDone() && Chips() > 0; }));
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
  match::MatchScene& Scene() { return app.Get<match::MatchScene>(); }
  std::shared_ptr<MatchModel> Model() {
    const auto* services = Scene().GetServices();
    return services ? services->Get<MatchModel>().shared_from_this() : nullptr;
  }
  bool IsHome() { return !Scene().GetServices() && app.Sees("HomeScreen") && !app.Sees("FadeTransitionScreen"); }
  int Chips() {
    return shared::ItemListExtensions::GetAmount(app.Get<interfaces::IInventoryService>().Inventory(),
                                                 shared::ItemConstants::SC);
  }

  DrivenApp app{SkatWithMatches()};
};

TEST_F(MatchTest, LeadsFromTheLobbyThroughAMatchAndOnToTheNext) {
  SitDown();
  app.Wait(0.5);
  EXPECT_FALSE(app.Sees("MatchmakingPopup")) << "the table is free";
  EXPECT_EQ(Model()->PublicProfiles.size(), 3u);
  ASSERT_TRUE(app.WaitFor("RematchButton"));
  app.Wait(0.5);
  EXPECT_TRUE(Model()->Match.GameStatus.GameOver);
  const std::string first = Model()->Match.Id;
  app.Click("RematchButton");
  ASSERT_TRUE(app.RunUntil([&] { return Model() && !Model()->Match.Id.empty() && Model()->Match.Id != first; }));
  ASSERT_TRUE(app.WaitFor("ToLobbyButton"));
  app.Wait(0.5);
  app.Click("ToLobbyButton");
  EXPECT_TRUE(app.RunUntil([this] { return IsHome(); }));
}

TEST_F(MatchTest, ACancelledSearchCostsNothing) {
  const int before = Chips();
  TapTable();
  ASSERT_TRUE(app.WaitFor("CancelButton"));
  app.Wait(1);
  engine::SaveTestPicture(app.Screen(), "matchmaking");
  app.Click("CancelButton");
  ASSERT_TRUE(app.RunUntil([this] { return IsHome(); }));
  app.Wait(1);
  EXPECT_EQ(Chips(), before);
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
  EXPECT_TRUE(app.WaitFor("ToLobbyButton"));
}

TEST_F(MatchTest, TellsThatTheMatchIsGoneWithItsService) {
  BlindPlayer::isAsleep = true;
  SitDown();
  app.StopService();
  ASSERT_TRUE(app.WaitFor("ReconnectingContainer"));
  app.StartService();
  ASSERT_TRUE(app.WaitFor("ReconnectTimeoutContainer"));
  app.Wait(0.5);
  const int before = Chips();
  app.Click("ReloadButton");
  ASSERT_TRUE(app.WaitFor("HomeScreen"));
  EXPECT_TRUE(app.RunUntil([&] { return Chips() > before; })) << "nobody pays for a lost match";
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
    Scene().GetServices()->Get<match::TableExit>().LeaveTable().Forget();
    ASSERT_TRUE(app.RunUntil([this] { return IsHome(); })) << seconds;
    app.Wait(0.5);
    EXPECT_FALSE(app.Sees("ErrorReloadPopup")) << seconds;
  }
}

}  // namespace
