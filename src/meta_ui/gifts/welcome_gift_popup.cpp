#include "meta_ui/gifts/welcome_gift_popup.h"

#include "interfaces/flying_rewards.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;

void WelcomeGiftPopupPresenter::OnLoaded() {
  CollectButton->Clicked.Subscribe(*this, [this] { Collect().Forget(); });
}

void WelcomeGiftPopupPresenter::OnSetUiData() {
  const auto pack = ecoScalingService->GetScaledPackDefinition(UiData->PackageId);
  ItemListWidget->FillList(pack ? pack->CreditItems : std::vector<shared::Item>{});
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  tracker->Ftue(backend::FuteSteps::WelcomeGiftStart, {});
  LetCollect(true);
}

void WelcomeGiftPopupPresenter::LetCollect(bool canCollect) {
  CollectButton->SetInteractable(canCollect);
  TapToCloseHint->SetActive(canCollect);
  if (Pulse) Pulse->SetActive(!canCollect);
}

base::Task<> WelcomeGiftPopupPresenter::Collect() {
  LetCollect(false);
  const auto receipt = co_await shopService->BuyPack(UiData->PackageId, "Onboarding");
  if (Pulse) Pulse->SetActive(false);
  if (receipt.Success) {
    tracker->Ftue(backend::FuteSteps::WelcomeGiftCollected, {});
    LetItemsFly();
  } else {
    // The voucher is still there, so the gift comes again with the next visit to the lobby.
    Complete();
    Close();
  }
}

void WelcomeGiftPopupPresenter::LetItemsFly() {
  engine::Sequence flights{WhileOpen()};
  for (const ItemBoxWidget* box : ItemListWidget->ListItems()) {
    flights.Append([this, box = engine::Handle{box}] {
      if (!box) return;
      messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
          {}, box->GetItem(), &box->GetNode(), interfaces::FlyingRewardsStyle::MultipleFew});
    });
    flights.AppendInterval(SecondsForItem);
  }
  flights.AppendInterval(SecondsForLastFlight).Append([this] { Close(); });
}

void WelcomeGiftPopupPresenter::Complete() {
  if (!UiData) return;
  if (const auto complete = std::exchange(UiData->CompleteAction, nullptr)) complete();
}

}  // namespace meta_ui
