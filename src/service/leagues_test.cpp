#include "service/leagues.h"

#include "base/file.h"
#include "service/machine_players.h"
#include "service/player.h"
#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/leagues.h"

namespace service {
namespace {

using namespace std::chrono_literals;

class LeaguesTest : public testing::Test {
 protected:
  std::string PathOf(const std::string& userId) const {
    return shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", league.LeagueId, userId);
  }
  shared::ParticipantInfo ParticipantOf(const std::string& userId) const {
    return Load<shared::ParticipantInfo>(store, PathOf(userId));
  }
  // Works for a record of any kind.
  void Spoil(const std::string& path) {
    shared::DocumentMap fields;
    for (const char* member : {"CurrentSeason", "CurrentScore", "Entries", "Level", "EcoScalingTiers"})
      fields[member] = "x";
    store.Write(path, fields);
  }

  TemporaryFolder folder;
  Database database{folder.Path() + "/league.db"};
  DocumentStore store{database};
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  const shared::LeagueDefinition& league = design.Leagues.at(0);
  const std::string season = shared::LeaguesConstants::GetLeagueInfoPath("Default/v1", league.LeagueId);
  // A Tuesday.
  base::TimePoint now = std::chrono::sys_days{std::chrono::January / 6 / 2026};
};

TEST_F(LeaguesTest, ASeasonRanksItsGroupsAndLeadsToTheNextDivision) {
  Transaction transaction(store);
  TurnLeagueSeasons(store, design, now);
  for (const auto& [userId, points] : {std::pair{"anna", 50}, {"ben", 20}, {"carl", 90}}) {
    Player player(store, design, userId, now);
    player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.Level = league.MinLevel});
    player.Credit({{shared::ItemConstants::LeaguePoint, points}});
  }
  Player beginner(store, design, "dora", now);
  beginner.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.Level = league.MinLevel - 1});
  beginner.Credit({{shared::ItemConstants::LeaguePoint, 500}});
  EXPECT_EQ(ParticipantOf("dora").CurrentScore, 0);
  EXPECT_EQ(ParticipantOf("anna").LeaderboardRef, ParticipantOf("carl").LeaderboardRef);

  now += 24h * 7;
  TurnLeagueSeasons(store, design, now);
  TurnLeagueSeasons(store, design, now);
  const auto winner = ParticipantOf("carl");
  ASSERT_EQ(winner.PendingSeasonResults.size(), 1u);
  EXPECT_EQ(winner.PendingSeasonResults[0].Rank, 0);
  EXPECT_EQ(winner.PendingSeasonResults[0].Rewards, league.Divisions[0].RewardRanges[0].Rewards);
  EXPECT_EQ(winner.CurrentDivision, 1);
  EXPECT_EQ(winner.CurrentScore, 0);
  EXPECT_EQ(ParticipantOf("ben").CurrentDivision, 0);
  EXPECT_EQ(Player(store, design, "carl", now).Private().EcoScalingTiers.at(league.EcoScalingGroupId), 1);

  Player(store, design, "carl", now).Credit({{shared::ItemConstants::LeaguePoint, 5}});
  EXPECT_NE(ParticipantOf("carl").LeaderboardRef, winner.LeaderboardRef);
  EXPECT_EQ(ParticipantOf("carl").CurrentScore, 5);
  transaction.Commit();
}

TEST_F(LeaguesTest, ADivisionThatTheDesignHasLostPlaysOnAndIsJudgedByTheLastOne) {
  Transaction transaction(store);
  MachinePlayers::Create(store, design, now);
  TurnLeagueSeasons(store, design, now);
  Save(store, shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", league.LeagueId, "anna"),
       shared::ParticipantInfo{.CurrentDivision = 5});
  Player player(store, design, "anna", now);
  player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
              shared::PublicProfile{.Level = league.MinLevel});
  player.Credit({{shared::ItemConstants::LeaguePoint, 1000000}});
  const auto countPoints = [this, path = ParticipantOf("anna").LeaderboardRef.Path] {
    int points = 0;
    for (const auto& entry : Load<shared::FixedLeaderboard>(store, path).Entries) points += entry.Count;
    return points;
  };
  const int before = countPoints();
  GameDesign shorter = design;
  auto& divisions = shorter.Leagues.at(0).Divisions;
  divisions.resize(2);
  TurnLeagueSeasons(store, shorter, now + 24h * 3);
  EXPECT_GT(countPoints(), before) << "the others don't wait for the end";
  TurnLeagueSeasons(store, shorter, now + 24h * 7);
  const auto results = ParticipantOf("anna").PendingSeasonResults;
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].Division, 1);
  EXPECT_EQ(results[0].Rewards, divisions[1].RewardRanges[0].Rewards);
  transaction.Commit();
}

