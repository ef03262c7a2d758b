#include <boost/json/serialize.hpp>
#include <gtest/gtest.h>

#include "backend/config/config_service.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/collections.h"
#include "interfaces/competitions.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/home/carousel_tiles.h"
#include "meta_ui/test_lobby.h"
#include "shared/domains/trophies.h"

namespace meta_ui {
namespace {

using namespace std::chrono_literals;
using interfaces::UiCanvasList;
using shared::TournamentsConstants;

constexpr const char* Id = "cup";
constexpr const char* Done = R"({"Payload":"{}"})";

// A player of level 20 with chips, and one tournament that runs for two days.
class TournamentTest : public LobbyTest, public base::Owner {
 protected:
  void SetUp() override {
    shared::PublicProfile profile;
    profile.PlayerName = "Annika";
    profile.Avatar = "Avatar_Female_1";
    profile.Level = 20;
    Start(profile, {{"item_sc", 5000}});
    definition = Get<backend::ConfigService>().Values().Tournaments->front();
    const base::TimePoint now = Now();
    tournament = {.DefinitionId = definition.Id,
                  .TrophyId = "Autumn",
                  .TeaseTime = now - 2h,
                  .StartTime = now - 1h,
                  .EndTime = now + 47h,
                  .LastJoinTime = now + 45h,
                  .LastGameStartTime = now + 46h};
    progress = {.StartTime = tournament.StartTime,
                .EndTime = tournament.EndTime,
                .TrophyId = "Autumn",
                .DefinitionId = definition.Id,
                .AssignedSegment = 0};
  }
  base::TimePoint Now() { return scene.stage.GetClock().UtcNow(); }
  interfaces::ITournamentsService& Service() { return Get<interfaces::ITournamentsService>(); }

  void StartService() {
    const auto cups = Get<interfaces::ITrophyCollectionService>().StartService();
    const auto ready = Service().StartService();
    SetCups({});
    SetTournament();
    SetProgress();
    ASSERT_TRUE(scene.WaitUntil([&] { return ready.IsDone() && cups.IsDone(); }));
    scene.Wait(0.1);
  }
  void WriteTo(const std::string& collection, const std::string& name, shared::DocumentMap fields) {
    backend.documents.contents[collection + "/" + name] = std::move(fields);
    backend.documents.DeliverCollection(collection);
    scene.Wait(0.1);
  }
  void SetTournament() {
    WriteTo(TournamentsConstants::GetScheduledTournamentsCollectionPath(Root), Id, shared::ToDocument(tournament));
  }
  void SetProgress() {
    WriteTo(TournamentsConstants::GetParticipantProgressCollectionPath(Root, User), Id, shared::ToDocument(progress));
  }
  // The one that starts when this one ends.
  void AnnounceNext() {
    auto next = tournament;
    next.StartTime = tournament.EndTime;
    next.EndTime = next.LastJoinTime = next.StartTime + 48h;
    WriteTo(TournamentsConstants::GetScheduledTournamentsCollectionPath(Root), "next", shared::ToDocument(next));
    WriteTo(TournamentsConstants::GetParticipantProgressCollectionPath(Root, User), "next",
            shared::ToDocument(shared::TournamentProgress{.DefinitionId = definition.Id, .AssignedSegment = 0}));
  }
  void SetCups(shared::TrophyLevel level) {
    shared::TrophyCollectionProgress cups{{{.TrophyId = "Autumn", .HighestRank = 2, .TrophyLevel = level}}};
    Write(shared::TrophyCollectionConstants::GetTrophyCollectionPath(Root, User), shared::ToDocument(cups));
  }
  // `size` players, with the test's player at `place`; -1 leaves him out.
  void SetBoard(int size, int place) {
    static const std::array names = {"Amara", "Karl", "Rosa", "Jonas", "Helga", "Werner", "Samuel"};
    shared::TopLeaderboard board{.MaxEntries = 100};
    for (int rank = 0; rank < size; ++rank) {
      const bool isOwn = rank == place;
      auto& entry = board.Entries.emplace_back();
      entry.Uid = isOwn ? User : "other" + std::to_string(rank);
      entry.Name = isOwn ? "Annika" : names[static_cast<std::size_t>(rank) % names.size()];
      entry.Avatar = "Avatar_Female_" + std::to_string(rank % 9 + 1);
      entry.ExtraInfo["GameCount"] = "5";
      // The second and the third share a place.
      shared::TopLeaderboardExtensions::SetScore(entry, 4820 - 55 * (rank == 2 ? 1 : rank), Now(), Now());
    }
    backend.documents.contents[TournamentsConstants::GetLeaderboardPath(Root, Id)] = shared::ToDocument(board);
  }
  void Join(std::initializer_list<shared::TournamentGameProgress> games) {
    progress.HasJoined = true;
    progress.GameProgresses = games;
  }
  // Keeps the last notice that the player was shown.
  void HearNotices() {
    Get<foundation::IMessageBus>().Subscribe<interfaces::BlimpMessages::Show>(
        *this, [this](const auto& message) { notice = message.Text; });
  }
  void OpenScreen() {
    Service().OpenTournamentScreen(false, "Test");
    scene.Wait(0.6);
  }
  void OpenLobby() {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, UiCanvasList::Screens);
    scene.Wait(0.5);
  }
  // The carousel turns by itself after a while.
  const engine::Node& TurnToTile() {
    scene.stage.GetRoot().GetInChildren<HomeCarouselWidget>()->SetPage(2);
    scene.Wait(0.6);
    return scene.stage.GetRoot().GetInChildren<HomeScreenTileTournament>(true)->GetNode();
  }
  void Tick() {
    Get<foundation::IMessageBus>().Publish(interfaces::TickMessages::EverySecond{});
    scene.Wait(0.1);
  }
  // For this tournament.
  int Calls(const std::string& function) {
    return static_cast<int>(std::ranges::count_if(backend.http.requests, [&](const auto& request) {
      return request.Url.ends_with('/' + function) &&
             request.Body == base::ToJson(shared::TournamentsRequests::TournamentPayload{Id});
    }));
  }

