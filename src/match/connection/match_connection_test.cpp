#include "match/connection/match_connection.h"

#include "backend/test_surroundings.h"
#include "base/log.h"
#include "match/connection/popups.h"
#include "match/connection/test_hub.h"
#include "shell/screens/test_screens.h"

namespace match {
namespace {

using namespace std::chrono_literals;
using rules::CoreGamePlayerStatus;
using rules::CoreGameStep;

class MatchConnectionTest : public backend::BackendTest {
 protected:
  MatchConnectionTest() {
    container.Instance<ScriptedHub, platform::IWebSocketClient>(hub);
    container.Instance<interfaces::IAppService>(app);
    container.Single<MatchModel>();
    container.Single<MatchConnection>();
    container.Start();
    record.Id = "m1";
    record.PlayerOrder = {"bert", "anna", "cleo"};
    Connection().StepConsumed.Subscribe(
        listener, [this](const CoreGameStep& step) { notes += std::to_string(step.Index) + " "; });
    Connection().LocalPlayerReplaced.Subscribe(listener, [this] { notes += "replaced "; });
    container.Get<foundation::IMessageBus>().Subscribe<MatchChatMessages::MatchChatMessageReceived>(
        listener, [this](const auto& line) { notes += std::to_string(line.PlayerIndex) + ":" + line.Key + " "; });
  }

  // The connection says goodbye to `hub`, which must still exist then.
  ~MatchConnectionTest() override { container.Stop(); }

  MatchModel& Model() { return container.Get<MatchModel>(); }
  MatchConnection& Connection() { return container.Get<MatchConnection>(); }
  void Wait(double seconds = 0.5) {
    for (double waited = 0; waited < seconds; waited += 0.1) {
      Step(0.1);
      container.Tick();
    }
  }
  void Connect() {
    Model().Ticket.Assignment.MatchId = "m1";
    const auto connected = Connection().ConnectToCoreGameServer();
    Wait();
    ASSERT_TRUE(connected.IsDone());
    hub.Call("ReceiveMatch", record);
    Wait();
    Model().SendReadyToStart();
    Wait();
    hub.told.clear();
  }
  void Tell(int index, CoreGamePlayerStatus status = CoreGamePlayerStatus::HumanActive) {
    record.GameStatus.PlayerStatus["anna"] = static_cast<int>(status);
    hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = index});
  }

  ScriptedHub hub;
  shell::TestApp app;
  shared::Match record;
  struct Listener final : base::Owner {
  } listener;
  std::string notes;
};

TEST_F(MatchConnectionTest, KnocksAtTheVersionThatHoldsTheMatch) {
  Model().Ticket.BackendVersion = "7-a";
  Connect();
  EXPECT_NE(hub.requests.front().Url.find("7-a-dot-"), std::string::npos) << hub.requests.front().Url;
  EXPECT_NE(hub.requests.front().Url.find("/match"), std::string::npos);
}

TEST_F(MatchConnectionTest, NamesTheMatchInTheLog) {
  std::string log;
  const base::LogHook hook{[&](base::LogLevel, std::string_view line) { log += std::string(line) + '\n'; }};
  Connect();
  EXPECT_NE(log.find("match_id: m1\n"), std::string::npos) << log;
}

TEST_F(MatchConnectionTest, TakesEachStepOnceAndInOrder) {
  Connect();
  Tell(1);
  Tell(0);
  Tell(0);
  record.Id = "another";
  Tell(1);
  record.Id = "m1";
  Tell(1);
  Tell(3);
  Wait();
  EXPECT_EQ(notes, "0 1 ");
  EXPECT_EQ(hub.told, (std::vector<std::string>{"AcknowledgeStep 0", "AcknowledgeStep 1"}));
  EXPECT_EQ(Model().LatestStepIndexConsumed, 1);
}

TEST_F(MatchConnectionTest, FollowsTheServiceWhenTheClockIsPutRight) {
  for (const auto leap : std::initializer_list<std::chrono::seconds>{-5s, 40s, -4h}) {
    Connection().Reset();
    Connect();
    const base::TimePoint before = clock.UtcNow();
    serverClock.SeedUtcServer(before, {});
    clock.SetUtcNow(before + leap);
    hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 0, .TimeStamp = clock.UtcNow()});
    Wait();
    EXPECT_EQ(serverClock.UtcServer(), clock.UtcNow());
  }
}

