#pragma once

#include "shared/design/item.h"

// The design of tournaments, leagues and trophies.
namespace shared {

// Places count from 1; both bounds are inclusive.
struct TournamentRewardRange {
  int MinPlace = 0;
  int MaxPlace = 0;
  std::vector<Item> Rewards;
  bool operator==(const TournamentRewardRange&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentRewardRange, (), (MinPlace, MaxPlace, Rewards))

struct TournamentRewardFactor {
  std::string ItemId;
  float Factor = 0;
  bool operator==(const TournamentRewardFactor&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentRewardFactor, (), (ItemId, Factor))

// The stakes for players of a certain weight, which is the highest value among their latest tables.
struct TournamentSegment {
  int WeightMin = 0;
  int WeightMax = 0;
  std::vector<Item> EntryCost;
  std::vector<Item> RestartCost;
  std::vector<shared::TournamentRewardFactor> TournamentRewardFactor;
  bool operator==(const TournamentSegment&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentSegment, (), (WeightMin, WeightMax, EntryCost, RestartCost, TournamentRewardFactor))

struct TournamentGame {
  int Rounds = 0;
  std::string RuleSet;
  std::vector<Item> Rewards;
  bool operator==(const TournamentGame&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentGame, (), (Rounds, RuleSet, Rewards))

struct TournamentDefinition {
  std::string Id;
  std::string TableGroupId;
  int MinLevel = 0;
  int MaxLastGameLength = 0;
  int MaxRestarts = 0;
  int AbortMatchPoints = 0;
  std::string AccountingMode;
  std::vector<TournamentSegment> Segments;
  std::vector<TournamentGame> Games;
  std::vector<TournamentRewardRange> Rewards;
  // For players who took part but missed the listed places.
  std::vector<Item> PityPrize;
  bool operator==(const TournamentDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(TournamentDefinition, (),
                      (Id, TableGroupId, MinLevel, MaxLastGameLength, MaxRestarts, AbortMatchPoints, AccountingMode,
                       Segments, Games, Rewards, PityPrize))

struct LeagueRewardRange {
  int RankMin = 0;
  int RankMax = 0;
  std::vector<Item> Rewards;
  bool operator==(const LeagueRewardRange&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueRewardRange, (), (RankMin, RankMax, Rewards))

struct LeagueDivisionDefinition {
  int ParticipantCount = 0;
  int PromotionPercentage = 0;
  int DemotionPercentage = 0;
  int MinStandingPositions = 1;
  std::vector<LeagueRewardRange> RewardRanges;
  bool operator==(const LeagueDivisionDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueDivisionDefinition, (),
                      (ParticipantCount, PromotionPercentage, DemotionPercentage, MinStandingPositions, RewardRanges))

struct LeagueDefinition {
  std::string LeagueId;
  int MinLevel = 0;
  // The item whose amount is the score.
  std::string CountItem;
  int Runtime = 0;
  // 0 is Sunday.
  int StartDay = 0;
  int StartHourUtc = 0;
  std::string EcoScalingGroupId;
  std::vector<LeagueDivisionDefinition> Divisions;
  int GameAbortPenalty = 0;
  bool operator==(const LeagueDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(LeagueDefinition, (),
                      (LeagueId, MinLevel, CountItem, Runtime, StartDay, StartHourUtc, EcoScalingGroupId, Divisions,
                       GameAbortPenalty))

struct TrophyLevelDefinition {
  int PointsToNextLevel = 0;
  std::vector<Item> Rewards;
  bool operator==(const TrophyLevelDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrophyLevelDefinition, (), (PointsToNextLevel, Rewards))

struct TrophyDefinition {
  std::string TrophyId;
  std::string TrophyCollectionId;
  std::vector<TrophyLevelDefinition> Levels;
  bool operator==(const TrophyDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(TrophyDefinition, (), (TrophyId, TrophyCollectionId, Levels))

}  // namespace shared
