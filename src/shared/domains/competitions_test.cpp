#include <gtest/gtest.h>
#include <limits>

#include "base/error.h"
#include "shared/domains/leaderboards.h"
#include "shared/domains/leagues.h"
#include "shared/domains/missions.h"
#include "shared/domains/sticker_collection.h"
#include "shared/domains/tournaments.h"
#include "shared/domains/video_ads.h"
#include "shared/firebase/document_record.h"

namespace shared {
namespace {

using Rules = TournamentExtensions;
using namespace std::chrono_literals;

constexpr base::TimePoint Ten = base::FromUnixMilliseconds(36'000'000);
constexpr base::Duration Tick{1};

TEST(TournamentExtensionsTest, BoundsBelongToTheirWindows) {
  const Tournament tournament{.TeaseTime = Ten,
                              .StartTime = Ten + 1h,
                              .EndTime = Ten + 2h,
                              .LastJoinTime = Ten + 90min,
                              .LastGameStartTime = Ten + 3h};
  const std::pair<base::TimePoint, TournamentState> cases[] = {{Ten - Tick, TournamentState::Upcoming},
                                                               {Ten, TournamentState::Teasing},
                                                               {Ten + 1h, TournamentState::Running},
                                                               {Ten + 2h, TournamentState::Running},
                                                               {Ten + 2h + Tick, TournamentState::Ended}};
  for (const auto& [now, state] : cases) EXPECT_EQ(Rules::GetState(&tournament, now), state);
  EXPECT_EQ(Rules::GetState(nullptr, Ten), TournamentState::Unknown);
  EXPECT_FALSE(Rules::JoinPossible(tournament, Ten + 1h - Tick));
  EXPECT_TRUE(Rules::JoinPossible(tournament, Ten + 90min));
  EXPECT_FALSE(Rules::JoinPossible(tournament, Ten + 90min + Tick));
  EXPECT_FALSE(Rules::GameStartPossible(tournament, Ten + 2h + Tick));
}

TEST(TournamentExtensionsTest, TheBestRunCounts) {
  struct Case {
    std::vector<int> scores;
    int best, games;
  };
  for (const auto& [scores, best, games] :
       {Case{{30, 30, 40}, 120, 9}, Case{{30, 30, 70}, 130, 3}, Case{{40, 40, 40}, 120, 3}, Case{{}, 120, 9}}) {
    TournamentProgress progress{.HasJoined = true, .RestartCount = 1, .BestCompletedScore = 120};
    for (const int score : scores) progress.GameProgresses.push_back({.Score = score});
    EXPECT_EQ(Rules::GetBestScore(progress), best);
    EXPECT_EQ(Rules::GetBestScoreGameCount(progress, 9), games);
    EXPECT_TRUE(Rules::GetsPityPrize(progress, -1));
  }
  EXPECT_FALSE(Rules::HasAnyProgress({.HasJoined = true}));
}

TEST(TournamentExtensionsTest, RewardsFollowPlaceAndSegment) {
  const TournamentDefinition definition{
      .Segments = {{.WeightMin = 0, .WeightMax = 99},
                   {.WeightMin = 100, .WeightMax = 199, .TournamentRewardFactor = {{"item_sc", 1.5f}}}},
      .Rewards = {{1, 1, {{"item_sc", 5}, {"item_hc", 3}}}, {2, 10, {{"item_sc", 3}}}}};
  EXPECT_EQ(Rules::GetScaledRewardForRank(definition, 0, 1), (std::vector<Item>{{"item_sc", 8}, {"item_hc", 3}}));
  EXPECT_EQ(Rules::GetScaledRewardForRank(definition, 9, 1), (std::vector<Item>{{"item_sc", 4}}));
  EXPECT_TRUE(Rules::GetScaledRewardForRank(definition, 10, -1).empty());
  EXPECT_THROW(Rules::GetScaledRewardForRank(definition, 0, -1), base::Error);
  EXPECT_EQ(Rules::GetSegmentForValue(definition, 150), 1);
  EXPECT_EQ(Rules::GetSegmentForValue(definition, -1), 1);
  EXPECT_EQ(Rules::GetSegmentForValue({}, 1), -1);
}

TEST(LeaderboardTest, EqualScoresShareARankAndTheEarlierIsAhead) {
  TopLeaderboard board;
  for (const auto& [name, score, time] :
       {std::tuple{"late", 400, 60s}, {"early", 400, 0s}, {"first", 500, 90s}, {"last", -5, 0s}, {"zero", 0, 99s}}) {
    TopLeaderboardEntry entry{.Uid = name};
    TopLeaderboardExtensions::SetScore(entry, score, Ten, Ten + time);
    board.Entries.push_back(entry);
  }
  EXPECT_EQ(TopLeaderboardExtensions::GetOrderedEntries(board)[1].Uid, "early");
  EXPECT_EQ(TopLeaderboardExtensions::GetRanks(board), (std::vector<int>{0, 1, 1, 3, 4}));
  EXPECT_EQ(TopLeaderboardExtensions::GetRankForUser(board, "late"), 1);
  EXPECT_EQ(TopLeaderboardExtensions::GetRankForUser(board, "nobody"), -1);
  EXPECT_EQ(TopLeaderboardExtensions::GetLowestScoredEntry(board)->Uid, "last");
  EXPECT_EQ(TopLeaderboardExtensions::GetLowestScore({}), std::numeric_limits<int>::min());
}

TEST(LeagueExtensionsTest, SplitsGroupsIntoZones) {
  struct Case {
    int participants, promotion, demotion, minimum, rank;
    PromotionStatus status;
  };
  using enum PromotionStatus;
  for (const auto& [participants, promotion, demotion, minimum, rank, status] :
       {Case{30, 20, 20, 1, 5, Up}, Case{30, 20, 20, 1, 6, Standing}, Case{30, 20, 20, 1, 24, Down},
        Case{7, 20, 20, 10, 6, Standing}, Case{10, 15, 0, 1, 1, Up}, Case{0, 20, 20, 2, 1, Standing},
        Case{0, 20, 20, 2, 2, Down}, Case{10, 0, 0, 1, 0, Standing}}) {
    const LeagueDivisionDefinition division{
        .PromotionPercentage = promotion, .DemotionPercentage = demotion, .MinStandingPositions = minimum};
    EXPECT_EQ(LeagueExtensions::GetPromotionStatus(division, rank, participants), status) << rank;
  }
  const LeagueDefinition league{.Divisions = std::vector<LeagueDivisionDefinition>(3)};
  EXPECT_EQ(LeagueExtensions::GetDivisionByPromotionStatus(league, 2, Up), 2);
  EXPECT_EQ(LeagueExtensions::GetDivisionByPromotionStatus(league, 0, Down), 0);
}

TEST(LeagueExtensionsTest, KeepsTheFiveNewestResults) {
  ParticipantInfo participant;
  for (int season = 1; season <= 7; ++season)
    ParticipantInfoExtension::AddSeasonResult(participant, {.Season = season});
  EXPECT_EQ(participant.PendingSeasonResults.size(), 7u);
  ASSERT_EQ(participant.PreviousSeasonResults.size(), 5u);
  EXPECT_EQ(participant.PreviousSeasonResults.front().Season, 3);
}

TEST(TournamentProgressTest, TheBestRunSurvivesItsDocument) {
  const TournamentProgress progress{.RestartCount = 1, .BestCompletedScore = 120};
  EXPECT_EQ(FromDocument<TournamentProgress>(ToDocument(progress)), progress);
}

TEST(MissionsExtensionsTest, ParametersComeInSeveralForms) {
  const MissionsTaskProgress task{.MissionParameters = {{"real", -3.9}, {"text", " 12 "}, {"whole", 7}, {"id", "a"}}};
  const std::pair<const char*, int> cases[] = {{"real", -3}, {"text", 12}, {"whole", 7}, {"missing", 0}};
  for (const auto& [key, value] : cases)
    EXPECT_EQ(MissionsExtensions::GetMissionParameter<int>(task, key), value) << key;
  EXPECT_THROW(MissionsExtensions::GetMissionParameter<int>(task, "id"), base::Error);
  EXPECT_EQ(MissionsExtensions::GetMissionParameter<std::string>(task, "id"), "a");
}

TEST(StickerCollectionTest, AnAlbumKnowsItsStickers) {
  const StickerCollectionAlbum album{
      {.AlbumId = 7, .Albums = {{.SubAlbumId = 8, .Chapters = {{2}}}, {.SubAlbumId = 7, .Chapters = {{2}, {1}}}}},
      {.AlbumId = 7, .Sticker = {{.StickerId = 1, .ChapterId = 1}, {.StickerId = 2, .ChapterId = 2}}}};
  EXPECT_EQ(album.GetDefaultAlbum()->SubAlbumId, 7);
  EXPECT_EQ(album.GetShortAlbums().size(), 1u);
  EXPECT_EQ(album.GetStickerForSubAlbum(7).front().StickerId, 2);
  EXPECT_THROW(album.GetTotalStickerCount(9), base::Error);

  StickerChapterProgress chapter;
  StickerCollectionExtensions::AddStickerId(chapter, 42, Ten);
  EXPECT_THROW(StickerCollectionExtensions::AddStickerId(chapter, 42, Ten), base::Error);
  EXPECT_EQ(chapter.StickerIds, std::vector{42});
}

TEST(VideoAdsHelperTest, AVideoCountsForLessThanADay) {
  const VideoAdsHelper::Log log{{"a", Ten}, {"a", Ten + Tick}, {"b", Ten + 24h}};
  EXPECT_EQ(VideoAdsHelper::AmountInTimeSpan(log, Ten + 24h, 24h), 2);
  EXPECT_EQ(VideoAdsHelper::AmountInTimeSpanByVideo("a", log, Ten + 24h, 24h), 1);
}

}  // namespace
}  // namespace shared
