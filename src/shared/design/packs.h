#pragma once

#include <optional>

#include "base/record.h"
#include "base/time.h"
#include "shared/design/item.h"

namespace shared {

struct EcoFeatureId {
  std::string Id;
  bool operator==(const EcoFeatureId&) const = default;
};
BOOST_DESCRIBE_STRUCT(EcoFeatureId, (), (Id))

struct OfferBadge {
  std::string Id;
  bool operator==(const OfferBadge&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferBadge, (), (Id))

struct OfferGroupId {
  int Id = 0;
  bool operator==(const OfferGroupId&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferGroupId, (), (Id))

// A place in the app where offers are shown, one of OfferSpotNames.
struct OfferSpot {
  std::string Id;
  bool operator==(const OfferSpot&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferSpot, (), (Id))

// Whatever a player can get in the shop or from a feature: for money, for items, for a video, or free on a timer.
struct PackDefinition {
  std::string Id;
  std::string Category;
  bool IsPrimaryPack = false;
  std::vector<EcoFeatureId> EcoScaleFeatures;
  std::vector<Item> CreditItems;
  std::vector<Item> CreditTimer;
  // One random reward is drawn from this table; empty for none.
  std::string CreditDropTable;
  // The price in items. All of them are paid.
  std::vector<Item> DebitItems;
  // Free, but not again while the timer with the pack's id runs.
  std::optional<Item> DebitTimer;
  // The product id of the store; its tier gives the price.
  std::string DebitRealMoneyPack;
  std::string DebitVideoId;
  int VirtualPrice = 0;
  int MaxBuys = 0;
  std::string PrefabName;
  std::string AssetId;
  // A fraction.
  float Discount = 0;
  std::vector<OfferBadge> Badges;
  bool operator==(const PackDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(PackDefinition, (),
                      (Id, Category, IsPrimaryPack, EcoScaleFeatures, CreditItems, CreditTimer, CreditDropTable,
                       DebitItems, DebitTimer, DebitRealMoneyPack, DebitVideoId, VirtualPrice, MaxBuys, PrefabName,
                       AssetId, Discount, Badges))

struct DropTableEntry {
  shared::Item Item;
  // Its weight within the table.
  int Chance = 0;
  bool operator==(const DropTableEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(DropTableEntry, (), (Item, Chance))

struct OfferPack {
  std::string Id;
  int Priority = 0;
  // Seconds.
  std::optional<int> MinTimer;
  std::optional<int> MaxTimer;
  std::optional<int> MaxBuys;
  bool operator==(const OfferPack&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferPack, (), (Id, Priority, MinTimer, MaxTimer, MaxBuys))

// A popup that advertises an offer.
struct OfferInterstitial {
  // Also the key of its view.
  std::string Name;
  std::string HeaderKey;
  std::string DescriptionKey;
  // One of OfferInterstitialTriggerPoint.
  std::string Trigger;
  // Changes nothing: `CooldownTime` and `MaxPerSession` say how often it comes.
  std::optional<int> Frequency;
  std::optional<int> MinLevel;
  std::optional<int> MaxPerSession;
  // Seconds.
  std::optional<int> CooldownTime;
  std::optional<int> CloseTime;
  bool operator==(const OfferInterstitial&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferInterstitial, (),
                      (Name, HeaderKey, DescriptionKey, Trigger, Frequency, MinLevel, MaxPerSession, CooldownTime,
                       CloseTime))

// Packs for an audience, and where they are shown. The service runs an offer for players who are within its bounds.
struct OfferDefinition {
  std::string Id;
  bool IsActive = false;
  int Priority = 0;
  std::optional<base::TimePoint> StartTime;
  std::optional<base::TimePoint> EndTime;
  std::optional<int> MinLevel;
  std::optional<int> MaxLevel;
  // Seconds. Without `RunTime`, a run ends at the latest when the player is outside the bounds and no pack with a timer
  // is left to buy.
  std::optional<int> RunTime;
  std::optional<int> CooldownTime;
  // Over all its runs; the limits of its packs hold for each run.
  std::optional<int> MaxBuys;
  std::optional<int> MinDaysSinceInstall;
  std::optional<int> MaxDaysSinceInstall;
  std::vector<Item> MinBalance;
  std::vector<Item> MaxBalance;
  // Changes nothing: what players spend is always counted in the virtual prices of packs.
  bool UseVirtualLtr = false;
  // What the player has spent so far.
  std::optional<int> MinTotalLtr;
  std::optional<int> MaxTotalLtr;
  std::optional<int> MinPeriodLtr;
  std::optional<int> MaxPeriodLtr;
  std::optional<int> LtrPeriodDays;
  // Changes nothing: the bounds of the period hold as they are.
  std::optional<bool> UseLuckBasedForPeriod;
  std::optional<float> RecentPayRateDays;
  std::optional<float> RecentPayRateFactor;
  // Whoever has no album is outside these five bounds, whatever they are.
  std::optional<bool> CollectionDefaultAlbumActive;
  std::optional<int> MinCollectionHoursLeft;
  std::optional<int> MaxCollectionHoursLeft;
  std::optional<float> MinCollectionCompletion;
  std::optional<float> MaxCollectionCompletion;
  std::vector<OfferGroupId> EnabledGroupIds;
  std::vector<OfferGroupId> DisabledGroupIds;
  std::vector<OfferPack> Packages;
  int PickMaxPacks = 0;
  std::vector<OfferSpot> OfferSpots;
  std::vector<OfferInterstitial> Interstitials;
  bool operator==(const OfferDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferDefinition, (),
                      (Id, IsActive, Priority, StartTime, EndTime, MinLevel, MaxLevel, RunTime, CooldownTime, MaxBuys,
                       MinDaysSinceInstall, MaxDaysSinceInstall, MinBalance, MaxBalance, UseVirtualLtr, MinTotalLtr,
                       MaxTotalLtr, MinPeriodLtr, MaxPeriodLtr, LtrPeriodDays, UseLuckBasedForPeriod, RecentPayRateDays,
                       RecentPayRateFactor, CollectionDefaultAlbumActive, MinCollectionHoursLeft,
                       MaxCollectionHoursLeft, MinCollectionCompletion, MaxCollectionCompletion, EnabledGroupIds,
                       DisabledGroupIds, Packages, PickMaxPacks, OfferSpots, Interstitials))

struct OfferSpotNames {
  static constexpr const char* ShopPacks = "shop_packs";
  static constexpr const char* ShopItemPacks = "shop_item_packs";
  static constexpr const char* ShopOffers = "shop_offers";
  static constexpr const char* HomeScreenCarouselTile = "home_screen_carousel_tile";
  static constexpr const char* OutOfCurrency = "out_of_currency";
  static constexpr const char* FreeChipsTimer = "free_chips_timer";
  static constexpr const char* FreeChipsTimerVideo = "free_chips_timer_video";
  static constexpr const char* FreeChipsTimerBeforeVideo = "free_chips_timer_before_video";
  static constexpr const char* DailySpin = "daily_spin";
  static constexpr const char* DailySpinDoubleVideo = "daily_spin_double_video";
  static constexpr const char* GoldenSpin = "golden_spin";
  static constexpr const char* GetSticker = "get_sticker";
};

struct OfferInterstitialTriggerPoint {
  static constexpr const char* HomeScreen = "HomeScreen";
  static constexpr const char* ShopCloseWithoutPurchase = "ShopCloseWithoutPurchase";
  static constexpr const char* PostDailyBonus = "PostDailyBonus";
};

// A pack that is on offer to one player right now.
struct RunningOfferPack {
  std::string PackageId;
  std::optional<base::TimePoint> EndTime;
  // -1: no limit.
  int BuysLeft = -1;
  int Priority = 0;
  bool operator==(const RunningOfferPack&) const = default;
};
BOOST_DESCRIBE_STRUCT(RunningOfferPack, (), (PackageId, EndTime, BuysLeft, Priority))

struct PurchasedPack {
  std::string Id;
  int Amount = 0;
  bool operator==(const PurchasedPack&) const = default;
};
BOOST_DESCRIBE_STRUCT(PurchasedPack, (), (Id, Amount))

struct RunningOffer {
  std::string Id;
  std::optional<base::TimePoint> StartTime;
  std::optional<base::TimePoint> EndTime;
  std::optional<int> MaxLevel;
  int Priority = 0;
  std::vector<OfferInterstitial> Interstitials;
  std::vector<OfferSpot> OfferSpots;
  std::vector<RunningOfferPack> Packs;
  std::vector<PurchasedPack> PurchasedPacks;
  bool operator==(const RunningOffer&) const = default;
};
BOOST_DESCRIBE_STRUCT(RunningOffer, (),
                      (Id, StartTime, EndTime, MaxLevel, Priority, Interstitials, OfferSpots, Packs, PurchasedPacks))

struct OfferHistoryEntry {
  std::string Id;
  std::optional<base::TimePoint> LastFinish;
  bool operator==(const OfferHistoryEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(OfferHistoryEntry, (), (Id, LastFinish))

struct InterstitialHistoryEntry {
  std::string Id;
  int TotalShowCount = 0;
  std::optional<base::TimePoint> LastShown;
  // Since the app started; neither stored nor sent.
  int SessionShowCount = 0;
  bool operator==(const InterstitialHistoryEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(InterstitialHistoryEntry, (), (Id, TotalShowCount, LastShown, SessionShowCount))
constexpr auto FactsOf(const InterstitialHistoryEntry*) {
  return std::tuple{base::NotSent<&InterstitialHistoryEntry::SessionShowCount>{},
                    base::NotStored<&InterstitialHistoryEntry::SessionShowCount>{}};
}

}  // namespace shared
