#include "meta_ui/vip/vip_screens.h"

#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::InfoPage;
using shared::EcoScalingIds;
using shell::LocaKeyHelper;

void VipInfoScreenHowItWorksPresenter::Show(bool isShown) {
  GetNode().SetActive(isShown);
  tracker->EnterScreen("VipInfoScreenHowItWorks", "");
}

void VipInfoScreenRewardsPresenter::Show(bool isShown) {
  GetNode().SetActive(isShown);
  if (isShown) {
    EconomyScalingWidget->Init(
        EcoScalingIds::VipScalingGroupId, TiersPerPage,
        [](int tier) { return LocaKeyHelper::GetVipRankNameKey(tier + 1); },
        [](int tier) { return IconHelper::GetVipRankIcon(tier + 1); });
  }
  tracker->EnterScreen("VipInfoScreenRewards", "");
}

void VipInfoScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  if (InfoHeaderBarPresenter->HeaderText) InfoHeaderBarPresenter->HeaderText->SetKey("VipInfoScreen.Header");
  PageOneButton->Init("VipInfoScreen.Rewards", static_cast<int>(InfoPage::Rewards));
  PageTwoButton->Init("VipInfoScreen.PageHowItWorks", static_cast<int>(InfoPage::HowItWorks));
  PageTabBar->RefreshButtonList();
  PageTabBar->ActiveTabChanged.Subscribe(*this, [this](int tab) { ShowPage(static_cast<InfoPage>(tab)); });
}

void VipInfoScreenPresenter::OnSetUiData() {
  PageTabBar->Select(static_cast<int>(UiData ? UiData->Page : InfoPage::HowItWorks));
}

void VipInfoScreenPresenter::ShowPage(InfoPage page) {
  HowItWorksPresenter->Show(page == InfoPage::HowItWorks);
  RewardsPresenter->Show(page == InfoPage::Rewards);
}

bool VipInfoScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

void VipRankUpScreenPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void VipRankUpScreenPresenter::OnSetUiData() {
  if (!UiData) return;
  BackgroundTransparent->SetActive(UiData->TransparentBackground);
  BackgroundOpaque->SetActive(!UiData->TransparentBackground);
  OldRankIcon->SetItem(IconHelper::GetVipRankIcon(UiData->OldRank));
  NewRankIcon->SetItem(IconHelper::GetVipRankIcon(UiData->NewRank));
  OldRankText->SetKey(LocaKeyHelper::GetVipRankNameKey(UiData->OldRank));
  NewRankText->SetKey(LocaKeyHelper::GetVipRankNameKey(UiData->NewRank));
  EcoScaleBenefitListWidget->FillBenefits(EcoScalingIds::VipScalingGroupId, UiData->OldRank - 1, UiData->NewRank - 1);
  audioService->PlaySfx(audioCatalog->VipRankUp);
  Celebration->SetTrigger("Start");
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

}  // namespace meta_ui
