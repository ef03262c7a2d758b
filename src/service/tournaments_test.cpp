#include <cmath>

#include "rules/tarot/automatic_player.h"
#include "service/cheat_functions.h"
#include "service/test_tournaments.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::TournamentsRequests;
using Statistics = shared::BasePlayerStatistics;
using shared::Tournament;

TEST_F(TournamentsTest, TheNextOneIsKnownWhileTheLastOneRuns) {
  for (int days = 0; days < 12; ++days) {
    const auto all = All();
    ASSERT_GE(all.size(), 2u);
    const Tournament& next = all.back().second;
    const Tournament& running = all[all.size() - 2].second;
    EXPECT_LT(clock.UtcNow(), next.TeaseTime) << "apps have to see it come";
    EXPECT_LE(running.StartTime, clock.UtcNow());
    EXPECT_EQ(next.StartTime, running.EndTime);
    EXPECT_NE(next.TrophyId, running.TrophyId);
    for (const char* season : {"Spring", "Summer", "Winter"}) EXPECT_NE(next.TrophyId, season) << "it is autumn";
    clock.Step(24h);
    GoOn();
  }
  EXPECT_LE(All().size(), 6u) << "old ones go";
  hosts.erase(definition.Games.front().RuleSet);
  clock.Step(24h * 30);
  GoOn();
  EXPECT_TRUE(All().empty()) << "nobody would host their games";
  EXPECT_TRUE(store.ReadCollection(shared::TournamentsConstants::GetLeaderboardCollectionPath("Default/v1")).empty());
}

TEST_F(TournamentsTest, FromJoiningToThePrize) {
  // Different costs, so that one can't pass for the other.
  design.Tournaments.at(0).Segments.at(0).RestartCost.at(0).Amount =
      definition.Segments.at(0).EntryCost.at(0).Amount + 7;
  const auto [id, tournament] = All().front();
  const TournamentPayload payload{id};
  Call<AssignTournament>("anna", payload);
  Attempt(store, "Test", [&] {
    ledger.Open("anna").Save(TrophyPath, shared::TrophyCollectionProgress{
                                             .Trophies = {{.TrophyId = tournament.TrophyId, .HighestRank = 3}}});
    ledger.Open("anna").UpdatePublic([](auto& profile) { profile.Level = 1; });
  });
  EXPECT_THROW(Call<JoinTournament>("anna", payload), Refusal) << "too low a level";
  Attempt(store, "Test", [&] { ledger.Open("anna").UpdatePublic([](auto& profile) { profile.Level = 20; }); });
  for (int tap = 0; tap < 2; ++tap) Call<JoinTournament>("anna", payload);
  const int fee = definition.Segments.at(0).EntryCost.at(0).Amount;
  EXPECT_EQ(Spent("anna"), fee);
  EXPECT_THROW(Call<RestartTournament>("anna", payload), Refusal) << "nothing to start again";
  EXPECT_THROW(Play("anna", {"ListTournament", "table_2", {{"TournamentId", id}}}), Refusal);

  const int cups = definition.Games.at(0).Rewards.at(0).Amount;
  const auto won = PlayGame(id, 150, 0);
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(won.Rewards, shared::ItemConstants::TournamentTrophy), cups);
  EXPECT_EQ(Trophy(tournament.TrophyId).TrophyLevel.Points, cups);
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(ledger.Open("anna").Inventory(), "item_tournament_trophy"), 0);
  PlayGame(id, 90, 1);
  const std::string left = Sit(id);
  Wait(3s);
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {left, true, shared::FinishedFromValue::LeaveTable});
  const auto progress = Load<shared::TournamentProgress>(store, ProgressPath(id));
  ASSERT_EQ(progress.GameProgresses.size(), 3u) << "who leaves a bad game has played it";
  EXPECT_EQ(progress.GameProgresses[0].Rewards.Items, definition.Games.at(0).Rewards);
  EXPECT_EQ(progress.GameProgresses[2].Rank, 2);
  for (int game = 3; game < 5; ++game) PlayGame(id, 2000, 0);
  EXPECT_THROW(Sit(id), Refusal) << "all games are played";
  design.Tournaments.at(0).MaxRestarts = 5;
  for (int again = 0; again < 5; ++again) {
    const int spent = Spent("anna");
    Call<RestartTournament>("anna", payload);
    EXPECT_EQ(Spent("anna") - spent, definition.Segments.at(0).RestartCost.at(0).Amount);
    PlayGame(id, -5000, 2);
  }
  EXPECT_THROW(Call<RestartTournament>("anna", payload), Refusal) << "five times are enough";
  EXPECT_EQ(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.at(0).Score,
            definition.AbortMatchPoints)
      << "nobody does better by leaving";
  EXPECT_EQ(Count("anna", Statistics::ListTournamentsStarted), 6);
  EXPECT_EQ(Count("anna", Statistics::ListTournamentsStartedUnique), 1);
  EXPECT_THROW(Call<FinishTournament>("anna", payload), Refusal) << "it still runs";

  // Started in time, ended too late.
  clock.Step(tournament.LastGameStartTime - clock.UtcNow());
  const std::string late = Sit(id);
  Wait(3s);
  clock.Step(61min);
  tables.back()->Finish({{9999, 0, 0}, {0, 1, 2}});
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = late});
  const auto result = Call<FinishTournament>("anna", payload).TournamentResult;
  EXPECT_EQ(result.FinalRank, 0);
  EXPECT_EQ(result.FinalScore, 4240 + definition.AbortMatchPoints);
  EXPECT_EQ(result.Rewards, definition.Rewards.at(0).Rewards);
  EXPECT_EQ(Count("anna", Statistics::ListTournamentsWon), 1);
  EXPECT_TRUE(Board(id).IsClosed);
  const int before = Spent("anna");
  Call<ClaimTournamentReward>("anna", payload);
  EXPECT_THROW(Call<ClaimTournamentReward>("anna", payload), Refusal);
  EXPECT_EQ(before - Spent("anna"), shared::ItemListExtensions::GetAmount(result.Rewards, shared::ItemConstants::SC));
  EXPECT_EQ(Trophy(tournament.TrophyId).HighestRank, 0) << "the best one is kept";
}

