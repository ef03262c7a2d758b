#include "shared/config/design_check.h"

#include <boost/json/serialize.hpp>
#include <fmt/ranges.h>
#include <functional>
#include <set>

#include "base/collections.h"
#include "shared/config/shared_config.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/design/item_list.h"
#include "shared/design/mission_design.h"
#include "shared/domains/inbox.h"
#include "shared/domains/timers.h"

namespace shared {
namespace {

// A member of one of the files, whatever lists it is in: {"Offers", "Packages.Id"} is the id of each pack of each
// offer.
struct Member {
  const char* file;
  const char* name;
};

// Every value of the first member must also occur in the second one.
struct Reference {
  Member from;
  Member to;
};

constexpr Member ItemIds{"Inventory", "Id"};
constexpr Member PackIds{"Packs", "Id"};
constexpr Member TableGroupNames{"TableGroups", "TableGroupId"};
constexpr Member StickerChapters{"StickerAlbums", "Chapters.ChapterId"};

constexpr Reference References[] = {
    {{"Offers", "Packages.Id"}, PackIds},
    {{"TestOffers", "Packages.Id"}, PackIds},
    {{"Offers", "MinBalance.Id"}, ItemIds},
    {{"Offers", "MaxBalance.Id"}, ItemIds},
    {{"EcoScalingGroups", "Tiers.Features.Packs.PackId"}, PackIds},
    {{"EcoScalingGroups", "Tiers.Features.Packs.ReplacementPackId"}, PackIds},
    {{"EcoScalingGroups", "AffectedItems.Id"}, ItemIds},
    {{"TableGroups", "Tables.LeaguePointItem"}, ItemIds},
    {{"Leagues", "CountItem"}, ItemIds},
    {{"Leagues", "EcoScalingGroupId"}, {"EcoScalingGroups", "EcoScalingGroupId"}},
    {{"Tournaments", "TableGroupId"}, TableGroupNames},
    {{"Tournaments", "Segments.TournamentRewardFactor.ItemId"}, ItemIds},
    {{"StickerTableDrops", "StickerTableDrops.TableGroupId"}, TableGroupNames},
    {{"StickerTableDrops", "StickerTableDrops.TableId"}, {"TableGroups", "Tables.TableId"}},
    {{"StickerTableDrops", "StickerTableDrops.DropList.StickerPackId"}, {"StickerPacks", "StickerPackId"}},
    {{"StickerPacks", "StickerPackId"}, ItemIds},
    {{"StickerSeasons", "TimeSlotId"}, {"StickerAlbums", "TimeSlots.TimeSlotId"}},
    {{"StickerList", "AlbumId"}, {"StickerAlbums", "AlbumId"}},
    {{"StickerList", "Sticker.ChapterId"}, StickerChapters},
    {{"StickerAlbums", "Albums.Chapters.ChapterId"}, StickerChapters},
    {{"MissionsSeasons", "BarIds.Id"}, {"MissionsRewardBars", "Id"}},
};

constexpr Member UniqueNames[] = {PackIds,
                                  ItemIds,
                                  TableGroupNames,
                                  {"Offers", "Id"},
                                  {"Letters", "Id"},
                                  {"Packs", "DebitRealMoneyPack"},
                                  {"ShopPrice", "TierId"},
                                  {"Tournaments", "Id"},
                                  {"TrophyCollection", "TrophyId"},
                                  {"StickerAlbums", "AlbumId"},
                                  {"StickerAlbums", "TimeSlots.TimeSlotId"},
                                  StickerChapters,
                                  {"StickerList", "Sticker.StickerId"}};

constexpr Member PositiveNumbers[] = {{"Levels", "XpToNextLevel"},
                                      {"VipRanks", "VipPointsToNextLevel"},
                                      {"TrophyCollection", "Levels.PointsToNextLevel"},
                                      {"StickerDuplicates", "Rewards.PointsRewardGoal"},
                                      {"MissionsRewardBars", "Rewards.PointsRewardGoal"},
                                      {"MissionsTasks", "Days.Tasks.Objective"},
                                      {"Letters", "DaysToLive"}};

// What offers may ask for, but the service doesn't know of players.
constexpr Member UnknownBounds[] = {{"Offers", "RecentPayRateDays"},
                                    {"Offers", "RecentPayRateFactor"},
                                    {"Offers", "EnabledGroupIds.Id"},
                                    {"Offers", "DisabledGroupIds.Id"}};

constexpr const char* FilesWithItems[] = {"Levels",
                                          "Packs",
                                          "DropTables",
                                          "TableGroups",
                                          "Leagues",
                                          "Tournaments",
                                          "StickerAlbums",
                                          "TrophyCollection",
                                          "StickerDuplicates",
                                          "StartInventory",
                                          "MissionsTasks",
                                          "MissionsRewardBars",
                                          "Letters"};

// Where players win chips and gold, packs aside.
constexpr const char* FilesWithPrizes[] = {"Levels",  "TableGroups",   "Leagues", "Tournaments", "MissionsRewardBars",
                                           "Letters", "StartInventory"};
constexpr const char* FilesWithStickerPrizes[] = {"StickerAlbums", "StickerDuplicates"};

constexpr std::size_t FieldsOfWheel = 10;

using Visitor = std::function<void(const std::string& place, const boost::json::value& value)>;

std::string TextOf(const boost::json::value& value) {
  return value.is_string() ? std::string(value.get_string()) : boost::json::serialize(value);
}

std::string Join(const std::string& place, std::string_view name) {
  return place.empty() ? std::string(name) : fmt::format("{}.{}", place, name);
}

void VisitMember(const boost::json::value& value, std::string_view name, const std::string& place,
                 const Visitor& visit) {
  if (const auto* list = value.if_array()) {
    for (std::size_t index = 0; index < list->size(); ++index)
      VisitMember((*list)[index], name, fmt::format("{}[{}]", place, index), visit);
    return;
  }
  if (name.empty()) return visit(place, value);
  const std::string_view first = name.substr(0, name.find('.'));
  const auto* object = value.if_object();
  const auto* member = object ? object->if_contains(first) : nullptr;
  if (member) VisitMember(*member, name.substr(std::min(first.size() + 1, name.size())), Join(place, first), visit);
}

// Visits everything that has an id and an amount, at any depth.
void VisitItems(const boost::json::value& value, const std::string& place, const Visitor& visit) {
  if (const auto* list = value.if_array()) {
    for (std::size_t index = 0; index < list->size(); ++index)
      VisitItems((*list)[index], fmt::format("{}[{}]", place, index), visit);
  } else if (const auto* object = value.if_object()) {
    if (object->contains("Id") && object->contains("Amount")) return visit(place, value);
    for (const auto& [name, member] : *object) VisitItems(member, Join(place, name), visit);
  }
}

class DesignCheck {
 public:
  explicit DesignCheck(const DesignFolder& designFolder) : folder(designFolder) {}

