#include "service/leagues.h"

#include "service/player.h"
#include "service/test_service.h"
#include "shared/domains/leagues.h"

namespace service {
namespace {

using namespace std::chrono_literals;

TEST(LeaguesTest, ASeasonRanksItsGroupsAndLeadsToTheNextDivision) {
  TemporaryFolder folder;
  Database database(folder.Path() + "/league.db");
  DocumentStore store(database);
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  const auto& league = design.Leagues.at(0);
  // A Tuesday.
  base::TimePoint now = std::chrono::sys_days{std::chrono::January / 6 / 2026};
  const auto participant = [&](const std::string& userId) {
    return Load<shared::ParticipantInfo>(
        store, shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", league.LeagueId, userId));
  };

  Transaction transaction(store);
  TurnLeagueSeasons(store, design, now);
  for (const auto& [userId, points] : {std::pair{"anna", 50}, {"ben", 20}, {"carl", 90}}) {
    Player player(store, design, userId, now);
    player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                shared::PublicProfile{.Level = league.MinLevel});
    player.Credit({{shared::ItemConstants::LeaguePoint, points}});
  }
  Player beginner(store, design, "dora", now);
  beginner.Credit({{shared::ItemConstants::LeaguePoint, 500}});
  EXPECT_EQ(participant("dora").CurrentScore, 0);
  EXPECT_EQ(participant("anna").LeaderboardRef, participant("carl").LeaderboardRef);

  now += 24h * 7;
  TurnLeagueSeasons(store, design, now);
  TurnLeagueSeasons(store, design, now);
  const auto winner = participant("carl");
  ASSERT_EQ(winner.PendingSeasonResults.size(), 1u);
  EXPECT_EQ(winner.PendingSeasonResults[0].Rank, 0);
  EXPECT_EQ(winner.PendingSeasonResults[0].Rewards, league.Divisions[0].RewardRanges[0].Rewards);
  EXPECT_EQ(winner.CurrentDivision, 1);
  EXPECT_EQ(winner.CurrentScore, 0);
  EXPECT_EQ(participant("ben").CurrentDivision, 0);
  EXPECT_EQ(Player(store, design, "carl", now).Private().EcoScalingTiers.at(league.EcoScalingGroupId), 1);

  Player(store, design, "carl", now).Credit({{shared::ItemConstants::LeaguePoint, 5}});
  EXPECT_NE(participant("carl").LeaderboardRef, winner.LeaderboardRef);
  EXPECT_EQ(participant("carl").CurrentScore, 5);
  transaction.Commit();
}

}  // namespace
}  // namespace service
