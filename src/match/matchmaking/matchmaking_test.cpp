#include <algorithm>
#include <gtest/gtest.h>

#include "match/connection/match_connection.h"
#include "match/connection/popups.h"
#include "match/connection/test_hub.h"
#include "match/gameplay/gameplay.h"
#include "match/install.h"
#include "match/match_scene.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/table_exit.h"
#include "match/test_lobby.h"
#include "shell/app/overlay_services.h"
#include "shell/screens/popups.h"

namespace match {
namespace {

using shared::MatchMakingRequests::CreateTicket;
using shared::MatchMakingRequests::ResolveTicket;

// Plays nothing, and stays at the table.
class Sitting final : public IGameplayStateChart {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args) override {
    args.Editor.Initial().Transition().Effect([this] { isPlaying = true; }).Target(args.Editor.State("sitting"));
  }
  bool isPlaying = false;
};

class NotedFlow final : public interfaces::IMainState {
 public:
  explicit NotedFlow(statechart::IFsmDomain& domain)
      : start(domain.CreateEvent("start")), leave(domain.CreateEvent("leave")) {}
  void SetupStateChart(const statechart::FsmCreateArgs&) override {}
  statechart::IFsmEvent& StartCoreGameEvent() const override { return start; }
  statechart::IFsmEvent& SwitchToMetaGameEvent() const override { return leave; }
  statechart::IFsmEvent& start;
  statechart::IFsmEvent& leave;
};

// A table start against a service whose every answer is scripted.
class MatchmakingTest : public LobbyTest {
 protected:
  MatchmakingTest() {
    base::Container& container = scene.container;
    container.Instance<ScriptedHub, platform::IWebSocketClient>(hub);
    InstallMatches(container, [this](base::Container& match) {
      match.Instance<backend::NotedViews, foundation::IUiSystem>(views);
      match.Instance<NotedFlow, interfaces::IMainState>(*flow);
      match.Instance<Sitting, IGameplayStateChart>(game);
    });
  }
  ~MatchmakingTest() override {
    departures.reset();
    scene.container.Stop();
  }