TEST_F(TournamentsTest, WhoseSegmentTheDesignHasLostPlaysOnInTheLastOne) {
  const auto [id, tournament] = All().front();
  Attempt(store, "Test", [&] {
    Player anna = ledger.Open("anna");
    anna.UpdatePrivate([](auto& own) { own.TableValueHistory = {30000}; });
    anna.Credit({{shared::ItemConstants::SC, 20000}});
  });
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  design.Tournaments.at(0).Segments.resize(1);
  PlayGame(id, 5000, 0);
  clock.Step(tournament.EndTime - clock.UtcNow() + 1s);
  EXPECT_EQ(Call<FinishTournament>("anna", {id}).TournamentResult.Rewards, definition.Rewards.at(0).Rewards);
}

TEST_F(TournamentsTest, AGameThatIsCancelledInTheMiddleCounts) {
  const std::string id = All().front().first;
  AddPlayer("ben");
  for (const char* name : {"anna", "ben"}) {
    Call<AssignTournament>(name, {id});
    Call<JoinTournament>(name, {id});
  }
  const std::string annas = Sit(id);
  const std::string bens = Play("ben", {"ListTournament", "table_1", {{"TournamentId", id}}});
  Wait(3s);
  SayReady("ben", bens);
  Wait(20s);
  Call<shared::MatchMakingRequests::ResolveTicket>(
      "anna", {.TicketId = annas, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});
  EXPECT_EQ(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.size(), 1u);
}

// An average player loses a little in the long run, so tournaments are no source of chips.
TEST_F(TournamentsTest, FeesPayThePrizes) {
  using shared::TournamentExtensions;
  constexpr int Places = 100;
  for (const auto game : {shared::GameId::Skat, shared::GameId::MauMau, shared::GameId::Romme, shared::GameId::Tarot}) {
    const GameDesign played{shared::DesignFolder(ASSET_FOLDER "/design", game)};
    for (const auto& tournament : played.Tournaments) {
      for (int segment = 0; segment < static_cast<int>(tournament.Segments.size()); ++segment) {
        const auto chips = [](const std::vector<shared::Item>& items) {
          return shared::ItemListExtensions::GetAmount(items, shared::ItemConstants::SC);
        };
        int prizes = 0;
        for (int rank = 0; rank < Places; ++rank)
          prizes += chips(TournamentExtensions::GetScaledRewardForRank(tournament, rank, segment));
        const auto& costs = tournament.Segments[static_cast<std::size_t>(segment)];
        EXPECT_LT(prizes, chips(costs.EntryCost) * Places) << tournament.Id << segment;
        // Leaving every game and starting again must not pay: the worst prizes are worth less than a restart.
        EXPECT_LT(chips(TournamentExtensions::GetScaledPityPrize(tournament, segment)), chips(costs.RestartCost));
        EXPECT_LT(chips(TournamentExtensions::GetScaledRewardForRank(tournament, Places - 1, segment)),
                  chips(costs.RestartCost));
      }
      EXPECT_LT(tournament.AbortMatchPoints, played.TournamentScores.Usual - 2 * played.TournamentScores.Spread)
          << "a game is hardly ever worth as little as one that was left";
      EXPECT_GE(played.TournamentScores.Usual, 0) << "who plays on falls behind who stops";
    }
  }
}

