#include "service/offers.h"

#include <algorithm>
#include <functional>
#include <random>

#include "base/collections.h"
#include "shared/design/item_list.h"
#include "shared/domains/sticker_collection.h"

namespace service {
namespace {

using shared::OfferDefinition;
using shared::RunningOffer;

template <class Number>
bool IsWithin(Number value, const std::optional<Number>& least, const std::optional<Number>& most) {
  return (!least || value >= *least) && (!most || value <= *most);
}

bool HasBalance(const std::vector<shared::Item>& inventory, const OfferDefinition& offer) {
  const auto amount = [&](const shared::Item& item) {
    return shared::ItemListExtensions::GetAmount(inventory, item.Id);
  };
  return std::all_of(offer.MinBalance.begin(), offer.MinBalance.end(),
                     [&](const auto& item) { return amount(item) >= item.Amount; }) &&
         std::all_of(offer.MaxBalance.begin(), offer.MaxBalance.end(),
                     [&](const auto& item) { return amount(item) <= item.Amount; });
}

int DaysBetween(base::TimePoint start, base::TimePoint end) {
  return static_cast<int>(std::chrono::floor<std::chrono::days>(end - start).count());
}

// What he has paid in the days that the offer looks at, or ever if it names none.
int SpentLately(const OfferDefinition& offer, const OfferState& state, base::TimePoint now) {
  if (!offer.LtrPeriodDays) return state.Spent;
  int spent = 0;
  for (const Payment& payment : state.Payments)
    if (DaysBetween(payment.Time, now) < *offer.LtrPeriodDays) spent += payment.Price;
  return spent;
}

// An offer for collectors of stickers is for nobody else.
bool FitsAlbum(const OfferDefinition& offer, const Player& player, base::TimePoint now) {
  const bool isForCollectors = offer.CollectionDefaultAlbumActive || offer.MinCollectionHoursLeft ||
                               offer.MaxCollectionHoursLeft || offer.MinCollectionCompletion ||
                               offer.MaxCollectionCompletion;
  if (!isForCollectors) return true;
  using Album = shared::StickerCollectionExtensions;
  constexpr auto path = shared::StickerCollectionConstants::GetStickerCollectionProgressPath;
  const auto season = player.Load<shared::StickerCollectionProgress>(path).CurrentSeasonProgress;
  if (!season || season->EndDate <= now) return false;
  const auto hours = static_cast<int>(std::chrono::floor<std::chrono::hours>(season->EndDate - now).count());
  const bool isDefault = Album::IsDefaultAlbumActive(*season);
  return IsWithin(hours, offer.MinCollectionHoursLeft, offer.MaxCollectionHoursLeft) &&
         IsWithin(Album::GetCompletionRate(season->CurrentAlbumProgress), offer.MinCollectionCompletion,
                  offer.MaxCollectionCompletion) &&
         offer.CollectionDefaultAlbumActive.value_or(isDefault) == isDefault;
}

bool IsFor(const OfferDefinition& offer, const OfferState& state, const shared::PublicProfile& profile,
           const std::vector<shared::Item>& inventory, base::TimePoint now) {
  if (!offer.IsActive || (offer.StartTime && now < *offer.StartTime)) return false;
  return IsWithin(profile.Level, offer.MinLevel, offer.MaxLevel) &&
         IsWithin(DaysBetween(profile.JoinDate, now), offer.MinDaysSinceInstall, offer.MaxDaysSinceInstall) &&
         IsWithin(state.Spent, offer.MinTotalLtr, offer.MaxTotalLtr) &&
         IsWithin(SpentLately(offer, state, now), offer.MinPeriodLtr, offer.MaxPeriodLtr) &&
         HasBalance(inventory, offer);
}

bool HasCooledDown(const OfferDefinition& offer, const OfferState& state, base::TimePoint now) {
  const auto* last = base::FindBy(state.History, &shared::OfferHistoryEntry::Id, offer.Id);
  return !last || !last->LastFinish || *last->LastFinish + std::chrono::seconds{offer.CooldownTime.value_or(0)} <= now;
}

// A pack with a timer ends at a random moment between its bounds, so that offers do not all change at once.
std::optional<base::TimePoint> EndOf(const shared::OfferPack& pack, base::TimePoint now) {
  if (!pack.MinTimer && !pack.MaxTimer) return std::nullopt;
  const int least = pack.MinTimer ? *pack.MinTimer : *pack.MaxTimer;
  std::random_device random;
  const int length = std::uniform_int_distribution(least, std::max(least, pack.MaxTimer.value_or(least)))(random);
  return now + std::chrono::seconds{length};
}

// How often he has bought from the offer, in this run and before.
int CountBuys(const RunningOffer& offer, const OfferState& state) {
  const auto earlier = state.BoughtEarlier.find(offer.Id);
  int count = earlier == state.BoughtEarlier.end() ? 0 : earlier->second;
  for (const shared::PurchasedPack& pack : offer.PurchasedPacks) count += pack.Amount;
  return count;
}

// How often the pack can still be bought in this offer; -1 for no limit.
int BuysLeft(const shared::OfferPack& pack, const RunningOffer& offer, const OfferDefinition& offerDefinition,
             const OfferState& state, const GameDesign& design) {
  int left = -1;
  const auto limit = [&](int most, int bought) {
    const int rest = std::max(most - bought, 0);
    left = left < 0 ? rest : std::min(left, rest);
  };
  const auto* inOffer = base::FindBy(offer.PurchasedPacks, &shared::PurchasedPack::Id, pack.Id);
  if (pack.MaxBuys) limit(*pack.MaxBuys, inOffer ? inOffer->Amount : 0);
  if (offerDefinition.MaxBuys) limit(*offerDefinition.MaxBuys, CountBuys(offer, state));
  const shared::PackDefinition* definition = design.FindPack(pack.Id);
  const auto ever = state.Bought.find(pack.Id);
  if (definition && definition->MaxBuys > 0) limit(definition->MaxBuys, ever == state.Bought.end() ? 0 : ever->second);
  return left;
}

// How many packs of an offer are on sale at once.
std::size_t PlacesOf(const OfferDefinition& definition) {
  return definition.PickMaxPacks > 0 ? static_cast<std::size_t>(definition.PickMaxPacks) : definition.Packages.size();
}

// The packs of an offer share its limit. An operator may have changed or withdrawn them since they were added.
void UpdatePacks(RunningOffer& offer, const OfferDefinition& definition, const OfferState& state,
                 const GameDesign& design, base::TimePoint now) {
  for (const shared::RunningOfferPack& running : std::exchange(offer.Packs, {})) {
    const auto* pack = base::FindBy(definition.Packages, &shared::OfferPack::Id, running.PackageId);
    if (!pack) continue;
    // A timer that runs goes on, unless the pack no longer has one.
    auto end = EndOf(*pack, now);
    if (end && running.EndTime) end = running.EndTime;
    offer.Packs.push_back({pack->Id, end, BuysLeft(*pack, offer, definition, state, design), pack->Priority});
  }
  std::ranges::stable_sort(offer.Packs, std::greater{}, &shared::RunningOfferPack::Priority);
}

// Fills the free places of an offer with the packs whose turn it is: after the last one comes the first again.
void AddPacks(RunningOffer& offer, const OfferDefinition& definition, OfferState& state, const GameDesign& design,
              base::TimePoint now) {
  auto packs = definition.Packages;
  std::ranges::stable_sort(packs, std::greater{}, &shared::OfferPack::Priority);
  int& next = state.NextPacks[definition.Id];
  for (std::size_t tried = 0; tried < packs.size() && offer.Packs.size() < PlacesOf(definition); ++tried) {
    const shared::OfferPack& pack = packs[static_cast<std::size_t>(next) % packs.size()];
    next = (next + 1) % static_cast<int>(packs.size());
    const bool runs = std::any_of(offer.Packs.begin(), offer.Packs.end(),
                                  [&](const auto& running) { return running.PackageId == pack.Id; });
    const int left = BuysLeft(pack, offer, definition, state, design);
    if (!runs && left != 0 && HasUse(pack.Id, design, now))
      offer.Packs.push_back({pack.Id, EndOf(pack, now), left, pack.Priority});
  }
}

// An operator may have changed the offer since it began.
void Follow(RunningOffer& offer, const OfferDefinition& definition) {
  offer.EndTime = definition.EndTime;
  if (definition.RunTime && offer.StartTime) {
    const base::TimePoint end = *offer.StartTime + std::chrono::seconds{*definition.RunTime};
    offer.EndTime = std::min(end, definition.EndTime.value_or(end));
  }
  offer.MaxLevel = definition.MaxLevel;
  offer.Priority = definition.Priority;
  offer.Interstitials = definition.Interstitials;
  offer.OfferSpots = definition.OfferSpots;
}

// The clock may have been ahead: from now on, offers run, or pause, no longer than usual.
void ShortenOffers(OfferState& state, const GameDesign& design, base::TimePoint now) {
  const auto limit = [now](std::optional<base::TimePoint>& time, std::optional<int> seconds) {
    if (time) time = std::min(*time, now + std::chrono::seconds{seconds.value_or(0)});
  };
  for (auto& past : state.History) limit(past.LastFinish, 0);
  for (Payment& payment : state.Payments) payment.Time = std::min(payment.Time, now);
  for (auto& [id, shown] : state.Interstitials) limit(shown.LastShown, 0);
  for (RunningOffer& offer : state.Running) {
    const auto* definition = base::FindBy(design.Offers, &OfferDefinition::Id, offer.Id);
    if (!definition) continue;
    limit(offer.StartTime, 0);
    for (auto& running : offer.Packs) {
      const auto* pack = base::FindBy(definition->Packages, &shared::OfferPack::Id, running.PackageId);
      if (pack) limit(running.EndTime, std::max(pack->MinTimer, pack->MaxTimer));
    }
  }
}

void Finish(OfferState& state, const RunningOffer& offer, base::TimePoint now) {
  if (!offer.PurchasedPacks.empty()) state.BoughtEarlier[offer.Id] = CountBuys(offer, state);
  std::erase_if(state.History, [&](const auto& entry) { return entry.Id == offer.Id; });
  state.History.push_back({offer.Id, now});
}

}  // namespace

std::string OffersPath(const std::string& root, const std::string& userId) {
  return shared::PlayerProfileConstants::GetBackendProfileDocumentPath(root, userId) + "/State/Offers";
}

OfferState LoadOffers(const Player& player) {
  return player.Load<OfferState>(OffersPath);
}

void SaveOffers(Player& player, const OfferState& state) {
  player.Save(OffersPath, state);
}

void RefreshRunningOffers(OfferState& state, const Player& player, const GameDesign& design, base::TimePoint now,
                          base::Duration grace) {
  ShortenOffers(state, design, now);
  const auto isOver = [&](const auto& one) { return one.EndTime && *one.EndTime + grace <= now; };
  const auto profile = player.Public();
  const auto inventory = player.Inventory();
  const auto isForHim = [&](const OfferDefinition& offer) {
    return IsFor(offer, state, profile, inventory, now) && FitsAlbum(offer, player, now);
  };
  // Brings the packs of a running offer up to date. False when it ends.
  const auto goesOn = [&](RunningOffer& offer) {
    const auto* definition = base::FindBy(design.Offers, &OfferDefinition::Id, offer.Id);
    if (!definition || !definition->IsActive || (definition->StartTime && now < *definition->StartTime)) return false;
    Follow(offer, *definition);
    if (isOver(offer) || (offer.MaxLevel && profile.Level > *offer.MaxLevel)) return false;
    const bool isWanted = !isOver(*definition) && isForHim(*definition);
    UpdatePacks(offer, *definition, state, design, now);
    std::erase_if(offer.Packs, [&](const auto& pack) {
      // What was to run for a while does so, even if the offer is no longer for this player.
      const bool stays = isWanted || pack.EndTime || definition->RunTime;
      return !stays || isOver(pack) || pack.BuysLeft == 0 || !HasUse(pack.PackageId, design, now);
    });
    // If there are fewer places now, the packs that matter most stay.
    if (offer.Packs.size() > PlacesOf(*definition)) offer.Packs.resize(PlacesOf(*definition));
    if (isWanted) AddPacks(offer, *definition, state, design, now);
    // The next run would sell again what is sold out. It comes when this one's time is over, or after a pause.
    return !offer.Packs.empty() || definition->RunTime || (isWanted && definition->CooldownTime.value_or(0) == 0);
  };
  for (RunningOffer& offer : std::exchange(state.Running, {})) {
    if (goesOn(offer)) {
      state.Running.push_back(std::move(offer));
    } else {
      Finish(state, offer, now);
    }
  }
  for (const OfferDefinition& definition : design.Offers) {
    const bool runs = std::any_of(state.Running.begin(), state.Running.end(),
                                  [&](const RunningOffer& offer) { return offer.Id == definition.Id; });
    const bool hasEnded = definition.EndTime && *definition.EndTime <= now;
    if (runs || hasEnded || !isForHim(definition) || !HasCooledDown(definition, state, now)) continue;
    RunningOffer offer{.Id = definition.Id, .StartTime = now};
    Follow(offer, definition);
    AddPacks(offer, definition, state, design, now);
    if (!offer.Packs.empty()) state.Running.push_back(std::move(offer));
  }
}

bool HasUse(const std::string& packId, const GameDesign& design, base::TimePoint now) {
  const auto isSticker = [](const shared::Item& item) { return shared::ItemConstants::IsStickerPackId(item.Id); };
  const shared::PackDefinition* pack = design.FindPack(packId);
  return !pack || design.FindStickerSeason(now) || std::ranges::none_of(pack->CreditItems, isSticker);
}

bool IsUsedUp(const OfferState& state, const shared::PackDefinition& pack) {
  const auto bought = state.Bought.find(pack.Id);
  return pack.MaxBuys > 0 && bought != state.Bought.end() && bought->second >= pack.MaxBuys;
}

bool CountPurchase(OfferState& state, const shared::PackDefinition& pack) {
  if (pack.MaxBuys > 0) ++state.Bought[pack.Id];
  bool isOffered = false;
  for (RunningOffer& offer : state.Running) {
    for (shared::RunningOfferPack& running : offer.Packs) {
      if (running.PackageId != pack.Id || running.BuysLeft == 0) continue;
      isOffered = true;
      if (running.BuysLeft > 0) --running.BuysLeft;
      if (auto* bought = base::FindBy(offer.PurchasedPacks, &shared::PurchasedPack::Id, pack.Id)) {
        ++bought->Amount;
      } else {
        offer.PurchasedPacks.push_back({pack.Id, 1});
      }
    }
  }
  return isOffered;
}

void CountPayment(OfferState& state, int price, base::TimePoint now) {
  state.Spent += price;
  const base::TimePoint hour = std::chrono::floor<std::chrono::hours>(now);
  if (state.Payments.empty() || state.Payments.back().Time != hour) state.Payments.push_back({hour});
  state.Payments.back().Price += price;
}

}  // namespace service
