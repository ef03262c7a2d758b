#include "games/common/main_state.h"

#include <SDL_video.h>
#include <gtest/gtest.h>

#include "foundation/fsm_factory.h"
#include "games/test_lobby.h"
#include "interfaces/ui_catalog.h"
#include "shell/app/overlay_services.h"

namespace games {
namespace {

class NotedTickets final : public interfaces::ITicketService {
 public:
  base::Task<> CheckAndResolveOpenTickets() override {
    if (isBroken) throw base::Error("out of reach");
    if (isOver) missed = {*std::exchange(running, std::nullopt), shared::TicketResolveType::Reward};
    return base::Task<>::Done();
  }
  base::Task<ResolveReply> ResolveTicket(std::string ticketId, bool isClosed, std::string resolveFrom) override {
    resolved = ticketId + " " + resolveFrom + (isClosed ? " closed" : "");
    running.reset();
    return base::Task<ResolveReply>::FromResult({});
  }
  base::Task<> ResolveLeftTickets() override { return base::Task<>::Done(); }
  const shared::Ticket* RunningTicket() const override { return running ? &*running : nullptr; }

  std::optional<interfaces::MissedMatch> TakeMissedMatch() override { return std::exchange(missed, std::nullopt); }

  std::optional<shared::Ticket> running;
  std::optional<interfaces::MissedMatch> missed;
  std::string resolved;
  bool isBroken = false;
  // The running match has ended.
  bool isOver = false;
};

class NotedTable final : public interfaces::IMatchScene {
 public:
  base::Routine Load(const interfaces::MatchMakingInitValues& initValues) override {
    notes += initValues.RunningTicket ? "rejoin:" + initValues.RunningTicket->Id + " "
                                      : "play:" + initValues.CreateTicketData->TableId + " ";
    return {};
  }
  base::Routine Unload() override {
    notes += "leave ";
    return {};
  }
  std::string notes;
};

class MainStateTest : public LobbyTest {
 protected:
  MainStateTest() {
    tables.Instance<interfaces::ITicketService>(tickets);
    tables.Instance<interfaces::IMatchScene>(table);
  }
  ~MainStateTest() override {
    chart.reset();
    state.reset();
  }

  void Enter() {
    // New players would be led to a match first.
    LobbyTest::Start({.Statistics = {{"GamesFinished", 1}}}, {{"item_sc", 1000}});
    RunChart();
  }

  void RunChart() {
    state = tables.Create<MainState>();
    chart = Get<foundation::IFsmFactory>().Create(
        [&](const statechart::FsmCreateArgs& args) { state->SetupStateChart(args); });
    chart->Start();
    scene.Wait(0.1);
    backend.documents.DeliverAll();
    scene.Wait(1);
  }

  void Reach(int level) {
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
          shared::ToDocument(shared::PrivateProfile{.PendingLevelUpRewards = {level}}));
  }
  void CloseFront() {
    EXPECT_TRUE(scene.GetUi().BackButtonPressed());
    scene.Wait(1);
  }

