#include "meta/shop/in_app_purchase_service.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "foundation/engine_console_logger.h"
#include "meta/shop/fsm_supervision_strategy.h"

namespace meta {

using interfaces::InAppPurchaseResult;
using interfaces::ProductMetadata;
using interfaces::PurchaseFailureReason;
using platform::StoreOrder;
using platform::StorePayment;
using statechart::FsmArgs;

void InAppPurchaseService::Connect() {
  if (!fsm) {
    fsm = domain->CreateFsm([this](const statechart::FsmCreateArgs& args) { AddStates(args); });
    fsm->GetTelemetry().SetLogCategory("InAppPurchaseService");
    fsm->GetTelemetry().AddLogger(std::make_shared<foundation::EngineConsoleLogger>());
    FsmSupervisionStrategy::Setup(*this, *fsm, 3, std::chrono::minutes{5},
                                  [this] { GiveUp("The purchase service has failed too often"); });
    fsm->Start();
  }
  wantsConnection = true;
  initializeEvent->Trigger();
}

void InAppPurchaseService::Dispose() {
  if (fsm) fsm->Dispose();
  pendingPurchases.clear();
}

void InAppPurchaseService::AddStates(const statechart::FsmCreateArgs& args) {
  initializeEvent = &args.Domain.CreateEvent("initializeEvent");
  initializedEvent = &args.Domain.CreateEvent("initializedEvent");
  initializeFailedEvent = &args.Domain.CreateEvent("initializeFailedEvent");
  purchaseEvent = &args.Domain.CreateEvent("purchaseEvent");
  processPurchaseEvent = &args.Domain.CreateEvent("processPurchaseEvent");
  purchaseFailedEvent = &args.Domain.CreateEvent("purchaseFailedEvent");

  auto& active = args.Editor.State("active");
  auto& outOfOrder = args.Editor.State("out of order");
  auto& inside = active.Nest();
  auto& standby = inside.State("standby");
  auto& initializing = inside.State("initializing");
  auto& retry = inside.Choice("retry?");
  auto& waiting = inside.State("waiting before retry");
  auto& ready = inside.State("ready");
  args.Editor.Initial("init").Transition().Target(standby);
  active.Events({*purchaseEvent, *processPurchaseEvent, *purchaseFailedEvent}).Defer();

  // A restarted chart connects again by itself.
  standby.Transition().Condition([this] { return wantsConnection; }).Target(initializing);
  standby.Event(*initializeEvent).Target(initializing);
  initializing.Entry([this] { store->Connect(GetProductIds(), *this); });
  initializing.Event(*initializedEvent).Effect([this] { initializationCompletion.TrySetResult(); }).Target(ready);
  initializing.Event(*initializeFailedEvent).Target(retry);
  retry.Transition().Condition([this] { return MayRetry(); }).Target(waiting);
  retry.Transition()
      .Effect([this](const FsmArgs& failure) {
        GiveUp("Shop initialization failed, reason: " + failure.Data<std::string>());
      })
      .Target(outOfOrder);
  waiting.Do([this] { return WaitBeforeRetry(); }).Transition().Target(initializing);
  ready.Event(*purchaseEvent).Effect([this](const FsmArgs& event) { InitiatePurchase(event.Data<StoreOrder>()); });
  ready.Event(*processPurchaseEvent).Effect([this](const FsmArgs& event) {
    const auto info = event.Data<PurchaseInfo>();
    InAppPurchase& purchase = GetOrCreate(info.ProductId, false);
    // The store reports open payments again after each connection.
    if (purchase.TransactionId().empty()) purchase.Process(info);
  });
  ready.Event(*purchaseFailedEvent).Effect([this](const FsmArgs& event) {
    const auto info = event.Data<PurchaseInfo>();
    GetOrCreate(info.ProductId, false).Fail(info);
  });
}

std::vector<std::string> InAppPurchaseService::GetProductIds() const {
  std::set<std::string> ids;
  for (const shared::PackDefinition& pack : *configService->Values().Packs) ids.insert(pack.DebitRealMoneyPack);
  ids.erase("");
  return {ids.begin(), ids.end()};
}

base::Task<> InAppPurchaseService::WaitBeforeRetry() {
  co_await base::RealSeconds(1);
}

void InAppPurchaseService::GiveUp(const std::string& reason) {
  base::LogWarning("{}", reason);
  fault = reason;
  initializationCompletion.TrySetError(std::make_exception_ptr(base::Error(reason)));
  for (const auto& [product, purchase] : std::map{pendingPurchases}) purchase->GiveUp();
}

base::Task<> InAppPurchaseService::BecomeReady() {
  co_await initializationCompletion.GetTask();
  if (!fault.empty()) throw base::Error(fault);
}

// --- The store

void InAppPurchaseService::OnConnected() {
  initializedEvent->Trigger();
}

void InAppPurchaseService::OnConnectionFailed(const std::string& reason) {
  base::LogWarning("Shop failed to initialize, reason: {}", reason);
  initializeFailedEvent->Trigger(reason);
}

void InAppPurchaseService::OnPaid(const StorePayment& payment) {
  // The profile may have listed the payment before the store reported it.
  if (bookedTransactions.contains(payment.TransactionId)) return Close(payment);
  openPayments[payment.TransactionId] = payment;
  processPurchaseEvent->Trigger(PurchaseInfo{true, payment.ProductId, payment.TransactionId});
}

void InAppPurchaseService::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) {
  purchaseFailedEvent->Trigger(PurchaseInfo{.ProductId = productId, .Reason = reason});
}