  void Run() {
    // These throw when a file has the wrong form, so that the checks below can rely on it.
    const SharedConfig config{folder};
    for (const char* offers : {"Offers", "TestOffers"}) folder.Read<std::vector<OfferDefinition>>(offers);
    folder.Read<std::vector<MissionsSeasonsDefinition>>("MissionsSeasons");
    folder.Read<std::vector<MissionsRewardBarsDefinition>>("MissionsRewardBars");
    folder.Read<std::vector<MissionsTaskDefinition>>("MissionsTasks");
    folder.Read<std::vector<Item>>("StartInventory");
    folder.Read<std::vector<LetterDefinition>>("Letters");

    for (const Reference& reference : References) CheckReference(reference);
    for (const Member& member : UniqueNames) CheckUnique(member);
    for (const Member& member : PositiveNumbers) {
      Visit(member, [&](const std::string& place, const auto& value) { CheckPositive(member.file, place, value); });
    }
    for (const Member& member : UnknownBounds) {
      Visit(member, [&](const std::string& place, const auto& value) {
        if (!value.is_null()) AddFault(member.file, place, "isn't evaluated, so others would see the offer, too");
      });
    }
    for (const char* file : FilesWithItems) CheckItems(file);
    if (config.Levels->empty()) faults.push_back("Levels.json: there are no levels");
    CheckPacks(config);
    CheckSales(config);
    CheckTournaments(*config.Tournaments);
    for (const StickerAlbumDefinition& album : *config.StickerAlbums) CheckAlbum(album, *config.StickerList);
    if (!faults.empty()) throw base::Error(fmt::format("{}", fmt::join(faults, "\n")));
  }

