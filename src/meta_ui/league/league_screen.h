#pragma once

#include "backend/appengine/tracker.h"
#include "meta_ui/league/league_leaderboard.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/timer_texts.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The player's division, and the time left in its season. A press shows what each division brings.
class LeagueDivisionInfoPresenter final : public engine::Component {
 public:
  void Init(const interfaces::League& league);

 private:
  void OnFirstFrame() override;

  std::string leagueId;
  engine::Child<ItemIconImage> DivisionIcon;
  engine::Child<engine::Text> DivisionNameText;
  engine::Child<engine::Button> DivisionInfoButton, DivisionIconButton;
  engine::Child<shell::SimpleTimerTextWidget> LeagueEndTime;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(LeagueDivisionInfoPresenter, (), (), (),
                       (DivisionIcon, DivisionNameText, DivisionInfoButton, DivisionIconButton, LeagueEndTime))
};

// For players whose level is too low.
class LeagueLockedPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> PlayButton;
  void Show(const interfaces::League& league);

 private:
  engine::Child<engine::Text> RequirementText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(LeagueLockedPresenter, (), (PlayButton), (), (RequirementText))
};

// For players who haven't played in this season yet.
class LeagueNotQualifiedPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> PlayButton;
  void Show(const interfaces::League& league);

 private:
  engine::Child<engine::Text> RequirementText;
  engine::Child<meta_ui::LeagueDivisionInfoPresenter> LeagueDivisionInfoPresenter;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(LeagueNotQualifiedPresenter, (), (PlayButton), (),
                       (RequirementText, LeagueDivisionInfoPresenter))
};

class LeagueRankingPresenter final : public engine::Component {
 public:
  void Show(const interfaces::League& league);

 private:
  engine::Child<meta_ui::LeagueLeaderboardWidget> LeagueLeaderboardWidget;
  engine::Child<meta_ui::LeagueDivisionInfoPresenter> LeagueDivisionInfoPresenter;
  BOOST_DESCRIBE_CLASS(LeagueRankingPresenter, (), (), (), (LeagueLeaderboardWidget, LeagueDivisionInfoPresenter))
};

// The running season of a league, on the page that fits the player.
class LeagueScreenPresenter final : public foundation::UiPresenterWith<interfaces::LeagueScreenUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  void OnClosed() override { league.reset(); }
  bool BackButtonPressed() override;

  void Refresh();
  template <class Page>
  void ShowPage(const engine::Child<Page>& page, const char* screenName);
  void CloseScreen();

  std::shared_ptr<const interfaces::League> league;
  engine::Child<shell::HeaderBarNavigationPresenter> HeaderBarNavigationPresenter;
  engine::Child<meta_ui::LeagueLockedPresenter> LeagueLockedPresenter;
  engine::Child<meta_ui::LeagueNotQualifiedPresenter> LeagueNotQualifiedPresenter;
  engine::Child<meta_ui::LeagueRankingPresenter> LeagueRankingPresenter;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(LeagueScreenPresenter, (foundation::UiPresenterWith<interfaces::LeagueScreenUiData>), (), (),
                       (HeaderBarNavigationPresenter, LeagueLockedPresenter, LeagueNotQualifiedPresenter,
                        LeagueRankingPresenter))
};

}  // namespace meta_ui
