#include "meta_ui/tournament/tournament_screen.h"

#include "interfaces/flying_rewards.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta_ui {

using interfaces::TournamentInfo;
using interfaces::UiCanvasList;

namespace {

// The level of the cup before the player won `points`.
shared::TrophyLevel LevelBefore(const shared::TrophyDefinition& trophy, shared::TrophyLevel level, int points) {
  while (points > level.Points && level.Level > 1) {
    points -= level.Points;
    --level.Level;
    level.Points = trophy.Levels[static_cast<std::size_t>(level.Level - 1)].PointsToNextLevel;
  }
  level.Points = std::max(level.Points - points, 0);
  return level;
}

}  // namespace

void TournamentScreenPresenter::OnLoaded() {
  for (const auto* button : {&HeaderBarNavigationPresenter->BackButton, &HeaderBarNavigationPresenter->HomeButton})
    (*button)->Clicked.Subscribe(*this, [this] { CloseScreen(); });
  HeaderBarNavigationPresenter->InfoButton->Clicked.Subscribe(
      *this, [this] { uiSystem->Open(uiCatalog->TournamentInfoPopup, UiCanvasList::Popups); });
  NavigationTabBar->RefreshButtonList();
  NavigationTabBar->ActiveTabChanged.Subscribe(*this, [this](int tab) { ShowPage(static_cast<Page>(tab)); });
  const auto leadTo = [this](const engine::Child<engine::Button>& button, Page page) {
    button->Clicked.Subscribe(*this, [this, page] { NavigationTabBar->Select(static_cast<int>(page)); });
  };
  leadTo(TournamentActivePresenter->GoToRewardsButton, Page::Rewards);
  leadTo(TournamentActivePresenter->GoToLeaderboardButton, Page::Leaderboard);
  leadTo(TournamentLeaderboardPresenter->GoToJoinPageButton, Page::Play);
}

void TournamentScreenPresenter::OnBeforeOpen() {
  const auto refresh = [this](const auto&) {
    // `finishedGame` refreshes by itself when it ends.
    if (finishedGame.IsDone()) Refresh();
  };
  messageBus->Subscribe<interfaces::TournamentMessages::TournamentUpdated>(WhileOpen(), refresh);
  messageBus->Subscribe<interfaces::TrophyCollectionMessages::Updated>(WhileOpen(), refresh);
  messageBus->Subscribe<interfaces::PlayerProfileMessages::MyPublicProfileUpdated>(WhileOpen(), refresh);
}

void TournamentScreenPresenter::OnSetUiData() {
  finishedGame.Stop();
  const auto joined = GetJoined();
  if (joined && !UiData->OpenedAfterFinishedGame)
    tournamentsService->GetLeaderboard(joined->TournamentId, false).Forget();
  NavigationTabBar->Select(static_cast<int>(Page::Play));
  ShowTrophy();
  if (UiData->OpenedAfterFinishedGame) finishedGame = ShowFinishedGame();
}

std::shared_ptr<TournamentInfo> TournamentScreenPresenter::GetJoined() const {
  const auto joined = tournamentsService->GetJoinedTournaments();
  return joined.empty() ? nullptr : joined.front();
}

void TournamentScreenPresenter::Refresh() {
  NavigationTabBar->Select(NavigationTabBar->GetActiveTabId());
  ShowTrophy();
}

void TournamentScreenPresenter::ShowPage(Page page) {
  const auto joined = GetJoined();
  switch (page) {
    case Page::Play:
      if (joined) {
        EnterPage(TournamentActivePresenter->GetNode(), "Tournament_Active");
        return TournamentActivePresenter->Show(joined);
      }
      EnterPage(TournamentJoinPresenter->GetNode(), "Tournament_Join");
      return TournamentJoinPresenter->Show();
    case Page::Leaderboard:
      EnterPage(TournamentLeaderboardPresenter->GetNode(), "Tournament_Leaderboard");
      return TournamentLeaderboardPresenter->Show(joined);
    case Page::Rewards:
      EnterPage(TournamentRewardsPresenter->GetNode(), "Tournament_Rewards");
      return TournamentRewardsPresenter->Show(tournamentsService->GetClosestTournament().get());
    case Page::Trophies:
      EnterPage(TournamentTrophiesPresenter->GetNode(), "Tournament_Trophies");
      return TournamentTrophiesPresenter->Init(shared::TrophyCollectionIds::Tournaments,
                                               firebaseService->GetCurrentUserId(), true);
  }
}

