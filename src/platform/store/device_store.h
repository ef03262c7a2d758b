#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/record.h"
#include "base/task.h"
#include "interfaces/in_app_purchases.h"
#include "interfaces/shop.h"

namespace platform {

// What the player is about to pay for. The store returns all of it with the payment.
struct StoreOrder {
  std::string ProductId;
  std::string PackId;
  std::string BuyTrigger;
};
BOOST_DESCRIBE_STRUCT(StoreOrder, (), (ProductId, PackId, BuyTrigger))

// Money that has changed hands.
struct StorePayment : StoreOrder {
  std::string TransactionId;
};
BOOST_DESCRIBE_STRUCT(StorePayment, (StoreOrder), (TransactionId))

// Called by the store, on the main thread.
class IStoreListener {
 public:
  virtual ~IStoreListener() = default;
  virtual void OnConnected() = 0;
  virtual void OnConnectionFailed(const std::string& reason) = 0;
  // Called after each payment, and again after every connection until it is confirmed, even in later runs of the app.
  virtual void OnPaid(const StorePayment& payment) = 0;
  virtual void OnPurchaseFailed(const std::string& productId, interfaces::PurchaseFailureReason reason) = 0;
};

// The store through which the device sells for money. All its products can be bought again and again.
class IDeviceStore {
 public:
  virtual ~IDeviceStore() = default;
  // Can be repeated, after a failure or to hear of open payments again.
  virtual void Connect(std::vector<std::string> productIds, IStoreListener& listener) = 0;
  // Asks for products that were not known yet when the store was connected.
  virtual base::Task<> AddProducts(std::vector<std::string> productIds) = 0;
  // None for a product that the store does not sell.
  virtual std::optional<interfaces::ProductMetadata> FindProduct(const std::string& productId) const = 0;
  // Asks the player on a screen of its own. The listener hears how it ended.
  virtual void Buy(StoreOrder order) = 0;
  // Closes a payment whose goods are delivered. The store then forgets it.
  virtual void Confirm(const std::string& transactionId) = 0;
};

}  // namespace platform