  shared::TournamentDefinition definition;
  shared::Tournament tournament;
  shared::TournamentProgress progress;
  std::string notice;
};

TEST_F(TournamentTest, WhoHasJustSeenTheBoardFindsHisNewNameThere) {
  StartService();
  SetBoard(3, 0);
  const auto nameOnTheBoard = [&] {
    const auto board = Service().GetLeaderboard(Id, false);
    scene.Wait(0.1);
    return board.Result().Entries.at(0).Name;
  };
  ASSERT_EQ(nameOnTheBoard(), "Annika");
  // The service writes the name there before the app hears of it.
  SetBoard(3, -1);
  SetProfile({.PlayerName = "Amara", .Level = 10});
  scene.Wait(0.1);
  EXPECT_EQ(nameOnTheBoard(), "Amara");
}

TEST_F(TournamentTest, JoinsAndPlaysTheGamesOfARunInTurn) {
  StartService();
  OpenScreen();
  EXPECT_TRUE(Sees("TournamentJoinPresenter"));
  Picture("tournament_join");
  scene.Click("InfoButton");
  scene.Wait(0.5);
  Picture("tournament_info");
  scene.Click("CloseButton");
  scene.Wait(0.5);
  scene.stage.GetRoot().GetInChildren<shell::TabBar>()->Select(1);
  scene.Wait(0.2);
  Picture("tournament_not_joined");
  scene.Click("GoToJoinPageButton");
  scene.Wait(0.2);
  EXPECT_TRUE(Sees("TournamentJoinPresenter"));
  backend.http.Reply(200, Done);
  scene.Click("Button");
  scene.Wait(0.2);
  EXPECT_EQ(Calls("JoinTournament"), 1);
  Join({{.Rank = 0, .Score = 810}, {.Rank = 1, .Score = 430}});
  SetBoard(20, 6);
  SetProgress();
  EXPECT_TRUE(Sees("TournamentActivePresenter"));
  Service().GetLeaderboard(Id, true).Forget();
  scene.Wait(0.3);
  EXPECT_EQ(TextOf("CurrentScoreText"), "1.240");
  EXPECT_EQ(TextOf("CurrentRankText"), "7");
  Picture("tournament_active");
  scene.Click("Button");
  ASSERT_EQ(matches.event.tickets.size(), 1u);
  const auto& ticket = matches.event.tickets.front();
  EXPECT_EQ(ticket.TableId, "table_1");
  EXPECT_EQ(ticket.Data.at("TournamentId"), Id);
  EXPECT_EQ(ticket.Data.at("NumberOfRounds"), std::to_string(definition.Games[2].Rounds));
  EXPECT_EQ(ticket.Data.at("AccountingMode"), "list-tournament");
  Service().PlayTournamentGame(Id, 1);
  EXPECT_EQ(matches.event.tickets.size(), 1u) << "that one is over";
  for (const auto& [tab, page] : {std::pair{"1", "TournamentLeaderboardPresenter"},
                                  {"2", "TournamentRewardsPresenter"},
                                  {"3", "TournamentTrophiesPresenter"}}) {
    scene.stage.GetRoot().GetInChildren<shell::TabBar>()->Select(tab[0] - '0');
    scene.Wait(0.3);
    EXPECT_TRUE(Sees(page));
    Picture(page);
  }
}

TEST_F(TournamentTest, TheButtonNamesAllThatItTakes) {
  StartService();
  OpenScreen();
  const std::pair<std::vector<shared::Item>, const char*> cases[] = {
      {{}, "Gratis"},
      {{{"item_hc", 25}, {"item_sc", 100}}, "<size=0.8em><sprite name=item_hc>25  <sprite name=item_sc>100</size>"}};
  for (const auto& [price, label] : cases) {
    Service().GetTournament(Id)->Definition.Segments.front().EntryCost = price;
    Get<foundation::IMessageBus>().Publish(interfaces::TournamentMessages::TournamentUpdated{});
    scene.Wait(0.2);
    EXPECT_EQ(scene.Find("Button").Get<shell::GenericButton>()->GetLabel()->GetText(), label);
  }
}

TEST_F(TournamentTest, WhereNothingCanBeJoinedTheTileSaysWhy) {
  tournament.StartTime = Now() + 1h;
  StartService();
  HearNotices();
  OpenScreen();
  EXPECT_TRUE(Sees("StartingSoon"));
  EXPECT_FALSE(Sees("JoinTile/Button"));
  scene.Click("JoinTile");
  scene.Wait(0.1);
  EXPECT_EQ(notice, "Dieses Turnier hat noch nicht begonnen.");
  tournament.StartTime = Now() - 1h;
  tournament.LastJoinTime = Now() + 3s;
  SetTournament();
  EXPECT_TRUE(Sees("JoinTile/Button"));
  scene.Wait(3);
  Tick();
  EXPECT_TRUE(Sees("TooLate")) << "also on a page that stays open";
  EXPECT_FALSE(Sees("JoinTile/Button"));
  EXPECT_EQ(TextOf("InfoText"), "Das nächste Turnier folgt bald.");
  Picture("tournament_join_too_late");
  scene.Click("JoinTile");
  scene.Wait(0.1);
  EXPECT_EQ(notice, "Für dieses Turnier kannst du dich nicht mehr anmelden.");
}

TEST_F(TournamentTest, WhoCanDoNothingMoreSeesWhenTheNextOneStarts) {
  Join({{}, {}, {}, {}, {}});
  tournament.LastJoinTime = Now() + 3s;
  SetBoard(20, 2);
  StartService();
  AnnounceNext();
  OpenScreen();
  EXPECT_TRUE(Sees("RestartReminder"));
  EXPECT_FALSE(Sees("NextTournament"));
  scene.Wait(3);
  Tick();
  EXPECT_FALSE(Sees("RestartReminder"));
  EXPECT_TRUE(TextOf("NextStartTimer").starts_with("Das nächste startet in 1d"));
  Picture("tournament_finished_too_late");
  Service().OpenTournamentScreen(true, "formGame");
  EXPECT_TRUE(scene.WaitUntil([&] { return Sees("TournamentResultPopup"); }));
  EXPECT_EQ(TextOf("TournamentResultPopup/InfoText"), "Für einen neuen Durchgang ist es zu spät.");
  scene.Wait(0.6);
  Picture("tournament_result_too_late");
}

TEST_F(TournamentTest, TheLastGameEndsWithItsCupAndTheResult) {
  Join({{.Rank = 0, .Score = 810}, {.Rank = 1}, {.Rank = 1}, {.Rank = 1}});
  SetBoard(20, 2);
  StartService();
  SetCups({2, 15});
  progress.GameProgresses.push_back({.Rank = 0, .Score = 690});
  SetProgress();
  Service().OpenTournamentScreen(true, "formGame");
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("RestartReminder"));
  EXPECT_TRUE(scene.WaitUntil([&] { return Sees("ContainerWithoutInfo"); })) << "the cup has grown";
  scene.Wait(1);
  scene.Click("CloseButton");
  EXPECT_TRUE(scene.WaitUntil([&] { return Sees("TournamentResultPopup"); }));
  scene.Wait(0.6);
  Picture("tournament_result");
  scene.Click("ContinueButton");
  scene.Wait(0.4);
  EXPECT_TRUE(Sees("RestartReminder"));
  Picture("tournament_finished");
  scene.Click("RestartButton");
  scene.Wait(0.6);
  Picture("tournament_restart");
  backend.http.Reply(200, Done);
  scene.Click("RestartButton");
  scene.Wait(0.4);
  EXPECT_EQ(Calls("RestartTournament"), 1);
  // The first game of the new run is shown, though it has the number of one that was shown before.
  progress.GameProgresses = {};
  progress.RestartCount = 1;
  SetProgress();
  EXPECT_EQ(Service().GetTournament(Id)->LastDisplayedGameResultIndex, -1);
}