void TournamentScreenPresenter::EnterPage(engine::Node& page, const char* screenName) {
  for (engine::Node* each : {&TournamentActivePresenter->GetNode(), &TournamentJoinPresenter->GetNode(),
                             &TournamentLeaderboardPresenter->GetNode(), &TournamentRewardsPresenter->GetNode(),
                             &TournamentTrophiesPresenter->GetNode()}) {
    each->SetActive(each == &page);
  }
  tracker->EnterScreen(screenName, UiData ? UiData->Referrer : "");
}

void TournamentScreenPresenter::ShowTrophy() {
  const auto tournament = tournamentsService->GetClosestTournament();
  const auto* definition =
      tournament ? trophyCollectionService->GetTrophyDefinition(tournament->GetTrophyId()) : nullptr;
  TrophyContainer->SetActive(definition != nullptr);
  TrophyContainerBlank->SetActive(definition == nullptr);
  if (definition) TrophyWidget->Init(*definition, trophyCollectionService->GetMyTrophyProgress(definition->TrophyId));
}

base::Routine TournamentScreenPresenter::ShowFinishedGame() {
  const auto tournament = GetJoined();
  if (!tournament) co_return;
  const auto leaderboard = tournamentsService->GetLeaderboard(tournament->TournamentId, true);
  const auto& results = tournament->Progress->GameProgresses;
  const int last = static_cast<int>(results.size()) - 1;
  const bool isNew = last != std::exchange(tournament->LastDisplayedGameResultIndex, last);
  TournamentActivePresenter->ShowRestartReminder(false);
  if (isNew && last >= 0 && results.back().Rank == 0) {
    const auto rewards = tournament->Definition.Games[static_cast<std::size_t>(last)].Rewards;
    if (!rewards.empty()) {
      const bool grows = PrepareTrophy(tournament->GetTrophyId(), rewards.front().Amount);
      co_await base::RealSeconds(0.3);
      FlyTrophy(last, rewards.front());
      co_await base::RealSeconds(1);
      if (grows) TrophyWidget->Play();
      co_await base::RealSeconds(2);
    }
  }
  co_await trophyCollectionService->CheckPendingTrophyRankUps(false);
  if (tournament->Progress->GameProgresses.size() == tournament->Definition.Games.size()) {
    // The popup shows the player's new place, which comes with the leaderboard.
    co_await leaderboard;
    uiSystem->Open(uiCatalog->TournamentResultPopup, UiCanvasList::Popups,
                   interfaces::TournamentResultPopupUiData{{}, tournament});
  }
  Refresh();
}

// False while there is no level to grow from.
bool TournamentScreenPresenter::PrepareTrophy(const std::string& trophyId, int won) {
  const auto* definition = trophyCollectionService->GetTrophyDefinition(trophyId);
  const auto* progress = trophyCollectionService->GetMyTrophyProgress(trophyId);
  if (!definition || !progress) return false;
  // The service has credited the cups already.
  const shared::TrophyLevel after = progress->TrophyLevel;
  TrophyWidget->InitForAnimation(*definition, LevelBefore(*definition, after, won), after);
  return true;
}

void TournamentScreenPresenter::FlyTrophy(int gameIndex, const shared::Item& trophy) {
  engine::Node* source = TournamentActivePresenter->GetFlyingRewardSource(gameIndex);
  if (!source) return;
  messageBus->Publish(interfaces::FlyingRewardsMessages::ShowTransforms{
      {}, trophy, *source, *TrophyRewardTarget, interfaces::FlyingRewardsStyle::MultipleFew});
}

void TournamentScreenPresenter::CloseScreen() {
  uiSystem->OpenMultipleCloseAllOthers({&uiCatalog->HomeScreen}, UiCanvasList::Screens);
}

bool TournamentScreenPresenter::BackButtonPressed() {
  CloseScreen();
  return true;
}

}  // namespace meta_ui
