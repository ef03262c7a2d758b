#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/design/packs.h"

namespace interfaces {

struct OffersMessages {
  struct OffersUpdated : foundation::IBusMessage {};
};

struct ShopScreenUiData : foundation::IUiData {
  // Where the player came from.
  std::string Referrer;
  // The id of the item that he came for, or the common start of several ids. The shop scrolls to a pack that sells it.
  std::string WantedItem;
};

struct SpinScreenUiData : foundation::IUiData {
  // Where the player came from.
  std::string Referrer;
  // The offer spot of the pack to spin for: one of OfferSpotNames.
  std::string OfferSpot;
};

// What the player can't afford.
struct NotEnoughCurrencyPopupUiData : foundation::IUiData {
  shared::Item MissingItem;
};

struct NotEnoughCurrencyWithOfferPopupUiData : NotEnoughCurrencyPopupUiData {
  // Sells the missing item.
  shared::RunningOfferPack OfferPack;
};

struct PurchaseSuccessPopupUiData : foundation::IUiData {
  std::vector<shared::Item> ItemList;
};

struct OfferInterstitialPopupUiData : foundation::IUiData {
  shared::OfferInterstitial OfferInterstitial;
  shared::RunningOffer RunningOffer;
  // Called once, when the popup has closed.
  std::function<void(bool)> CompleteAction;
};

// What the shop sells this player right now.
class IOffersService {
 public:
  virtual ~IOffersService() = default;
  virtual base::Task<> RefreshOffers() = 0;
  // Buys the pack and tells the player the result, or that he can't afford it.
  virtual base::Task<> BuyPackageWithResultFlow(shared::PackDefinition scaledPack, std::string buyTrigger) = 0;
  // The lists are sorted by priority, the highest first.
  virtual std::vector<shared::RunningOffer> GetAllRunningOffers() const = 0;
  virtual std::vector<shared::RunningOfferPack> GetAllRunningOfferPacks() const = 0;
  virtual std::vector<shared::RunningOffer> GetRunningOffersBySpot(const std::string& spot) const = 0;
  virtual std::vector<shared::RunningOfferPack> GetRunningOfferPacksBySpot(const std::string& spot) const = 0;
  // Books what was paid for but not yet delivered, then calls back.
  virtual void CheckPendingPurchases(std::function<void()> onComplete) = 0;
};

// Popups that advertise offers, each at its moment and never too often.
class IOfferInterstitialService {
 public:
  using History = std::map<std::string, shared::InterstitialHistoryEntry>;

  virtual ~IOfferInterstitialService() = default;
  // `triggerPoint` is one of OfferInterstitialTriggerPoint. Returns whether any was shown, after they are closed.
  virtual base::Task<bool> CheckInterstitialsByTriggerPoint(std::string triggerPoint, int maxInterstitials) = 0;
  virtual void RefreshInterstitialHistory(History entries) = 0;
  virtual base::Task<> ShowInterstitial(shared::OfferInterstitial interstitial, shared::RunningOffer offer) = 0;
};

}  // namespace interfaces
