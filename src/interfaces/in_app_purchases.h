#pragma once

#include <boost/describe/enum.hpp>
#include <optional>
#include <string>
#include <vector>

#include "base/error.h"
#include "base/task.h"
#include "interfaces/shop.h"
#include "shared/design/packs.h"
#include "shared/design/profile.h"

namespace interfaces {

enum class PurchaseFailureReason {
  PurchasingUnavailable,
  ProductUnavailable,
  UserCancelled,
  // An earlier payment for the product is still open.
  DuplicateTransaction,
  Unknown
};
BOOST_DESCRIBE_ENUM(PurchaseFailureReason, PurchasingUnavailable, ProductUnavailable, UserCancelled,
                    DuplicateTransaction, Unknown)

// How the store of the device has answered somebody who wanted to pay.
class InAppPurchaseResult {
 public:
  static InAppPurchaseResult Paid(std::string transactionId) {
    if (transactionId.empty()) throw base::Error("A payment without a transactionId");
    return {true, std::move(transactionId), {}};
  }
  static InAppPurchaseResult Failed(std::optional<PurchaseFailureReason> reason = {}) { return {false, "", reason}; }

  bool Success;
  std::string TransactionId;
  std::optional<PurchaseFailureReason> FailureReason;

 private:
  InAppPurchaseResult(bool success, std::string transactionId, std::optional<PurchaseFailureReason> reason)
      : Success(success), TransactionId(std::move(transactionId)), FailureReason(reason) {}
};

// Takes money through the store of the device. A payment stays open in the store until its goods are booked, so that
// nothing paid is ever lost: who books one says so here.
class IInAppPurchaseService {
 public:
  virtual ~IInAppPurchaseService() = default;
  virtual void Initialize() = 0;
  // Fails when the store can't be reached at all.
  virtual base::Task<InAppPurchaseResult> Purchase(shared::PackDefinition pack, std::string buyTrigger) = 0;
  virtual base::Task<ProductMetadata> GetMetadata(std::string productId) = 0;
  // The booking of a payment has ended. Only a booked one is confirmed with the store.
  virtual void FinishBooking(const std::string& transactionId, bool isBooked) = 0;
  // Paid for, not booked, and nobody is at it: the app ended in between, or the booking failed.
  virtual std::vector<shared::PendingPurchaseInfo> GetUnbookedPurchases() const = 0;
};

}  // namespace interfaces