TEST_F(MatchConnectionTest, GoesByTheTableUntilThePlayerLeaves) {
  Connect();
  serverClock.SeedUtcServer(clock.UtcNow(), {});
  hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 0, .TimeStamp = clock.UtcNow()});
  // Sent again, long after it was new.
  hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 1, .TimeStamp = clock.UtcNow() + 1h, .MoveInstant = true});
  Wait();
  serverClock.SeedUtcServer(clock.UtcNow() + 4h, {});
  EXPECT_EQ(serverClock.UtcServer(), clock.UtcNow());
  Connection().Dispose();
  EXPECT_EQ(serverClock.UtcServer(), clock.UtcNow() + 4h);
}

TEST_F(MatchConnectionTest, LearnsTheTimeOfATableAnewThatStoodStill) {
  Connect();
  hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 0, .TimeStamp = clock.UtcNow()});
  Wait();
  hub.Hang("Cut");
  Wait();
  const base::Duration pause = 5min;
  hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 1, .TimeStamp = clock.UtcNow() - pause});
  Wait();
  EXPECT_LE(serverClock.UtcServer(), clock.UtcNow() - pause);
}

TEST_F(MatchConnectionTest, GoesOnAfterALossWhereItWas) {
  Connect();
  Tell(0, CoreGamePlayerStatus::HumanUnresponsive);
  Tell(1, CoreGamePlayerStatus::HumanUnresponsive);
  Wait();
  EXPECT_EQ(views.opened, (std::vector<std::string>{"CoreGameInactivePopup"}));
  hub.Hang("Cut");
  Wait();
  EXPECT_EQ(views.opened.back(), "CoreGameConnectionPopup");
  EXPECT_EQ(hub.told.back(), "ReadyToStart 1");
  // A turn that he has missed meanwhile.
  hub.Call("ReceiveAgentStep", record, CoreGameStep{.Index = 2, .MoveInstant = true});
  Wait();
  EXPECT_EQ(views.opened.back(), "CoreGameConnectionPopup");
  // The popup was closed with the connection, so the old status is news.
  Tell(3, CoreGamePlayerStatus::HumanUnresponsive);
  Wait();
  EXPECT_EQ(views.opened.back(), "CoreGameInactivePopup");
  views.data.back().As<CoreGameInactivePopupUiData>()->PressedContinueAction();
  Wait();
  EXPECT_NE(hub.told.back().find("IndicateActivity"), std::string::npos);
}

TEST_F(MatchConnectionTest, LeavesASlowPlayerTheResultOfHisRound) {
  Connect();
  const auto tell = [this](int index, CoreGamePlayerStatus status, int nextSeat) {
    record.GameStatus.PlayerStatus["anna"] = static_cast<int>(status);
    hub.Call("ReceiveAgentStep", record,
             CoreGameStep{.Index = index, .TargetPlayerIndex = 1, .NextPlayerIndex = nextSeat});
    Wait();
    return views.opened.size();
  };
  auto& bus = container.Get<foundation::IMessageBus>();
  EXPECT_EQ(tell(0, CoreGamePlayerStatus::HumanUnresponsive, 2), 1u);
  bus.Publish(CoreGameMessages::RoundEnded{});
  EXPECT_EQ(views.closed, (std::vector<std::string>{"CoreGameInactivePopup"})) << "it would lie over the result";
  EXPECT_EQ(tell(1, CoreGamePlayerStatus::HumanUnresponsive, 2), 1u) << "somebody else's turn";
  EXPECT_EQ(tell(2, CoreGamePlayerStatus::HumanUnresponsive, 1), 2u) << "his next turn";
  bus.Publish(CoreGameMessages::RoundEnded{});
  EXPECT_EQ(tell(3, CoreGamePlayerStatus::HumanActive, 1), 2u) << "he has gone on to the next round himself";
}

TEST_F(MatchConnectionTest, HearsWhoIsThereBetweenTwoSteps) {
  Connect();
  std::string seats;
  container.Get<foundation::IMessageBus>().Subscribe<CoreGameMessages::RefreshPlayerStatus>(
      listener,
      [&](const auto& seat) { seats += fmt::format("{}:{} ", seat.PlayerIndex, static_cast<int>(seat.PlayerStatus)); });
  Tell(0, CoreGamePlayerStatus::HumanUnresponsive);
  // In the same frame: the step comes first.
  record.GameStatus.PlayerStatus["anna"] = static_cast<int>(CoreGamePlayerStatus::HumanActive);
  record.GameStatus.PlayerStatus["cleo"] = static_cast<int>(CoreGamePlayerStatus::HumanReplacedByAgent);
  hub.Call("ReceiveMatch", record);
  Wait();
  EXPECT_EQ(seats, "1:2 1:3 2:1 ");
  EXPECT_EQ(notes, "0 ") << "nobody's turn is touched by it";
}