// Otherwise an average evening wouldn't end in the middle of the ranking, or luck would win too many prizes.
TEST(TournamentScoresTest, MadeUpPlayersOfTarotScoreLikeThoseAtItsTables) {
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Tarot)};
  const auto& tournament = design.Tournaments.at(0);
  const auto& table = design.FindTableGroup(tournament.TableGroupId)->GroupTicketData;
  const tarot::SimTarotGame game(tournament.Games.at(0).Rounds, std::stoi(table.at("NumberOfPlayers")));
  rules::CoreGameRandom random(1);
  constexpr int Games = 1000;
  double sum = 0, squares = 0;
  for (int played = 0; played < Games; ++played) {
    tarot::SimTarotState state(game);
    while (!state.IsTerminal()) tarot::PlayStep(state, random);
    const double score = state.Results().back().FinalScores.front();
    sum += score;
    squares += score * score;
  }
  const TournamentScores& madeUp = design.TournamentScores;
  EXPECT_NEAR(sum / Games, madeUp.Usual, 0.1 * madeUp.Spread);
  EXPECT_NEAR(std::sqrt(squares / Games), madeUp.Spread, 0.1 * madeUp.Spread);
}

TEST_F(TournamentsTest, WhoNeverJoinedLeavesNothingBehind) {
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  clock.Step(49h);
  EXPECT_FALSE(Call<FinishTournament>("anna", {id}).TournamentResult.HasJoined);
  EXPECT_FALSE(store.Contains(ProgressPath(id)));
}

TEST_F(TournamentsTest, WhoJoinedWhileTheClockWasAheadDoesntWaitForThatDay) {
  const base::TimePoint today = clock.UtcNow();
  clock.SetUtcNow(today + 24h * 400);
  GoOn();
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  PlayGame(id, -300, 2);
  clock.SetUtcNow(today + 1h);
  GoOn();
  const auto result = Call<FinishTournament>("anna", {id}).TournamentResult;
  EXPECT_TRUE(result.HasRanked);
  EXPECT_GT(result.FinalRank, 50) << "the others have played, too";
  for (const auto& [other, tournament] : All())
    EXPECT_NE(other == id,
              shared::TournamentExtensions::GetState(&tournament, clock.UtcNow()) != shared::TournamentState::Ended)
        << other;
}

TEST_F(TournamentsTest, TheNextGameComesAfterTheOneThatIsNotSettledYet) {
  design.Tournaments.at(0).Games.at(1).Rounds = 7;
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  for (const int rounds : {definition.Games.at(0).Rounds, 7}) {
    EXPECT_EQ(Read(Sit(id)).NumberOfRounds, rounds);
    Wait(3s);
    tables.back()->Finish({{100, 0, 0}, {0, 1, 2}});
  }
}

TEST_F(TournamentsTest, NobodyStartsAgainBeforeTheLastGameIsSettled) {
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  PlayGame(id, 100, 1);
  const std::string ticket = Sit(id);
  EXPECT_THROW(Call<RestartTournament>("anna", {id}), Refusal) << "the table is sought";
  Wait(3s);
  EXPECT_THROW(Call<RestartTournament>("anna", {id}), Refusal) << "the game runs";
  tables.back()->Finish({{-900, 0, 0}, {2, 1, 0}});
  EXPECT_THROW(Call<RestartTournament>("anna", {id}), Refusal) << "it is not settled";
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket});
  Call<RestartTournament>("anna", {id});
  EXPECT_TRUE(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.empty());
}

TEST_F(TournamentsTest, AGameCountsAsSoonAsItsSeatIsLost) {
  const auto [id, tournament] = All().front();
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  const std::string ticket = Sit(id);
  Wait(3s);
  SayReady("anna", ticket);
  for (int missed = 0; missed < 3; ++missed) tables.back()->MissMove(0);
  EXPECT_EQ(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.at(0).Score,
            definition.AbortMatchPoints);
  Call<RestartTournament>("anna", {id});
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket});
  EXPECT_TRUE(Load<shared::TournamentProgress>(store, ProgressPath(id)).GameProgresses.empty()) << "it counts once";
}

