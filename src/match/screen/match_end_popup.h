#pragma once

#include "backend/config/config_service.h"
#include "base/event.h"
#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "match/gameplay/match_views.h"
#include "match/screen/match_end_league.h"
#include "match/screen/player_profiles.h"
#include "match/screen/player_result_widget.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/progress.h"

namespace match {

// The player's level, which fills up with the experience from the match.
class MatchEndPopupXpInfoView final : public engine::Component {
 public:
  using XpInfo = MatchEndPopupUiData::XpInfo;

  void Init(const XpInfo& before, const XpInfo& after, int gained);
  // Returns how long it takes, in seconds.
  float Play();
  // Jumps to the final values.
  void Complete();
  // Raised for each level that it shows.
  base::Event<int> LevelShown;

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

// The result of a match: who has won it, and what it has brought. The animator sets the pace; a tap skips the counting.
class MatchEndPopupPresenter final : public foundation::UiPresenterWith<MatchEndPopupUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnBeforeClose() override { counting.Stop(); }
  void ShowPlayers();
  void ShowButtons();
  void ShowIntro();
  void ShowLeague();
  base::Routine CountUp();
  base::Routine CompleteCounting();
  void FlyNextReward();
  void CompleteSequence();
  base::Routine OfferButtons();
  void OnToLobbyButton();
  bool HasWon() const;
  bool HasSecondPrize() const;
  int GetReward(const std::string& itemId) const;

  engine::Child<engine::Animator> Animator;
  engine::Child<engine::Node> ButtonsContainer, ButtonsFullScreenContainer;
  engine::Child<shell::GenericButton> ToLobbyButton, RematchButton, ContinueFullScreenButton, SkipCountingButton;
  engine::Child<PlayerResultWidget> OwnPlayerResultWidget;
  engine::Child<engine::Text> LooserBadge;
  engine::Children<PlayerResultWidget> OpponentResultWidget;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<match::MatchEndPopupXpInfoView> MatchEndPopupXpInfoView;
  engine::Child<match::MatchEndPopupLeagueInfoView> MatchEndPopupLeagueInfoView;
  BOOST_DESCRIBE_CLASS(MatchEndPopupPresenter, (), (), (),
                       (Animator, ButtonsContainer, ButtonsFullScreenContainer, ToLobbyButton, RematchButton,
                        ContinueFullScreenButton, SkipCountingButton, OwnPlayerResultWidget, LooserBadge,
                        OpponentResultWidget, ItemListWidget, MatchEndPopupXpInfoView, MatchEndPopupLeagueInfoView))

  engine::Vec2 xpPlace;
  base::Routine counting;
  // The boxes whose content has yet to fly to its counter.
  std::vector<meta_ui::ItemBoxWidget*> toCollect;
  PlayerProfiles profiles;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