TEST_F(LeaguesTest, WhoTakesANewNameBearsItInHisGroupsAtOnce) {
  const auto names = [&](const std::string& path) {
    std::string all;
    for (const auto& entry : Load<shared::FixedLeaderboard>(store, path).Entries) all += entry.Name + ' ';
    return all;
  };
  Transaction transaction(store);
  TurnLeagueSeasons(store, design, now);
  const auto win = [&](const char* userId, const std::string& name) {
    Player player(store, design, userId, now);
    player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.PlayerName = name, .Level = league.MinLevel});
    player.Credit({{shared::ItemConstants::LeaguePoint, 50}});
  };
  win("anna", "Gast_1");
  win("ben", "Ben");
  const std::string ended = ParticipantOf("anna").LeaderboardRef.Path;
  now += 24h * 7;
  TurnLeagueSeasons(store, design, now);
  win("anna", "Gast_1");
  Player anna(store, design, "anna", now);
  anna.UpdatePublic([](shared::PublicProfile& profile) { profile.PlayerName = "Annika"; });
  RenameInLeagues(store, design, anna);
  EXPECT_EQ(names(ParticipantOf("anna").LeaderboardRef.Path), "Annika ");
  EXPECT_EQ(names(ended), "Annika Ben ") << "she has still to read how it ended";
  Spoil(ended);
  anna.UpdatePublic([](shared::PublicProfile& profile) { profile.PlayerName = "Anna"; });
  RenameInLeagues(store, design, anna);
  EXPECT_EQ(names(ParticipantOf("anna").LeaderboardRef.Path), "Anna ");
  transaction.Commit();
}

TEST_F(LeaguesTest, PeoplePlayAmongMadeUpPlayersWhoGoOnWithoutThem) {
  const auto board = [&] { return Load<shared::FixedLeaderboard>(store, ParticipantOf("anna").LeaderboardRef.Path); };
  const auto best = [&] { return board().GetOrderedEntries().front().Count; };

  Transaction transaction(store);
  MachinePlayers::Create(store, design, now);
  TurnLeagueSeasons(store, design, now);
  for (const char* userId : {"anna", "ben"}) {
    Player player(store, design, userId, now);
    player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.Level = league.MinLevel});
    player.Credit({{shared::ItemConstants::LeaguePoint, 190}});
  }
  const auto group = board().Entries;
  ASSERT_EQ(group.size(), 30u);
  EXPECT_EQ(
      std::count_if(group.begin(), group.end(), [](const auto& entry) { return MachinePlayers::IsOne(entry.UID); }),
      28);
  const std::string rival = group.front().UID;
  const auto known = Player(store, design, rival, now).Public();
  EXPECT_FALSE(known.PlayerName.empty());
  EXPECT_GT(known.GetStatistic(shared::BasePlayerStatistics::GamesFinished), 0) << "what the profile shows";

  const int early = best();
  now += 24h * 4;
  TurnLeagueSeasons(store, design, now);
  EXPECT_GT(best(), early);
  EXPECT_LE(best(), 570) << "three times what is usual";
  const auto written = board();
  TurnLeagueSeasons(store, design, now + 1min);
  EXPECT_EQ(board(), written) << "boards change every ten minutes at most";
  now += 24h * 4;
  TurnLeagueSeasons(store, design, now);
  const auto result = ParticipantOf("anna");
  ASSERT_EQ(result.PendingSeasonResults.size(), 1u);
  EXPECT_GT(result.PendingSeasonResults[0].Rank, 0);
  EXPECT_FALSE(store.Contains(PathOf(rival)));
  transaction.Commit();
}

