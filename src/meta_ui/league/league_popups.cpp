#include "meta_ui/league/league_popups.h"

#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "shell/texts/loca_keys.h"

namespace meta_ui {

using interfaces::InfoPage;
using shared::LeagueExtensions;
using shared::PromotionStatus;
using shared::SeasonResult;
using shell::LocaKeyHelper;

void LeagueInfoPopupPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  if (InfoHeaderBarPresenter->HeaderText) InfoHeaderBarPresenter->HeaderText->SetKey("LeagueInfoScreen.Header");
  PageOneButton->Init("LeagueInfoScreen.Rewards", static_cast<int>(InfoPage::Rewards));
  PageTwoButton->Init("LeagueInfoScreen.PageHowItWorks", static_cast<int>(InfoPage::HowItWorks));
  PageTabBar->RefreshButtonList();
  PageTabBar->ActiveTabChanged.Subscribe(*this, [this](int tab) { ShowPage(static_cast<InfoPage>(tab)); });
}

void LeagueInfoPopupPresenter::OnSetUiData() {
  if (UiData) PageTabBar->Select(static_cast<int>(UiData->Page));
}

void LeagueInfoPopupPresenter::ShowPage(InfoPage page) {
  const bool showsRewards = page == InfoPage::Rewards;
  HowItWorksPresenter->SetActive(!showsRewards);
  RewardsPresenter->SetActive(showsRewards);
  tracker->EnterScreen(showsRewards ? "LeagueInfoPopupRewards" : "LeagueInfoPopupHowItWorks", "");
  const auto league = leaguesService->GetLeague(UiData->LeagueId);
  if (!showsRewards || !league) return;
  const std::string leagueId = league->LeagueId;
  EconomyScalingWidget->Init(
      league->LeagueDefinition.EcoScalingGroupId, TiersPerPage,
      [leagueId](int tier) { return LocaKeyHelper::GetDivisionNameKey(leagueId, tier); },
      [leagueId](int tier) { return IconHelper::GetDivisionIcon(leagueId, tier); });
}

bool LeagueInfoPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

void LeagueSeasonEndPage::ShowHint(const SeasonResult& seasonResult) {
  TapToCloseInfo->SetKey(seasonResult.Rewards.empty() ? "Generic.TapToClose" : "Generic.TapToCollect");
}

void LeagueSeasonEndPage::ShowDivision(const std::string& leagueId, int division) {
  DivisionIcon->SetItem(IconHelper::GetDivisionIcon(leagueId, division));
  DivisionName->SetKey(LocaKeyHelper::GetDivisionNameKey(leagueId, division));
  Celebration->SetTrigger("Start");
}

void LeagueSeasonEndPopupResultPresenter::Show(const interfaces::League& league, const SeasonResult& seasonResult) {
  ShowDivision(league.LeagueId, seasonResult.Division);
  LeaguePointsText->SetText(
      LocaKeyHelper::GetItemIconAmountText(league.LeagueDefinition.CountItem, seasonResult.Points));
  LeagueRankWidget->Init(seasonResult.Rank, seasonResult.PromotionStatus, true);
  ItemListWidget->FillList(seasonResult.Rewards);
  Confetti->SetActive(!seasonResult.Rewards.empty());
  LeaderboardButton->GetNode().SetActive(!seasonResult.LeaderboardRefPath.empty());
}

void LeagueSeasonEndPopupPromotionPresenter::Show(const interfaces::League& league, const SeasonResult& seasonResult) {
  const int division = LeagueExtensions::GetDivisionByPromotionStatus(league.LeagueDefinition, seasonResult.Division,
                                                                      seasonResult.PromotionStatus);
  ShowDivision(league.LeagueId, division);
  ShowHint(seasonResult);
  OldDivisionIcon->SetItem(IconHelper::GetDivisionIcon(league.LeagueId, seasonResult.Division));
  EcoScaleBenefitListWidget->FillBenefits(league.LeagueDefinition.EcoScalingGroupId, seasonResult.Division, division);
  audioService->PlaySfx(audioCatalog->Promotion);
}

