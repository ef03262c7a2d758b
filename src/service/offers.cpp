#include "service/offers.h"

#include <algorithm>
#include <random>

#include "shared/design/item_list.h"

namespace service {
namespace {

using shared::OfferDefinition;
using shared::RunningOffer;

std::string PathOf(const Player& player) {
  return shared::PlayerProfileConstants::GetBackendProfileDocumentPath(std::string(Root), player.Id()) +
         "/State/Offers";
}

bool IsWithin(int value, const std::optional<int>& least, const std::optional<int>& most) {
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

bool IsFor(const OfferDefinition& offer, const OfferState& state, const Player& player, base::TimePoint now) {
  if (!offer.IsActive || (offer.StartTime && now < *offer.StartTime) || (offer.EndTime && *offer.EndTime < now))
    return false;
  const auto profile = player.Public();
  const auto days = static_cast<int>(std::chrono::floor<std::chrono::days>(now - profile.JoinDate).count());
  if (!IsWithin(profile.Level, offer.MinLevel, offer.MaxLevel) ||
      !IsWithin(days, offer.MinDaysSinceInstall, offer.MaxDaysSinceInstall) ||
      !IsWithin(state.Spent, offer.MinTotalLtr, offer.MaxTotalLtr) || !HasBalance(player.Inventory(), offer))
    return false;
  const auto last = std::find_if(state.History.begin(), state.History.end(),
                                 [&](const shared::OfferHistoryEntry& entry) { return entry.Id == offer.Id; });
  return last == state.History.end() || !last->LastFinish ||
         *last->LastFinish + std::chrono::seconds{offer.CooldownTime.value_or(0)} <= now;
}

// A pack with a timer ends at a random moment between its bounds, so that offers do not all change at once.
std::optional<base::TimePoint> EndOf(const shared::OfferPack& pack, base::TimePoint now) {
  if (!pack.MinTimer && !pack.MaxTimer) return std::nullopt;
  const int least = pack.MinTimer.value_or(*pack.MaxTimer);
  std::random_device random;
  const int length = std::uniform_int_distribution(least, std::max(least, pack.MaxTimer.value_or(least)))(random);
  return now + std::chrono::seconds{length};
}

RunningOffer Start(const OfferDefinition& definition, base::TimePoint now) {
  RunningOffer offer{.Id = definition.Id,
                     .StartTime = now,
                     .EndTime = definition.EndTime,
                     .MaxLevel = definition.MaxLevel,
                     .Priority = definition.Priority,
                     .Interstitials = definition.Interstitials,
                     .OfferSpots = definition.OfferSpots};
  if (definition.RunTime) offer.EndTime = now + std::chrono::seconds{*definition.RunTime};
  auto packs = definition.Packages;
  std::stable_sort(packs.begin(), packs.end(),
                   [](const auto& left, const auto& right) { return left.Priority > right.Priority; });
  if (definition.PickMaxPacks > 0 && packs.size() > static_cast<std::size_t>(definition.PickMaxPacks))
    packs.resize(static_cast<std::size_t>(definition.PickMaxPacks));
  for (const shared::OfferPack& pack : packs)
    offer.Packs.push_back({pack.Id, EndOf(pack, now), pack.MaxBuys.value_or(-1), pack.Priority});
  return offer;
}

void Finish(OfferState& state, const std::string& offerId, base::TimePoint now) {
  std::erase_if(state.History, [&](const auto& entry) { return entry.Id == offerId; });
  state.History.push_back({offerId, now});
}

}  // namespace

OfferState LoadOffers(const Player& player) {
  return player.Load<OfferState>(PathOf(player));
}

void SaveOffers(Player& player, const OfferState& state) {
  player.Save(PathOf(player), state);
}

void RefreshRunningOffers(OfferState& state, const Player& player, const GameDesign& design, base::TimePoint now) {
  const auto isOver = [&](const auto& one) { return one.EndTime && *one.EndTime <= now; };
  const int level = player.Public().Level;
  std::erase_if(state.Running, [&](RunningOffer& offer) {
    const bool hadPacks = !offer.Packs.empty();
    std::erase_if(offer.Packs, [&](const auto& pack) { return isOver(pack) || pack.BuysLeft == 0; });
    const auto definition = std::find_if(design.Offers.begin(), design.Offers.end(),
                                         [&](const OfferDefinition& one) { return one.Id == offer.Id; });
    const bool ends = isOver(offer) || (hadPacks && offer.Packs.empty()) ||
                      (offer.MaxLevel && level > *offer.MaxLevel) || definition == design.Offers.end();
    if (ends) Finish(state, offer.Id, now);
    return ends;
  });
  for (const OfferDefinition& definition : design.Offers) {
    const bool runs = std::any_of(state.Running.begin(), state.Running.end(),
                                  [&](const RunningOffer& offer) { return offer.Id == definition.Id; });
    if (!runs && IsFor(definition, state, player, now)) state.Running.push_back(Start(definition, now));
  }
}

bool CountPurchase(OfferState& state, const shared::PackDefinition& pack) {
  bool isOffered = false;
  for (RunningOffer& offer : state.Running) {
    for (shared::RunningOfferPack& running : offer.Packs) {
      if (running.PackageId != pack.Id || running.BuysLeft == 0) continue;
      isOffered = true;
      if (running.BuysLeft > 0) --running.BuysLeft;
      const auto bought = std::find_if(offer.PurchasedPacks.begin(), offer.PurchasedPacks.end(),
                                       [&](const shared::PurchasedPack& one) { return one.Id == pack.Id; });
      if (bought == offer.PurchasedPacks.end()) {
        offer.PurchasedPacks.push_back({pack.Id, 1});
      } else {
        ++bought->Amount;
      }
    }
  }
  return isOffered;
}

}  // namespace service