TEST_F(LeaguesTest, ProfilesOfMadeUpPlayersSayWhereTheyPlayAfterEachStart) {
  const auto start = [&] {
    MachinePlayers::Create(store, design, now);
    ShowWhereMachinePlayersPlay(store, design);
    TurnLeagueSeasons(store, design, now);
  };
  const auto play = [&](const char* userId) {
    Player player(store, design, userId, now);
    player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.Level = league.MinLevel});
    player.Credit({{shared::ItemConstants::LeaguePoint, 1}});
    return ParticipantOf(userId).LeaderboardRef.Path;
  };
  const auto divisionOf = [&](const std::string& userId) {
    return Player(store, design, userId, now).Public().LeagueDivision.at(league.LeagueId);
  };
  const auto expectAllIn = [&](const std::string& group, int division) {
    const auto entries = Load<shared::FixedLeaderboard>(store, group).Entries;
    EXPECT_EQ(entries.size(), 30u);
    for (const auto& entry : entries)
      if (MachinePlayers::IsOne(entry.UID)) EXPECT_EQ(divisionOf(entry.UID), division) << entry.UID;
  };

  Transaction transaction(store);
  start();
  const std::string ended = play("anna");
  now += 24h * 7;
  for (int times = 0; times < 2; ++times) {
    start();
    EXPECT_EQ(divisionOf(Load<shared::FixedLeaderboard>(store, ended).GetOrderedEntries().front().UID), 1)
        << "the best one has risen";
  }

  Save(store, PathOf("ben"), shared::ParticipantInfo{.CurrentDivision = 1});
  const std::string higher = play("ben");
  const std::string lower = play("anna");
  expectAllIn(higher, 1);
  expectAllIn(lower, 0);
  // Older services left wrong divisions behind.
  for (const auto& entry : Load<shared::FixedLeaderboard>(store, higher).Entries)
    Player(store, design, entry.UID, now).UpdatePublic([&](auto& profile) {
      profile.LeagueDivision[league.LeagueId] = 5;
    });
  start();
  expectAllIn(higher, 1);
  expectAllIn(lower, 0);
  transaction.Commit();
}

// Even if they had other names before: a service may move, or learn its country later.
TEST_F(LeaguesTest, MadeUpPlayersAreCalledAsPeopleAreInTheCountry) {
  const shared::DesignFolder folderOfRomme(ASSET_FOLDER "/design", shared::GameId::Romme);
  const auto lists = base::FromJson<std::vector<MachineNames>>(*base::ReadFile(folderOfRomme.FileOf("PlayerNames")));
  const auto isNameOf = [&](const std::string& language, const std::string& name) {
    const auto names = std::ranges::find(lists, language, &MachineNames::Language);
    const auto isStart = [&](const std::string& known) { return name.starts_with(known); };
    return std::ranges::any_of(names->FemaleNames, isStart) || std::ranges::any_of(names->MaleNames, isStart);
  };
  Transaction transaction(store);
  for (const auto& [country, language] : {std::pair{"", "English"}, {"DE", "German"}, {"it", "Italian"}}) {
    SCOPED_TRACE(country);
    const GameDesign romme{folderOfRomme, country};
    MachinePlayers::Create(store, romme, now);
    TurnLeagueSeasons(store, romme, now);
    Player anna(store, romme, "anna", now);
    anna.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
              shared::PublicProfile{.Level = romme.Leagues.at(0).MinLevel});
    anna.Credit({{shared::ItemConstants::LeaguePoint, 50}});
    const auto board = Load<shared::FixedLeaderboard>(store, ParticipantOf("anna").LeaderboardRef.Path);
    ASSERT_EQ(board.Entries.size(), 30u);
    for (const auto& entry : board.Entries) {
      if (!MachinePlayers::IsOne(entry.UID)) continue;
      EXPECT_TRUE(isNameOf(language, entry.Name)) << entry.Name;
      EXPECT_EQ(entry.Name, Player(store, romme, entry.UID, now).Public().PlayerName);
    }
  }
  transaction.Commit();
}