TEST_F(TournamentTest, AnEndedTournamentPaysItsPrizeOnce) {
  Join({{.Rank = 0, .Score = 810}});
  progress.EndTime = tournament.EndTime = Now() - 1min;
  SetBoard(20, 2);
  StartService();
  shared::TournamentsRequests::FinishTournament::ResponsePayload finished{
      {.HasJoined = true,
       .HasRanked = true,
       .FinalRank = 2,
       .TotalRanks = 100,
       .Rewards = {{"item_sc", 20000}, {"item_hc", 20}, {"item_tournament_trophy", 25}}}};
  backend.http.Reply(200, boost::json::serialize(boost::json::value{{"Payload", base::ToJson(finished)}}));
  for (int check = 0; check < 3; ++check) Service().CheckPendingTournamentRewards().Forget();
  EXPECT_TRUE(scene.WaitUntil([&] { return Sees("ResultPresenter"); }));
  EXPECT_EQ(Calls("FinishTournament"), 1);
  progress.Result = finished.TournamentResult;
  SetProgress();
  Service().CheckPendingTournamentRewards().Forget();
  scene.Wait(3);
  Picture("tournament_end");
  scene.Click("LeaderboardButton");
  scene.Wait(0.4);
  Picture("tournament_end_leaderboard");
  EXPECT_EQ(scene.Find("LeaderboardWidget").FindBelow("PlayerNameText")->Get<engine::Text>()->GetText(), "Amara");
  EXPECT_EQ(TextOf("LeaderboardWidget/RankText"), "20") << "the last one";
  scene.Click("CloseButton");
  scene.Wait(0.4);
  backend.http.Reply(200, Done);
  for (int tap = 0; tap < 3; ++tap) scene.Click("CloseButton");
  scene.Wait(1.5);
  Picture("tournament_end_flight");
  EXPECT_TRUE(Sees("ResultPresenter"));
  scene.Wait(5);
  EXPECT_EQ(Calls("ClaimTournamentReward"), 1);
  EXPECT_FALSE(Sees("TournamentEndPopup")) << "it was opened once";
}

