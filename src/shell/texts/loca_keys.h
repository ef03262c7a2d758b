#pragma once

#include <string>

#include "base/record.h"
#include "interfaces/localization.h"
#include "shared/design/item.h"

namespace shell {

// The keys of texts that belong to things of the game, and how amounts are written with their icons.
struct LocaKeyHelper {
  static std::string GetItemNameKey(const std::string& itemId) { return "ItemName." + itemId; }
  static std::string GetItemNameKey(const shared::Item& item) { return GetItemNameKey(item.Id); }
  static std::string GetIconFontText(const std::string& iconName) { return "<sprite name=" + iconName + ">"; }
  // The function's name says which comes first, the icon or the amount.
  static std::string GetItemIconAmountText(const std::string& itemId, int amount);
  static std::string GetItemIconAmountText(const shared::Item& item) {
    return GetItemIconAmountText(item.Id, item.Amount);
  }
  static std::string GetAmountItemIconText(const std::string& itemId, int amount);
  static std::string GetItemIconAmountText(const std::string& itemId, float amount);
  static std::string GetAmountItemIconText(const std::string& itemId, float amount);

  static std::string GetLanguageKey(interfaces::SystemLanguage language) {
    return "Language." + base::NameOf(language);
  }
  static std::string GetTableGroupNameKey(const std::string& tableGroupId) { return "TableGroup." + tableGroupId; }
  static std::string GetTableNameKey(const std::string& tableGroupId, const std::string& tableId);
  // Tiers and divisions count from 0, their keys from 1.
  static std::string GetTableGroupTierNameKey(int tier) { return "TableGroupTier." + std::to_string(tier + 1); }
  static std::string GetRuleSetNameKey(const std::string& ruleSetId) { return "RuleSet." + ruleSetId; }
  static std::string GetDivisionNameKey(const std::string& leagueId, int division) {
    return "League." + leagueId + ".Division_" + std::to_string(division + 1);
  }
  static std::string GetEcoScaleGroupBonusKey(const std::string& groupId) { return groupId + ".Bonus"; }
  static std::string GetEcoScaleFeatureNameKey(const std::string& groupId, const std::string& feature) {
    return groupId + ".Feature." + feature;
  }
  static std::string GetVipRankNameKey(int vipRank) { return "Vip.Rank_" + std::to_string(vipRank); }
  static std::string GetPlayerStatisticNameKey(const std::string& name) { return "PlayerStatistics." + name; }
  static std::string GetPlayerRegionShort(const std::string& region) {
    return "Region.Short." + (region.empty() ? "NA" : region);
  }
  static std::string GetPlayerRegionFull(const std::string& region) {
    return "Region.Full." + (region.empty() ? "NA" : region);
  }
  static std::string GetOfferTitle(const std::string& offerId) { return "Offers.Title." + offerId; }
  static std::string GetOfferDescription(const std::string& offerId) { return "Offers.Description." + offerId; }
  static std::string GetTrophyName(const std::string& trophyId) { return "Trophy.Name." + trophyId; }
  static std::string GetStickerAlbumName(const std::string& album) { return "StickerCollection.Album." + album; }
  static std::string GetStickerChapterName(const std::string& chapter) {
    return "StickerCollection.Chapter." + chapter;
  }
  static std::string GetStickerName(const std::string& chapter, const std::string& sticker) {
    return "StickerCollection.Sticker." + chapter + "_" + sticker;
  }
};

}  // namespace shell
