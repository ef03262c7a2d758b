#include "service/hub/test_matchmaking.h"
#include "service/leagues.h"
#include "service/machine_players.h"
#include "service/profile_functions.h"
#include "service/shop_functions.h"
#include "shared/domains/leagues.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/domains/tournaments.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MetaGameRequests;

struct GameOfMonth {
  shared::GameId game;
  // Tables for three.
  const char* group;
  const char* ruleset;
};

void PrintTo(const GameOfMonth& game, std::ostream* stream) {
  *stream << base::NameOf(game.game);
}

// People who pay nothing. They come twice a day for what is free, and play in the evening: at the best table that
// doesn't cost them more than a fifth of their chips. Nobody is lucky or unlucky: wheels and matches bring their
// average.
class MonthTest : public MatchmakingTest, public testing::WithParamInterface<GameOfMonth> {
 protected:
  static constexpr int Days = 30;

  struct Person {
    std::string name;
    int matchesADay = 0;
    // He wins one in this many, and is second as often as last in the others.
    int matchesForAWin = 1;
    bool playsTournaments = false;

    int chips = 0;
    int matches = 0;
    int losses = 0;
    int tournaments = 0;
  };

  MonthTest() : MatchmakingTest(GetParam().game) {
    Attempt(store, "Test", [&] { MachinePlayers::Create(store, design, clock.UtcNow()); });
  }

  void Live(const std::vector<Person*>& people) {
    const base::TimePoint start = std::chrono::ceil<std::chrono::days>(clock.UtcNow());
    clock.SetUtcNow(start);
    for (const Person* person : people) {
      Call<Login>(person->name, {});
      Call<BuyPack>(person->name, {.PackId = "pack_welcome_gift"});
    }
    for (int day = 0; day < Days; ++day) {
      clock.SetUtcNow(start + std::chrono::days{day} + 9h);
      Attempt(store, "Leagues", [&] { TurnLeagueSeasons(store, design, clock.UtcNow()); });
      Attempt(store, "Tournaments", [&] { tournamentSchedule.GoOn(); });
      for (const Person* person : people) Call<BuyPack>(person->name, {.PackId = "pack_free_chips_timer"});
      clock.Step(9h);
      for (Person* person : people) SpendEvening(*person);
    }
    for (Person* person : people) person->chips = Chips(*person);
  }

  void SpendEvening(Person& person) {
    Call<BuyPack>(person.name, {.PackId = "pack_free_chips_timer"});
    Attempt(store, "Wheel", [&] { ledger.Open(person.name).Credit({{shared::ItemConstants::SC, UsualSpin()}}); });
    const int level = ledger.Open(person.name).Public().Level;
    for (int match = 0; match < person.matchesADay; ++match) PlayMatch(person, level);
    if (person.playsTournaments) PlayTournament(person, level);
    for (const int reached : ledger.Open(person.name).Private().PendingLevelUpRewards)
      Call<ClaimLevelUpReward>(person.name, {reached});
    for (const auto& league : design.Leagues) {
      const auto path = shared::LeaguesConstants::GetParticipantInfoPath(root, league.LeagueId, person.name);
      for (const auto& result : Load<shared::ParticipantInfo>(store, path).PendingSeasonResults)
        Call<shared::LeagueRequests::ClaimSeasonEndReward>(person.name, {league.LeagueId, result});
    }
  }

  int UsualSpin() const {
    int chips = 0;
    int chances = 0;
    for (const auto& [item, chance] : design.DropTables.at("daily_spin")) {
      if (item.Id == shared::ItemConstants::SC) chips += item.Amount * chance;
      chances += chance;
    }
    return chips / chances;
  }

  void PlayMatch(Person& person, int level) {
    const int chips = Chips(person);
    const GameDesign::Table* chosen = nullptr;
    for (const auto& table : design.FindTableGroup(GetParam().group)->Tables) {
      const int cost = table.EntryCost.front().Amount;
      if (table.UnlockLevel <= level && cost <= (chosen ? chips / 5 : chips)) chosen = &table;
    }
    if (!chosen) return;
    const bool isWon = ++person.matches % person.matchesForAWin == 0;
    const int place = isWon ? 0 : 1 + person.losses++ % 2;
    Settle(person, {GetParam().group, chosen->TableId, {{"Ruleset", GetParam().ruleset}}}, place, 0);
  }

