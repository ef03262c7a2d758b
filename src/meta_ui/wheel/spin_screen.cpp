#include "meta_ui/wheel/spin_screen.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta/shop/offers_service.h"
#include "meta_ui/scaling/bonus.h"
#include "meta_ui/wheel/reward_chance_popup.h"
#include "shared/design/item_list.h"
#include "shell/screens/popups.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using interfaces::UiCanvasList;
using shared::OfferSpotNames;
using shell::LocaKeyHelper;

namespace {

constexpr const char* DailySpinScreenReferrer = "DailySpinScreen";

}  // namespace

void SpinScreenPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  TapToContinueButton->Clicked.Subscribe(*this, [this] { Continue(); });
  ShowOddsButton->Clicked.Subscribe(*this, [this] { ShowOdds(); });
  RewardWheelView->SpinWheelButton->Clicked.Subscribe(*this, [this] { BuySpin(WhileOpen(), *this).Forget(); });
  DoubleRewardsButton->Clicked.Subscribe(*this, [this] { BuyDoubledSpin(WhileOpen(), *this).Forget(); });
  Content->On("StartCountUp", *this, [this] { CountUp(); });
  Content->On("ResetWheel", *this, [this] { GoOnAfterReset(); });
  Content->On("Finished", *this, [this] { Finish(); });
}

void SpinScreenPresenter::OnBeforeOpen() {
  RewardWheelView->OnSpinStart.Subscribe(WhileOpen(), [this] {
    BlockForSpin();
    Content->SetTrigger("SpinStart");
  });
  RewardWheelView->OnSpinEnd.Subscribe(WhileOpen(), [this] { Content->SetTrigger("SpinCompleted"); });
  messageBus->Subscribe<interfaces::EcoScalingMessages::TiersUpdated>(WhileOpen(),
                                                                      [this](const auto&) { RefreshUnlessSpinning(); });
  messageBus->Subscribe<interfaces::RewardedAdMessages::RewardedAdLoaded>(WhileOpen(), [this](const auto& message) {
    if (isDailySpin && message.VideoId == interfaces::RewardedAdVideoIds::DailyBonus) RefreshUnlessSpinning();
  });
  messageBus->Subscribe<interfaces::OffersMessages::OffersUpdated>(WhileOpen(), [this](const auto&) {
    if (isSpinning) return;
    const auto pack = FindPack(UiData->OfferSpot);
    if (!pack) return Close();
    // The same wheel stays as it is: it would ask for its price again.
    if (pack->PackageId != currentPackageId) RefreshForPack(pack->PackageId);
    RefreshVideoOffer();
  });
}

void SpinScreenPresenter::OnSetUiData() {
  isSpinning = false;
  const auto pack = FindPack(UiData->OfferSpot);
  if (!pack) {
    base::LogError("No offer pack found for current offer spot.");
    return Close();
  }
  isDailySpin = UiData->OfferSpot == OfferSpotNames::DailySpin;
  Content->SetBool("IsFreeSpin", isDailySpin);
  ResetScreen(pack->PackageId);
  if (UiData->OfferSpot == OfferSpotNames::GoldenSpin && UiData->Referrer != DailySpinScreenReferrer) {
    notificationBadgeService->MarkBadgeSeen(interfaces::NotificationBadgeId::GoldenSpin);
  }
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName + "_" + pack->PackageId, UiData->Referrer);
}

void SpinScreenPresenter::OnClosed() {
  priceRequest.Stop();
  RewardWheelView->ResetWheel();
  // A player who leaves without "Continue" hasn't been shown his new rank yet.
  playerProfileService->CheckPendingVipRankUps(nullptr, false, UiCanvasList::ForegroundScreens);
}

bool SpinScreenPresenter::BackButtonPressed() {
  if (!isSpinning) Close();
  return true;
}

std::optional<shared::RunningOfferPack> SpinScreenPresenter::FindPack(const std::string& spot) const {
  const auto packs = offersService->GetRunningOfferPacksBySpot(spot);
  return packs.empty() ? std::nullopt : std::optional{packs.front()};
}

void SpinScreenPresenter::ResetScreen(const std::string& packageId) {
  rewardItem.reset();
  RefreshForPack(packageId);
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  TapToContinueButton->SetInteractable(true);
  Content->SetTrigger("Start");
}

void SpinScreenPresenter::RefreshForPack(const std::string& packageId) {
  currentPackageId = packageId;
  InitWheel();
  EcoScaleBenefitWidget->InitWithPackageId(packageId, false, false);
  RefreshBonus(packageId);
  RefreshPreview();
  RefreshVideoOffer();
}

void SpinScreenPresenter::RefreshUnlessSpinning() {
  if (!isSpinning) RefreshForPack(currentPackageId);
}

void SpinScreenPresenter::InitWheel() {
  isSpinning = false;
  priceRequest.Stop();
  RewardWheelView->InitWheel(
      ecoScalingService->GetDropTableRewards(currentPackageId).value_or(std::vector<shared::Item>{}));
  ShowPrice();
}