TEST_F(TournamentTest, WhoPaidAndNeverPlayedIsToldSo) {
  Join({});
  progress.EndTime = tournament.EndTime = Now() - 1min;
  StartService();
  const shared::TournamentsRequests::FinishTournament::ResponsePayload finished{
      {.HasJoined = true, .HasRanked = false, .FinalRank = -1, .TotalRanks = 100}};
  backend.http.Reply(200, boost::json::serialize(boost::json::value{{"Payload", base::ToJson(finished)}}));
  Service().CheckPendingTournamentRewards().Forget();
  EXPECT_TRUE(scene.WaitUntil([&] { return Sees("ResultPresenter"); }));
  scene.Wait(3);
  EXPECT_EQ(TextOf("ResultText"), "Kein Spiel rechtzeitig beendet.");
  EXPECT_EQ(TextOf("TapToCloseInfo"), "Tippen zum Schließen");
  EXPECT_FALSE(Sees("Confetti"));
  Picture("tournament_end_not_played");
}

TEST_F(TournamentTest, TwoThatHaveEndedAreToldOneAfterTheOther) {
  Join({});
  progress.EndTime = tournament.EndTime = Now() - 1min;
  progress.Result = {{.HasJoined = true, .FinalRank = -1}};
  StartService();
  WriteTo(TournamentsConstants::GetParticipantProgressCollectionPath(Root, User), "older",
          shared::ToDocument(progress));
  Service().CheckPendingTournamentRewards().Forget();
  for (const bool isLast : {false, true}) {
    EXPECT_TRUE(scene.WaitUntil([&] { return Sees("TournamentEndPopup"); }));
    scene.GetUi().Close(Get<interfaces::UiCatalog>().TournamentEndPopup, UiCanvasList::ForegroundScreens);
    scene.Wait(1);
    EXPECT_EQ(Sees("TournamentEndPopup"), !isLast);
  }
}