TEST_F(TournamentsTest, AGameThatEndedInTimeCountsWithoutItsPlayer) {
  const auto [id, tournament] = All().front();
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  clock.Step(tournament.LastGameStartTime - clock.UtcNow());
  const std::string ticket = Sit(id);
  Wait(3s);
  clock.Step(tournament.EndTime - clock.UtcNow() - 1s);
  tables.back()->Finish({{100, 0, 0}, {0, 1, 2}});
  clock.Step(2s);
  Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
  GoOn();
  EXPECT_TRUE(Call<FinishTournament>("anna", {id}).TournamentResult.HasRanked);
  EXPECT_EQ(Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket}).ResolveType,
            shared::TicketResolveType::Reward)
      << "he is told";
}

TEST_F(TournamentsTest, OneThatCantBeReadKeepsNobodyElsesPrizeAway) {
  AddPlayer("ben");
  const std::string bens = Play("ben");
  Wait(3s);
  tables.back()->Finish({{100, 0, 0}, {0, 1, 2}});
  clock.Step(2h);
  const std::string id = All().front().first;
  Call<AssignTournament>("anna", {id});
  Call<JoinTournament>("anna", {id});
  // CleanUp() comes to Anna's ticket before Ben's, since it goes by name.
  Sit(id);
  Wait(3s);
  Ruin("Tournaments/ListTournaments/Scheduled", id);
  clock.Step(1h);
  Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
  EXPECT_TRUE(Read(bens).Expired) << "settled";
}

TEST_F(TournamentsTest, GamesThatEndedInTimeCountWhoeverClosesTheBoard) {
  const std::vector<std::pair<const char*, std::function<void(const std::string& id)>>> cases{
      {"who never played", [&](const auto& id) { Call<FinishTournament>("carla", {id}); }},
      {"one of them", [&](const auto& id) { Call<FinishTournament>("ben", {id}); }},
      {"the service", [&](const auto&) { GoOn(); }},
      {"the service when it starts", [&](const auto&) {
         Restart();
         Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
         GoOn();
       }}};
  for (const char* name : {"ben", "carla", "dora"}) AddPlayer(name);
  for (const auto& [closer, close] : cases) {
    SCOPED_TRACE(closer);
    const auto all = All();
    const auto& [id, tournament] = *std::ranges::find_if(all, [&](const auto& entry) {
      return shared::TournamentExtensions::JoinPossible(entry.second, clock.UtcNow());
    });
    for (const char* name : {"anna", "ben", "carla", "dora"}) {
      Call<AssignTournament>(name, {id});
      Call<JoinTournament>(name, {id});
    }
    clock.Step(tournament.LastGameStartTime - clock.UtcNow() - 1min);
    const shared::TicketData table{"ListTournament", "table_1", {{"TournamentId", id}}};
    for (const char* name : {"anna", "ben"}) Play(name, table);
    Wait(3s);
    tables.back()->Finish({{100, 50, 0}, {0, 1, 2}});
    Play("dora", table);
    Wait(3s);
    clock.Step(tournament.EndTime - clock.UtcNow() + 1s);
    tables.back()->Finish({{100, 50, 0}, {0, 1, 2}});

    close(id);
    for (const char* name : {"anna", "ben"})
      EXPECT_TRUE(Call<FinishTournament>(name, {id}).TournamentResult.HasRanked) << name;
    for (const char* name : {"carla", "dora"})
      EXPECT_FALSE(Call<FinishTournament>(name, {id}).TournamentResult.HasRanked) << name;
    GoOn();
  }
}

TEST_F(TournamentsTest, DevelopersTryOneWithinMinutes) {
  using namespace shared::CheatsRequests;
  CheatFunctions cheats(*functions, ledger, tournaments, tournamentBoards, tournamentSchedule);
  const base::TimePoint now = clock.UtcNow();
  Call<ScheduleTournament>("anna", {definition.Id, "Week", now + 1min, now + 30min, false, now});
  const std::string id = definition.Id + '-' + std::to_string(base::ToUnixMilliseconds(now + 1min) / 1000);
  Call<AssignTournament>("anna", {id});
  clock.Step(2min);
  Call<JoinTournament>("anna", {id});
  PlayGame(id, 10, 0);
  Call<CountToLeaderboard>("anna", {id, "anna", 5000});
  EXPECT_THROW(Call<CountToLeaderboard>("anna", {id, "nobody", 5000}), Refusal);
  Call<FinishTournamentEarly>("anna", {id});
  EXPECT_EQ(Call<FinishTournament>("anna", {id}).TournamentResult.FinalRank, 0);
}

}  // namespace
}  // namespace service
