#include "service/game_design.h"

#include <algorithm>
#include <boost/json/serialize.hpp>

#include "base/codec.h"
#include "base/collections.h"
#include "base/file.h"
#include "service/player.h"
#include "shared/config/config_requests.h"
#include "shared/config/design_check.h"
#include "shared/design/player_names.h"

namespace service {
namespace {

// Apps name the players at a table from the same lists, and also take the first one where none fits.
MachineNames ReadNames(const shared::DesignFolder& folder, const std::string& country) {
  const auto all = folder.Read<std::vector<MachineNames>>("PlayerNames");
  const auto own = std::ranges::find(all, shared::PlayerNameConstants::GetLanguage(country), &MachineNames::Language);
  if (own != all.end()) return *own;
  return all.empty() ? MachineNames{} : all.front();
}

}  // namespace

GameDesign::GameDesign(const shared::DesignFolder& folder, const std::string& country) : Game(folder.Game()) {
  shared::CheckDesign(folder);
  PlayerNames = ReadNames(folder, country);
  const auto read = [&]<class T>(T& value, const char* name) { value = folder.Read<T>(name); };
  read(TableGroups, "TableGroups");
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
  read(Letters, "Letters");
  read(MachinePlayers, "MachinePlayers");
  read(TournamentScores, "TournamentScores");
}

const shared::PackDefinition* GameDesign::FindPack(const std::string& packId) const {
  return base::FindBy(Packs, &shared::PackDefinition::Id, packId);
}

const GameDesign::TableGroup* GameDesign::FindTableGroup(const std::string& groupId) const {
  return base::FindBy(TableGroups, &TableGroup::TableGroupId, groupId);
}

const GameDesign::Table* GameDesign::FindTable(const std::string& groupId, const std::string& tableId) const {
  const auto* group = FindTableGroup(groupId);
  return group ? base::FindBy(group->Tables, &shared::TableDefinition::TableId, tableId) : nullptr;
}

const shared::StickerSeasonDefinition* GameDesign::FindStickerSeason(base::TimePoint now) const {
  return base::TryGetFirst(StickerSeasons,
                           [now](const auto& season) { return season.StartDate <= now && now <= season.EndDate; });
}

void PublishDesign(DocumentStore& store, const shared::DesignFolder& folder) {
  using Helper = shared::ConfigFirestoreHelper;
  const std::string root(Root);
  // The identifiers under which apps know the values, by name.
  for (const auto& [name, identifier] : folder.Read<std::map<std::string, std::string>>("Identifiers")) {
    const auto id = base::Guid::Parse(identifier);
    const std::string text = base::ReadFile(folder.FileOf(name)).value_or("");
    if (!id || text.empty()) continue;
    const std::string value = boost::json::serialize(base::ParseJson(text));
    const std::string revision = base::ToHex(base::Sha256(base::AsBytes(value))).substr(0, 16);
    const std::string path = Helper::GetFrontendVariantDocumentPath(root, *id, revision);
    const auto known = LoadIfWhole<shared::ConfigValueData>(store, path);
    if (!known || known->Value != value) Save(store, path, shared::ConfigValueData{value});
    store.Write(Helper::GetFrontendDocumentPath(root, *id), {{"Revision", revision}});
  }
}

}  // namespace service
