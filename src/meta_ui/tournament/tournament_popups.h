#pragma once

#include "backend/functions/tournaments_functions.h"
#include "engine/motion/animator.h"
#include "interfaces/collections.h"
#include "meta_ui/tournament/tournament_leaderboard.h"
#include "meta_ui/trophies/trophy_widgets.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// The player's place and his prize. A tap collects it.
class TournamentEndPopupResultPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> CloseButton, LeaderboardButton;
  // The first time, the hint to tap appears a little later.
  void Show(const interfaces::TournamentEndPopupUiData& end, bool firstTime);
  void HideHint();
  // Lets the prize fly; ends when all has landed.
  base::Routine Collect(interfaces::TournamentEndPopupUiData end);

 private:
  // False if the prize has no trophy points: then the trophy doesn't grow.
  bool PrepareTrophy(const interfaces::TournamentEndPopupUiData& end);

  engine::Child<engine::Node> Confetti, TrophyRewardTarget;
  engine::Child<engine::Animator> Celebration;
  engine::Child<engine::Text> HeaderText, ResultText, TapToCloseInfo;
  engine::Child<meta_ui::PlacementIconWidget> PlacementIconWidget;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<meta_ui::TrophyWidget> TrophyWidget;
  base::Routine hint;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentEndPopupResultPresenter, (), (CloseButton, LeaderboardButton), (),
                       (Confetti, TrophyRewardTarget, Celebration, HeaderText, ResultText, TapToCloseInfo,
                        PlacementIconWidget, ItemListWidget, TrophyWidget))
};

class TournamentEndPopupLeaderboardPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> CloseButton;
  base::Task<> Show(std::string tournamentId);

 private:
  engine::Child<TournamentLeaderboardWidget> LeaderboardWidget;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  BOOST_DESCRIBE_CLASS(TournamentEndPopupLeaderboardPresenter, (), (CloseButton), (), (LeaderboardWidget))
};

// How a tournament ended for the player. Closing it books the prize.
class TournamentEndPopupPresenter final : public foundation::UiPresenterWith<interfaces::TournamentEndPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  void ShowResult(bool firstTime);
  void ShowLeaderboard();
  base::Task<> Claim();

  bool isClaiming = false;
  engine::Child<TournamentEndPopupResultPresenter> ResultPresenter;
  engine::Child<TournamentEndPopupLeaderboardPresenter> LeaderboardPresenter;
  base::Inject<backend::TournamentsFunctions> tournamentsFunctions;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  BOOST_DESCRIBE_CLASS(TournamentEndPopupPresenter, (foundation::UiPresenterWith<interfaces::TournamentEndPopupUiData>),
                       (), (), (ResultPresenter, LeaderboardPresenter))
};

// What a complete run would bring if the tournament ended now.
class TournamentResultPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::TournamentResultPopupUiData> {
  void OnLoaded() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  engine::Child<engine::Button> CloseButton, ContinueButton;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<engine::Text> RankText, GamesPlayedText, ScoreText, InfoText;
  engine::Child<meta_ui::PlacementIconWidget> PlacementIconWidget;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  BOOST_DESCRIBE_CLASS(TournamentResultPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::TournamentResultPopupUiData>), (), (),
                       (CloseButton, ContinueButton, ItemListWidget, RankText, GamesPlayedText, ScoreText, InfoText,
                        PlacementIconWidget))
};

// Asks before the games of a run are given up.
class TournamentRestartPopupPresenter final
    : public foundation::UiPresenterWith<interfaces::TournamentRestartPopupUiData> {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;
  bool BackButtonPressed() override;

  engine::Child<engine::Button> CloseButton;
  engine::Child<shell::GenericButton> RestartButton;
  engine::Child<ItemIconImage> TrophyIcon;
  engine::Child<engine::Text> CopyText;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentRestartPopupPresenter,
                       (foundation::UiPresenterWith<interfaces::TournamentRestartPopupUiData>), (), (),
                       (CloseButton, RestartButton, TrophyIcon, CopyText))
};

}  // namespace meta_ui
