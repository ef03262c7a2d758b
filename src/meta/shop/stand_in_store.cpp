#include "meta/shop/stand_in_store.h"

#include <algorithm>

#include "base/file.h"
#include "base/guid.h"
#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"
#include "shell/texts/text_format.h"

namespace meta {

using interfaces::PurchaseFailureReason;
using shared::Money;
using shared::RequestErrorCode;

void StandInStore::Initialize() {
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPrivateProfileUpdated>(*this, [this](const auto&) {
    if (isConnected && !hasReported) ReportOpenPayments().Forget();
  });
}

void StandInStore::Connect(std::vector<std::string> productIds, platform::IStoreListener& storeListener) {
  products.insert(productIds.begin(), productIds.end());
  listener = &storeListener;
  isConnected = false;
  Answer().Forget();
}

base::Task<> StandInStore::Answer() {
  co_await base::RealSeconds(settings.secondsToConnect);
  if (settings.failedConnections > 0) {
    --settings.failedConnections;
    co_return listener->OnConnectionFailed("no answer");
  }
  isConnected = true;
  hasReported = false;
  listener->OnConnected();
  if (IsLoggedIn()) co_await ReportOpenPayments();
}

base::Task<> StandInStore::ReportOpenPayments() {
  hasReported = true;
  InheritPayments();
  const std::string player = firebaseService->GetCurrentUserId();
  for (const KeptPayment& payment : Load()) {
    if (payment.PlayerId != player) continue;
    if (co_await TellService(payment)) {
      listener->OnPaid(payment);
    } else {
      base::LogError("The service knows nothing to sell for the payment {}", payment.TransactionId);
    }
  }
}

void StandInStore::InheritPayments() const {
  const std::string& lost = signIn->LostUserId();
  if (lost.empty()) return;
  auto payments = Load();
  bool hasInherited = false;
  for (KeptPayment& payment : payments) {
    if (payment.PlayerId != lost) continue;
    payment.PlayerId = firebaseService->GetCurrentUserId();
    hasInherited = true;
  }
  if (hasInherited) Save(payments);
}

base::Task<> StandInStore::AddProducts(std::vector<std::string> productIds) {
  products.insert(productIds.begin(), productIds.end());
  co_return;
}

std::optional<interfaces::ProductMetadata> StandInStore::FindProduct(const std::string& productId) const try {
  if (!products.contains(productId)) return std::nullopt;
  const Money price = shared::PriceUtil::ProductIdToPrice(productId, shared::Store::Google,
                                                          *configService->Values().ShopPrice, Money::Eur);
  const std::int64_t cents = price.AmountCents();
  const std::string amount = shell::GetFormattedNumber(cents / 100) + shell::CurrentNumberStyle().DecimalSeparator +
                             fmt::format("{:02}", cents % 100);
  return interfaces::ProductMetadata{.LocalizedPriceString = l10n->GetText("Generic.Price", {amount}),
                                     .LocalizedTitle = productId,
                                     .IsoCurrencyCode = Money::Eur,
                                     .LocalizedPrice = price.AmountDouble()};
} catch (const base::Error& error) {
  base::LogWarning("{} can't be sold: {}", productId, error.what());
  return std::nullopt;
}

void StandInStore::Buy(platform::StoreOrder order) {
  const std::string player = firebaseService->GetCurrentUserId();
  const auto payments = Load();
  const bool isOpen = std::any_of(payments.begin(), payments.end(), [&](const KeptPayment& payment) {
    return payment.ProductId == order.ProductId && payment.PlayerId == player;
  });
  if (isOpen) return listener->OnPurchaseFailed(order.ProductId, PurchaseFailureReason::DuplicateTransaction);
  if (settings.refusal) return listener->OnPurchaseFailed(order.ProductId, *settings.refusal);
  AskPlayer(std::move(order));
}

// In front of the blocker, which covers all usual popups during a purchase.
void StandInStore::AskPlayer(platform::StoreOrder order) {
  const auto product = FindProduct(order.ProductId);
  shell::ConfirmPopupUiData question;
  question.HeaderText = l10n->GetText("StorePopup.Header");
  question.MessageText = l10n->GetText("StorePopup.Copy", {product ? product->LocalizedPriceString : ""});
  question.ConfirmAction = [this, order] { Pay(order).Forget(); };
  question.CancelAction = [this, order] {
    listener->OnPurchaseFailed(order.ProductId, PurchaseFailureReason::UserCancelled);
  };
  question.CloseOnBackButton = true;
  question.CostsMoney = true;
  uiSystem->Open(uiCatalog->ConfirmPopup, interfaces::UiCanvasList::ForegroundPopups, std::move(question));
}

// First the file, then the service, then the app: whenever the app ends, the next start knows of the payment.
base::Task<> StandInStore::Pay(platform::StoreOrder order) {
  const KeptPayment payment{{order, base::Guid::New().ToText()}, firebaseService->GetCurrentUserId()};
  try {
    auto payments = Load();
    payments.push_back(payment);
    Save(payments);
  } catch (...) {
    base::LogException(std::current_exception(), "Store");
    co_return listener->OnPurchaseFailed(order.ProductId, PurchaseFailureReason::Unknown);
  }
  if (co_await TellService(payment)) co_return listener->OnPaid(payment);
  // Also if the file can't be changed: the player mustn't wait for ever.
  base::RunLogged([&] { Confirm(payment.TransactionId); }, "Store");
  listener->OnPurchaseFailed(order.ProductId, PurchaseFailureReason::PurchasingUnavailable);
}

base::Task<bool> StandInStore::TellService(KeptPayment payment) {
  constexpr double SecondsBetweenTries = 10;
  for (;;) {
    const auto reply = co_await metaGameFunctions->AddPurchase({.PackageId = payment.PackId,
                                                                .TransactionId = payment.TransactionId,
                                                                .Store = shared::Store::Google,
                                                                .BuyTrigger = payment.BuyTrigger});
    // A payment that didn't get through is reported again at the next start.
    if (!reply || reply->ErrorCode == RequestErrorCode::ConnectionError) co_return true;
    if (reply->ErrorCode != RequestErrorCode::Failed) co_return reply->ErrorCode == RequestErrorCode::Success;
    // The player doesn't wait: he reads that the goods follow.
    listener->OnPurchaseFailed(payment.ProductId, PurchaseFailureReason::DuplicateTransaction);
    co_await base::RealSeconds(SecondsBetweenTries);
  }
}

void StandInStore::Confirm(const std::string& transactionId) {
  confirmed.insert(transactionId);
  Save(Load());
}

// A file that can't be read is an error, so that the payments in it are never overwritten.
std::vector<KeptPayment> StandInStore::Load() const {
  const auto text = base::ReadFile(file);
  auto payments = text ? base::FromJson<std::vector<KeptPayment>>(*text) : std::vector<KeptPayment>{};
  std::erase_if(payments, [this](const KeptPayment& payment) { return confirmed.contains(payment.TransactionId); });
  return payments;
}

void StandInStore::Save(const std::vector<KeptPayment>& payments) const {
  base::WritePrivateFile(file, base::ToJson(payments));
}

}  // namespace meta