 private:
  const boost::json::value& Read(const char* file) {
    const auto [entry, isNew] = files.try_emplace(file);
    if (isNew) entry->second = folder.Read<base::FreeValue>(file);
    return entry->second;
  }
  void Visit(const Member& member, const Visitor& visit) { VisitMember(Read(member.file), member.name, {}, visit); }

  std::set<std::string> NamesIn(const Member& member) {
    std::set<std::string> names;
    Visit(member, [&](const std::string&, const auto& value) { names.insert(TextOf(value)); });
    return names;
  }

  void AddFault(const char* file, const std::string& place, const std::string& fault) {
    faults.push_back(base::PlaceInJsonFile(folder.FileOf(file), place) + ": " + fault);
  }

  void CheckReference(const Reference& reference) {
    const std::set<std::string> known = NamesIn(reference.to);
    Visit(reference.from, [&](const std::string& place, const auto& value) {
      if (known.contains(TextOf(value))) return;
      AddFault(reference.from.file, place, fmt::format("{}.json has no \"{}\"", reference.to.file, TextOf(value)));
    });
  }

  void CheckUnique(const Member& member) {
    std::set<std::string> known;
    Visit(member, [&](const std::string& place, const auto& value) {
      if (!known.insert(TextOf(value)).second)
        AddFault(member.file, place, fmt::format("\"{}\" is there twice", TextOf(value)));
    });
  }

  void CheckPositive(const char* file, const std::string& place, const boost::json::value& number) {
    if (number.to_number<double>() <= 0) AddFault(file, place, "has to be above 0");
  }

  void CheckItems(const char* file) {
    // Timers have the form of items, but aren't in the inventory.
    std::set<std::string> known = NamesIn(ItemIds);
    known.insert({TimerType::Timer, TimerType::TimerDay});
    VisitItems(Read(file), {}, [&](const std::string& place, const boost::json::value& item) {
      const std::string id = TextOf(item.at("Id"));
      if (!known.contains(id) && !ItemConstants::IsTableTicketId(id))
        AddFault(file, Join(place, "Id"), fmt::format("Inventory.json has no \"{}\"", id));
      CheckPositive(file, Join(place, "Amount"), item.at("Amount"));
    });
  }

  void CheckPacks(const SharedConfig& config) {
    for (std::size_t index = 0; index < config.Packs->size(); ++index) {
      const PackDefinition& pack = config.Packs->at(index);
      const std::string place = fmt::format("[{}]", index);
      if (!pack.CreditDropTable.empty() && !config.DropTables->contains(pack.CreditDropTable))
        AddFault("Packs", place + ".CreditDropTable",
                 fmt::format("DropTables.json has no \"{}\"", pack.CreditDropTable));
      if (!pack.CreditDropTable.empty() && config.DropTables->contains(pack.CreditDropTable) &&
          config.DropTables->at(pack.CreditDropTable).size() < FieldsOfWheel)
        AddFault("Packs", place + ".CreditDropTable", fmt::format("a wheel has {} fields", FieldsOfWheel));
      if (!pack.DebitRealMoneyPack.empty()) CheckPrice(pack, place, *config.ShopPrice);
    }
  }

  void CheckPrice(const PackDefinition& pack, const std::string& place, const PriceUtil::Prices& prices) try {
    const int price = PriceUtil::ProductIdToVirtualPrice(pack.DebitRealMoneyPack, prices);
    if (price != pack.VirtualPrice)
      AddFault("Packs", place + ".VirtualPrice", fmt::format("the tier of the product says {}", price));
  } catch (const base::Error& error) {
    AddFault("Packs", place + ".DebitRealMoneyPack", error.what());
  }

