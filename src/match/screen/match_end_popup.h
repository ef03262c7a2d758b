#pragma once

#include "backend/config/config_service.h"
#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "match/gameplay/match_views.h"
#include "match/screen/match_end_league.h"
#include "match/screen/player_result_widget.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/progress.h"

namespace match {

// The player's level, filling up with what the match has brought.
class MatchEndPopupXpInfoView final : public engine::Component {
 public:
  using XpInfo = MatchEndPopupUiData::XpInfo;

  void Init(const XpInfo& before, const XpInfo& after, int gained);
  // Gives how long it takes, in seconds.
  float Play();

 private:
  static constexpr float SecondsPerLevel = 1;
  base::Routine FillLevels();
  void ShowLevel(int level);
  void ShowXp(int xp, int needed);

  engine::Child<shell::SliderProgressBarWidget> Progressbar;
  engine::Child<engine::Text> PlayerLevelText;
  engine::Child<shell::AnimateCountTextWidget> AdditionalXpText;
  engine::Child<engine::Node> LevelUpIndicator;
  BOOST_DESCRIBE_CLASS(MatchEndPopupXpInfoView, (), (), (),
                       (Progressbar, PlayerLevelText, AdditionalXpText, LevelUpIndicator))

  XpInfo xpInfoBefore, xpInfoAfter;
  base::Routine filling;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<shell::L10N> l10n;
};

// How a match has ended: who has won it, and what it has brought. Its animator sets the pace.
class MatchEndPopupPresenter final : public foundation::UiPresenterWith<MatchEndPopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  static constexpr float FlightStep = 0.5f;

  void OnLoaded() override;
  void OnSetUiData() override;
  void ShowPlayers();
  void ShowButtons();
  void ShowIntro();
  void ShowLeague();
  void CountUp();
  void CollectRewards();
  void CompleteSequence();
  void OnToLobbyButton();
  bool HasWon() const;
  int GetReward(const std::string& itemId) const;

  engine::Child<engine::Animator> Animator;
  engine::Child<engine::Node> ButtonsContainer, ButtonsFullScreenContainer;
  engine::Child<shell::GenericButton> ToLobbyButton, RematchButton, ContinueFullScreenButton;
  engine::Child<PlayerResultWidget> OwnPlayerResultWidget;
  engine::Children<PlayerResultWidget> OpponentResultWidget;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<match::MatchEndPopupXpInfoView> MatchEndPopupXpInfoView;
  engine::Child<match::MatchEndPopupLeagueInfoView> MatchEndPopupLeagueInfoView;
  BOOST_DESCRIBE_CLASS(MatchEndPopupPresenter, (), (), (),
                       (Animator, ButtonsContainer, ButtonsFullScreenContainer, ToLobbyButton, RematchButton,
                        ContinueFullScreenButton, OwnPlayerResultWidget, OpponentResultWidget, ItemListWidget,
                        MatchEndPopupXpInfoView, MatchEndPopupLeagueInfoView))

  engine::Vec2 xpPlace;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace match
