#include "service/game_design.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace service {
namespace {

const auto* FindById(const auto& list, auto member, const std::string& id) {
  const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.*member == id; });
  return found == list.end() ? nullptr : &*found;
}

// Games add members of their own to their tables, which the service does not need.
std::vector<shared::TableGroupDefinition<shared::TableDefinition>> ReadTableGroups(const shared::DesignFolder& folder) {
  std::ifstream file(folder.FileOf("TableGroups"));
  if (!file) return {};
  return base::FromJson<std::vector<shared::TableGroupDefinition<shared::TableDefinition>>>(
      std::string(std::istreambuf_iterator<char>(file), {}));
}

}  // namespace

GameDesign::GameDesign(const shared::DesignFolder& folder) : TableGroups(ReadTableGroups(folder)) {
  const auto read = [&]<class T>(T& value, const char* name) { value = folder.Read<T>(name); };
  read(Levels, "Levels");
  read(VipRanks, "VipRanks");
  read(EcoScalingGroups, "EcoScalingGroups");
  read(Packs, "Packs");
  read(DropTables, "DropTables");
  read(Offers, "Offers");
  read(Leagues, "Leagues");
  read(Tournaments, "Tournaments");
  read(TrophyCollection, "TrophyCollection");
  read(StickerSeasons, "StickerSeasons");
  read(StickerTableDrops, "StickerTableDrops");
  read(StickerPacks, "StickerPacks");
  read(StickerAlbums, "StickerAlbums");
  read(StickerList, "StickerList");
  read(StickerDuplicates, "StickerDuplicates");
  read(MissionsSeasons, "MissionsSeasons");
  read(MissionsRewardBars, "MissionsRewardBars");
  read(MissionsTasks, "MissionsTasks");
  read(StartInventory, "StartInventory");
  read(Identifiers, "Identifiers");
}

const shared::PackDefinition* GameDesign::FindPack(const std::string& packId) const {
  return FindById(Packs, &shared::PackDefinition::Id, packId);
}

const shared::TableGroupDefinition<shared::TableDefinition>* GameDesign::FindTableGroup(
    const std::string& groupId) const {
  return FindById(TableGroups, &shared::TableGroupDefinition<shared::TableDefinition>::TableGroupId, groupId);
}

const shared::TableDefinition* GameDesign::FindTable(const std::string& groupId, const std::string& tableId) const {
  const auto* group = FindTableGroup(groupId);
  return group ? FindById(group->Tables, &shared::TableDefinition::TableId, tableId) : nullptr;
}

}  // namespace service