TEST_F(TournamentTest, ButtonsTurnGreyWhenItIsTooLateForAGame) {
  Join({{.Rank = 0, .Score = 810}});
  tournament.LastJoinTime = tournament.LastGameStartTime = Now() + 5s;
  SetBoard(20, 2);
  StartService();
  HearNotices();
  OpenScreen();
  const auto isGrey = [&](const char* button) { return scene.Find(button).FindBelow("DisabledElement")->IsActive(); };
  EXPECT_FALSE(isGrey("Button") || isGrey("RestartButton"));
  scene.Wait(5);
  Tick();
  EXPECT_TRUE(isGrey("Button") && isGrey("RestartButton"));
  Picture("tournament_too_late");
  scene.Click("Button");
  scene.Wait(0.1);
  EXPECT_EQ(notice, "Für ein weiteres Spiel ist es zu spät.");
  scene.Click("RestartButton");
  scene.Wait(0.1);
  EXPECT_EQ(notice, "Für einen neuen Durchgang ist es zu spät.");
  EXPECT_TRUE(matches.event.tickets.empty());
}

TEST_F(TournamentTest, WhoStillPlaysIsToldWhyHeCantStartAgain) {
  Join({{.Rank = 0, .Score = 810}});
  StartService();
  HearNotices();
  backend.http.Reply(400, R"({"ErrorCode":6,"ErrorText":"not settled"})");
  Service().RestartTournament(Id);
  scene.Wait(0.1);
  EXPECT_EQ(notice, "Dein letztes Spiel ist noch nicht zu Ende.");
}

TEST_F(TournamentTest, ACupThatHasGrownIsCelebrated) {
  StartService();
  SetCups({2, 15});
  auto& cups = Get<interfaces::ITrophyCollectionService>();
  for (const bool withInfo : {true, false}) {
    SetCups({withInfo ? 3 : 4, 15});
    const auto closed = cups.CheckPendingTrophyRankUps(withInfo);
    scene.Wait(3);
    EXPECT_EQ(Sees("ContainerWithInfo"), withInfo);
    Picture(withInfo ? "trophy_rank_up" : "trophy_rank_up_between_games");
    scene.Click("CloseButton");
    EXPECT_TRUE(scene.WaitUntil([&] { return closed.IsDone(); }));
  }
}

TEST_F(TournamentTest, WhoComesTooLateSeesInTheLobbyWhenTheNextOneStarts) {
  tournament.LastJoinTime = Now() + 3s;
  StartService();
  OpenLobby();
  const engine::Node& tile = TurnToTile();
  const auto& layers = *tile.FindBelow("LayerComposition")->Get<engine::LayerComposition>();
  EXPECT_EQ(layers.GetActiveLayer(), "ActiveNotJoined");
  scene.Wait(3);
  Tick();
  EXPECT_EQ(layers.GetActiveLayer(), "TooLate") << "no next one is known";
  Picture("home_tournament_too_late");
  TurnToTile();
  AnnounceNext();
  EXPECT_EQ(layers.GetActiveLayer(), "Upcoming");
  EXPECT_TRUE(tile.FindBelow("TimerWidget")->Get<engine::Text>()->GetText().starts_with("Startet in"));
}

TEST_F(TournamentTest, TheTileInTheLobbyTellsOfTheTournamentThatMattersMost) {
  tournament.StartTime = Now() + 2s;
  StartService();
  OpenLobby();
  const engine::Node& tile = TurnToTile();
  const auto& layers = *tile.FindBelow("LayerComposition")->Get<engine::LayerComposition>();
  EXPECT_EQ(layers.GetActiveLayer(), "Upcoming");
  EXPECT_TRUE(tile.FindBelow("TimerWidget")->Get<engine::Text>()->GetText().starts_with("Startet in"));
  scene.Wait(3);
  Tick();
  EXPECT_EQ(layers.GetActiveLayer(), "ActiveNotJoined");
  Join({});
  SetProgress();
  EXPECT_EQ(layers.GetActiveLayer(), "Joined");
  EXPECT_EQ(TextOf("RankText"), "Dein Platz: -");
  TurnToTile();
  Picture("home_tournament");
  SetProfile({.Level = 1});
  EXPECT_EQ(layers.GetActiveLayer(), "Locked");
}

}  // namespace
}  // namespace meta_ui
