#pragma once

#include <memory>

#include "base/event.h"
#include "platform/store/device_store.h"
#include "statechart/fsm.h"

namespace meta {

// What the store says of a purchase.
struct PurchaseInfo {
  bool Success = false;
  std::string ProductId;
  // Only for a purchase that succeeded.
  std::string TransactionId;
  // Only for one that failed.
  interfaces::PurchaseFailureReason Reason{};
};
BOOST_DESCRIBE_STRUCT(PurchaseInfo, (), (Success, ProductId, TransactionId, Reason))

// One purchase in flight: turns the answer of the store into the result that its caller waits for.
class InAppPurchase final : public base::Owner {
 public:
  // `hasCaller` is false for a purchase that the store reports by itself.
  InAppPurchase(statechart::IFsmDomain& domain, std::string productId, bool hasCaller);
  ~InAppPurchase() { fsm->Dispose(); }

  const std::string& ProductId() const { return productId; }
  const std::string& TransactionId() const { return transactionId; }
  bool HasCaller() const { return hasCaller; }
  base::Task<interfaces::InAppPurchaseResult> Result() const { return completion.GetTask(); }

  void Process(PurchaseInfo info) { processEvent->Trigger(std::move(info)); }
  void Fail(PurchaseInfo info) { failedEvent->Trigger(std::move(info)); }
  // For a purchase that will never hear from the store.
  void GiveUp();

  // Raised only once, when the purchase has ended.
  base::Event<InAppPurchase&> Completed;

 private:
  void AddStates(const statechart::FsmCreateArgs& args);
  PurchaseInfo Check(const statechart::FsmArgs& args) const;
  void Complete(const PurchaseInfo& info);
  void End(interfaces::InAppPurchaseResult result);

  std::string productId;
  std::string transactionId;
  bool hasCaller;
  base::TaskSource<interfaces::InAppPurchaseResult> completion;
  statechart::IFsmEvent* processEvent = nullptr;
  statechart::IFsmEvent* failedEvent = nullptr;
  std::shared_ptr<statechart::IFsm> fsm;
};

}  // namespace meta