void SpinScreenPresenter::ShowPrice() {
  const auto pack = ecoScalingService->GetScaledPackDefinition(currentPackageId);
  const bool costsMoney = pack && !pack->DebitTimer && !pack->DebitRealMoneyPack.empty();
  RewardWheelView->SpinWheelButtonLoading->SetActive(costsMoney);
  if (costsMoney) {
    RewardWheelView->DisableSpinButton();
    priceRequest = AskForPrice(WhileOpen(), *this);
    return;
  }
  l10n->SetText(RewardWheelView->SpinWheelButtonText.Get(), "Spin.SpinButton");
  RewardWheelView->EnableSpinButton();
}

base::Routine SpinScreenPresenter::AskForPrice(base::Owner&, SpinScreenPresenter& screen) {
  std::optional<interfaces::ProductMetadata> metadata;
  try {
    metadata = co_await screen.shopService->GetMetadata(screen.currentPackageId);
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "The price of a spin");
  }
  const bool hasPrice = metadata && !metadata->LocalizedPriceString.empty();
  screen.RewardWheelView->SpinWheelButtonText->SetText(hasPrice ? metadata->LocalizedPriceString
                                                                : screen.l10n->GetText("Generic.Error"));
  screen.RewardWheelView->SpinWheelButtonLoading->SetActive(false);
  screen.RewardWheelView->EnableSpinButton();
}

void SpinScreenPresenter::RefreshBonus(const std::string& packageId) {
  BonusContainer->SetActive(false);
  const auto rule = ecoScalingService->GetEcoScalingPack(packageId);
  if (!rule) return;
  const float factor =
      ecoScalingService->GetCurrentScaleFactor(rule->EcoScalingGroupId, rule->EcoScalingFeature.FeatureId);
  BonusContainer->SetActive(factor != 1);
  l10n->SetText(BonusTypeText.Get(), LocaKeyHelper::GetEcoScaleGroupBonusKey(rule->EcoScalingGroupId));
  BonusValueText->SetText(ScalingBonus::TextOf(factor));
}

void SpinScreenPresenter::RefreshPreview() {
  const auto prizes = ecoScalingService->GetScaledDropTableRewards(currentPackageId);
  const std::string bestText =
      prizes.empty() ? "" : LocaKeyHelper::GetItemIconAmountText(shared::ItemHelper::GetMostValuableItem(prizes));
  if (isDailySpin) {
    l10n->SetText(TitleText.Get(), "Spin.DailyFreeSpin.Title");
    l10n->SetText(PreviewText.Get(), "Spin.DailyFreeSpin.Copy", {bestText});
    return;
  }
  l10n->SetText(TitleText.Get(), "Spin.GoldenSpin.Title");
  const auto pack = ecoScalingService->GetScaledPackDefinition(currentPackageId);
  for (const shared::Item& item : pack ? pack->CreditItems : std::vector<shared::Item>{}) {
    if (item.Id != shared::ItemConstants::VipPoint) continue;
    return l10n->SetText(PreviewText.Get(), "Spin.GoldenSpin.Copy",
                         {bestText, LocaKeyHelper::GetItemIconAmountText(item)});
  }
  l10n->SetText(PreviewText.Get(), "Spin.GoldenSpin.CopyNoVip", {bestText});
}

void SpinScreenPresenter::RefreshVideoOffer() {
  VideoAdsContainer->SetActive(false);
  if (!isDailySpin || !featureFlagsService->IsOn(backend::BaseFeatureFlags::VideoAdsDailyWheel)) return;
  runningOfferPackDailySpinDoubleVideo = FindPack(OfferSpotNames::DailySpinDoubleVideo);
  if (!runningOfferPackDailySpinDoubleVideo) return;
  const auto pack = ecoScalingService->GetScaledPackDefinition(runningOfferPackDailySpinDoubleVideo->PackageId);
  VideoAdsContainer->SetActive(pack && adMobIntegrationService->IsAdAvailable(pack->DebitVideoId));
}

void SpinScreenPresenter::BlockForSpin() {
  RewardWheelView->DisableSpinButton();
  VideoAdsContainer->SetActive(false);
  isSpinning = true;
}

base::Task<> SpinScreenPresenter::BuySpin(base::Owner&, SpinScreenPresenter& screen) {
  screen.BlockForSpin();
  screen.rewardItem.reset();
  screen.RefreshBonus(screen.currentPackageId);
  screen.ShowPurchaseResult(co_await screen.shopService->BuyPack(screen.currentPackageId, screen.UiData->OfferSpot));
}

base::Task<> SpinScreenPresenter::BuyDoubledSpin(base::Owner&, SpinScreenPresenter& screen) {
  constexpr double SecondsToCountUp = 1.2;
  if (!screen.runningOfferPackDailySpinDoubleVideo) co_return;
  const std::string packageId = screen.runningOfferPackDailySpinDoubleVideo->PackageId;
  screen.BlockForSpin();
  screen.rewardItem.reset();
  screen.RefreshBonus(packageId);
  const auto receipt = co_await screen.shopService->BuyPack(packageId, screen.UiData->OfferSpot);
  if (!receipt.Success) co_return screen.ShowPurchaseResult(receipt);
  screen.RefreshForPack(packageId);
  screen.BlockForSpin();
  screen.ShowDoubledPrizes();
  screen.Content->SetTrigger("VideoAdsButtonActivated");
  co_await base::RealSeconds(SecondsToCountUp);
  screen.ShowPurchaseResult(receipt);
}