  NotedTickets tickets;
  NotedTable table;
  // Its services hide those of the lobby.
  base::Container tables{&scene.container};
  std::unique_ptr<MainState> state;
  std::shared_ptr<statechart::IFsm> chart;
};

TEST_F(MainStateTest, LeadsFromTheLobbyToMatchesAndBack) {
  Enter();
  EXPECT_TRUE(Sees("HomeScreen"));
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
  scene.Wait(0.5);
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_2"});
  scene.Wait(0.5);
  EXPECT_FALSE(SDL_IsScreenSaverEnabled()) << "players may think for long";
  state->SwitchToMetaGameEvent().Trigger(
      interfaces::SwitchToMetaGameEventData{"TableSelection_FixedEntry", "LeaveTable"});
  scene.Wait(1);
  EXPECT_EQ(table.notes, "play:table_1 leave play:table_2 leave ");
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
  EXPECT_TRUE(Sees("HomeScreen"));
}

TEST_F(MainStateTest, LeadsFromATournamentToItsScreenOrToTheLobbyWhenTheyAreOff) {
  Enter();
  for (const bool isOn : {true, false}) {
    Get<backend::DefaultFeatureFlags>().Values[backend::BaseFeatureFlags::TournamentsEnabled] = isOn;
    state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
    scene.Wait(0.5);
    state->SwitchToMetaGameEvent().Trigger(
        interfaces::SwitchToMetaGameEventData{"TableSelection_ListTournament", "LeaveTable"});
    scene.Wait(1);
    EXPECT_EQ(Sees("TournamentScreen"), isOn);
    EXPECT_EQ(Sees("HomeScreen"), !isOn);
  }
}

TEST_F(MainStateTest, ANewPlayerWithoutATableForHisFirstMatchReachesTheLobby) {
  LobbyTest::Start({}, {{"item_sc", 1000}});
  SetTableGroups("[]");
  // He has answered all questions.
  Get<interfaces::IRuleSetService>().SetRuleSet(shared::TableGroupCategoryIds::FixedEntry, "skat-turnier");
  Get<interfaces::IUserPrefsService>().Remote()->SetString("CardFront", "Classic");
  RunChart();
  EXPECT_EQ(table.notes, "");
  EXPECT_TRUE(Sees("HomeScreen"));
}

TEST_F(MainStateTest, PutsNothingMoreBeforeWhoHasGoneToATable) {
  Enter();
  EXPECT_TRUE(Sees("TableUnlockOnboardingPopup"));
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
  scene.Wait(0.5);
  // The next time, the service takes longer to say whether he has played.
  backend.documents.pendingRead.emplace();
  state->SwitchToMetaGameEvent().Trigger(interfaces::SwitchToMetaGameEventData{});
  scene.Wait(1);
  EXPECT_FALSE(Sees("TableUnlockOnboardingPopup"));
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
  backend.documents.pendingRead->SetResult(backend.documents.Find("nothing"));
  scene.Wait(1);
  EXPECT_FALSE(Sees("TableUnlockOnboardingPopup"));
}

TEST_F(MainStateTest, CelebratesALevelOnceNothingElseIsShown) {
  Enter();
  ASSERT_TRUE(Sees("TableUnlockOnboardingPopup")) << "the lobby still greets";
  Reach(2);
  scene.Wait(1);
  EXPECT_FALSE(Sees("LevelUpScreen"));
  CloseFront();
  EXPECT_TRUE(Sees("LevelUpScreen"));
  // He claims the reward, but his profile doesn't say so yet.
  backend.http.Reply(200, "{}");
  CloseFront();
  scene.Wait(5);
  EXPECT_FALSE(Sees("LevelUpScreen")) << "nor does it come twice";

  scene.GetUi().Open(Get<interfaces::UiCatalog>().HamburgerMenu, interfaces::UiCanvasList::Popups);
  Reach(3);
  scene.Wait(1);
  EXPECT_FALSE(Sees("LevelUpScreen"));
  CloseFront();
  EXPECT_TRUE(Sees("LevelUpScreen"));
}

TEST_F(MainStateTest, CelebratesNoLevelOverAMatch) {
  Enter();
  Reach(2);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  ASSERT_TRUE(scene.WaitUntil([this] { return !Sees("TableUnlockOnboardingPopup"); }));
  scene.Wait(0.1);
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
  scene.Wait(1);
  EXPECT_FALSE(Sees("LevelUpScreen"));
  state->SwitchToMetaGameEvent().Trigger(interfaces::SwitchToMetaGameEventData{});
  scene.Wait(1);
  EXPECT_TRUE(Sees("LevelUpScreen"));
}

TEST_F(MainStateTest, AsksWhetherAMatchThatStillRunsGoesOn) {
  tickets.running.emplace().Id = "t1";
  Enter();
  EXPECT_FALSE(Sees("HomeScreen"));
  scene.Click("ConfirmButton");
  scene.Wait(0.5);
  EXPECT_EQ(table.notes, "rejoin:t1 ");
}

TEST_F(MainStateTest, TellsWhatAMatchThatStillRunsHasAtStake) {
  tickets.running = shared::Ticket{.Id = "t1", .TicketPrice = {{"item_sc", 300}}};
  Enter();
  scene.stage.SavePicture("rejoin");
  EXPECT_NE(TextOf("MessageText").find("Einsatz"), std::string::npos);
}

TEST_F(MainStateTest, TellsOnceWhatBecameOfALostMatch) {
  tickets.missed = {{.TicketPrice = {{"item_sc", 300}}}, shared::TicketResolveType::ChargeBack};
  Enter();
  EXPECT_TRUE(Sees("HomeScreen"));
  scene.stage.SavePicture("lost_match");
  EXPECT_NE(TextOf("MessageText").find("Einsatz"), std::string::npos);
  scene.Click("OkButton");
  scene.Wait(1);
  EXPECT_FALSE(Sees("AlertPopup"));
  state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
  scene.Wait(0.5);
  state->SwitchToMetaGameEvent().Trigger(
      interfaces::SwitchToMetaGameEventData{"TableSelection_FixedEntry", "LeaveTable"});
  scene.Wait(1);
  EXPECT_TRUE(Sees("HomeScreen"));
  EXPECT_FALSE(Sees("AlertPopup"));
}

TEST_F(MainStateTest, SpeaksOfNoStakeWhereNoneWasPaid) {
  tickets.running.emplace().Id = "t1";
  tickets.missed = {{}, shared::TicketResolveType::ChargeBack};
  Enter();
  EXPECT_EQ(TextOf("MessageText").find("Einsatz"), std::string::npos);
  scene.Wait(1);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_TRUE(Sees("AlertPopup"));
  EXPECT_EQ(TextOf("MessageText").find("Einsatz"), std::string::npos);
}

TEST_F(MainStateTest, TellsWhatAMatchHasBroughtThatEndedWithoutThePlayer) {
  using Outcome = shared::TicketResolveType;
  const shared::Ticket paid{.TicketPrice = {{"item_sc", 3000}}};
  const shared::Ticket paidByVoucher{.TicketPrice = {{"table_ticket", 1}}};
  shared::Ticket forCents = paid;
  forCents.TicketData.TableGroupId = "CentSkat";
  shared::Ticket inTournament, inEndedTournament;
  inTournament.TicketData.Data[shared::TicketDataConstants::TournamentIdKey] = "cup";
  inEndedTournament.TicketData.Data[shared::TicketDataConstants::TournamentIdKey] = "last cup";
  const std::pair<interfaces::MissedMatch, const char*> cases[] = {
      {{paid, Outcome::Reward, {{"item_xp", 5}, {"item_sc", 1045}}}, "3.000 Chips eingesetzt und 1.045 Chips bekommen"},
      {{forCents, Outcome::Reward, {{"item_sc", 1}}}, "3.000 Chips eingesetzt und 1 Chip bekommen"},
      {{paidByVoucher, Outcome::Reward, {{"item_sc", 45}}}, "Du hast 45 Chips bekommen"},
      {{paid, Outcome::Reward, {{"item_xp", 5}}}, "Einsatz ist verloren"},
      {{forCents, Outcome::Reward, {{"item_xp", 5}}}, "mindestens deinen Einsatz"},
      {{inTournament, Outcome::Reward}, "zählt im Turnier"},
      {{inEndedTournament, Outcome::Reward}, "und das Turnier auch"},
      {{paid, Outcome::Closed}, "ohne dich weiter. Dein Einsatz ist verloren"}};
  Enter();
  const std::string cups = shared::TournamentsConstants::GetScheduledTournamentsCollectionPath(Root);
  const base::TimePoint now = Get<base::ServerClock>().UtcServer();
  backend.documents.contents[cups + "/cup"] =
      shared::ToDocument(shared::Tournament{.DefinitionId = "weekly_list", .EndTime = now + std::chrono::hours{1}});
  backend.documents.contents[cups + "/last cup"] =
      shared::ToDocument(shared::Tournament{.DefinitionId = "weekly_list", .EndTime = now - std::chrono::hours{1}});
  backend.documents.DeliverCollection(cups);
  for (const auto& [match, words] : cases) {
    tickets.missed = match;
    state->StartCoreGameEvent().Trigger(shared::TicketData{.TableId = "table_1"});
    scene.Wait(0.5);
    state->SwitchToMetaGameEvent().Trigger(
        interfaces::SwitchToMetaGameEventData{"TableSelection_FixedEntry", "LeaveTable"});
    scene.Wait(1);
    EXPECT_NE(TextOf("MessageText").find(words), std::string::npos) << TextOf("MessageText");
    if (!match.Rewards.empty()) scene.stage.SavePicture("missed_match");
    scene.Click("OkButton");
    scene.Wait(1);
  }
}

TEST_F(MainStateTest, GivesTheRunningMatchUpWhenThePlayerDeclines) {
  tickets.running.emplace().Id = "t1";
  Enter();
  scene.Click("CancelButton");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_EQ(tickets.resolved, "") << "he was still trying to skip the loading screen";
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_EQ(tickets.resolved, "t1 CancelRejoin closed");
  EXPECT_TRUE(Sees("HomeScreen"));
}

TEST_F(MainStateTest, TellsWhoDeclinesWhatTheMatchHasBroughtMeanwhile) {
  tickets.running = shared::Ticket{.Id = "t1", .TicketPrice = {{"item_sc", 300}}};
  Enter();
  scene.Wait(1);
  tickets.isOver = true;
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_EQ(tickets.resolved, "") << "there is nothing left to give up";
  EXPECT_TRUE(Sees("HomeScreen"));
  EXPECT_NE(TextOf("MessageText").find("inzwischen zu Ende"), std::string::npos);
}

TEST_F(MainStateTest, OffersToReloadWhenItsStartFails) {
  tickets.isBroken = true;
  Enter();
  EXPECT_TRUE(Sees("ErrorReloadPopup"));
}

}  // namespace
}  // namespace games
