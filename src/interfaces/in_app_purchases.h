#pragma once

#include <boost/describe/enum.hpp>
#include <optional>
#include <string>

#include "base/error.h"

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

// How the device's store has answered an attempt to pay.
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

}  // namespace interfaces
