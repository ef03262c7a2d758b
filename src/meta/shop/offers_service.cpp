#include "meta/shop/offers_service.h"

#include <algorithm>
#include <set>

#include "base/log.h"
#include "base/wait.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"

namespace meta {

using interfaces::FlyingRewardsMessages;
using interfaces::PurchaseSuccessPopupUiData;
using interfaces::ShopReceipt;
using interfaces::UiCanvasList;
using shared::RunningOffer;
using shared::RunningOfferPack;

namespace {

// Equal priorities keep the order of the service.
template <class T>
void SortByPriority(std::vector<T>& list) {
  std::stable_sort(list.begin(), list.end(),
                   [](const T& left, const T& right) { return left.Priority > right.Priority; });
}

std::vector<RunningOfferPack> PacksOf(const std::vector<RunningOffer>& offers) {
  std::vector<RunningOfferPack> all;
  for (const RunningOffer& offer : offers) {
    auto packs = offer.Packs;
    SortByPriority(packs);
    all.insert(all.end(), packs.begin(), packs.end());
  }
  return all;
}

}  // namespace

shell::AlertPopupUiData DescribeFailure(const ShopReceipt& receipt, const shell::L10N& l10n) {
  shell::AlertPopupUiData alert;
  if (receipt.GoodsFollow) {
    alert.HeaderText = l10n.GetText("PurchasePaidPopup.Header");
    alert.MessageText = l10n.GetText("PurchasePaidPopup.Copy");
  } else {
    alert.HeaderText = l10n.GetText(receipt.Canceled ? "Generic.Canceled" : "ErrorReloadPopup.Header");
    alert.MessageText = l10n.GetText(receipt.Canceled ? "PurchaseCanceledPopup.Header" : "PurchaseErrorPopup.Header");
  }
  return alert;
}

void OffersService::Initialize() {
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(*this, [this](const auto&) {
    if (!isRefreshingExpiredOffers && CheckRefreshOffers()) RefreshExpiredOffers().Forget();
  });
  messageBus->Subscribe<interfaces::PlayerProfileMessages::PlayerLevelChanged>(
      *this, [this](const auto&) { RefreshOffers().Forget(); });
}

// --- The running offers

// Requests run one after the other and are never merged: the next reply knows what was bought in between.
base::Task<> OffersService::RefreshOffers() {
  return latestRefresh = RefreshAfter(latestRefresh);
}

base::Task<> OffersService::RefreshAfter(base::Task<> previous) {
  // If the previous refresh fails, its own caller handles that.
  co_await base::WhenAny(*this, {previous});
  const auto reply = co_await metaGameFunctions->RefreshOffers();
  if (!reply || reply->ErrorCode != shared::RequestErrorCode::Success || !reply->Payload) co_return;
  runningOffers = reply->Payload->RunningOffers;
  offerInterstitialService->RefreshInterstitialHistory(reply->Payload->InterstitialHistoryEntries);
  messageBus->PublishOnMainThread(interfaces::OffersMessages::OffersUpdated{});
}

bool OffersService::CheckRefreshOffers() {
  const base::TimePoint now = serverClock->UtcServer();
  const auto* profile = playerProfileService->MyPublicProfile();
  const auto isOver = [now](const auto& one) { return one.EndTime && *one.EndTime < now; };
  const auto isOutgrown = [profile](const RunningOffer& offer) {
    return profile && offer.MaxLevel && *offer.MaxLevel < profile->Level;
  };
  auto removed =
      std::erase_if(runningOffers, [&](const RunningOffer& offer) { return isOutgrown(offer) || isOver(offer); });
  for (RunningOffer& offer : runningOffers) removed += std::erase_if(offer.Packs, isOver);
  return removed > 0;
}

base::Task<> OffersService::RefreshExpiredOffers() {
  constexpr double SecondsOfRest = 2;
  isRefreshingExpiredOffers = true;
  try {
    co_await RefreshOffers();
  } catch (...) {
    base::LogException(std::current_exception(), "Offers");
  }
  co_await base::RealSeconds(SecondsOfRest);
  isRefreshingExpiredOffers = false;
}

std::vector<RunningOffer> OffersService::GetAllRunningOffers() const {
  auto offers = runningOffers;
  // The app learns of some packs only at its next start: their place would be empty. Not dropped when they arrive,
  // since the start loads them together with the new design.
  const auto isUnknown = [this](const RunningOfferPack& pack) {
    return !ecoScalingService->GetScaledPackDefinition(pack.PackageId);
  };
  std::erase_if(offers,
                [&](RunningOffer& offer) { return std::erase_if(offer.Packs, isUnknown) > 0 && offer.Packs.empty(); });
  SortByPriority(offers);
  return offers;
}

std::vector<RunningOfferPack> OffersService::GetAllRunningOfferPacks() const {
  return PacksOf(GetAllRunningOffers());
}

std::vector<RunningOffer> OffersService::GetRunningOffersBySpot(const std::string& spot) const {
  auto offers = GetAllRunningOffers();
  std::erase_if(offers, [&](const RunningOffer& offer) {
    return std::none_of(offer.OfferSpots.begin(), offer.OfferSpots.end(),
                        [&](const shared::OfferSpot& one) { return one.Id == spot; });
  });
  return offers;
}

std::vector<RunningOfferPack> OffersService::GetRunningOfferPacksBySpot(const std::string& spot) const {
  return PacksOf(GetRunningOffersBySpot(spot));
}

// --- Buying

base::Task<> OffersService::BuyPackageWithResultFlow(shared::PackDefinition pack, std::string buyTrigger) {
  if (const auto* missing = shared::ItemListExtensions::FindMissing(inventoryService->Inventory(), pack.DebitItems)) {
    inventoryService->ShowOutOfCurrencyPopup(*missing);
    co_return;
  }
  if (pack.DebitTimer && timerService->IsTimerRunning(pack.Id)) {
    messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, l10n->GetText("Generic.AvailableLater")});
    co_return;
  }
  messageBus->PublishOnMainThread(FlyingRewardsMessages::ClearTargets{});
  const auto receipt = co_await shopService->BuyPack(pack.Id, buyTrigger);
  mainThreadDispatcher->Post(*this, [this, receipt] { ShowPurchaseResult(receipt); });
}