  void Search() {
    Answer(CreateTicket::ResponsePayload{"t1"});
    LeaveForTable();
  }
  void LeaveForTable() {
    Start({}, {{"item_sc", 100'000}});
    auto& domain = Get<statechart::IFsmDomain>();
    flow = std::make_unique<NotedFlow>(domain);
    departures = domain.CreateFsm([this](const statechart::FsmCreateArgs& args) {
      auto& waiting = args.Editor.State("waiting");
      args.Editor.Initial().Transition().Target(waiting);
      waiting.Event(flow->leave)
          .Effect([this](const statechart::FsmArgs& left) {
            referrer = left.Data<interfaces::SwitchToMetaGameEventData>().Referrer;
          })
          .Target(waiting);
    });
    departures->Start();
    const interfaces::MatchMakingInitValues wish{
        shared::TicketData{"FixedEntryKneipenSkat", "table_1", {{"StartedFrom", "rematch"}}}, {}};
    Get<interfaces::IMatchScene>().Load(wish).Forget();
    scene.Wait(0.5);
  }
  template <class Payload>
  void Answer(const Payload& payload) {
    backend.http.Reply(200, base::ToJson(shared::BackendResponseInternal{.Payload = base::ToJson(payload)}));
  }
  void TellTicket(const std::function<void(shared::Ticket&)>& change = [](shared::Ticket&) {}) {
    shared::Ticket ticket{.Id = "t1", .Author = User};
    change(ticket);
    Write("Default/v1/Matchmaking/t1", shared::ToDocument(ticket));
    scene.Wait(0.5);
  }
  static void FindMatch(shared::Ticket& ticket) { ticket.Assignment.MatchId = "m1"; }
  std::string LastCall() {
    const std::string& url = backend.http.requests.back().Url;
    return url.substr(url.rfind('/') + 1) + " " + backend.http.requests.back().Body;
  }

  ScriptedHub hub;
  backend::NotedViews views;
  Sitting game;
  std::unique_ptr<NotedFlow> flow;
  std::shared_ptr<statechart::IFsm> departures;
  // Why the player went back to the lobby.
  std::string referrer;
};

TEST_F(MatchmakingTest, PlaysOnlyWhenTheTableIsComplete) {
  Search();
  TellTicket();
  EXPECT_TRUE(hub.requests.empty());
  TellTicket(FindMatch);
  ASSERT_EQ(hub.requests.size(), 1u);
  EXPECT_FALSE(game.isPlaying);
  shared::Match record{.Id = "m1", .PlayerOrder = {"anna", "agent-1", "agent-2"}};
  record.GameStatus.PlayerStatus = {{"anna", 3}, {"agent-1", 0}, {"agent-2", 0}};
  hub.Call("ReceiveMatch", record);
  scene.Wait(0.5);
  EXPECT_TRUE(game.isPlaying);
  const auto& profiles = Get<MatchScene>().GetServices()->Get<MatchModel>().PublicProfiles;
  EXPECT_NE(profiles.at("agent-1").PlayerName, profiles.at("agent-2").PlayerName);
}

TEST_F(MatchmakingTest, WhoHasLostHisSeatIsToldInTheLobby) {
  Search();
  TellTicket([](shared::Ticket& ticket) {
    FindMatch(ticket);
    ticket.Expired = true;
  });
  EXPECT_TRUE(hub.requests.empty());
  EXPECT_EQ(referrer, "Abort Match");
}

TEST_F(MatchmakingTest, WhoCancelsTooLatePlays) {
  Search();
  TellTicket();
  Answer(ResolveTicket::ResponsePayload{"t1", shared::TicketResolveType::GameStillRunning});
  scene.GetBus().Publish(MatchmakingMessages::CancelMatchmaking{});
  EXPECT_NE(LastCall().find("CancelMatchmaking"), std::string::npos);
  EXPECT_TRUE(hub.requests.empty());
  TellTicket(FindMatch);
  EXPECT_EQ(hub.requests.size(), 1u);
  EXPECT_EQ(referrer, "");
}

TEST_F(MatchmakingTest, WhoCancelsInTimeGoesBackWhateverTheServiceSays) {
  Search();
  TellTicket();
  backend.http.Reply(200, R"({"ErrorCode":6})");
  scene.GetBus().Publish(MatchmakingMessages::CancelMatchmaking{});
  scene.Wait(0.5);
  EXPECT_EQ(referrer, "Cancel Matchmaking");
}

TEST_F(MatchmakingTest, WhoStillSitsAtATableIsAskedBackToIt) {
  backend.http.Reply(200, R"({"ErrorCode":6,"ErrorText":"The player still sits at a table"})");
  shared::Ticket otherWindow{.Id = "t1", .Author = User};
  FindMatch(otherWindow);
  backend.documents.contents["Default/v1/Matchmaking/t1"] = shared::ToDocument(otherWindow);
  Answer(shared::MatchMakingRequests::GetMatch::ResponsePayload{.Match = shared::Match{.Id = "m1"}});
  LeaveForTable();
  EXPECT_EQ(app.reloads, 1);
  EXPECT_EQ(std::ranges::count(views.opened, "AlertPopup"), 0);
}

TEST_F(MatchmakingTest, WhoCantPayForAnotherMatchChoosesAgain) {
  Search();
  SetInventory({});
  auto& exit = Get<MatchScene>().GetServices()->Get<TableExit>();
  exit.OpenKickedOutPopup();
  const auto choice = views.data.back().As<CoreGameKickedOutPopupUiData>();
  views.opened.clear();
  choice->PressedRematchAction();
  EXPECT_EQ(views.opened, (std::vector<std::string>{"CoreGameKickedOutPopup"}));
  SetInventory({{Get<interfaces::ITableGroupProvider>().GetTableTicketId("FixedEntryKneipenSkat", "table_1"), 1}});
  EXPECT_FALSE(exit.FindMissingEntry());
}

TEST_F(MatchmakingTest, TellsWhyASearchLeadsNowhere) {
  const std::function<void()> ends[] = {
      [this] { TellTicket([](shared::Ticket& ticket) { ticket.Assignment.Error = "Nobody hosts this"; }); },
      [this] { TellTicket([](shared::Ticket& ticket) { ticket.Expired = true; }); },
      [this] {
        backend.documents.contents.erase("Default/v1/Matchmaking/t1");
        backend.documents.Deliver("Default/v1/Matchmaking/t1");
        scene.Wait(0.5);
      }};
  Search();
  for (const auto& end : ends) {
    TellTicket();
    Answer(ResolveTicket::ResponsePayload{"t1", shared::TicketResolveType::ChargeBack});
    end();
    ASSERT_EQ(views.opened.back(), "AlertPopup");
    EXPECT_NE(LastCall().find("ResolveTicket"), std::string::npos);
    EXPECT_EQ(referrer, "") << "he hasn't read it yet";
    views.data.back().As<shell::AlertPopupUiData>()->OkAction();
    scene.Wait(0.5);
    EXPECT_EQ(referrer, "Cancel Matchmaking");

    referrer.clear();
    views.opened = {""};
    Answer(CreateTicket::ResponsePayload{"t1"});
    auto& table = Get<interfaces::IMatchScene>();
    const auto unloaded = table.Unload();
    ASSERT_TRUE(scene.WaitUntil([&] { return unloaded.IsDone(); }));
    const interfaces::MatchMakingInitValues wish{
        shared::TicketData{"FixedEntryKneipenSkat", "table_1", {{"StartedFrom", "rematch"}}}, {}};
    table.Load(wish).Forget();
    scene.Wait(0.5);
  }
}

}  // namespace
}  // namespace match