TEST_F(MatchConnectionTest, AsksForNoStepsWhileTheTableIsBuilt) {
  Connect();
  Model().IsReadyToStart = false;
  hub.Hang("Cut");
  Wait();
  EXPECT_EQ(hub.told, std::vector<std::string>{});
}

TEST_F(MatchConnectionTest, TellsOfAnEndThatThePlayerDidNotWant) {
  Connect();
  hub.Say({.type = shared::HubMessageType::Close, .error = "Connected again"});
  Wait();
  ASSERT_EQ(views.opened, (std::vector<std::string>{"CoreGameConnectionPopup"}));
  const auto data = views.data.back().As<CoreGameConnectionPopupUiData>();
  EXPECT_EQ(data->ReconnectTimeout, 0) << "nobody restores it";
  data->PressedReloadAction();
  EXPECT_EQ(app.reloads, 1);
  EXPECT_EQ(Model().HubConnection, nullptr);

  views.opened.clear();
  Connect();
  Model().CloseConnection().Forget();
  Wait();
  EXPECT_TRUE(views.opened.empty());
  Model().SendReadyToStart();
}

TEST_F(MatchConnectionTest, LeavesTheResultFreeWhenTheMatchIsForgotten) {
  Connect();
  record.GameStatus.GameOver = true;
  Tell(0);
  Wait();
  container.Get<foundation::IMessageBus>().Publish(CoreGameMessages::RoundEnded{});
  hub.isReachable = false;
  hub.Hang("Cut");
  Wait();
  ASSERT_EQ(views.opened, std::vector<std::string>{"CoreGameConnectionPopup"});
  views.closed.clear();
  hub.refusal = 404;
  Wait(3);
  ASSERT_FALSE(views.closed.empty());
  EXPECT_EQ(views.closed.back(), "CoreGameConnectionPopup");
  EXPECT_EQ(views.opened.size(), 1u) << "there is nothing to go back to";
}

TEST_F(MatchConnectionTest, KeepsTheWayBackOpenWhileADecidedRoundIsStillPlayed) {
  Connect();
  record.GameStatus.GameOver = true;
  Tell(0);
  Wait();
  hub.isReachable = false;
  hub.Hang("Cut");
  Wait();
  views.closed.clear();
  hub.refusal = 404;
  Wait(3);
  EXPECT_EQ(views.closed, std::vector<std::string>{}) << "his table would stand still without a word";
}

TEST_F(MatchConnectionTest, AsksNothingWhileNobodyHearsTheAnswer) {
  const std::function<void()> losses[] = {
      [this] {
        hub.isReachable = false;
        hub.Hang("Cut");
      },
      [this] { hub.Say({.type = shared::HubMessageType::Close, .error = "Connected again"}); }};
  for (const auto& lose : losses) {
    hub.isReachable = true;
    Connection().Reset();
    Connect();
    views.opened.clear();
    // The step is consumed after the loss.
    Tell(0, CoreGamePlayerStatus::HumanUnresponsive);
    Step(0);
    lose();
    Wait();
    EXPECT_EQ(views.opened, std::vector<std::string>{"CoreGameConnectionPopup"});
  }
}

TEST_F(MatchConnectionTest, TheSeatIsLostBeforeTheStepCounts) {
  Connect();
  Tell(0, CoreGamePlayerStatus::HumanReplacedByAgent);
  Wait();
  EXPECT_EQ(notes, "replaced 0 ");
}

TEST_F(MatchConnectionTest, CarriesChatBothWays) {
  Connect();
  Connection().StartChat();
  const base::TimePoint now = serverClock.UtcServer();
  for (const int age : {11, 9, -9}) {
    hub.Call("ReceiveChatMessage",
             rules::CoreGameChatMessage{"cleo", "Text", "old" + std::to_string(age), now - std::chrono::seconds{age}});
  }
  Wait(0.2);
  container.Get<foundation::IMessageBus>().Publish(
      MatchChatMessages::MatchChatMessageTriggered{{}, "Emoji", "Emoji_Cool"});
  Wait();
  EXPECT_EQ(notes, "2:old9 2:old-9 1:Emoji_Cool ");
  EXPECT_EQ(hub.told.back(), "SendChatMessage \"Emoji\" \"Emoji_Cool\"");
}

}  // namespace
}  // namespace match