void OffersService::ShowPurchaseResult(const ShopReceipt& receipt) {
  if (receipt.Success) {
    uiSystem->Open(uiCatalog->PurchaseSuccessPopup, UiCanvasList::Popups,
                   PurchaseSuccessPopupUiData{{}, receipt.CreditedItems});
    return;
  }
  auto alert = DescribeFailure(receipt, *l10n);
  if (receipt.GoodsFollow) alert.OkAction = [this] { CheckPendingPurchases(nullptr); };
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups, std::move(alert));
}

// --- Paid for, but not booked

void OffersService::CheckPendingPurchases(std::function<void()> onComplete) {
  if (pendingPurchases.IsDone()) pendingPurchases = BookPendingPurchases();
  if (onComplete) base::CallAfter(*this, pendingPurchases, std::move(onComplete)).Forget();
}

// Tries each once, also those that are paid while the player sees what an earlier one has brought.
base::Task<> OffersService::BookPendingPurchases() {
  std::set<std::string> tried;
  for (;;) {
    auto payments = inAppPurchaseService->GetUnbookedPurchases();
    std::erase_if(payments, [&](const auto& payment) { return tried.contains(payment.TransactionId); });
    if (payments.empty()) co_return;
    tried.insert(payments.front().TransactionId);
    try {
      co_await BookPendingPurchase(payments.front());
    } catch (...) {
      base::LogException(std::current_exception(), "Pending purchase");
    }
  }
}

base::Task<> OffersService::BookPendingPurchase(shared::PendingPurchaseInfo payment) {
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  const auto receipt = co_await shopService->BookPayment(payment);
  if (!receipt.Success) throw base::Error(payment.TransactionId + " is not booked yet: " + receipt.ErrorMessage);
  auto items = receipt.CreditedItems;
  items.insert(items.end(), receipt.DropTablePayout.begin(), receipt.DropTablePayout.end());
  co_await foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->PurchaseSuccessPopup,
                                  UiCanvasList::ForegroundScreens, {PurchaseSuccessPopupUiData{{}, std::move(items)}});
}

}  // namespace meta