  // Takes the prize of the last tournament, then joins the running one and plays all its games, with the usual score of
  // made-up players.
  void PlayTournament(Person& person, int level) {
    using namespace shared::TournamentsRequests;
    using shared::TournamentsConstants;
    const std::string own = TournamentsConstants::GetParticipantProgressCollectionPath(root, person.name);
    const auto idOf = [](const std::string& path) { return path.substr(path.rfind('/') + 1); };
    for (const auto& [path, progress] : LoadAll<shared::TournamentProgress>(store, own)) {
      if (clock.UtcNow() <= progress.EndTime) {
        if (progress.HasJoined) return;
        continue;
      }
      if (Call<FinishTournament>(person.name, {idOf(path)}).TournamentResult.HasJoined)
        Call<ClaimTournamentReward>(person.name, {idOf(path)});
    }
    const auto& definition = design.Tournaments.at(0);
    for (const auto& [path, tournament] :
         LoadAll<shared::Tournament>(store, TournamentsConstants::GetScheduledTournamentsCollectionPath(root))) {
      const std::string id = idOf(path);
      if (level < definition.MinLevel || !shared::TournamentExtensions::JoinPossible(tournament, clock.UtcNow()))
        continue;
      Call<AssignTournament>(person.name, {id});
      const int segment = Load<shared::TournamentProgress>(store, own + '/' + id).AssignedSegment;
      if (Chips(person) / 5 < definition.Segments.at(static_cast<std::size_t>(segment)).EntryCost.front().Amount)
        continue;
      Call<JoinTournament>(person.name, {id});
      const int score = static_cast<int>(design.TournamentScores.Usual) - design.TournamentScores.Bonus;
      const shared::TicketData table{
          definition.TableGroupId, fmt::format("table_{}", segment + 1), {{"TournamentId", id}}};
      for (std::size_t game = 0; game < definition.Games.size(); ++game)
        Settle(person, table, static_cast<int>(game % 3), score);
      ++person.tournaments;
      return;
    }
  }

  void Settle(const Person& person, const shared::TicketData& wishes, int place, int score) {
    TableOffer offer{*design.FindTableGroup(wishes.TableGroupId),
                     *design.FindTable(wishes.TableGroupId, wishes.TableId)};
    if (const auto tournament = wishes.Data.find("TournamentId"); tournament != wishes.Data.end())
      offer.tournamentGame = &tournamentFunctions->NextGame(person.name, tournament->second, wishes);
    shared::Match match{.PlayerOrder = {person.name}};
    match.GameStatus.Places = {place};
    match.GameStatus.Scores = {score};
    const bool isSettled = Attempt(store, "Match", [&] {
      ledger.Open(person.name).Pay(offer.table.EntryCost);
      settlement.Reward(MakeTicket(person.name, wishes, offer, false), match);
    });
    EXPECT_TRUE(isSettled);
  }

  int Chips(const Person& person) const {
    return shared::ItemListExtensions::GetAmount(ledger.Open(person.name).Inventory(), shared::ItemConstants::SC);
  }

  const std::string root{Root};
  Accounts accounts{database, clock, true, false};
  ProfileFunctions profiles{*functions, accounts, ledger, "salt", "DE"};
  ShopFunctions shop{*functions, ledger, false};
  const Settlement settlement{ledger, *tournamentFunctions};
};

TEST_P(MonthTest, PlayingPaysAndNobodyStarvesOrDrowns) {
  Person collector{.name = "collector"};
  Person player{.name = "player", .matchesADay = 3, .matchesForAWin = 3};
  Person keenPlayer{.name = "keen player", .matchesADay = 8, .matchesForAWin = 3, .playsTournaments = true};
  Person loser{.name = "loser", .matchesADay = 3, .matchesForAWin = 4};
  Person weakPlayer{.name = "weak player", .matchesADay = 4, .matchesForAWin = 7};
  Live({&collector, &player, &keenPlayer, &loser, &weakPlayer});

  for (const Person* person : {&collector, &player, &keenPlayer, &loser, &weakPlayer}) {
    EXPECT_EQ(person->matches, Days * person->matchesADay) << person->name << " can't always pay a match";
    // Less than a pack for 20 euros contains.
    EXPECT_LT(person->chips, 80'000) << person->name;
  }
  EXPECT_GT(player.chips, collector.chips);
  EXPECT_GT(keenPlayer.chips, collector.chips);
  EXPECT_GT(loser.chips, collector.chips * 0.9);
  EXPECT_GT(keenPlayer.tournaments, 5);
}

INSTANTIATE_TEST_SUITE_P(Games, MonthTest,
                         testing::Values(GameOfMonth{shared::GameId::Skat, "FixedEntryKneipenSkat", "skat-kneipe"},
                                         GameOfMonth{shared::GameId::Romme, "FixedEntry_3", "romme-classic"},
                                         GameOfMonth{shared::GameId::MauMau, "FixedEntry_3", "maumau-german32"}),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace service
