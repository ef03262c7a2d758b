#include "meta/shop/in_app_purchase.h"

#include "base/log.h"
#include "foundation/engine_console_logger.h"
#include "meta/shop/fsm_supervision_strategy.h"

namespace meta {

using interfaces::InAppPurchaseResult;
using statechart::FsmArgs;

InAppPurchase::InAppPurchase(statechart::IFsmDomain& domain, std::string product, bool isAwaited)
    : productId(std::move(product)), hasCaller(isAwaited) {
  fsm = domain.CreateFsm([this](const statechart::FsmCreateArgs& args) { AddStates(args); });
  FsmSupervisionStrategy::Setup(*this, *fsm, 3, std::chrono::minutes{5}, [this] { GiveUp(); });
  fsm->GetTelemetry().SetLogCategory("InAppPurchase:" + productId);
  fsm->GetTelemetry().AddLogger(std::make_shared<foundation::EngineConsoleLogger>());
  fsm->Start();
}

void InAppPurchase::AddStates(const statechart::FsmCreateArgs& args) {
  processEvent = &args.Domain.CreateEvent("processEvent");
  failedEvent = &args.Domain.CreateEvent("failedEvent");
  auto& pending = args.Editor.State("pending");
  auto& fin = args.Editor.Final("fin");
  args.Editor.Initial("init").Transition().Target(pending);
  pending.Event(*processEvent).Effect([this](const FsmArgs& event) { Complete(Check(event)); }).Target(fin);
  pending.Event(*failedEvent)
      .Effect([this](const FsmArgs& event) {
        const PurchaseInfo info = Check(event);
        base::LogWarning("info.failureReason = {}", base::NameOf(info.Reason));
        End(InAppPurchaseResult::Failed(info.Reason));
      })
      .Target(fin);
}

PurchaseInfo InAppPurchase::Check(const FsmArgs& args) const {
  auto info = args.Data<PurchaseInfo>();
  if (info.ProductId.empty()) throw base::Error("Missing product");
  if (info.ProductId != productId) throw base::Error("Unexpected product");
  return info;
}

void InAppPurchase::Complete(const PurchaseInfo& info) {
  transactionId = info.TransactionId;
  End(InAppPurchaseResult::Paid(info.TransactionId));
}

void InAppPurchase::GiveUp() {
  End(InAppPurchaseResult::Failed());
}

void InAppPurchase::End(InAppPurchaseResult result) {
  if (completion.IsDone()) return;
  Completed.Raise(*this);
  completion.TrySetResult(std::move(result));
}

}  // namespace meta