  static const PackDefinition* FindPack(const SharedConfig& config, const std::string& packId) {
    return base::FindBy(*config.Packs, &PackDefinition::Id, packId);
  }

  void CheckSales(const SharedConfig& config) {
    const auto offers = folder.Read<std::vector<OfferDefinition>>("Offers");
    usefulItems = FindUsefulItems(config, offers);
    for (const char* file : FilesWithPrizes) CheckPrizes(file);
    if (HasStickers(config))
      for (const char* file : FilesWithStickerPrizes) CheckPrizes(file);
    std::map<int, std::string> ordinaryPacks;
    for (const OfferDefinition& offer : offers) {
      if (!IsShownAt(offer, OfferSpotNames::ShopPacks)) continue;
      for (const OfferPack& sold : offer.Packages)
        if (const auto* pack = FindPack(config, sold.Id)) ordinaryPacks[pack->VirtualPrice] = pack->Id;
    }
    for (std::size_t offer = 0; offer < offers.size(); ++offer) {
      for (std::size_t index = 0; index < offers[offer].Packages.size(); ++index) {
        const auto* pack = FindPack(config, offers[offer].Packages[index].Id);
        if (!pack) continue;
        const std::string place = fmt::format("[{}].Packages[{}].Id", offer, index);
        for (const Item& item : ContentOf(*pack, config)) CheckUse("Offers", place, item.Id);
        const auto ordinary = ordinaryPacks.find(pack->VirtualPrice);
        if (IsShownAt(offers[offer], OfferSpotNames::ShopOffers) && ordinary != ordinaryPacks.end())
          CheckBargain(config, pack->Id, ordinary->second, place);
      }
    }
  }

  static bool IsShownAt(const OfferDefinition& offer, const char* spot) {
    return std::any_of(offer.OfferSpots.begin(), offer.OfferSpots.end(),
                       [&](const auto& one) { return one.Id == spot; });
  }

  // Everything that a player can get from the pack, including prizes of the wheel.
  static std::vector<Item> ContentOf(const PackDefinition& pack, const SharedConfig& config) {
    std::vector<Item> items = pack.CreditItems;
    const auto wheel = config.DropTables->find(pack.CreditDropTable);
    if (wheel != config.DropTables->end())
      for (const DropTableEntry& field : wheel->second) items.push_back(field.Item);
    return items;
  }

  static bool HasStickers(const SharedConfig& config) { return !config.StickerTableDrops->empty(); }

  // The items that pay for a seat or a pack, fill the sticker album, or bring more of such items.
  std::set<std::string> FindUsefulItems(const SharedConfig& config, const std::vector<OfferDefinition>& offers) {
    std::set<std::string> useful = NamesIn({"TableGroups", "Tables.EntryCost.Id"});
    if (HasStickers(config)) useful.merge(NamesIn({"StickerPacks", "StickerPackId"}));
    const auto isUseful = [&](const auto& item) { return useful.contains(item.Id); };
    for (const OfferDefinition& offer : offers) {
      for (const OfferPack& sold : offer.Packages) {
        const auto* pack = FindPack(config, sold.Id);
        if (!pack || std::ranges::none_of(pack->CreditItems, isUseful)) continue;
        for (const Item& price : pack->DebitItems) useful.insert(price.Id);
      }
    }
    for (const EcoScalingGroup& group : *config.EcoScalingGroups) {
      if (group.EcoScalingGroupId == EcoScalingIds::VipScalingGroupId &&
          std::ranges::any_of(group.AffectedItems, isUseful))
        useful.insert(ItemConstants::VipPoint);
    }
    return useful;
  }

  void CheckPrizes(const char* file) {
    VisitItems(Read(file), {}, [&](const std::string& place, const boost::json::value& item) {
      const std::string id = TextOf(item.at("Id"));
      if (id == ItemConstants::SC || id == ItemConstants::HC) CheckUse(file, Join(place, "Id"), id);
    });
  }

