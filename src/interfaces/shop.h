#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "shared/design/item.h"
#include "shared/design/profile.h"
#include "shared/design/store.h"

namespace interfaces {

struct ShopMessages {
  // Something was paid for with real money.
  struct PurchaseSuccessful : foundation::IBusMessage {
    std::string PackageId;
  };
  // The store has a payment whose goods were never booked.
  struct UnbookedPurchaseFound : foundation::IBusMessage {};
};

// How a purchase ended.
struct ShopReceipt {
  bool Success = false;
  bool Canceled = false;
  // The store knows this payment already.
  bool Duplicate = false;
  // The money is taken, but nothing is booked yet. The goods follow, so the player should not pay again.
  bool GoodsFollow = false;
  std::string ErrorMessage;
  // -1 where nothing was drawn.
  int DropTableIndexResult = -1;
  std::vector<shared::Item> DropTablePayout;
  std::vector<shared::Item> CreditedItems;
};

// A product as the store of the device describes it.
struct ProductMetadata {
  std::string LocalizedPriceString;
  std::string LocalizedTitle;
  std::string LocalizedDescription;
  std::string IsoCurrencyCode;
  double LocalizedPrice = 0;
};

// The one place where packs are bought, whatever they are paid with.
class IShopService {
 public:
  virtual ~IShopService() = default;
  virtual void Start() = 0;
  // Never throws: the receipt tells how it went.
  virtual base::Task<ShopReceipt> BuyPack(std::string packId, std::string buyTrigger) = 0;
  // Books what the player has paid for, but never the same payment twice.
  virtual base::Task<ShopReceipt> BookPayment(shared::PendingPurchaseInfo payment) = 0;
  // None for packs that cost no real money.
  virtual base::Task<std::optional<ProductMetadata>> GetMetadata(std::string packId) = 0;
  virtual shared::Store GetCurrentStore() const = 0;
};

}  // namespace interfaces
