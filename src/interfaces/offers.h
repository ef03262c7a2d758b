#pragma once

#include <functional>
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
};

// What the shop sells this player right now.
class IOffersService {
 public:
  virtual ~IOffersService() = default;
  virtual base::Task<> RefreshOffers() = 0;
  // With everything that the player sees of a purchase.
  virtual base::Task<> BuyPackageWithResultFlow(shared::PackDefinition scaledPack, std::string buyTrigger) = 0;
  // The lists are sorted by priority, the highest first.
  virtual std::vector<shared::RunningOffer> GetAllRunningOffers() const = 0;
  virtual std::vector<shared::RunningOfferPack> GetAllRunningOfferPacks() const = 0;
  virtual std::vector<shared::RunningOffer> GetRunningOffersBySpot(const std::string& spot) const = 0;
  virtual std::vector<shared::RunningOfferPack> GetRunningOfferPacksBySpot(const std::string& spot) const = 0;
  // Books what was paid for but not yet delivered, then calls back.
  virtual void CheckPendingPurchases(std::function<void()> onComplete) = 0;
};

}  // namespace interfaces