TEST_F(LeaguesTest, RecordsThatCantBeReadCostNobodyWhatHeWins) {
  Transaction transaction(store);
  MachinePlayers::Create(store, design, now);
  Spoil(shared::PlayerProfileConstants::GetPublicProfileDocumentPath("Default/v1", "machine-1"));
  TurnLeagueSeasons(store, design, now);
  TurnLeagueSeasons(store, design, now + 24h * 7);
  Player player(store, design, "anna", now + 24h * 8);
  player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
              shared::PublicProfile{.Level = league.MinLevel});
  const std::vector<shared::Item> prizes{{shared::ItemConstants::LeaguePoint, 5}, {shared::ItemConstants::SC, 100}};
  Spoil(season);
  player.Credit(prizes);
  TurnLeagueSeasons(store, design, now + 24h * 8);
  EXPECT_EQ(Load<shared::LeagueInfo>(store, season).CurrentSeason, 3);
  player.Credit(prizes);
  EXPECT_EQ(ParticipantOf("anna").CurrentScore, 5);
  Spoil(PathOf("anna"));
  player.Credit(prizes);
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(player.Inventory(), shared::ItemConstants::SC), 300);
  transaction.Commit();
}

TEST_F(LeaguesTest, RecordsThatCantBeReadStopNoSeasonAndCostNoPrize) {
  using Profiles = shared::PlayerProfileConstants;
  const std::string history = shared::LeaguesConstants::GetLeagueHistoryInfosPath("Default/v1", league.LeagueId);
  const std::vector<std::vector<std::string>> cases{{history},
                                                    {season + "PutOff"},
                                                    {season, history},
                                                    {PathOf("anna")},
                                                    {Profiles::GetPublicProfileDocumentPath("Default/v1", "anna")},
                                                    {Profiles::GetPrivateProfileDocumentPath("Default/v1", "anna")}};
  const auto takeResults = [&](const std::string& userId) {
    auto participant = ParticipantOf(userId);
    const auto results = std::exchange(participant.PendingSeasonResults, {});
    Save(store, PathOf(userId), participant);
    return results;
  };

  Transaction transaction(store);
  TurnLeagueSeasons(store, design, now);
  int current = 1;
  for (const auto& paths : cases) {
    SCOPED_TRACE(paths.front());
    for (const char* userId : {"anna", "ben"}) {
      Player player(store, design, userId, now + 1h);
      player.Save(Profiles::GetPublicProfileDocumentPath, shared::PublicProfile{.Level = league.MinLevel});
      player.Save(Profiles::GetPrivateProfileDocumentPath, shared::PrivateProfile{});
      player.Credit({{shared::ItemConstants::LeaguePoint, 10}});
    }
    for (const std::string& path : paths) Spoil(path);
    now += 24h * 7;
    for (int chore = 0; chore < 2; ++chore) TurnLeagueSeasons(store, design, now);
    for (const char* userId : {"anna", "ben"}) {
      const auto results = takeResults(userId);
      ASSERT_EQ(results.size(), 1u) << userId;
      EXPECT_EQ(results[0].Season, current) << userId;
      EXPECT_FALSE(results[0].Rewards.empty()) << userId;
    }
    EXPECT_EQ(Load<shared::LeagueInfo>(store, season).CurrentSeason, ++current);
  }

  EXPECT_TRUE(store.Contains("Damaged/1/" + PathOf("anna"))) << "prizes of earlier seasons may still be in it";

  for (const std::string& path : {season, history}) Spoil(path);
  TurnLeagueSeasons(store, design, now + 1h);
  EXPECT_EQ(Load<shared::LeagueInfo>(store, season).CurrentSeason, current);
  for (const char* userId : {"anna", "ben"}) EXPECT_TRUE(takeResults(userId).empty()) << "paid twice";
  transaction.Commit();
}

}  // namespace
}  // namespace service
