#include "service/hub/match_deeds.h"

#include "rules/skat/player_statistics.h"
#include "service/hub/test_matchmaking.h"
#include "service/shop_functions.h"
#include "service/sticker_functions.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using Keys = shared::MissionTypeParameters;
using Statistics = skat::SkatPlayerStatistics;
using Types = shared::MissionTypes;
using shared::MissionsProgress;
using Parameters = std::map<std::string, base::FreeValue>;

class MatchDeedsTest : public MatchmakingTest {
 protected:
  MatchDeedsTest() { AddPlayer("anna"); }

  struct Task {
    const char* type;
    Parameters parameters = {};
    int objective = 1000;
  };
  void Give(const std::vector<Task>& tasks) {
    MissionsProgress missions{.CurrentSeasonId = 1};
    auto& season = missions.CurrentSeasonProgress.emplace();
    season.EndDate = season.DailyTasksReset = clock.UtcNow() + 1h;
    for (const Task& task : tasks)
      season.DailyTasks.push_back(
          {.MissionType = task.type, .MissionParameters = task.parameters, .Objective = task.objective});
    Attempt(store, "Test", [&] { ledger.Open("anna").Save(Path, missions); });
  }
  std::vector<int> Counted() {
    std::vector<int> counters;
    const auto missions = ledger.Open("anna").Load<MissionsProgress>(Path);
    for (const auto& task : missions.CurrentSeasonProgress->DailyTasks) counters.push_back(task.ObjectiveCounter);
    return counters;
  }
  shared::TicketResolveType PlayMatch(int place, RoundDetails details = {}) {
    const std::string ticket = Play("anna");
    Wait(3s);
    const std::vector<int> places = place == 0 ? std::vector{0, 1, 2} : std::vector{1, 0, 2};
    tables.back()->Finish({{60, 0, 0}, places, {{{60, 0, 0}}}, {std::move(details)}});
    return Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket}).ResolveType;
  }

  static constexpr auto Path = shared::MissionsConstants::GetMissionsProgressPath;
};

TEST_F(MatchDeedsTest, AMatchCountsForTheTasksThatItFits) {
  const auto& table = design.FindTable("FixedEntryKneipenSkat", "table_1")->Rewards.at(0);
  const int chips = shared::ItemListExtensions::GetAmount(table, shared::ItemConstants::SC);
  Give({{Types::finish_game},
        {Types::finish_game, {{Keys::table_id, "table_2"}}},
        {Types::win_game, {{Keys::rule_set, "skat-kneipe"}, {Keys::player_count, 3}, {Keys::entry_item_sc, 300}}},
        {Types::win_game, {{Keys::entry_item_sc, 301}}},
        {Types::win_streak},
        {Types::win_streak, {}, 1},
        {Types::get_item, {{Keys::item_id, shared::ItemConstants::SC}}, 100'000},
        {Types::game_reward_item, {{Keys::item_id, shared::ItemConstants::SC}}, 100'000},
        {Types::win_with_points, {{Keys::amount, 60}}},
        {Types::win_with_points, {{Keys::amount, 61}}},
        {Types::tricks_per_round, {{Keys::amount, 7}}},
        {Types::win_with_grand},
        {Types::win_with_null},
        {Types::win_with_hand}});
  const std::vector<std::string> grandFromTheHand{shared::BasePlayerStatistics::RoundsWon,
                                                  Statistics::SoloPlayerGamesWon, Statistics::GrandAnnounced,
                                                  Statistics::HandAnnounced};
  PlayMatch(0, {{"0", grandFromTheHand}, {TricksOfRound, {"7", "2", "1"}}});
  EXPECT_EQ(Counted(), (std::vector{1, 0, 1, 0, 1, 1, chips, chips, 1, 0, 1, 1, 0, 1}));

  Call<shared::MatchMakingRequests::ResolveTicket>("anna",
                                                   {Play("anna"), true, shared::FinishedFromValue::CancelMatchmaking});
  EXPECT_EQ(Counted()[6], chips) << "a stake that comes back is no gain";
  PlayMatch(1);
  EXPECT_EQ(Counted()[0], 2);
  EXPECT_EQ(Counted()[4], 0) << "not in a row";
  EXPECT_EQ(Counted()[5], 1) << "what is finished stays";
}

TEST_F(MatchDeedsTest, LeavingAMatchEndsWhatWasWonInARow) {
  Give({{Types::win_streak}, {Types::finish_game}});
  PlayMatch(0);
  const std::string ticket = Play("anna");
  Wait(3s);
  Call<shared::MatchMakingRequests::ResolveTicket>("anna", {ticket, true, shared::FinishedFromValue::LeaveTable});
  EXPECT_EQ(Counted(), (std::vector{0, 1}));
  PlayMatch(0);
  EXPECT_EQ(Count("anna", shared::BasePlayerStatistics::HighestWinStreak), 1);
}

TEST_F(MatchDeedsTest, ALostMatchEndsARowOfWins) {
  for (const int place : {0, 0, 1, 0}) PlayMatch(place);
  EXPECT_EQ(Count("anna", shared::BasePlayerStatistics::HighestWinStreak), 2);
}

TEST_F(MatchDeedsTest, MissionsThatCannotBeReadCostNoReward) {
  Give({{Types::finish_game}});
  Ruin("Missions", "anna");
  const int before = Spent("anna");
  EXPECT_EQ(PlayMatch(0), shared::TicketResolveType::Reward);
  EXPECT_LT(Spent("anna"), before);
  Give({{Types::finish_game, {{Keys::entry_item_sc, "much"}}}});
  EXPECT_EQ(PlayMatch(0), shared::TicketResolveType::Reward);
}

TEST_F(MatchDeedsTest, TasksOfYesterdayAreOver) {
  Give({{Types::finish_game}});
  clock.Step(2h);
  PlayMatch(0);
  EXPECT_EQ(Counted(), std::vector{0});
}

TEST_F(MatchDeedsTest, SomeTasksNeedNoTable) {
  ShopFunctions shop(*functions, ledger, false);
  StickerFunctions stickers(*functions, ledger);
  stickers.AddCheats(*functions);
  Call<shared::CheatsRequests::ForceStartStickerSeason>("anna", {1, clock.UtcNow(), clock.UtcNow() + 24h, 0, 0});
  Attempt(store, "Test", [&] { ledger.Open("anna").Credit({{shared::ItemConstants::HC, 5}}); });
  Give({{Types::buy_pack},
        {Types::buy_pack, {{Keys::package_id, "another"}}},
        {Types::collection_pack_with_rarity_or_higher, {{Keys::rarity, 0}}},
        {Types::collection_pack_with_rarity_or_higher, {{Keys::rarity, 4}}},
        {Types::collection_sticker_with_rarity_or_higher, {{Keys::rarity, 0}}},
        {Types::xp_level_up}});
  Call<shared::MetaGameRequests::BuyPack>("anna", {.PackId = "pack_sticker_1"});
  const auto drawn = Call<shared::StickerCollectionRequests::OpenStickerPack>("anna", {"item_sticker_pack_1"});
  Attempt(store, "Test", [&] { ledger.Open("anna").Credit({{shared::ItemConstants::XP, 1'000'000}}); });
  const int levels = static_cast<int>(design.Levels.size()) - 30;
  EXPECT_EQ(Counted(), (std::vector{1, 0, 1, 0, static_cast<int>(drawn.DropResult.size()), levels}));
}

}  // namespace
}  // namespace service
