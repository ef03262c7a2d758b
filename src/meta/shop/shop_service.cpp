#include "meta/shop/shop_service.h"

#include "base/collections.h"
#include "base/log.h"

namespace meta {

using interfaces::InAppPurchaseResult;
using interfaces::PurchaseFailureReason;
using interfaces::RewardedAdViewResult;
using interfaces::ShopReceipt;

const shared::PackDefinition* ShopService::FindPack(const std::string& packId) const {
  return base::FindBy(*configService->Values().Packs, &shared::PackDefinition::Id, packId);
}

base::Task<ShopReceipt> ShopService::BuyPack(std::string packId, std::string buyTrigger) {
  const shared::PackDefinition* pack = FindPack(packId);
  if (!pack) co_return ShopReceipt{.ErrorMessage = "Unsupported pack ID '" + packId + "'"};
  if (!pack->IsPrimaryPack) co_return ShopReceipt{.ErrorMessage = "Not allowed to buy pack ID '" + packId + "'"};
  const interfaces::InteractionBlock block{*interactionBlockService};
  try {
    co_return co_await Pay(*pack, buyTrigger);
  } catch (...) {
    base::LogException(std::current_exception(), "Shop");
    co_return ShopReceipt{.ErrorMessage = "Unexpected error"};
  }
}

base::Task<ShopReceipt> ShopService::Pay(shared::PackDefinition pack, std::string buyTrigger) {
  if (!pack.DebitRealMoneyPack.empty()) {
    const auto paid = co_await MakeInAppPurchase(pack, buyTrigger);
    if (paid.Success) co_return co_await BookPayment({pack.Id, paid.TransactionId, buyTrigger});
    const bool isDuplicate = paid.FailureReason == PurchaseFailureReason::DuplicateTransaction;
    co_return ShopReceipt{.Canceled = paid.FailureReason == PurchaseFailureReason::UserCancelled,
                          .Duplicate = isDuplicate,
                          .GoodsFollow = isDuplicate,
                          .ErrorMessage = "Unsuccessful in-app purchase"};
  }
  if (!pack.DebitVideoId.empty()) {
    const auto watched = co_await adMobIntegrationService->ShowRewardedAd(pack.DebitVideoId);
    if (watched != RewardedAdViewResult::Success) {
      co_return ShopReceipt{.Canceled = watched == RewardedAdViewResult::Canceled,
                            .ErrorMessage = "Unsuccessful video ad view"};
    }
  }
  co_return co_await Book(pack.Id, "", buyTrigger);
}

base::Task<InAppPurchaseResult> ShopService::MakeInAppPurchase(shared::PackDefinition pack, std::string buyTrigger) {
  try {
    co_return co_await inAppPurchaseService->Purchase(pack, buyTrigger);
  } catch (...) {
    base::LogException(std::current_exception(), "Store");
    co_return InAppPurchaseResult::Failed(PurchaseFailureReason::PurchasingUnavailable);
  }
}

base::Task<ShopReceipt> ShopService::BookPayment(shared::PendingPurchaseInfo payment) {
  ShopReceipt receipt;
  try {
    receipt = co_await Book(payment.PackageId, payment.TransactionId, payment.BuyTrigger);
  } catch (...) {
    base::LogException(std::current_exception(), "Shop");
    receipt.ErrorMessage = "Unexpected error";
    inAppPurchaseService->FinishBooking(payment.TransactionId, false);
  }
  receipt.GoodsFollow = !receipt.Success;
  co_return receipt;
}

base::Task<ShopReceipt> ShopService::Book(std::string packId, std::string transactionId, std::string buyTrigger) {
  const auto reply = co_await metaGameFunctions->BuyPack(packId, transactionId, buyTrigger);
  ShopReceipt receipt;
  receipt.Success = reply && reply->ErrorCode == shared::RequestErrorCode::Success;
  if (reply) receipt.ErrorMessage = reply->ErrorText;
  if (reply && reply->Payload) {
    receipt.DropTableIndexResult = reply->Payload->DropTableIndexResult;
    receipt.DropTablePayout = reply->Payload->DropTablePayout;
    receipt.CreditedItems = reply->Payload->CreditedItems;
  }
  const bool costsMoney = !transactionId.empty();
  if (costsMoney) inAppPurchaseService->FinishBooking(transactionId, receipt.Success);
  if (!receipt.Success) {
    // The offer may be over, or no longer for him.
    if (!costsMoney) offersService->RefreshOffers().Forget();
    co_return receipt;
  }

  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::VipSystemEnabled))
    std::erase_if(receipt.CreditedItems, [](const auto& item) { return item.Id == shared::ItemConstants::VipPoint; });
  co_await AnnouncePurchase(packId, costsMoney);
  co_return receipt;
}

base::Task<> ShopService::AnnouncePurchase(std::string packId, bool costsMoney) {
  try {
    co_await offersService->RefreshOffers();
  } catch (...) {
    base::LogException(std::current_exception(), "Offers");
  }
  try {
    if (costsMoney) messageBus->PublishOnMainThread(interfaces::ShopMessages::PurchaseSuccessful{{}, packId});
  } catch (...) {
    base::LogException(std::current_exception(), "PurchaseSuccessful");
  }
}

base::Task<std::optional<interfaces::ProductMetadata>> ShopService::GetMetadata(std::string packId) {
  const shared::PackDefinition* pack = FindPack(packId);
  if (!pack || pack->DebitRealMoneyPack.empty()) co_return std::nullopt;
  co_return co_await inAppPurchaseService->GetMetadata(pack->DebitRealMoneyPack);
}

}  // namespace meta
