#pragma once

#include "backend/appengine/tracker.h"
#include "interfaces/collections.h"
#include "meta_ui/tournament/tournament_active.h"
#include "meta_ui/tournament/tournament_pages.h"
#include "meta_ui/trophies/trophy_widgets.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// All about tournaments, on four tabs, with the cup that is played for at the side.
class TournamentScreenPresenter final : public foundation::UiPresenterWith<interfaces::TournamentScreenUiData> {
  enum class Page { Play, Leaderboard, Rewards, Trophies };

  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnBeforeClose() override { finishedGame.Stop(); }
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  // Null while the player is in no tournament.
  std::shared_ptr<interfaces::TournamentInfo> GetJoined() const;
  void ShowPage(Page page);
  void EnterPage(engine::Node& page, const char* screenName);
  void Refresh();
  void ShowTrophy();
  // Shows what the latest game has brought: the cup grows, popups may follow, and a complete run ends with its result.
  base::Routine ShowFinishedGame();
  bool PrepareTrophy(const std::string& trophyId, int won);
  void FlyTrophy(int gameIndex, const shared::Item& trophy);
  void CloseScreen();

  base::Routine finishedGame;
  engine::Child<shell::HeaderBarNavigationPresenter> HeaderBarNavigationPresenter;
  engine::Child<shell::TabBar> NavigationTabBar;
  engine::Child<engine::Node> TrophyContainer, TrophyContainerBlank, TrophyRewardTarget;
  engine::Child<meta_ui::TrophyWidget> TrophyWidget;
  engine::Child<meta_ui::TournamentActivePresenter> TournamentActivePresenter;
  engine::Child<meta_ui::TournamentJoinPresenter> TournamentJoinPresenter;
  engine::Child<meta_ui::TournamentLeaderboardPresenter> TournamentLeaderboardPresenter;
  engine::Child<meta_ui::TournamentRewardsPresenter> TournamentRewardsPresenter;
  engine::Child<meta_ui::TrophyCollectionWidget> TournamentTrophiesPresenter;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(TournamentScreenPresenter, (foundation::UiPresenterWith<interfaces::TournamentScreenUiData>), (),
                       (),
                       (HeaderBarNavigationPresenter, NavigationTabBar, TrophyContainer, TrophyContainerBlank,
                        TrophyRewardTarget, TrophyWidget, TournamentActivePresenter, TournamentJoinPresenter,
                        TournamentLeaderboardPresenter, TournamentRewardsPresenter, TournamentTrophiesPresenter))
};

}  // namespace meta_ui