void LeagueSeasonEndPopupStandingPresenter::Show(const interfaces::League& league, const SeasonResult& seasonResult) {
  ShowDivision(league.LeagueId, seasonResult.Division);
  ShowHint(seasonResult);
  Confetti->SetActive(!seasonResult.Rewards.empty());
  EcoScaleBenefitListWidget->FillBenefits(league.LeagueDefinition.EcoScalingGroupId, seasonResult.Division - 1,
                                          seasonResult.Division);
}

void LeagueSeasonEndPopupDemotionPresenter::Show(const interfaces::League& league, const SeasonResult& seasonResult) {
  ShowDivision(league.LeagueId, LeagueExtensions::GetDivisionByPromotionStatus(
                                    league.LeagueDefinition, seasonResult.Division, seasonResult.PromotionStatus));
  ShowHint(seasonResult);
}

void LeagueSeasonEndPopupLeaderboardPresenter::Show(const interfaces::League& league, const SeasonResult& seasonResult,
                                                    const shared::FixedLeaderboard& fixedLeaderboard) {
  LeagueLeaderboardWidget->Init(league, seasonResult.Division, fixedLeaderboard,
                                "LeagueSeasonEndPopup.FinalLeaderboard", &seasonResult.Rewards);
}

void LeagueSeasonEndPopupPresenter::OnLoaded() {
  ResultPresenter->CloseButton->Clicked.Subscribe(*this, [this] { ShowStatus(); });
  ResultPresenter->LeaderboardButton->Clicked.Subscribe(*this, [this] { OpenLeaderboard().Forget(); });
  LeaderboardPresenter->CloseButton->Clicked.Subscribe(*this, [this] { ShowPage(ResultPresenter); });
  for (const auto* button :
       {&PromotionPresenter->CloseButton, &StandingPresenter->CloseButton, &DemotionPresenter->CloseButton}) {
    (*button)->Clicked.Subscribe(*this, [this] { Claim().Forget(); });
  }
}

void LeagueSeasonEndPopupPresenter::OnSetUiData() {
  league = leaguesService->GetLeague(UiData->LeagueId);
  isClaiming = false;
  ShowPage(ResultPresenter);
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void LeagueSeasonEndPopupPresenter::HidePages() {
  for (engine::Node* page : {&ResultPresenter->GetNode(), &PromotionPresenter->GetNode(), &StandingPresenter->GetNode(),
                             &DemotionPresenter->GetNode(), &LeaderboardPresenter->GetNode()}) {
    page->SetActive(false);
  }
}

template <class Page>
void LeagueSeasonEndPopupPresenter::ShowPage(const engine::Child<Page>& page) {
  HidePages();
  page->GetNode().SetActive(true);
  page->Show(*league, UiData->SeasonResult);
}

void LeagueSeasonEndPopupPresenter::ShowStatus() {
  switch (UiData->SeasonResult.PromotionStatus) {
    case PromotionStatus::Up:
      return ShowPage(PromotionPresenter);
    case PromotionStatus::Down:
      return ShowPage(DemotionPresenter);
    // Also for a status that only newer apps know: without a page there would be no way on.
    case PromotionStatus::Standing:
    default:
      return ShowPage(StandingPresenter);
  }
}

base::Task<> LeagueSeasonEndPopupPresenter::OpenLeaderboard() {
  const SeasonResult result = UiData->SeasonResult;
  std::optional<shared::FixedLeaderboard> leaderboard;
  try {
    if (!result.LeaderboardRefPath.empty())
      leaderboard = co_await leaguesService->LoadLeaderboard(result.LeaderboardRefPath);
  } catch (const base::Error& error) {
    base::LogError("The leaderboard {} can't be read: {}", result.LeaderboardRefPath, error.what());
  }
  if (!leaderboard) co_return ShowNoLeaderboard();
  // The player may have moved on to the next page meanwhile.
  if (!ResultPresenter->GetNode().IsActive()) co_return;
  HidePages();
  LeaderboardPresenter->GetNode().SetActive(true);
  LeaderboardPresenter->Show(*league, result, *leaderboard);
}

void LeagueSeasonEndPopupPresenter::ShowNoLeaderboard() {
  messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, l10n->GetText("Could not load leaderboard")});
}

base::Task<> LeagueSeasonEndPopupPresenter::Claim() {
  if (std::exchange(isClaiming, true)) co_return;
  co_await leaguesFunctions->ClaimSeasonEndReward({UiData->LeagueId, UiData->SeasonResult});
  Close();
}

}  // namespace meta_ui
