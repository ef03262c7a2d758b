#include "meta_ui/league/league_screen.h"

#include "base/log.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::InfoPage;
using interfaces::LeagueInfoPopupUiData;
using interfaces::LeaguesMessages;
using interfaces::UiCanvasList;
using shell::LocaKeyHelper;

void LeagueDivisionInfoPresenter::OnFirstFrame() {
  for (const auto* button : {&DivisionInfoButton, &DivisionIconButton}) {
    (*button)->Clicked.Subscribe(*this, [this] {
      uiSystem->Open(uiCatalog->LeagueInfoPopup, UiCanvasList::Popups,
                     LeagueInfoPopupUiData{{}, InfoPage::Rewards, leagueId});
    });
  }
}

void LeagueDivisionInfoPresenter::Init(const interfaces::League& league) {
  leagueId = league.LeagueId;
  const int division = league.ParticipantInfo ? league.ParticipantInfo->CurrentDivision : 0;
  DivisionIcon->SetItem(IconHelper::GetDivisionIcon(leagueId, division));
  DivisionNameText->SetKey(LocaKeyHelper::GetDivisionNameKey(leagueId, division));
  if (league.LeagueInfo) LeagueEndTime->SetEndTime(league.LeagueInfo->EndTime, "LeagueScreen.SeasonEndsTimer");
}

void LeagueLockedPresenter::Show(const interfaces::League& league) {
  l10n->SetText(RequirementText.Get(), "LeagueScreen.PageLocked.Requirement",
                {shell::GetFormattedNumber(league.LeagueDefinition.MinLevel)});
}

void LeagueNotQualifiedPresenter::Show(const interfaces::League& league) {
  LeagueDivisionInfoPresenter->Init(league);
  l10n->SetText(RequirementText.Get(), "LeagueScreen.PageNotQualified.Requirement");
}

void LeagueRankingPresenter::Show(const interfaces::League& league) {
  LeagueDivisionInfoPresenter->Init(league);
  LeagueLeaderboardWidget->Init(league, league.ParticipantInfo->CurrentDivision, *league.Leaderboard,
                                "LeagueScreen.PageRanked.RankingHeader");
}

void LeagueScreenPresenter::OnLoaded() {
  HeaderBarNavigationPresenter->HeaderText->SetKey("LeagueScreen.Header");
  HeaderBarNavigationPresenter->InfoButton->Clicked.Subscribe(*this, [this] {
    if (!league) return;
    uiSystem->Open(uiCatalog->LeagueInfoPopup, UiCanvasList::Popups,
                   LeagueInfoPopupUiData{{}, InfoPage::HowItWorks, league->LeagueId});
  });
  for (const auto* button : {&HeaderBarNavigationPresenter->BackButton, &HeaderBarNavigationPresenter->HomeButton,
                             &LeagueLockedPresenter->PlayButton, &LeagueNotQualifiedPresenter->PlayButton}) {
    (*button)->Clicked.Subscribe(*this, [this] { CloseScreen(); });
  }
}

void LeagueScreenPresenter::OnBeforeOpen() {
  const auto follow = [this](const LeaguesMessages::LeagueMessage& message) {
    league = message.League;
    Refresh();
  };
  messageBus->Subscribe<LeaguesMessages::LeagueInfoUpdated>(WhileOpen(), follow);
  messageBus->Subscribe<LeaguesMessages::ParticipantInfoUpdated>(WhileOpen(), follow);
  messageBus->Subscribe<LeaguesMessages::LeaderboardUpdated>(WhileOpen(), follow);
}

void LeagueScreenPresenter::OnSetUiData() {
  if (!UiData || UiData->LeagueId.empty()) return base::LogError("No LeagueId set");
  league = leaguesService->GetLeague(UiData->LeagueId);
  Refresh();
}

void LeagueScreenPresenter::Refresh() {
  if (!league) return;
  const auto* profile = playerProfileService->MyPublicProfile();
  const bool isRunning =
      league->LeagueInfo && league->LeagueInfo->IsRunning(base::MainLoop::Current().GetClock().UtcNow());
  if (!profile || profile->Level < league->LeagueDefinition.MinLevel)
    return ShowPage(LeagueLockedPresenter, "LeagueScreen_Locked");
  if (isRunning && league->Leaderboard && league->ParticipantInfo)
    return ShowPage(LeagueRankingPresenter, "LeagueScreen_Ranking");
  ShowPage(LeagueNotQualifiedPresenter, "LeagueScreen_NotQualified");
}

template <class Page>
void LeagueScreenPresenter::ShowPage(const engine::Child<Page>& page, const char* screenName) {
  for (engine::Node* each : {&LeagueLockedPresenter->GetNode(), &LeagueNotQualifiedPresenter->GetNode(),
                             &LeagueRankingPresenter->GetNode()}) {
    each->SetActive(each == &page->GetNode());
  }
  page->Show(*league);
  tracker->EnterScreen(screenName, UiData ? UiData->Referrer : "");
}

void LeagueScreenPresenter::CloseScreen() {
  uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->HomeScreen}, UiCanvasList::Screens);
}

bool LeagueScreenPresenter::BackButtonPressed() {
  CloseScreen();
  return true;
}

}  // namespace meta_ui