// Each field counts from the daily amount to the doubled one.
void SpinScreenPresenter::ShowDoubledPrizes() {
  const auto daily = FindPack(OfferSpotNames::DailySpin);
  const auto doubled = ecoScalingService->GetDropTableRewards(currentPackageId);
  const auto plain = daily ? ecoScalingService->GetDropTableRewards(daily->PackageId) : std::nullopt;
  if (doubled) RewardWheelView->InitWheel(*doubled, plain ? &*plain : nullptr);
}

void SpinScreenPresenter::ShowPurchaseResult(const interfaces::ShopReceipt& receipt) {
  if (!receipt.Success) {
    RewardWheelView->EnableSpinButton();
    RefreshVideoOffer();
    isSpinning = false;
    return ShowFailure(receipt);
  }
  const int index = receipt.DropTableIndexResult;
  const auto prizes = ecoScalingService->GetDropTableRewards(currentPackageId);
  const int fields = prizes ? std::min(static_cast<int>(prizes->size()), RewardWheelView::FieldCount) : 0;
  if (index < 0 || index >= fields || receipt.DropTablePayout.empty()) {
    base::LogError("The spin with {} brought no prize of the wheel", currentPackageId);
    for (const shared::Item& item : receipt.CreditedItems) {
      messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
          {}, item, &RewardWheelView->SpinWheelButton->GetNode(), interfaces::FlyingRewardsStyle::MultipleFew});
    }
    return RefreshForPack(currentPackageId);
  }
  rewardItem = receipt.DropTablePayout.front();
  RewardWheelView->PrepareWheel(index);
  const int plainAmount = (*prizes)[index].Amount;
  BaseValueText->SetText(shell::GetFormattedNumber(plainAmount));
  // The bonus is only on chips, not on gold or packs.
  if (rewardItem->Amount == plainAmount) BonusContainer->SetActive(false);
  RewardItemImage->SetItem(*rewardItem, true);
  TotalValueText->Init(0);
  RewardWheelView->SpinWheel();
}

void SpinScreenPresenter::ShowFailure(const interfaces::ShopReceipt& receipt) {
  auto alert = meta::DescribeFailure(receipt, *l10n);
  if (receipt.GoodsFollow) {
    alert.OkAction = [this, screen = engine::Handle{this}] {
      if (screen) offersService->CheckPendingPurchases(nullptr);
    };
  }
  uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups, std::move(alert));
}

void SpinScreenPresenter::CountUp() {
  if (!rewardItem) return;
  TotalValueText->Animate(0, rewardItem->Amount, 1);
  base::CallAfter(WhileOpen(), 1.5, [this, item = *rewardItem] {
    messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
        {}, item, &RewardItemImage->GetNode(), interfaces::FlyingRewardsStyle::MultiplePlenty});
  }).Forget();
  base::CallAfter(WhileOpen(), 2, [this] { Content->SetTrigger("WinningsCountedUp"); }).Forget();
  base::CallAfter(WhileOpen(), 3.5, [this] { Content->SetTrigger("WinningsCollected"); }).Forget();
}

void SpinScreenPresenter::Continue() {
  TapToContinueButton->SetInteractable(false);
  playerProfileService->CheckPendingVipRankUps(
      [this, screen = engine::Handle{this}] {
        if (screen) Content->SetTrigger("FinishFlow");
      },
      false, UiCanvasList::ForegroundScreens);
}

void SpinScreenPresenter::GoOnAfterReset() {
  if (isDailySpin) return ResetScreen(currentPackageId);
  const auto pack = FindPack(OfferSpotNames::GoldenSpin);
  if (!pack) return Close();
  ResetScreen(pack->PackageId);
}

void SpinScreenPresenter::Finish() {
  if (!Content->GetBool("IsFreeSpin")) return;
  Close();
  if (isDailySpin && FindPack(OfferSpotNames::GoldenSpin)) {
    uiSystem->Open(uiCatalog->GoldenSpinScreen, UiCanvasList::Screens,
                   interfaces::SpinScreenUiData{{}, DailySpinScreenReferrer, OfferSpotNames::GoldenSpin});
  } else {
    offerInterstitialService->CheckInterstitialsByTriggerPoint(shared::OfferInterstitialTriggerPoint::PostDailyBonus, 1)
        .Forget();
  }
}

void SpinScreenPresenter::ShowOdds() {
  const auto& tables = *configService->Values().DropTables;
  const auto* pack = base::FindBy(*configService->Values().Packs, &shared::PackDefinition::Id, currentPackageId);
  const auto table = pack ? tables.find(pack->CreditDropTable) : tables.end();
  if (table == tables.end()) return;
  uiSystem->Open(uiCatalog->RewardChancePopup, UiCanvasList::Popups, RewardChancePopupUiData{{}, table->second});
}

}  // namespace meta_ui
