#pragma once

#include <map>
#include <set>

#include "backend/config/config_service.h"
#include "backend/integrations/adjust_service.h"
#include "base/container.h"
#include "foundation/message_bus.h"
#include "interfaces/player_profile.h"
#include "meta/shop/in_app_purchase.h"

namespace meta {

// Takes money through the store of the device. Requests and answers that come before the store is ready wait until it
// is. A payment stays open in the store until its goods are booked, so that nothing paid for is ever lost.
// `FinishBooking` closes it.
class InAppPurchaseService final : public platform::IStoreListener, public base::Owner {
 public:
  static constexpr int MostConnections = 60;

  // Called by the boot, through the shop.
  void Connect();
  void Dispose();

  // Fails when the store can't be reached at all.
  base::Task<interfaces::InAppPurchaseResult> Purchase(shared::PackDefinition pack, std::string buyTrigger);
  base::Task<interfaces::ProductMetadata> GetMetadata(std::string productId);
  // Call this when the booking of a payment has ended. Only a booked payment is confirmed with the store.
  void FinishBooking(const std::string& transactionId, bool isBooked);
  // Paid for, but neither booked nor being booked: the app ended in between, or the booking failed.
  std::vector<shared::PendingPurchaseInfo> GetUnbookedPurchases() const;

  void OnConnected() override;
  void OnConnectionFailed(const std::string& reason) override;
  void OnPaid(const platform::StorePayment& payment) override;
  void OnPurchaseFailed(const std::string& productId, interfaces::PurchaseFailureReason reason) override;

 private:
  void AddStates(const statechart::FsmCreateArgs& args);
  std::vector<std::string> GetProductIds() const;
  bool MayRetry() { return connectionsLeft-- > 1; }
  base::Task<> WaitBeforeRetry();
  void GiveUp(const std::string& reason);
  // Fails when the service has given up.
  base::Task<> BecomeReady();
  // A product that came with the latest design is made known to the store first.
  base::Task<std::optional<interfaces::ProductMetadata>> FindProduct(std::string productId);

  InAppPurchase& GetOrCreate(const std::string& productId, bool hasCaller);
  void InitiatePurchase(const platform::StoreOrder& order);
  void OnCompleted(InAppPurchase& purchase);
  void Remove(const std::string& productId);
  void Close(const platform::StorePayment& payment);
  void TrackRevenue(const platform::StorePayment& payment);
  bool IsPackInFlight(const std::string& packId) const;

  statechart::IFsmEvent* initializeEvent = nullptr;
  statechart::IFsmEvent* initializedEvent = nullptr;
  statechart::IFsmEvent* initializeFailedEvent = nullptr;
  statechart::IFsmEvent* purchaseEvent = nullptr;
  statechart::IFsmEvent* processPurchaseEvent = nullptr;
  statechart::IFsmEvent* purchaseFailedEvent = nullptr;
  std::shared_ptr<statechart::IFsm> fsm;
  bool wantsConnection = false;
  int connectionsLeft = MostConnections;
  base::TaskSource<> initializationCompletion;
  // Why the service has given up; empty while it works.
  std::string fault;

  // By product: the store handles one purchase of each at a time.
  std::map<std::string, std::shared_ptr<InAppPurchase>> pendingPurchases;
  // Payments that the store has not been told to close, by transaction.
  std::map<std::string, platform::StorePayment> openPayments;
  // In this run. The player's profile still lists them for a moment.
  std::set<std::string> bookedTransactions;

  base::Inject<platform::IDeviceStore> store;
  base::Inject<statechart::IFsmDomain> domain;
  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::IAdjustService> adjustService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta
