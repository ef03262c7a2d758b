#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "shared/config/config_value.h"
#include "shared/design/competitions.h"
#include "shared/design/design_folder.h"
#include "shared/design/eco_scaling.h"
#include "shared/design/levels.h"
#include "shared/design/money.h"
#include "shared/design/packs.h"
#include "shared/design/skat_tables.h"
#include "shared/design/sticker_design.h"

namespace shared {

// The design of one game as its app reads it. Each value comes from the file of its name, unless the backend has
// replaced it under the identifier that "Identifiers.json" gives it.
class SharedConfig {
  DesignFolder design;
  std::map<std::string, std::string> identifiers;

  // Converts to the configuration value of this name.
  struct Named {
    const SharedConfig& config;
    const char* name;
    template <class T>
    operator ConfigValue<T>() const {
      return {config.design.Read<T>(name), config.IdentifierOf(name)};
    }
  };
  Named Read(const char* name) const { return {*this, name}; }

 public:
  template <class T>
  using List = ConfigValue<std::vector<T>>;
  template <class Table>
  using TableGroups = std::vector<TableGroupDefinition<Table>>;

  explicit SharedConfig(DesignFolder designFolder);
  SharedConfig(const SharedConfig&) = delete;
  SharedConfig& operator=(const SharedConfig&) = delete;

  List<EcoScalingGroup> EcoScalingGroups = Read("EcoScalingGroups");
  List<InventoryItemDefinition> Inventory = Read("Inventory");
  List<PackDefinition> Packs = Read("Packs");
  List<LevelDefinition> Levels = Read("Levels");
  ConfigValue<std::map<std::string, std::vector<DropTableEntry>>> DropTables = Read("DropTables");
  List<LeagueDefinition> Leagues = Read("Leagues");
  List<VipRankDefinition> VipRanks = Read("VipRanks");
  List<TournamentDefinition> Tournaments = Read("Tournaments");
  List<TrophyDefinition> TrophyCollection = Read("TrophyCollection");
  List<FeatureUnlockDefinition> FeatureUnlock = Read("FeatureUnlock");
  List<ShopPriceDefinition> ShopPrice = Read("ShopPrice");
  List<StickerSeasonDefinition> StickerSeasons = Read("StickerSeasons");
  List<StickerTableDropsDefinition> StickerTableDrops = Read("StickerTableDrops");
  List<StickerPackDefinition> StickerPacks = Read("StickerPacks");
  List<StickerAlbumDefinition> StickerAlbums = Read("StickerAlbums");
  List<StickerListDefinition> StickerList = Read("StickerList");
  List<StickerDuplicatesDefinition> StickerDuplicates = Read("StickerDuplicates");

  // A configuration has only the tables of its own game; asking for another game's throws.
  const TableGroups<SkatTableDefinition>& SkatTableGroups() const;
  const TableGroups<TableDefinition>& MauMauTableGroups() const { return TableGroupsOf(GameId::MauMau); }
  const TableGroups<TableDefinition>& TarotTableGroups() const { return TableGroupsOf(GameId::Tarot); }
  const TableGroups<TableDefinition>& RommeTableGroups() const { return TableGroupsOf(GameId::Romme); }

 private:
  const std::string& IdentifierOf(const char* name) const;
  const TableGroups<TableDefinition>& TableGroupsOf(GameId game) const;

  // Skat's table definitions have more members than the others.
  std::optional<ConfigValue<TableGroups<SkatTableDefinition>>> skatTableGroups;
  std::optional<ConfigValue<TableGroups<TableDefinition>>> tableGroups;
};

}  // namespace shared