  // Reports a useless item only where it is found first: there may be hundreds of places.
  void CheckUse(const char* file, const std::string& place, const std::string& item) {
    if (usefulItems.insert(item).second) AddFault(file, place, fmt::format("\"{}\" buys nothing here", item));
  }

  // An offer must not bring less than the ordinary pack of the same price, at any VIP rank.
  void CheckBargain(const SharedConfig& config, const std::string& offered, const std::string& ordinary,
                    const std::string& place) {
    const std::vector<std::string> groups{EcoScalingIds::VipScalingGroupId};
    for (int rank = 1; rank <= static_cast<int>(config.VipRanks->size()); ++rank) {
      const auto content = [&](const std::string& packId) {
        return EcoScalingHelperShared::GetScaledPackDefinition(*config.EcoScalingGroups, *config.Packs, groups,
                                                               {{EcoScalingIds::VipScalingGroupId, rank - 1}}, packId)
            .value_or(PackDefinition{})
            .CreditItems;
      };
      const auto bargain = content(offered);
      for (const Item& item : content(ordinary)) {
        if (ItemListExtensions::GetAmount(bargain, item.Id) >= item.Amount) continue;
        return AddFault("Offers", place, fmt::format("\"{}\" brings more at VIP rank {}", ordinary, rank));
      }
    }
  }

  // Each segment has a table of its own. In a segment without one, players would pay and then find no game.
  void CheckTournaments(const std::vector<TournamentDefinition>& tournaments) {
    using Group = TableGroupDefinition<SkatTableDefinition>;
    const auto groups = folder.Read<std::vector<Group>>("TableGroups");
    for (std::size_t index = 0; index < tournaments.size(); ++index) {
      const std::string& groupId = tournaments[index].TableGroupId;
      const Group* group = base::FindBy(groups, &Group::TableGroupId, groupId);
      for (std::size_t segment = 0; segment < tournaments[index].Segments.size(); ++segment) {
        const std::string table = fmt::format("table_{}", segment + 1);
        if (!group || !base::FindBy(group->Tables, &TableDefinition::TableId, table))
          AddFault("Tournaments", fmt::format("[{}].Segments[{}]", index, segment),
                   fmt::format("TableGroups.json has no \"{}\" in \"{}\"", table, groupId));
      }
    }
  }

  // Every chapter needs stickers and a reward. The album needs every rarity, since packs may hold any.
  void CheckAlbum(const StickerAlbumDefinition& album, const std::vector<StickerListDefinition>& lists) {
    std::set<StickerRarity> rarities;
    std::set<int> filled;
    for (const StickerListDefinition& list : lists) {
      if (list.AlbumId != album.AlbumId) continue;
      for (const StickerDefinition& sticker : list.Sticker) {
        rarities.insert(sticker.Rarity);
        filled.insert(sticker.ChapterId);
      }
    }
    const auto add = [&](const std::string& fault) {
      faults.push_back(fmt::format("StickerAlbums.json: album {} {}", album.AlbumId, fault));
    };
    if (rarities.size() <= static_cast<std::size_t>(StickerRarity::Legendary)) add("lacks a rarity");
    for (const StickerSubAlbumDefinition& part : album.Albums) {
      for (const StickerChapter& chapter : part.Chapters) {
        if (!filled.contains(chapter.ChapterId)) add(fmt::format("has no stickers for chapter {}", chapter.ChapterId));
        if (chapter.CompletionReward.empty()) add(fmt::format("pays nothing for chapter {}", chapter.ChapterId));
      }
    }
  }

  const DesignFolder& folder;
  std::map<std::string, boost::json::value> files;
  // Includes useless items that were already reported.
  std::set<std::string> usefulItems;
  std::vector<std::string> faults;
};

}  // namespace

void CheckDesign(const DesignFolder& folder) {
  DesignCheck{folder}.Run();
}

}  // namespace shared
