#pragma once

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "service/document_store.h"
#include "shared/design/competitions.h"
#include "shared/design/design_folder.h"
#include "shared/design/eco_scaling.h"
#include "shared/design/levels.h"
#include "shared/design/mission_design.h"
#include "shared/design/packs.h"
#include "shared/design/skat_tables.h"
#include "shared/design/sticker_design.h"
#include "shared/domains/inbox.h"

namespace service {

// Names for made-up players that are common in one language.
struct MachineNames {
  std::string Language;
  std::vector<std::string> FemaleNames;
  std::vector<std::string> MaleNames;
};
BOOST_DESCRIBE_STRUCT(MachineNames, (), (Language, FemaleNames, MaleNames))

// How well made-up players do.
struct MachineSkill {
  // What a player of each division usually gathers in a week.
  std::vector<int> LeaguePoints;
};
BOOST_DESCRIBE_STRUCT(MachineSkill, (), (LeaguePoints))

// The points of one game in a tournament.
struct TournamentScores {
  // The scores of made-up players: two in three are within `Spread` of `Usual`.
  double Usual = 0;
  double Spread = 0;
  double Most = std::numeric_limits<int>::max();
  // For every game played to its end. If games only cost points, whoever plays the fewest would otherwise lead.
  int Bonus = 0;
};
BOOST_DESCRIBE_STRUCT(TournamentScores, (), (Usual, Spread, Most, Bonus))

// The design data of one game. Members are named after their files.
struct GameDesign {
  // Fits all games, since only Skat adds members to a table.
  using Table = shared::SkatTableDefinition;
  using TableGroup = shared::TableGroupDefinition<Table>;

  // Made-up players get names that are common in `country`, where the real ones live: "DE", or empty if unknown.
  explicit GameDesign(const shared::DesignFolder& folder, const std::string& country = "");

  const shared::GameId Game;

  const shared::PackDefinition* FindPack(const std::string& packId) const;
  const Table* FindTable(const std::string& groupId, const std::string& tableId) const;
  const TableGroup* FindTableGroup(const std::string& groupId) const;
  // None when there is no album to fill.
  const shared::StickerSeasonDefinition* FindStickerSeason(base::TimePoint now) const;

  std::vector<shared::LevelDefinition> Levels;
  std::vector<shared::VipRankDefinition> VipRanks;
  std::vector<shared::EcoScalingGroup> EcoScalingGroups;
  std::vector<shared::PackDefinition> Packs;
  std::map<std::string, std::vector<shared::DropTableEntry>> DropTables;
  std::vector<shared::OfferDefinition> Offers;
  std::vector<shared::LeagueDefinition> Leagues;
  std::vector<shared::TournamentDefinition> Tournaments;
  std::vector<shared::TrophyDefinition> TrophyCollection;
  std::vector<shared::StickerSeasonDefinition> StickerSeasons;
  std::vector<shared::StickerTableDropsDefinition> StickerTableDrops;
  std::vector<shared::StickerPackDefinition> StickerPacks;
  std::vector<shared::StickerAlbumDefinition> StickerAlbums;
  std::vector<shared::StickerListDefinition> StickerList;
  std::vector<shared::StickerDuplicatesDefinition> StickerDuplicates;
  std::vector<shared::MissionsSeasonsDefinition> MissionsSeasons;
  std::vector<shared::MissionsRewardBarsDefinition> MissionsRewardBars;
  std::vector<shared::MissionsTaskDefinition> MissionsTasks;
  std::vector<TableGroup> TableGroups;
  // What a new player owns.
  std::vector<shared::Item> StartInventory;
  std::vector<shared::LetterDefinition> Letters;
  MachineNames PlayerNames;
  MachineSkill MachinePlayers;
  service::TournamentScores TournamentScores;
};

// Publishes the service's design, so that an app that came with another one still shows the right prices.
void PublishDesign(DocumentStore& store, const shared::DesignFolder& folder);

}  // namespace service