// --- Purchases

base::Task<std::optional<ProductMetadata>> InAppPurchaseService::FindProduct(std::string productId) {
  if (const auto known = store->FindProduct(productId)) co_return known;
  const auto ids = GetProductIds();
  if (!base::Contains(ids, productId)) co_return std::nullopt;
  co_await store->AddProducts(ids);
  co_return store->FindProduct(productId);
}

base::Task<InAppPurchaseResult> InAppPurchaseService::Purchase(shared::PackDefinition pack, std::string buyTrigger) {
  co_await BecomeReady();
  const std::string product = pack.DebitRealMoneyPack;
  if (!co_await FindProduct(product)) co_return InAppPurchaseResult::Failed();
  const bool joinsAnother = pendingPurchases.contains(product);
  const auto result = GetOrCreate(product, true).Result();
  if (!joinsAnother) purchaseEvent->Trigger(StoreOrder{product, pack.Id, buyTrigger});
  co_return co_await result;
}

base::Task<ProductMetadata> InAppPurchaseService::GetMetadata(std::string productId) {
  co_await BecomeReady();
  const auto product = co_await FindProduct(productId);
  co_return product.value_or(ProductMetadata{"error", "error", "error", "error", 0});
}

InAppPurchase& InAppPurchaseService::GetOrCreate(const std::string& productId, bool hasCaller) {
  auto& purchase = pendingPurchases[productId];
  if (!purchase) {
    purchase = std::make_shared<InAppPurchase>(*domain, productId, hasCaller);
    purchase->Completed.Subscribe(*this, [this](InAppPurchase& completed) { OnCompleted(completed); });
  }
  return *purchase;
}

void InAppPurchaseService::InitiatePurchase(const StoreOrder& order) try { store->Buy(order); } catch (...) {
  base::LogException(std::current_exception(), "Store");
  GetOrCreate(order.ProductId, true).GiveUp();
}

// A purchase with a caller stays until the caller has booked it.
void InAppPurchaseService::OnCompleted(InAppPurchase& purchase) {
  const bool isPaid = !purchase.TransactionId().empty();
  if (isPaid && purchase.HasCaller()) return;
  Remove(purchase.ProductId());
  if (isPaid) messageBus->PublishOnMainThread(interfaces::ShopMessages::UnbookedPurchaseFound{});
}

// Keeps the purchase until the end of the frame, as it may be running right now.
void InAppPurchaseService::Remove(const std::string& productId) {
  const auto purchase = pendingPurchases.extract(productId);
  if (purchase) base::MainLoop::Current().AtEndOfFrame([kept = purchase.mapped()] {});
}

void InAppPurchaseService::FinishBooking(const std::string& transactionId, bool isBooked) {
  const auto purchase = std::find_if(pendingPurchases.begin(), pendingPurchases.end(),
                                     [&](const auto& one) { return one.second->TransactionId() == transactionId; });
  if (purchase != pendingPurchases.end()) Remove(purchase->first);
  if (!isBooked) return;
  bookedTransactions.insert(transactionId);
  // Nothing is open here if another device has paid.
  const auto payment = openPayments.extract(transactionId);
  if (payment) Close(payment.mapped());
}

void InAppPurchaseService::Close(const StorePayment& payment) try {
  store->Confirm(payment.TransactionId);
  TrackRevenue(payment);
} catch (...) {
  base::LogException(std::current_exception(), "Store");
}

// Called when a payment is closed, so that each counts only once.
void InAppPurchaseService::TrackRevenue(const StorePayment& payment) try {
  const auto product = store->FindProduct(payment.ProductId);
  if (product) adjustService->TrackPurchase(product->LocalizedPrice, product->IsoCurrencyCode, payment.TransactionId);
} catch (const std::exception& error) {
  base::LogWarning("The payment {} isn't tracked: {}", payment.TransactionId, error.what());
}

std::vector<shared::PendingPurchaseInfo> InAppPurchaseService::GetUnbookedPurchases() const {
  std::vector<shared::PendingPurchaseInfo> unbooked;
  for (const auto& [transactionId, payment] : openPayments) {
    if (!pendingPurchases.contains(payment.ProductId))
      unbooked.push_back({payment.PackId, transactionId, payment.BuyTrigger});
  }
  if (const auto* profile = playerProfileService->MyPrivateProfile()) {
    for (const shared::PendingPurchaseInfo& one : profile->PendingPurchases) {
      const bool isKnown = openPayments.contains(one.TransactionId) || bookedTransactions.contains(one.TransactionId);
      if (!isKnown && !IsPackInFlight(one.PackageId)) unbooked.push_back(one);
    }
  }
  return unbooked;
}

bool InAppPurchaseService::IsPackInFlight(const std::string& packId) const {
  const auto* pack = base::FindBy(*configService->Values().Packs, &shared::PackDefinition::Id, packId);
  return pack && pendingPurchases.contains(pack->DebitRealMoneyPack);
}

}  // namespace meta
