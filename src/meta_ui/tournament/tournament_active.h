#pragma once

#include "engine/widgets/scroll_view.h"
#include "foundation/ui_system.h"
#include "interfaces/competitions.h"
#include "meta_ui/stickers/table_drops.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// A game of a run. Games that were played, the next one and later ones have different views.
class TournamentGameView final : public engine::Component {
 public:
  engine::OptionalChild<shell::ActivatableButton> Button;

  // `progress` is null for a game that is still to come.
  void Init(int gameIndex, const shared::TournamentGame& game, const shared::TournamentGameProgress* progress);
  // Where a cup that was won starts to fly.
  engine::Node& GetFlyingRewardSource() const { return *TrophyRewardContainer; }

 private:
  engine::Child<engine::Text> GameNumber, TrophyRewardText;
  engine::Child<engine::Node> TrophyRewardContainer;
  engine::OptionalChild<engine::Node> LostContainer;
  engine::OptionalChild<engine::Text> PointsText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentGameView, (), (Button), (),
                       (GameNumber, TrophyRewardText, TrophyRewardContainer, LostContainer, PointsText))
};

// The run that the player is in: its games in a row, and what they have brought so far.
class TournamentActivePresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> GoToRewardsButton, GoToLeaderboardButton;

  void Show(std::shared_ptr<const interfaces::TournamentInfo> newTournamentInfo);
  void ShowRestartReminder(bool show) { RestartReminder->SetActive(show); }
  // Null when there is no such game.
  engine::Node* GetFlyingRewardSource(int gameIndex) const;

 private:
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override { messageBus->UnsubscribeAll(*this); }
  void RefreshScores();
  void ShowGames();
  base::Routine ScrollToCurrentGame();
  void AskToRestart();
  // Greys out the buttons for a game and for a new run when it is too late for them.
  void ShowWhatIsTooLate();
  // For a player who can do nothing more in this one. `next` is null while he can, or when none is known.
  void ShowNextTournament(const interfaces::TournamentInfo* next);
  bool IsComplete() const {
    return tournamentInfo->Progress->GameProgresses.size() >= tournamentInfo->Definition.Games.size();
  }

  std::shared_ptr<const interfaces::TournamentInfo> tournamentInfo;
  std::vector<TournamentGameView*> gameViews;
  engine::Child<shell::ActivatableButton> RestartButton;
  engine::Child<shell::SimpleTimerTextWidget> EndsInTimer, NextStartTimer;
  engine::Child<engine::Text> CurrentScoreText, BestScoreText, CurrentRankText, CurrentScRewardText, HeadlineText;
  engine::Child<engine::Node> RestartReminder, NextTournament;
  engine::Child<engine::ScrollView> TimeLineScrollRect;
  engine::Child<meta_ui::CollectionsTableDropWidget> CollectionsTableDropWidget;
  engine::Child<engine::Node> CollectionsRewardsContainer;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentActivePresenter, (), (GoToRewardsButton, GoToLeaderboardButton), (),
                       (RestartButton, EndsInTimer, NextStartTimer, NextTournament, CurrentScoreText, BestScoreText,
                        CurrentRankText, CurrentScRewardText, HeadlineText, RestartReminder, TimeLineScrollRect,
                        CollectionsTableDropWidget, CollectionsRewardsContainer))
};

}  // namespace meta_ui
